#include <gtest/gtest.h>

#include "core/project/ProjectFile_V0.h"
#include "core/project/ProjectFile_V1.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"
#include "support/TemporaryHome.h"

namespace Mokura {

using PMOKData = PmokLoader::PMOKData;

namespace {

const std::string mark = "\xEF\xBB\xBF";

// One object of each kind, no field at its default.
const std::string sceneText =
    R"({"FileVersion":1,"BuildMode":"1","positionObject":[],"rotationObject":[],"sizeObject":[],)"
    R"("materialNameObject":[],"nameObject":[],"aliasName":[],"uid":[],"SaveTime":"then","dayTime":13.5,)"
    R"("skyDome":false,"landscapePos":3,"IsBackgroundOverridden":true,)"
    R"("cameraBackgroudColor":{"r":0.5,"g":0.25,"b":1.0,"a":1.0},"cameraPosition":{"x":1.0,"y":2.0,"z":3.0},)"
    R"("cameraTarget":{"x":4.0,"y":5.0,"z":6.0},)"
    R"("annotationData":[{"aliasName":"note","uid":"u1","scripts":[],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"7","y":"1","z":"1"},"rotation":{"x":"0","y":"90","z":"0"},"hidden":true,"label":"4",)"
    R"("text":"a \"note\"\nof ünï","nativeColor":{"r":1.0,"g":0.0,"b":0.0,"a":1.0},"textColor":"FFFFFF",)"
    R"("color":"FF0000","pos":{"x":"9","y":"8","z":"7"},"type":"line","direction":2,"title":"heading",)"
    R"("target":{"uuid":"u5","bone":"hand","position":{"x":0.5,"y":0.0,"z":0.0}}}],)"
    R"("worldTextData":[{"aliasName":"word","uid":"u2","scripts":["s"],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"1","y":"1","z":"1"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,"text":"Hello",)"
    R"("bevel":0.25,"extrude":2.0,"color":"00FF00","font":"Serif","version":2}],)"
    R"("imageData":[{"aliasName":"picture","uid":"u3","scripts":[],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"1","y":"1","z":"1"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,)"
    R"("imageURL":"https://example.org/a.png","imgHash":"abc","facingCamera":true}],)"
    R"("videoData":[{"aliasName":"film","uid":"u4","scripts":[],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"1","y":"1","z":"1"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,)"
    R"("videoURL":"https://example.org/a.mp4","loop":true,"greenScreen":true,"autoPlay":true,"sensGreenScreen":0.5}],)"
    R"("audioData":[{"aliasName":"song","uid":"u6","scripts":[],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"1","y":"1","z":"1"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,)"
    R"("audioURL":"https://example.org/a.mp3","autoPlay":true,"loop":true,"volume":80.0,"delay":1.5}],)"
    R"("object3DData":[{"aliasName":"chair","uid":"u5","scripts":[],"position":{"x":"1","y":"2","z":"3"},)"
    R"("scale":{"x":"1","y":"1","z":"1"},"rotation":{"x":"0","y":"0","z":"0"},"hidden":false,)"
    R"("materialNameObject":"wood","nameObject":"1_u7_1_mokf-my_chair.mok_id002",)"
    R"("animation":{"name":"wave","playback":"Loop"}}]})";

const std::string metadataText = R"({"projectId":"p1","hostId":"u7"})";
const std::string settingsText =
    R"({"navMode":1,"sceneInfos":[{"fileId":"s2","index":0,"sceneAlias":"intro","imageThumbnail":"t1",)"
    R"("sceneDescription":"the first","thumbnailVisibility":false,"isThumbnailChosen":true}],)"
    R"("cameraBackgroudColor":{"r":0.5,"g":0.5,"b":0.5,"a":1.0},"skyDome":false,)"
    R"("BGM":{"path":"https://example.org/b.mp3","volume":30.0,"position":{"x":1.0,"y":0.0,"z":0.0},"aliasName":"tune"}})";

// A comment before the first statement, with the very word in which scripts used to be cut.
const std::string script =
    "-- required by all scenes\nfunction Hop() end\nlocal u = require(\"util\")\nreturn 1";

Bytes Archive(const std::vector<std::pair<std::string, std::string>>& entries) {
  ZipWriter archive;
  for (auto& [name, content] : entries) archive.Add(name, content);
  return *archive.Write();
}

Bytes FullProject() {
  return Archive({{"pmokversion", mark + "1"},
                  {"scenes/s1", mark + sceneText},
                  {"scenes/s2", mark + sceneText},
                  {"scripts/Main.lua", mark + script},
                  {"scripts/__S_Global.lua", mark + "function G() end"},
                  {"images/t1.png", "\x89PNG 1"},
                  {"projectsettings/ObjectList.asset", mark + R"({"objects":["1_u7_1_mokf-my_chair.mok"]})"},
                  {"projectsettings/SceneSettings.asset", mark + settingsText},
                  {"MetaData.asset", mark + metadataText}});
}

std::string Describe(const Bytes& file) {
  auto archive = ZipReader::Open(file);
  if (!archive) return archive.Error();
  std::string all;
  for (auto& name : archive->Names()) all += name + ": " + std::string(AsText(*archive->Read(name))) + "\n";
  return all;
}

class ProjectFile : public testing::Test {
 protected:
  TemporaryHome home;
  std::string path = home.Path() + "/new folder/p1.pmok";
};

}  // namespace

TEST_F(ProjectFile, IsSavedWithNothingLost) {
  auto project = PmokLoader::Read(FullProject());
  ASSERT_TRUE(project) << project.Error();
  ASSERT_TRUE(PmokLoader::CreatePmok(2, **project, path));
  std::string saved = Describe(*Files::Read(path)), original = Describe(FullProject());
  std::string time = (*project)->sceneList.scenes[0]->data->SaveTime;
  ASSERT_EQ(time.size(), std::string("2024-01-31 12:00:00").size());
  for (size_t at; (at = original.find("\"then\"")) != std::string::npos;) original.replace(at + 1, 4, time);
  EXPECT_EQ(saved, original);

  (*project)->sceneList.scenes[1]->data->GetObjectWithUID("u3")->hidden = true;
  ASSERT_TRUE(PmokLoader::CreatePmok(1, **project, path));
  auto again = PmokLoader::Read(*Files::Read(path));
  EXPECT_TRUE((*again)->sceneList.GetSceneFileWithFileId("s2")->data->imageData[0]->hidden);
  EXPECT_FALSE((*again)->sceneList.GetSceneFileWithFileId("s1")->data->imageData[0]->hidden);
}

TEST_F(ProjectFile, OpensWithOddEntries) {
  std::string thumbnail = "images/broken.png";
  Bytes file =
      Archive({{thumbnail, "some picture that gets damaged"},
               {"Images/", ""},
               {"images/.png", ""},
               {"scenes/", ""},
               {"scenes/short", "ab"},
               {"scenes/empty", mark},
               {"SCENES/One.json", mark + sceneText},
               {"scripts/Odd.lua", "\xC3\xAF\xC2\xBB\xC2\xBF" + mark + "\x01 \n--\r\n" + script + " \r\n"},
               {"MetaData.ASSET", mark + metadataText},
               {"readme.txt", "?"}});
  file[30 + thumbnail.size() + 4] ^= 0x55;
  LogCapture log;
  auto read = PmokLoader::Read(file);
  ASSERT_TRUE(read) << read.Error();
  PMOKData& project = **read;
  ASSERT_EQ(project.sceneList.scenes.size(), 1u);
  EXPECT_EQ(project.sceneList.scenes[0]->fileId, "One");
  EXPECT_EQ(ToJson(*project.sceneList.scenes[0]->data), sceneText);
  ASSERT_EQ(project.scriptList.files.size(), 1u);
  EXPECT_EQ(project.scriptList.files[0]->script, "--\n" + script);
  EXPECT_TRUE(project.imageList.files.empty());
  EXPECT_EQ(project.metadata->hostId, "u7");
  EXPECT_EQ(project.sceneSettings, nullptr);
  EXPECT_TRUE(log.Contains("file is empty"));
  EXPECT_TRUE(log.Contains(thumbnail));
  EXPECT_TRUE(PmokLoader::CreatePmok(1, project, path)) << "what was missing is written as new";
}

TEST_F(ProjectFile, ReadsWhatIsNoCharacterAsTheSignForIt) {
  const std::pair<const char*, const char*> cases[] = {
      {"a\xFF z", "a\uFFFD z"},
      {"\xE2\x82", "\uFFFD\uFFFD"},  // cut off
      {R"(\ud83d)", "\uFFFD"},
      {R"(\ud83d\u0041)",
       "\uFFFD"
       "A"},
      {R"(\ude00!)", "\uFFFD!"},
      {R"(\ud83d\ude00 \\ud83d ü)", "\U0001F600 \\ud83d ü"},
  };
  for (auto& [text, expected] : cases) {
    auto project = PmokLoader::Read(Archive(
        {{"scenes/s1", mark + sceneText}, {"MetaData.asset", mark + R"({"hostId":")" + text + "\"}"}}));
    ASSERT_TRUE(project) << project.Error();
    EXPECT_EQ((*project)->metadata->hostId, expected) << text;
  }
}

TEST_F(ProjectFile, NumbersThatAreNoneKeepTheirDefault) {
  for (std::string number :
       {std::string("NaN"), std::string("-Infinity"), std::string("1e999"), std::string(400, '9')}) {
    std::string settings = R"({"BGM":{"volume":)" + number + R"(,"aliasName":"a \"NaN\""},"navMode":1e0})";
    auto project = PmokLoader::Read(Archive({{"projectsettings/SceneSettings.asset", mark + settings}}));
    ASSERT_TRUE(project) << project.Error();
    EXPECT_EQ((*project)->sceneSettings->BGM->volume, 0) << number;
    EXPECT_EQ((*project)->sceneSettings->BGM->aliasName, "a \"NaN\"");
    EXPECT_EQ((*project)->sceneSettings->navMode, PmokLoader::SceneNavMode::PrevNext);
  }
}

TEST_F(ProjectFile, ThingsOfOneIdGetTheirOwnAndCanBeSaved) {
  std::string info = R"({"fileId":"s1"},)", other = R"({"BuildMode":"other"})";
  for (int listed : {1, 2, 3}) {
    std::string infos;
    for (int i = 0; i < listed; ++i) infos += info;
    infos.pop_back();
    Bytes file =
        Archive({{"scenes/s1", mark + sceneText},
                 {"Scenes/s1", mark + other},
                 {"scripts/a.lua", mark + "return 1"},
                 {"Scripts/a.lua", mark + "return 2"},
                 {"images/t.png", "1"},
                 {"Images/t.png", "2"},
                 {"projectsettings/SceneSettings.asset", mark + R"({"sceneInfos":[)" + infos + "]}"}});
    auto opened = PmokLoader::Read(file);
    ASSERT_TRUE(opened) << opened.Error();
    ASSERT_TRUE(PmokLoader::CreatePmok(1, **opened, path));
    auto reread = *PmokLoader::Read(*Files::Read(path));
    PMOKData& saved = *reread;
    auto& scenes = saved.sceneSettings->sceneInfos;
    ASSERT_EQ(scenes.size(), 2u);
    EXPECT_EQ(scenes[0]->fileId, "s1");
    for (size_t i = 0; i < scenes.size(); ++i) {
      auto scene = saved.sceneList.GetSceneFileWithFileId(scenes[i]->fileId);
      ASSERT_TRUE(scene);
      EXPECT_EQ(scene->data->BuildMode, i == 1 ? "other" : "1");
    }
    EXPECT_EQ(saved.scriptList.files[0]->fileId, "a.lua");
    EXPECT_EQ(saved.scriptList.files[1]->script, "return 2");
    EXPECT_EQ(AsText(saved.imageList.files[1]->pngFile), "2");
  }
}

TEST_F(ProjectFile, ThatHasSettingsIsNoneOfTheOldestWhateverItsVersionSays) {
  std::string settings = "projectsettings/SceneSettings.asset";
  for (const char* version : {"1", "one", ""}) {
    Bytes file = Archive(
        {{"pmokversion", mark + version}, {"scenes/s1", mark + sceneText}, {settings, mark + settingsText}});
    EXPECT_EQ((*PmokLoader::Read(file))->pmokversion, 1) << version;
  }
}

TEST_F(ProjectFile, ADamagedSceneKeepsItFromOpening) {
  Bytes file = Archive({{"pmokversion", mark + "1"}, {"scenes/s1", mark + "{\"aud"}});
  std::string finished, error;
  PmokLoader::OpenPmok(
      file, [&](auto) { finished = "yes"; }, [&](auto& message) { error = message; });
  EXPECT_EQ(finished, "");
  EXPECT_NE(error.find("scenes/s1"), std::string::npos);

  PmokLoader::OpenPmok(
      FullProject(), [](auto) { throw std::runtime_error("listener failed"); },
      [&](auto& message) { error = message; });
  EXPECT_EQ(error, "listener failed");
  PmokLoader::OpenPmok(ToBytes("no archive"), nullptr);
}

TEST_F(ProjectFile, OpensWithoutScenesOnlyWhenItNeverHadOne) {
  const std::pair<std::string, std::string> version{"pmokversion", mark + "1"},
      script{"scripts/Main.lua", mark + "return 1"};
  auto withSettings = [](const std::string& text) {
    return std::pair<std::string, std::string>("projectsettings/SceneSettings.asset", mark + text);
  };
  EXPECT_FALSE(PmokLoader::Read(Archive({version, script})));
  EXPECT_FALSE(PmokLoader::Read(Archive({version, script, withSettings(settingsText)})));
  EXPECT_FALSE(PmokLoader::Read(Archive({version, {"scenes/s1", mark}, withSettings(settingsText)})));
  EXPECT_TRUE(PmokLoader::Read(Archive({version, withSettings("{}")})));
  PMOKData newProject;
  EXPECT_TRUE(PmokLoader::Read(*PmokLoader::EncodePmok(1, newProject)));
  auto later = PmokLoader::Read(Archive({{"pmokversion", mark + "9"}}));
  EXPECT_TRUE(later && !(*later)->CheckVersion()) << "they are elsewhere: the app has to be renewed";
}

TEST_F(ProjectFile, OfVersionZeroHoldsOneSceneAndNothingElse) {
  auto project = PmokLoader::Read(FullProject());
  ASSERT_TRUE(PmokLoader::CreatePmok(0, **project, path));
  Bytes file = *Files::Read(path);
  EXPECT_EQ(Describe(file), "ProjectData.data: " + mark + sceneText + "\n");
  auto old = PmokLoader::Read(file);
  ASSERT_TRUE(old);
  EXPECT_EQ((*old)->pmokversion, 0);
  ASSERT_EQ((*old)->sceneList.scenes.size(), 1u);
  EXPECT_EQ((*old)->sceneList.scenes[0]->fileId, "ProjectData");
  EXPECT_FALSE((*old)->metadata || (*old)->objectList || (*old)->sceneSettings);
  EXPECT_EQ(ProjectFile_V0::OpenPmok(*ZipReader::Open(file)).ValueOr(nullptr)->sceneList.scenes.size(), 1u);
}

TEST_F(ProjectFile, AFailedSaveLeavesTheEarlierFile) {
  ASSERT_TRUE(Files::Write(path, "earlier"));
  auto project = PmokLoader::Read(FullProject());
  (*project)->sceneList.scenes[1]->fileId = "s1";  // two entries of one name
  EXPECT_FALSE(PmokLoader::CreatePmok(1, **project, path));
  (*project)->sceneList.scenes[1]->fileId = "s2";
  std::string script = std::exchange((*project)->scriptList.files[0]->script, std::string(17 << 20, ' '));
  EXPECT_FALSE(PmokLoader::CreatePmok(1, **project, path)) << "it could not be opened again";
  (*project)->scriptList.files[0]->script = script;
  (*project)->sceneList.scenes[1]->data = nullptr;
  EXPECT_FALSE(PmokLoader::CreatePmok(1, **project, path));
  LogCapture log;
  EXPECT_FALSE(PmokLoader::CreatePmok(3, **project, path));
  EXPECT_TRUE(log.Contains("File version 3 is not yet supported"));
  PMOKData empty;
  EXPECT_FALSE(PmokLoader::CreatePmok(0, empty, path));
  EXPECT_EQ(*Files::ReadText(path), "earlier");
}

TEST_F(ProjectFile, ListsEachObjectOnceAndPassesOverOddNames) {
  auto project = PmokLoader::Read(FullProject());
  auto& objects = (*project)->sceneList.scenes[0]->data->object3DData;
  for (std::string name :
       {"a_b", "11_furnitures_17_laptop-01_id003(Clone)", "11_furnitures_17_laptop-01_id004"}) {
    auto object = std::make_shared<Object3DData>();
    object->nameObject = name;
    objects.push_back(object);
  }
  (*project)->objectList = nullptr;
  (*project)->PopulateObjectList();
  EXPECT_EQ((*project)->objectList->objects,
            std::vector<std::string>({"1_u7_1_mokf-my_chair.mok", "11_furnitures_17_laptop-01"}));
}

TEST_F(ProjectFile, CanBeEditedUnlessAllItsScriptsAreOfAnotherEditor) {
  auto project = PmokLoader::Read(FullProject());
  EXPECT_TRUE((*project)->CanBeEdited());
  (*project)->scriptList.files[0]->fileId = "game.lua";  // such as a user may add
  EXPECT_TRUE((*project)->CanBeEdited());
  (*project)->scriptList.files[1]->fileId = "Main.lua";
  EXPECT_FALSE((*project)->CanBeEdited());
  EXPECT_TRUE(PMOKData().CanBeEdited());
}

TEST(OldScene, GetsRecordsForItsParallelLists) {
  auto scene = ProjectFile_V0::ConvertGameSaveManagerFromJson(
      R"({"nameObject":{"1":"b\"x","0":"a"},"positionObject":{"0":{"x":"1","y":"2","z":"3"},"1":{"x":"4"}},)"
      R"("sizeObject":[{"x":"5","y":"5","z":"5"}],"aliasName":["first"]})");
  ASSERT_TRUE(scene) << scene.Error();
  ProjectFile_V1::ConvertV0ToV1(**scene);
  auto& objects = (*scene)->object3DData;
  ASSERT_EQ(objects.size(), 2u);
  EXPECT_EQ(objects[0]->nameObject, "b\\x");
  EXPECT_EQ(objects[0]->aliasName, "first");
  EXPECT_EQ(objects[0]->position, VectorValue("1", "2", "3"));
  EXPECT_EQ(objects[0]->scale, VectorValue("5", "5", "5"));
  EXPECT_EQ(objects[1]->nameObject, "a");
  EXPECT_EQ(objects[1]->scale, VectorValue("1", "1", "1"));
  EXPECT_TRUE((*scene)->positionObject.empty() && (*scene)->nameObject.empty());

  auto old = ProjectFile_V1::ConvertV1ToV0(**scene);
  EXPECT_EQ(old->nameObject, std::vector<std::string>({"b\\x", "a"}));
  EXPECT_EQ(old->object3DData.size(), 2u);
  EXPECT_FALSE(ProjectFile_V0::ConvertGameSaveManagerFromJson("{"));
  EXPECT_TRUE(ProjectFile_V0::ConvertGameSaveManagerFromJson("[]"));
}

}  // namespace Mokura
