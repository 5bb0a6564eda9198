#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ar/ImageTracker.h"

namespace Mokura::Viewer {

// The prints on which a project can be placed without a surface: they come with the app.
std::vector<ImageTarget> AnchorPictures();

// A simulated room has one on its sideboard.
void PutAnchorPictureIntoRoom(App& app);

}  // namespace Mokura::Viewer
