/*
 * Tests which way flat objects face: along +z by default, or towards the camera if their record
 * asks for it. Front turns the forward direction of an object's renderer around to get the side it
 * is seen from.
 */
#include "scene_objects/SceneObjectTemplates.h"

#include "scene_objects/SixManagers.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

class Templates : public PlacedWorld {
 protected:
  Templates() { RegisterSceneObjectTemplates(app); }
  // Flat things are seen from their own -z side.
  static Vec3 Front(SceneObject& object) {
    return -object.GetComponentInChildren<Renderer>(true)->Owner().ForwardDirection();
  }

 private:
  TemporaryHome home_;
};

}  // namespace

TEST_F(Templates, PicturesVideosAndTextsLookTowardsTheFrontOfTheProject) {
  for (const char* name : {"ImageObject", "VideoObject", "TextObject"}) {
    // A z above 0.99 allows a tilt of about 8 degrees.
    EXPECT_GT(Front(Instantiate(*app.LoadTemplate(name))).z, 0.99f) << name;
  }
}

TEST_F(Templates, APictureMayFaceTheCameraInstead) {
  SceneObject& eye = app.CreateObject("camera");
  eye.AddComponent<Camera>();
  eye.SetTag("MainCamera");
  // On the -z side, where the default front doesn't look, so a picture that ignored the record
  // would fail.
  eye.SetPosition({3, 2, -5});
  eye.LookAt(Zero);
  auto record = NewRecord<ImageObjectData>("image", "0");
  record->facingCamera = true;
  Scene(1)->SceneData->SetImageData(record);
  SixManagers(app).Load(Scene(1));
  app.Run(2);
  // The front must point against the camera's view; 0.01 between two unit vectors is about half a
  // degree.
  EXPECT_LT(glm::distance(Front(*app.FindObject("Img_000")), -eye.ForwardDirection()), 0.01f);
}

}  // namespace Mokura
