/*
 * Fills the containers from which the app and its app scenes take their services. The app's
 * services are bound once; each app scene then gets its managers as components on new objects,
 * bound as ready instances. PlaceManagers is the part that all three scene installers share, and
 * PlaceViewing adds what the viewer and the marker scanner need on top. The holders for project
 * objects are made below `world`, apart from the managers.
 */
#include "project/composition/Installers.h"

#include "backend/GameDataModuleMobile.h"
#include "backend/api/MobileClientMokAPI.h"
#include "core/project/ComponentTracker.h"
#include "core/state/ContentConfiguration.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "project/ProjectManager.h"
#include "project/ViewerProjectLoader.h"
#include "project/composition/NoEditor.h"

namespace Mokura {

void ProjectInstaller::InstallBindings(App& app) {
  GameStatic::ReadSettings();
  Container& bindings = app.Bindings();
  auto environment = APIEnvironment(Settings::Number("aPIEnvironment"));
  bindings.Bind<IMokuraAPI>().To<MobileClientMokAPI>(environment);
  bindings.Bind<AsyncProcessor>().ToNewComponent().NonLazy();
  bindings.Bind<IGameDataModule>().To<GameDataModuleMobile>().NonLazy();
  bindings.Bind<ContentConfiguration>().ToShared(
      std::make_shared<ContentConfiguration>(ContentConfiguration::FromSettings()));
  // Comes last, when all the bindings above are registered, so that a service created here can ask
  // for one of the others.
  bindings.CreateNonLazy();
}

namespace {

// Returns the component by reference, so that the caller can set its holder in the same statement.
template <class T>
T& Place(AppScene& scene, const char* name, SceneObject* parent = nullptr) {
  T& component = scene.CreateObject(name, parent).AddComponent<T>();
  scene.Bindings().Bind<T>().ToInstance(component);
  return component;
}

// Only the holders go below `world`; the managers stay below "Managers", so moving or scaling
// `world` acts on the objects and not on them.
void PlaceManagers(AppScene& scene, SceneObject& world) {
  auto& managers = scene.CreateObject("Managers");
  Place<SceneProjectDataManager>(scene, "SceneProjectDataManager", &managers);
  Place<CustomComponentController>(scene, "CustomComponentController", &managers);
  Place<Object3DManager>(scene, "Object3DManager", &managers).object3DHolder =
      scene.CreateObject("Creations", &world);
  Place<ImageManager>(scene, "ImageManager", &managers).imageHolder = scene.CreateObject("Images", &world);
  Place<WorldTextManager>(scene, "WorldTextManager", &managers).textParent =
      scene.CreateObject("Texts", &world);
  Place<VideoManager>(scene, "VideoManager", &managers).videoHolder = scene.CreateObject("Videos", &world);
  Place<AnnotationManager>(scene, "AnnotationManager", &managers).AnnotationParent =
      scene.CreateObject("Annotations", &world);
  scene.Bindings().Bind<LoadGameSettings>().To<LoadGameSettings>();
}

// Viewer and marker scanner.
void PlaceViewing(AppScene& scene, SceneObject& world) {
  PlaceManagers(scene, world);
  Place<AudioManager>(scene, "AudioManager").audioHolder = scene.CreateObject("Sounds", &world);
  // One NoEditor stands in as IEditorHub for the whole app scene. The editor's installer doesn't
  // bind that type, which is why this line is here and not in PlaceManagers.
  scene.Bindings().Bind<IEditorHub>().ToInstance(scene.CreateObject("NoEditor").AddComponent<NoEditor>());
  Place<ViewerProjectLoader>(scene, "ViewerProjectLoader");
}

}  // namespace

void CreationViewerInstaller::InstallBindings(AppScene& scene, SceneObject& world) {
  PlaceViewing(scene, world);
  // PlaceViewing must have run: it creates "Creations", and the result of FindChild is used
  // without a test.
  world.FindChild("Creations")->SetTag("creationHolder");  // where scripts put the bodies that they make
}

void ARMarkerScanInstaller::InstallBindings(AppScene& scene, SceneObject& world) {
  PlaceViewing(scene, world);
  Place<ComponentTracker>(scene, "ComponentTracker");
}

// Places no AudioManager, unlike the two above; the loading code tests for one before it loads
// music or sounds.
void SimpleBuildModeInstaller::InstallBindings(AppScene& scene, SceneObject& world) {
  PlaceManagers(scene, world);
  Place<ComponentTracker>(scene, "ComponentTracker");
  Place<ProjectManager>(scene, "ProjectManager");
}

}  // namespace Mokura
