/*
 * Builds the interaction editor's objects in a scene: a service, a canvas with its own menu
 * manager, and the sheet with its tabs, widgets, buttons and script tools. AddInteractionPanel is
 * the entry. It makes the menu controller first, and the other functions add their parts below it
 * and store references to them in it. The order matters where a part reads from the controller
 * what an earlier step has put there.
 */
#include "editor/menus/EditorLook.h"
#include "interaction_editor/InteractionPanel.h"
#include "interaction_editor/actions/TweenPreviewController.h"
#include "interaction_editor/code/CodeEditorEasterEgg.h"
#include "interaction_editor/code/InteractionCodeEditor.h"
#include "interaction_editor/panel/InteractionMenuController.h"
#include "interaction_editor/panel/PanelTemplates.h"
#include "interaction_editor/panel/ViewBesidePanel.h"
#include "interaction_editor/widgets/TextPictures.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/Spinner.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::InteractionEditor {

namespace {

// Puts the component on an object of its own and binds it under its type, so that the scene's
// bindings give out this very instance.
template <class T>
T& AddService(AppScene& scene, const char* name) {
  T& service = scene.CreateObject(name).AddComponent<T>();
  scene.Bindings().Bind<T>().ToInstance(service);
  return service;
}

// Whose interactions are shown.
void AddScopes(InteractionMenuController& menu, SceneObject& panel) {
  struct Scope {
    const char* label;
    TargetFileScope type;
  };
  // The order joins label, toggle and scope: the loop below pairs them by index, and the menu
  // takes the first toggle for the object and the second for the scene. A new scope also needs its
  // label in the call of AddTabs.
  const Scope scopes[] = {{"Object", TargetFileScope::SelectedObjectScript},
                          {"Scene", TargetFileScope::SceneScript},
                          {"Project", TargetFileScope::GlobalScript}};
  VerticalLayout& place = AddColumn(panel, "Scopes");
  place.padding = {0, 12, 0, 0};     // in line with what scrolls below it
  place.Owner().SetSiblingIndex(1);  // below the title
  ToggleGroup& tabs = AddTabs(place, {scopes[0].label, scopes[1].label, scopes[2].label});
  tabs.GetComponent<LayoutElement>()->minHeight = CurrentTheme().controlHeight;  // however long the list is
  auto& group = tabs.Owner().AddComponent<ScriptToggleGroup>();
  // Group and menu refer to each other, and each toggle refers to the group, so a choice can
  // travel from the toggle to the menu and back.
  group.interactionMenuController = menu;
  menu.scriptToggleGroup = group;
  auto toggles = tabs.Toggles();
  for (size_t i = 0; i < std::size(scopes); ++i) {
    auto& scope = toggles[i]->Owner().AddComponent<ScriptToggle>();
    scope.fileScopeType = scopes[i].type;
    scope.scriptToggleGroup = group;
  }
  menu.objectToggle = *toggles[0];
  menu.sceneToggle = *toggles[1];
}

void AddEmptyInfo(InteractionMenuController& menu, Parent content) {
  VerticalLayout& info = AddColumn(content, "NoObject");
  info.padding = {0, 0, 12, 16};
  AddLabel(info, "Tap an object to give it interactions.").color = CurrentTheme().quietText;
  // It starts hidden. The menu holds the reference through which it can be shown.
  info.Owner().SetActive(false);
  menu.emptyInfoContainer = info.Owner();
}

void AddLoadingMark(InteractionMenuController& menu, Parent content) {
  UIRect& place = AddElement(content, "Loading").Prefer({-1, 32});
  AddSpinner(AddElement(place, "Ring").Owner(), 28);
  // The menu gets the whole row and not just the ring, so that hiding it also frees the row's
  // height of 32.
  menu.loadingContainer = place.Owner();
}

// The corner for those who write Lua.
void AddScripts(InteractionMenuController& menu, Parent content) {
  VerticalLayout& corner = AddColumn(content, "Scripts");
  corner.spacing = 4;
  auto& egg = corner.Owner().AddComponent<CodeEditorEasterEgg>();
  // The dumper is dereferenced here, so the menu must have it before the panel is built.
  egg.codeDumper = *menu.codeDumper;
  egg.easterButton = AddButton(corner, "Scripts", ButtonLook::Plain, Icon::ChevronDown);
  VerticalLayout& code = AddColumn(corner, "Code");
  code.spacing = 8;
  egg.codeContainer = code.Owner();
  code.Owner().AddComponent<InteractionCodeContainer>();
  VerticalLayout& files = AddColumn(code, "Files");
  files.spacing = 0;
  // On what is always there: it hears of the first program that way.
  corner.Owner().AddComponent<InteractionCodeEditor>().FileButtonTemplate =
      Editor::AddSheetButton(files, Icon::Text, "");
  HorizontalLayout& commands = AddRow(code, "Commands");
  commands.spacing = 8;
  egg.exportFolderButton = AddButton(commands, "Export", ButtonLook::Quiet, Icon::Upload);
  // Both buttons of the row grow, so neither keeps the free width to itself.
  egg.exportFolderButton->Frame().Grow();
  egg.importFolderButton = AddButton(commands, "Import", ButtonLook::Quiet, Icon::Download);
  egg.importFolderButton->Frame().Grow();
  egg.importAgainButton = AddButton(code, "Import again", ButtonLook::Quiet, Icon::Refresh);
  // Folded at the start, once its contents are made. The button that opens it stands in the corner
  // outside this column and so stays visible.
  code.Owner().SetActive(false);
}

void AddPanel(InteractionMenuController& menu) {
  Editor::Sheet sheet = Editor::AddSheet(menu.Owner(), "Interactions", "Interactions");
  menu.panel = *sheet.panel;
  sheet.panel->wayOut = sheet.closeButton;
  menu.Owner().AddComponent<ViewBesidePanel>().panel = *sheet.panel;
  sheet.closeButton->Clicked.Subscribe(menu, [&menu] { menu.Manager().Close(menu, false); });
  // The tabs go on the panel and not into the sheet's content, so they stay in place while the
  // content scrolls.
  AddScopes(menu, sheet.panel->Owner());

  VerticalLayout& content = *sheet.content;
  content.spacing = 10;
  // The library has a column of its own, which keeps its widgets apart from the hint, the loading
  // mark and the buttons. Those follow below it in the order in which they are added here.
  VerticalLayout& widgets = AddColumn(content, "Widgets");
  widgets.spacing = 10;
  auto& library = widgets.Owner().AddComponent<InspectorWidgetLibrary>();
  // The library has its templates before the menu gets hold of it.
  Widgets::AddTemplates(library);
  menu.inspectorWidgetLibrary = library;
  AddEmptyInfo(menu, content);
  AddLoadingMark(menu, content);
  menu.createTriggerButton = AddButton(content, "Add trigger", ButtonLook::Quiet, Icon::Plus);
  AddScripts(menu, content);
  AddTweenPreview(*sheet.panel);
}

}  // namespace

void AddInteractionPanel(AppScene& scene) {
  RegisterTextPictures();
  AddService<InteractionVisualParser>(scene, "InteractionVisualParser");
  // Its own stack of menus: it stays open while the editor's menus follow the selection.
  SceneObject& canvas = AddCanvas(scene.CreateObject("InteractionCanvas"), 1).Owner();
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  // A menu without contents. The manager opens it at first, so the interaction menu isn't among
  // those open from the beginning.
  auto& nothing = AddElement(safeArea, "Nothing").Fill().Owner().AddComponent<MenuController>();
  nothing.MenuId = "NoInteractionMenu";

  auto& menu =
      AddElement(safeArea, "InteractionMenu").Fill().Owner().AddComponent<InteractionMenuController>();
  menu.MenuId = MenuIds::InteractionMenu;
  // Duplicator and dumper must be set before AddPanel, since AddScripts takes the dumper from the
  // menu.
  menu.interactionDuplicator = menu.Owner().AddComponent<InteractionDuplicator>();
  menu.codeDumper = menu.Owner().AddComponent<InteractionCodeDumper>();
  AddPanel(menu);
  // Whoever asks the bindings for the compiler's interface gets the menu controller itself.
  scene.Bindings().Bind<IInteractionCompiler>().ToInstance(menu);
  // Added last, when both menus exist below the canvas.
  canvas.AddComponent<MenuManager>().initialOpenedMenus = {nothing};
}

}  // namespace Mokura::InteractionEditor
