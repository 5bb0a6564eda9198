/*
 * Builds the menus for adding and selecting: the choice of what to add, the bar shown while
 * something is placed, and the bar shown while rectangles select. Choosing text, a picture, a
 * video or a note opens the creation menu, announces the type and then sets the state to Create; a
 * 3D object goes through the library first. The creation menu turns the announced type into its
 * label, and sets the state back to Select when it is closed.
 */
#include "editor/menus/CreationMenus.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/UIEvents.h"
#include "core/utilities/I18n.h"
#include "editor/CreationManager.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Editor {

// --- While something is placed

void CreationMenuController::OnFirstFrame() {
  // The base hides buttons whose menu is missing. Types are heard only from here on; until then
  // the label keeps the text that AddCreationMenu gave it.
  EditorMenu::OnFirstFrame();
  Listen(*this, &CreationMenuController::OnTypeChanged);
}

// Only closing ends the placing. A pause goes through OnPause, which hides the bar and leaves the
// state as it is.
void CreationMenuController::OnClose(bool) {
  OnHide();
  SetState(CreationState::Select);
}

void CreationMenuController::OnTypeChanged(const BuildModeEvents::ChangeCreationTypeEvent& event) {
  // Indexed by the value of the type, so the order must be that of CreationType, and a new type
  // needs an entry here.
  constexpr const char* texts[] = {"Label_PlacingObject", "Label_PlacingText", "Label_PlacingImage",
                                   "Label_PlacingVideo", "Label_PlacingAnnotation"};
  label->text = I18n::Instance().Translate(texts[size_t(event.Type)]);
}

// --- While rectangles select

void MultiselectMenuController::Constructor(CreationManager& creationManager) {
  creationManager_ = creationManager;
}

// The flag follows the visibility, so a paused menu doesn't select either. Constructor must have
// set the manager before.
void MultiselectMenuController::OnShow() {
  EditorMenu::OnShow();
  creationManager_->MarqueeSelection = true;
}

void MultiselectMenuController::OnHide() {
  EditorMenu::OnHide();
  creationManager_->MarqueeSelection = false;
}

namespace {

// A bar that says what touches do now, with the way out.
Label& AddNoticeBar(EditorMenu& menu, const std::string& text, const std::string& wayOut) {
  Bar bar = AddBar(menu.Owner(), "NoticeBar");
  menu.panels = {bar.panel};
  bar.row->padding = {14, 4, 0, 0};
  bar.row->spacing = 16;
  Label& label = AddLabel(*bar.row, text);
  label.wraps = false;
  // Goes back instead of closing a certain id, so the same bar serves both menus.
  menu.Bind(AddButton(*bar.row, wayOut, ButtonLook::Quiet), [] { Raise(MenuEvents::MenuBackEvent()); });
  return label;
}

// The sheet isn't opened here: it is the command's needed menu, and without it the button is
// hidden. What opens is the creation menu.
Command Places(Icon icon, const char* label, CreationType type, const char* sheet) {
  auto place = [type] {
    OpenMenu(MenuIds::CreationMenu);
    Raise(BuildModeEvents::ChangeCreationTypeEvent{type});
    SetState(CreationState::Create);
  };
  return {icon, label, place, sheet};
}

void OpenLibrary() {
  OpenMenu(MenuIds::SimpleObjectDrawerMenu);
  Raise(BuildModeEvents::ChangeCreationTypeEvent{CreationType::Object});
}

}  // namespace

// One other menu is enough for a choice: with just TextMenu in the scene the object menu opens,
// with none of the four the library opens at once.
void OpenObjectMenu(const EditorMenu& from) {
  constexpr const char* others[] = {MenuIds::TextMenu, MenuIds::ImageMenu, MenuIds::VideoMenu,
                                    MenuIds::AnnotationMenu};
  bool hasChoice = std::ranges::any_of(others, [&](auto* menuId) { return from.HasMenu(menuId); });
  hasChoice ? OpenMenu(MenuIds::ObjectMenu) : OpenLibrary();
}

void AddCreationMenu(SceneObject& parent) {
  auto& menu = AddMenu<CreationMenuController>(parent, MenuIds::CreationMenu);
  menu.label = AddNoticeBar(menu, I18n::Instance().Translate("Label_PlacingObject"), "Cancel");
}

void AddMultiselectMenu(SceneObject& parent) {
  AddNoticeBar(AddMenu<MultiselectMenuController>(parent, MenuIds::MultiselectMenu),
               "Draw a rectangle around objects", "Done");
}

// --- What can be added: unfolds above the button that opened it

void AddObjectMenu(SceneObject& parent) {
  auto& menu = AddMenu(parent, MenuIds::ObjectMenu);
  menu.IsBlockOther = false;  // gone as soon as something was chosen
  Image& veil = AddVeil(menu);
  veil.color.a *= 0.5f;
  auto& outside = veil.Owner().AddComponent<Button>();
  outside.colors = {.hovered = Color::White, .pressed = Color::White};
  menu.Bind(outside, Closes(MenuIds::ObjectMenu));

  SceneObject& corner = AddElement(menu, "Choices").Fill({edge, edge, 0, stripHeight}).Owner();
  menu.panels = {veil.Owner().AddComponent<UIPanel>(), corner.AddComponent<UIPanel>()};
  menu.panels.back()->showData.position = corner.GetComponent<UIRect>()->AnchoredPosition();
  menu.panels.back()->hideData.position = menu.panels.back()->showData.position - Vec2(0, 40);
  VerticalLayout& column = AddColumn(corner, "Column");
  column.expandWidth = false;
  column.alignment = Anchor::BottomRight;
  column.Frame().FitContent(true, true);
  // Above the button, or beside it on a screen that is too low for that.
  auto place = [&menu, frame = Ref(column.Frame())] {
    constexpr float besideButton = 78;
    bool isLow = IsLow(menu.GetComponent<UIRect>()->Size());
    // The corner ends stripHeight (118) above the lower edge. On a low screen the offset is 16 -
    // 118 = -102, so the column ends 16 above that edge, 78 to the left of the corner's right
    // side. Otherwise it starts 78 above the corner's end, which clears the large button of 64.
    Vec2 offset = isLow ? Vec2(-besideButton, edge - stripHeight) : Vec2(0, besideButton);
    frame->Pin(Anchor::BottomRight, frame->SizeDelta(), offset);
  };
  menu.GetComponent<UIRect>()->Resized.Subscribe(menu, place);
  // Resized reports later changes only, so the first placing is done by hand.
  place();

  const Command commands[] = {
      {Icon::Cube, "3D object", OpenLibrary, MenuIds::SimpleObjectDrawerMenu},
      Places(Icon::Text, "Text", CreationType::Text, MenuIds::TextMenu),
      Places(Icon::Picture, "Picture", CreationType::Image, MenuIds::ImageMenu),
      Places(Icon::Video, "Video", CreationType::Video, MenuIds::VideoMenu),
      Places(Icon::Comment, "Note", CreationType::Annotation, MenuIds::AnnotationMenu)};
  for (const Command& command : commands) {
    menu.Bind(AddPillButton(column.Owner(), command.icon, command.label), command);
  }
  Button& close = menu.Bind(AddLargeButton(corner, Icon::Close), Closes(MenuIds::ObjectMenu));
  close.Owner().SetName("Close");
}

}  // namespace Mokura::Editor
