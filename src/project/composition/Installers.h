#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura {

// Who is who, in the app and in its app scenes. These bind what this module and those below it have; what
// lies above is bound by the app scene's builder, in the same way:
//   scene.Bindings().Bind<InteractionMachine>().ToInstance(machine);

// The services that live as long as the app. Once, before the first app scene.
namespace ProjectInstaller {
void InstallBindings(App& app);
}  // namespace ProjectInstaller

// The model and the managers of an app scene that shows projects. The objects of projects go below `world`,
// 3D objects below "world/Creations".
namespace CreationViewerInstaller {
void InstallBindings(AppScene& scene, SceneObject& world);
}  // namespace CreationViewerInstaller
namespace ARMarkerScanInstaller {
void InstallBindings(AppScene& scene, SceneObject& world);
}  // namespace ARMarkerScanInstaller
namespace SimpleBuildModeInstaller {  // the editor; its builder binds IEditorHub
void InstallBindings(AppScene& scene, SceneObject& world);
}  // namespace SimpleBuildModeInstaller

}  // namespace Mokura
