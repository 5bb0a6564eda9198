#include "scene_objects/SceneObjectTemplates.h"

#include "scene_objects/images/ImageObjectTemplate.h"

void RegisterSceneObjectTemplates(App& app) { app.RegisterTemplate("ImageObject", BuildImageObject); }
