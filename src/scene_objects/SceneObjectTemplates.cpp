#include "scene_objects/SceneObjectTemplates.h"

#include "scene_objects/images/ImageObjectTemplate.h"
#include "scene_objects/media/VideoObjectTemplate.h"

void RegisterSceneObjectTemplates(App& app) {
  app.RegisterTemplate("ImageObject", BuildImageObject);
  app.RegisterTemplate("YoutubeObject4", BuildVideoObject);
  app.RegisterTemplate("VideoObject", BuildVideoObject);  // for the editor
}
