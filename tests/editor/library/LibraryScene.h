/*
 * Registers widgets, templates and project bindings, then loads a scene whose menu manager starts
 * with the build menu. The library is opened on top by an event, as in use, and its component is
 * returned; the reference is good only while the app keeps that scene.
 */
#pragma once
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "editor/EditorScene.h"
#include "editor/library/ObjectLibrary.h"
#include "editor/menus/EditorMenu.h"
#include "engine/scene/App.h"
#include "project/composition/Installers.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "ui/RegisterWidgets.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

// An app scene with the object library, open above an empty menu.
inline ObjectLibrary& OpenLibraryScene(App& app) {
  RegisterWidgets(app);
  RegisterSceneObjectTemplates(app);
  ProjectInstaller::InstallBindings(app);
  app.RegisterScene("Library", [](AppScene& scene) {
    SimpleBuildModeInstaller::InstallBindings(scene, scene.CreateObject("TheWorld"));
    SceneObject& canvas = AddCanvas(scene.CreateObject("Canvas")).Owner();
    auto& root = AddMenu(canvas, MenuIds::SimpleBuildMenu);
    AddObjectLibrary(canvas);
    AddMenu(canvas, MenuIds::CreationMenu);
    canvas.AddComponent<MenuManager>().initialOpenedMenus = {root};
  });
  app.LoadScene("Library");
  app.Run(0.1);
  // Raised after the scene has loaded and run a little, because the menus must exist to answer it.
  Raise(MenuEvents::MenuOpenEvent{MenuIds::SimpleObjectDrawerMenu});
  app.Run(0.5);
  return *app.FindComponent<ObjectLibrary>();
}

}  // namespace Mokura::Editor
