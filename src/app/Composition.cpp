/*
 * Connects the parts of the app before its first scene is loaded. ComposeApp registers bindings,
 * templates and components, creates the objects that provide services, and then names the builder
 * of each app scene. UseSite comes later, once the site process runs, and fills in the SiteKey
 * service whose account check ComposeApp has set. Both find accounts in the same folder of the
 * app's storage.
 */
#include "app/Composition.h"

#include "app/ProjectOpener.h"
#include "app/scenes/AppScenes.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/GuestProject.h"
#include "core/device/QualitySettingsManager.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/Resources.h"
#include "core/state/SyncContext.h"
#include "core/utilities/I18n.h"
#include "core/utilities/MokuraUtility.h"
#include "devtools/RegisterDevTools.h"
#include "editor/EditorScene.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/text/Fonts.h"
#include "engine/web/WebEngine.h"
#include "games/campaign/CampaignScenes.h"
#include "games/letters/LetterTracing.h"
#include "interactions/library_objects/LibraryObjectComponents.h"
#include "interactions/sounds/SoundManager.h"
#include "loading/LoadingScene.h"
#include "markers/content/MarkerLoader.h"
#include "markers/content/QuizMarkers.h"
#include "markers/content/TrackerMarkerDownloader.h"
#include "markers/qr/RegisterQRMarkers.h"
#include "markers/users/MobileMarkerAPI.h"
#include "project/composition/Installers.h"
#include "scene_menus/MenuManagerScene.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/media/ExternalAudioPlayer.h"
#include "site/Accounts.h"
#include "site/SiteProcess.h"
#include "tutorials/EditorTutorial.h"
#include "tutorials/landing/LandingPage.h"
#include "ui/RegisterWidgets.h"
#include "viewer/ar/ARSystemLoader.h"
#include "viewer/touch/ObjectTools.h"
#include "web/RegisterWeb.h"

namespace Mokura {

namespace {

// What was begun when the app ended, or left by an older one.
void PutProjectsInOrder() {
  // The job gets its own copy of the locations and does its three steps one after another on a
  // background thread. ComposeApp does not wait for it, so the app may already be starting while
  // projects are still being put in order.
  InBackground([where = Locations::Instance()]() -> Result<void> {
    StoredProject::FinishMoves(where);
    ProjectOpener::SeparateChangedSamples(where);
    GuestProject::DeleteAbandoned(where);
    return {};
  });
}

// Makes a new object at each call. What the callers share is the folder, not the object.
Site::Accounts AccountsOf(App& app) { return Site::Accounts(app.Service<Storage>().Root() + "/Site"); }

}  // namespace

void ComposeApp(App& app) {
  SyncContext::Init();
  MokuraUtility::WatchFrameRate();
  I18n::Instance().TakeLanguage();
  ProjectInstaller::InstallBindings(app);
  Fonts::AddFolder(Resources::Path("fonts"));
  RegisterWidgets(app);
  Web::RegisterWeb(app);
  // Whoever asks for IProjectEditing gets the app's one ProjectOpener, and need not know that
  // class.
  app.Bindings().Bind<IProjectEditing>().ToInstance(app.Service<ProjectOpener>());
  RegisterSceneObjectTemplates(app);
  Interactions::RegisterLibraryObjectComponents();
  Viewer::RegisterTouchComponents();
  Viewer::ARSystemLoader::Register(app);
  Editor::RegisterAR(app);
  Markers::MarkerLoader::Register(app);
  Markers::RegisterMarkerBehaviours();
  Markers::RegisterQRMarkers(app);
  Markers::MobileMarkerAPI::Bind(app);
  Tutorials::RegisterTutorials(app);
  ExternalAudioPlayer::OfferBackgroundMusic(app);

  app.CreateObject("SoundManager").AddComponent<Interactions::SoundManager>();
  SceneObject& services = app.CreateObject("Services");
  services.AddComponent<Backend>();
  services.AddComponent<QualitySettingsManager>();
  // Without this, the object would go with the scene it was made in, and Backend and
  // QualitySettingsManager with it.
  app.KeepAcrossScenes(services);
  // The function owns its Accounts, because it is called long after ComposeApp has returned. It
  // looks the id up at each call, so the answer is not fixed at the start.
  app.Service<SiteKey>().hasAccount = [accounts = AccountsOf(app)](auto& id) {
    return accounts.Find(id).has_value();
  };
  PutProjectsInOrder();
  app.CreateObject("TrackerMarkerDownloader").AddComponent<Markers::TrackerMarkerDownloader>();

  // Each name is paired with a function that builds the scene. The functions are handed over, not
  // called, so no scene is built here.
  app.RegisterScene(AppScenes::Start, BuildSplashscreen);
  app.RegisterScene(AppScenes::Home, BuildHomeScene);
  app.RegisterScene(AppScenes::HostApp, BuildHostAppScene);
  app.RegisterScene(AppScenes::Menus, SceneMenus::BuildMenuManagerScene);
  RegisterLoadingScene(app);
  app.RegisterScene(AppScenes::Viewer, BuildViewerScene);
  app.RegisterScene(AppScenes::Scanner, BuildMarkerScanScene);
  app.RegisterScene(AppScenes::Editor, BuildEditorScene);
  app.RegisterScene(AppScenes::LandingPage, Tutorials::BuildLandingPage);
  app.RegisterScene(AppScenes::LetterTracing, Games::BuildLetterTracing);
  app.RegisterScene(AppScenes::TreasureHunt, Games::BuildTreasureHunt);
  app.RegisterScene(AppScenes::ARCollector, Games::BuildARCollector);
  DevTools::RegisterDevTools(app);
}

void UseSite(App& app, Site::SiteProcess& site) {
  auto& key = app.Service<SiteKey>();
  // Address and cookie are known only after the site has started, which is why they are not set in
  // ComposeApp.
  key.site = site.Address();
  key.cookie = site.Cookie();
  // The home page says it, too, but links lead past it.
  if (auto user = AccountsOf(app).Current()) GameStatic::UserID = user->AuthID;
  // The site runs on this computer, and a proxy would look for a local address on its own machine.
  app.Service<WebEngine>().AvoidProxies();
  // Holds references to the site, the key and the engine, so all three must live as long as pages
  // are loaded. Address and cookie are read at each load, not now.
  app.Service<WebEngine>().BeforeLoading = [&site, &key, &pages = app.Service<WebEngine>()] {
    site.TryAgain();
    // Path=/ sends the cookie with requests for all of the site's pages, HttpOnly hides it from
    // their scripts, and SameSite=Strict keeps it out of requests that other sites cause.
    pages.SetCookie(key.site, key.cookie + "; Path=/; HttpOnly; SameSite=Strict");
  };
}

}  // namespace Mokura
