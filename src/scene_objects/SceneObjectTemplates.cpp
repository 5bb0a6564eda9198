/*
 * Ties the names of templates to the functions that build them, so that other code can ask for an
 * object by text alone.
 */
#include "scene_objects/SceneObjectTemplates.h"

#include "scene_objects/annotations/AnnotationPointTemplate.h"
#include "scene_objects/images/ImageObjectTemplate.h"
#include "scene_objects/media/VideoObjectTemplate.h"
#include "scene_objects/objects/ErrorBoxTemplate.h"
#include "scene_objects/text/TextObjectTemplate.h"

namespace Mokura {

void RegisterSceneObjectTemplates(App& app) {
  app.RegisterTemplate("ImageObject", BuildImageObject);
  app.RegisterTemplate("TextObject", BuildTextObject);
  app.RegisterTemplate("TransparentCube", BuildTransparentCube);
  // AnnotationManager loads this one by exactly this name, for new points as well as saved ones.
  app.RegisterTemplate("AnnotationPointTemplate", BuildAnnotationPoint);
  app.RegisterTemplate("LineAnnotation", BuildLineAnnotation);
  // Both names share one builder, so a change to BuildVideoObject shows under either.
  app.RegisterTemplate("YoutubeObject4", BuildVideoObject);
  app.RegisterTemplate("VideoObject", BuildVideoObject);  // for the editor
  app.RegisterTemplate("Error404Box", BuildErrorBox);
  app.RegisterTemplate("Error505Box", BuildUnsupportedBox);
}

}  // namespace Mokura
