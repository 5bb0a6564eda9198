/*
 * Checks the records a scene is saved as: their JSON text, the search by uid across the typed
 * lists, copies that share nothing, and vectors kept as text, along with the list wrapper of
 * JsonHelper. The tests work on plain values and need no running app.
 */
#include <gtest/gtest.h>

#include "core/project/GameSaveManager.h"
#include "core/resting/JsonHelper.h"

namespace Mokura {

namespace {

// Fits the record types that have a uid and an aliasName.
template <class T>
std::shared_ptr<T> Named(const std::string& uid, const std::string& alias = "") {
  auto record = std::make_shared<T>();
  record->uid = uid;
  record->aliasName = alias;
  return record;
}

}  // namespace

// Compares whole texts, so a renamed, moved or added field fails here, as does a changed default
// such as dayTime -1. Neighbouring raw strings are joined into one.
TEST(SceneRecord, IsWrittenWithItsKeysInOrder) {
  EXPECT_EQ(
      ToJson(GameSaveManager()),
      R"({"FileVersion":1,"BuildMode":"0","positionObject":[],"rotationObject":[],"sizeObject":[],)"
      R"("materialNameObject":[],"nameObject":[],"aliasName":[],"uid":[],"SaveTime":"","dayTime":-1.0,)"
      R"("skyDome":true,"landscapePos":7,"IsBackgroundOverridden":false,)"
      R"("cameraBackgroudColor":{"r":0.0,"g":0.0,"b":0.0,"a":0.0},"cameraPosition":{"x":0.0,"y":0.0,"z":0.0},)"
      R"("cameraTarget":{"x":0.0,"y":0.0,"z":0.0},"annotationData":[],"worldTextData":[],"imageData":[],)"
      R"("videoData":[],"audioData":[],"object3DData":[]})");
  // Vectors of an object are written as strings, unlike the camera's vectors above, which are
  // numbers.
  EXPECT_EQ(ToJson(Object3DData()),
            R"({"aliasName":"","uid":"","scripts":[],"position":{"x":"0","y":"0","z":"0"},)"
            R"("scale":{"x":"0","y":"0","z":"0"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,)"
            R"("materialNameObject":"","nameObject":"","animation":{"name":"","playback":""}})");
}

TEST(SceneRecord, FindsReplacesAndRemovesByUid) {
  GameSaveManager scene;
  scene.SetImageData(Named<ImageObjectData>("twin", "image"));
  scene.SetImageData(Named<ImageObjectData>("second"));
  scene.SetTextData(Named<WorldTextData>("twin", "text"));
  // One uid may occur in several lists. The text is found before the image although it was added
  // later, so the order of the lists decides. Case matters.
  EXPECT_EQ(scene.GetObjectWithUID("twin")->aliasName, "text");
  EXPECT_EQ(scene.GetObjectWithUID("TWIN"), nullptr);

  // The type of the record picks the list, and the record with the same uid is replaced in its
  // place. The image list keeps its length of 2 and the text is untouched.
  scene.SetRecord(Named<ImageObjectData>("twin", "new image"));
  ASSERT_EQ(scene.imageData.size(), 2u);
  EXPECT_EQ(scene.imageData[0]->aliasName, "new image");

  // Each call removes one record, the one a search would find: first the text, then the image
  // behind it.
  scene.RemoveObjectWithUID("twin");
  EXPECT_EQ(scene.GetObjectWithUID("twin")->aliasName, "new image");
  scene.RemoveObjectWithUID("twin");
  EXPECT_EQ(scene.GetObjectWithUID("twin"), nullptr);
  EXPECT_EQ(scene.GetObjectWithUID("second"), scene.imageData[0]);
}

TEST(SceneRecord, FindsRecordsThatGotTheirUidLater) {
  GameSaveManager scene;
  for (int i = 0; i < 3; ++i) scene.object3DData.push_back(Named<Object3DData>(""));
  EXPECT_EQ(scene.GetObjectWithUID("late"), nullptr);
  // The uid is set straight on the record after a search has failed, and the scene is not told. A
  // search must not trust what an earlier one remembered.
  scene.object3DData[1]->uid = "late";
  EXPECT_EQ(scene.GetObjectWithUID("late"), scene.object3DData[1]);
  scene.object3DData[0]->uid = "first";
  // An empty uid is searched for like any other and finds the one record that has not been named.
  EXPECT_EQ(scene.GetObjectWithUID(""), scene.object3DData[2]);
}

TEST(SceneRecord, ACopySharesNothingAndKeepsItsOwnVersion) {
  GameSaveManager source, copy;
  source.FileVersion = 9;
  source.BuildMode = "1";
  source.dayTime = 12;
  source.SetAudioData(Named<AudioObjectData>("song"));
  // The file version and build mode stay those of the target, while the rest comes over. Records
  // are copied one by one, so moving the copied song leaves the source at "0".
  copy.CopyFrom(source);
  EXPECT_EQ(copy.FileVersion, 1);
  EXPECT_EQ(copy.BuildMode, "0");
  EXPECT_EQ(copy.dayTime, 12);
  copy.audioData[0]->position.x = "5";
  EXPECT_EQ(source.audioData[0]->position.x, "0");
}

TEST(ObjectRecord, CopiesWhatScenesShare) {
  AnnotationData source, copy;
  source.uid = "a";
  source.text = "look";
  source.type = "line";
  source.pos = {"1", "2", "3"};
  copy.CopyFrom(source);
  EXPECT_EQ(copy.text, "look");
  // The type is not among the things taken over.
  EXPECT_EQ(copy.type, "");
  EXPECT_EQ(copy.position, VectorValue("1", "2", "3"));  // older files keep it in `pos`
  // Once position is set it wins over pos, which otherwise stands in for it.
  source.position = {"0.1", "0", "0"};
  EXPECT_EQ(source.GetPosition(), source.position);
  // A record can be copied from its own type only; another one throws.
  EXPECT_ANY_THROW(WorldTextData().CopyFrom(source));
}

TEST(VectorValue, HoldsAtMostThreeDecimals) {
  // Rounds to three decimals and drops trailing zeros: 0.0004 becomes "0" and 1.9996 becomes "2".
  EXPECT_EQ(VectorValueExtension::ToVectorValue({0.0004f, 1.9996f, -2.5f}), VectorValue("0", "2", "-2.5"));
  // Leading blanks and exponents are read. One unreadable part makes the whole vector zero, so 1
  // and 3 are not kept below.
  EXPECT_EQ(VectorValueExtension::ToVector3({" 1.5", "-2e1", "0"}), Vec3(1.5f, -20, 0));
  EXPECT_EQ(VectorValueExtension::ToVector3({"1", "two", "3"}), Vec3(0));
}

TEST(JsonHelper, WrapsLists) {
  // The list is wrapped in an object under the key Items. FromJson takes the type of the elements,
  // not of the list.
  std::string text = JsonHelper::ToJson(std::vector<int>{1, 2});
  EXPECT_EQ(text, R"({"Items":[1,2]})");
  EXPECT_EQ(*JsonHelper::FromJson<int>(text), std::vector<int>({1, 2}));
}

}  // namespace Mokura
