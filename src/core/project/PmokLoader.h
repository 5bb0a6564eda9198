#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/project/GameSaveManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

namespace Mokura {

// Reads and writes project files (".pmok"): zip archives that hold a project's scenes, scripts, thumbnails
// and settings.
class PmokLoader {
 public:
  static constexpr int DefaultPMOKVersion = 1;

  enum class SceneNavMode { Thumbnail, PrevNext, None };

  struct MetaData {
    std::string projectId, hostId;
    RECORD_FIELDS(projectId, hostId)
  };

  struct BGM {
    std::string path;  // address of the background music; empty: none
    float volume = 0;  // percent
    Vec3 position{0};
    std::string aliasName;
    RECORD_FIELDS(path, volume, position, aliasName)
  };

  struct SceneInfo {
    std::string fileId;
    int index = 0;
    std::string sceneAlias;
    std::string imageThumbnail;  // hash of the picture, which scenes may share
    std::string sceneDescription;
    bool thumbnailVisibility = true;
    bool isThumbnailChosen = false;  // by the user: it stays when the scene changes
    RECORD_FIELDS(fileId, index, sceneAlias, imageThumbnail, sceneDescription, thumbnailVisibility,
                  isThumbnailChosen)
  };

  struct SceneSettings {
    SceneNavMode navMode = SceneNavMode::Thumbnail;
    std::vector<std::shared_ptr<SceneInfo>> sceneInfos;  // in the order of the project's scenes
    Color cameraBackgroudColor{0, 0, 0, 0};
    bool skyDome = true;
    std::shared_ptr<PmokLoader::BGM> BGM = std::make_shared<PmokLoader::BGM>();
    RECORD_FIELDS(navMode, sceneInfos, cameraBackgroudColor, skyDome, BGM)
  };

  struct ObjectList {
    std::vector<std::string> objects;  // inventory ids, each once
    RECORD_FIELDS(objects)
  };

  struct SceneFile {
    std::string fileId;
    GameSaveManagerPtr data;
    bool thumbnailVisibility = true;
  };
  struct SceneList {
    std::vector<std::shared_ptr<SceneFile>> scenes;
    std::shared_ptr<SceneFile> GetSceneFileWithFileId(const std::string& id) const;
  };

  struct ScriptFile {
    std::string fileId;  // the file name with its extension
    std::string script;
  };
  struct ScriptList {
    std::vector<std::shared_ptr<ScriptFile>> files;
  };

  struct ImageFile {
    Bytes pngFile;
    std::string fileId;
  };
  struct ImageList {
    std::vector<std::shared_ptr<ImageFile>> files;
  };

  // A whole project file in memory. Parts that a file lacks are null.
  struct PMOKData {
    std::shared_ptr<MetaData> metadata = std::make_shared<MetaData>();
    int pmokversion = 0;
    SceneList sceneList;
    ScriptList scriptList;
    std::shared_ptr<ObjectList> objectList = std::make_shared<ObjectList>();
    std::shared_ptr<SceneSettings> sceneSettings = std::make_shared<SceneSettings>();
    ImageList imageList;

    void PopulateObjectList();  // adds the inventory ids of all 3D objects
    void UpdateSaveTime(const std::string& time);
    // Fails for files of later versions. Who opens a project to show or to save it asks first: what we don't
    // know of would be lost.
    Result<void> CheckVersion() const;
    // Whether the editor here can change the project: what it has saved has scripts named "__S_...", beside
    // those that the user has added.
    bool CanBeEdited() const;
  };
  using PMOKDataPtr = std::shared_ptr<PMOKData>;

  static Result<PMOKDataPtr> Read(ByteView file);
  // `Read` with callbacks, called before it returns; a failure inside `OnFinished` is reported to `OnError`
  // too.
  static void OpenPmok(ByteView file, const std::function<void(PMOKDataPtr)>& OnFinished,
                       const std::function<void(const std::string&)>& OnError = nullptr);

  static Result<Bytes> EncodePmok(int version, PMOKData& input);
  // Writes beside the target first: an earlier file survives a write that fails.
  static Result<void> CreatePmok(int version, PMOKData& input, const std::string& path);
};

}  // namespace Mokura
