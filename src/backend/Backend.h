#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "backend/DynamicConfiguration.h"
#include "backend/FromApp.h"
#include "backend/IGameDataModule.h"
#include "backend/Locations.h"
#include "backend/api/IMokuraAPI.h"
#include "backend/records/RoomDB.h"
#include "backend/records/ViewerConfigs.h"
#include "engine/net/Http.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Mokura {

struct CollectorUser;
struct TarvoUser;
class UserDataModule;
class IRoomDataModule;

// The app's way to its files and servers. One for the process, kept across app scenes. Main thread only.
//
// Operations with callbacks call exactly one of them, once; callbacks may be absent. They run on the Backend
// and go on when the app scene changes. Operations that return a Routine run on whatever component starts
// them, and end with it.
class Backend : public Component {
 public:
  using Done = std::function<void()>;
  using OnText = std::function<void(const std::string&)>;
  using OnBytes = std::function<void(const Bytes&)>;
  using OnFraction = std::function<void(float)>;  // from 0 to 1
  using OnReply = std::function<void(HttpResponse&)>;
  using OnTexture = std::function<void(TexturePtr)>;
  using OnRoom = std::function<void(RoomDBPtr)>;
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;
  using OnProject = std::function<void(PMOKDataPtr)>;

  static Backend& Instance();  // made when first asked for; not while an app scene is being built

  std::shared_ptr<IGameDataModule> GameDataModule;
  std::shared_ptr<IMokuraAPI> MokuraAPI;
  std::shared_ptr<ContentConfiguration> contentConfiguration;
  // Not offered by this app: always empty.
  std::shared_ptr<IRoomDataModule> RoomDataModule;
  std::shared_ptr<UserDataModule> UserDataModule;
  void Constructor(std::shared_ptr<IGameDataModule> gameDataModule, std::shared_ptr<IMokuraAPI> mokuraAPI,
                   std::shared_ptr<ContentConfiguration> contentConfiguration);

  DynamicConfiguration Config;
  std::string saveDataPath;            // the root of the app's stored data; ends with "/". Prefer Locations
  std::string getSaveDataPath;         // the same as a file address
  std::string streamingAssetDataPath;  // data that came with the app
  std::string pathPlatform;            // the folder of bundles for this platform: "android"

  // --- Requests (BackendRequests.cpp). `uri`: an address, which may come from a project, or
  // `FromApp(address)` for what the app itself asks; that may be a file of this device ("file://..."), too.
  // `timeOut` in seconds; 0: none, as long as something moves. Without `OnTimeOut`, `OnError` hears of a
  // time-out too.
  Routine GetRequest(HttpRequest uri, OnReply OnFinished, OnText OnError, double timeOut = 0,
                     OnText OnTimeOut = {});
  Routine GetRequestWithProgress(HttpRequest uri, OnReply OnFinished, OnText OnError, int timeOut = 0,
                                 OnFraction OnProgress = {}, OnText OnTimeOut = {});
  Routine GetTextureRequest(HttpRequest uri, OnTexture OnFinished, OnText OnError, int timeOut = 0,
                            OnFraction OnProgress = {}, OnText OnTimeOut = {});
  // Also writes the reply to `localSavePath`, when there is one.
  Routine DownloadAssetRequest(HttpRequest uri, OnBytes OnSuccess, OnText OnError,
                               std::string localSavePath = "", OnFraction downloadProgress = {});
  void DownloadAssetAndSave(HttpRequest pathUrl, OnBytes OnFinished, OnText OnError);  // saves nothing
  void DownloadMarkerData(HttpRequest path, OnBytes OnComplete, OnText OnError);
  void DownloadAndShare(const std::string& pathurl);
  // Asks whether a private link may be opened; the answer is the server's JSON.
  void VerifyPrivateUrl(const std::string& token, OnText OnFinished, OnText OnError);

  // The addresses of the storage servers, fetched anew every three hours at most.
  Routine GetRemoteConfigData(Done OnFinished);

  // --- Projects (ProjectRecords.cpp): the server's records, and their copies on this device, which are a
  // StoredProject's.
  void GetOnlineDBrooms(const std::string& projectId, bool saveToLocal, OnRoom OnFinished, OnText OnError,
                        bool fallBackServer = false);
  void GetLocalDBroomsData(const std::string& projectID, OnRoom OnComplete, OnText OnError);
  void CheckProjectExist(const std::string& projectId, Done OnProjectExist, Done OnProjectNotExist,
                         bool fallBackServer = false);
  void GetViewerConfigs(const std::string& projectId, std::function<void(const ViewerConfigs&)> OnFinished,
                        OnText OnError, bool fallBackServer = false);
  // `OnError` gets what to tell the user, here and in UpdateProjectID. `unsaved`: see StoredProject::Rename.
  void UpdateLocalProjectName(const std::string& projectID, const std::string& newProjectName, Done OnSuccess,
                              OnText OnError, std::optional<RoomDB> unsaved = {});
  void RenameLocalDBroom(const std::string& projectID, const std::string& projectName);
  // Moves a project's files after the server gave it another id.
  void UpdateProjectID(const std::string& prevProjectID, const std::string& newProjectID, int pmokVersion,
                       Done OnFinished, OnText OnError);
  void DeleteLocalProject(const std::string& ProjectID);

  // Project files (ProjectFiles.cpp).
  void GetProjectData(const std::string& projectId, const std::string& hostId, bool isFromServer,
                      OnProject OnFinished, OnText OnError);
  Routine GetClassicProjectData(std::string projectId, std::string hostID, OnProject OnFinished,
                                OnText OnError);

  // --- What projects are built from (ProjectObjects.cpp)
  void DownloadCustomComponent(const std::string& objectId);  // into the cache
  bool checkLocalItemExist(const std::string& itemID);
  // `maxSize`: the edge in pixels of the server's resized copy; 0 or `useOriginalTexture`: the full picture.
  Routine RequestTextureBaseOnQuality(std::string textureName, std::string mokId, int maxSize, int quality,
                                      OnTexture onSuccess, OnText onError, bool useOriginalTexture,
                                      bool fallbackError);
  // Has the server make a resized copy.
  void GenerateTextureBaseOnQuality(const std::string& pathurl, int maxSizeTexture, int qualityTexture,
                                    OnText onSuccess, OnText onError);
  // A list of markers as JSON: the columns of ListMarkerData, but "MokuraMarker" as the server sends it.
  void GetMarkerData(const std::string& markeBundlerName, OnText OnFinished, OnText OnError);

  // --- Services that this app doesn't have: they return at once and never call back.
  void SetMessagingToken(const std::string&) {}
  void RemoveMessagingToken(const std::string&) {}
  void SetSeenNotification(const std::string&, const std::string&, int) {}

  // --- Campaigns' games (CampaignRequests.cpp): their settings as JSON, who plays, and each new score. The
  // treasure hunt has one campaign, the collector one for each event.
  void GetTarvoGameplayContent(OnText OnFinished);
  void SetTarvoUserData(const TarvoUser& user);
  void UpdateTarvoScore(int score, const std::string& player);
  void GetCollectorGameplayContent(const std::string& campaign, OnText OnFinished);
  void SetCollectorUserData(const CollectorUser& user, const std::string& campaign);
  void UpdateCollectorScore(const std::string& campaign, int score, const std::string& player,
                            const std::string& session);

  void OnComponentCreated() override;

 private:
  void SetPaths();
  void SetAddresses();
  Routine IEGetLocalProject(std::string projectId, OnProject OnFinished, OnText OnError);
  Routine IEGetServerProject(std::string projectId, std::string hostId, OnProject OnFinished, OnText OnError);
  Routine IEGetMarkerData(std::string bundle, OnText OnFinished, OnText OnError);

  static Ref<Backend> instance_;
  bool remoteConfigInitialized_ = false;
};

}  // namespace Mokura
