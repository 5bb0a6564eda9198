#pragma once

namespace Mokura::InteractionEditor {

// The pictures in the texts of triggers and actions: "mokuraAtlas7/box" and "mokuraAtlas10/tapIcon". To be
// called before the first of them is shown; again does nothing.
void RegisterTextPictures();

}  // namespace Mokura::InteractionEditor
