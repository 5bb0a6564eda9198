/*
 * Builds one balloon with an arrow and a text, and the four steps that move it from place to place
 * in the editor. The OnBoardingController on the same root shows the steps and keeps count. A
 * press on the balloon leads on, and so does DoingIsNext when the user does what the current step
 * tells of. So the order in Steps() must match the numbers that are passed to Done().
 */
#include "tutorials/balloons/FirstSteps.h"

#include <cmath>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "editor/CreationManager.h"
#include "editor/menus/EditorLook.h"
#include "engine/ui/Widgets.h"
#include "tutorials/balloons/OnBoardingController.h"
#include "ui/menus/MenuIds.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Tutorials {

namespace {

constexpr Vec2 balloonSize{218, 84}, arrowSize{24, 30};
constexpr float gap = 18, buttonSize = 48, largeButton = 64;
constexpr Color balloonColor{0.02f, 0.1f, 0.24f};

// Points up; its base is the lower edge.
SpritePtr Triangle() {
  constexpr int width = 48, height = 60;
  Picture picture(width, height, Color::White);
  for (int y = 0; y < height; ++y) {
    // Half the width of this row: 24 at the base (y = 0), 12 at y = 30 and 0.4 in the last row.
    float half = width * 0.5f * (1 - float(y) / height);
    for (int x = 0; x < width; ++x) {
      // The pixel's middle is compared with the slanted edge, and the half pixel added makes that
      // edge smooth. In row 1, where half is 23.6, the outermost pixel gets 23.6 - 23.5 + 0.5 =
      // 0.6.
      float alpha = Clamp01(half - std::abs(float(x) + 0.5f - width * 0.5f) + 0.5f);
      picture.Set(x, y, Color::White.WithAlpha(alpha));
    }
  }
  auto texture = std::make_shared<Texture>(std::move(picture), "Arrow");
  texture->wrap = TextureWrap::Clamp;  // the base isn't seen beside the tip
  return MakeSprite(texture);
}

// A balloon beside what lies in that corner or at that edge of the screen.
OnBoardingController::OnBoardingData Step(const char* text, const char* answer, Vec2 corner, Vec2 middle,
                                          Vec2 arrow) {
  return {.Text = std::string(text) + "  <color=#8FD3FF>" + answer + "</color>",
          .BalloonPosition = middle,
          .ArrowAnchorMax = arrow,
          .ArrowAnchorMin = arrow,
          .BalloonSize = balloonSize,
          .AnchorMin = corner,
          .AnchorMax = corner};
}

std::vector<OnBoardingController::OnBoardingData> Steps() {
  using namespace Editor;
  Vec2 half = balloonSize * 0.5f;
  // Distances from the screen's edge to the balloon's middle. Beside the large button that is edge
  // + 64 + 18 + 109, which leaves a gap of 18 between the two.
  float besideAdd = edge + largeButton + gap + half.x, belowTop = edge + buttonSize + gap + half.y;
  float toTheSide = edge + buttonSize * 0.75f + half.x;  // so that the balloon's corner lies below the button
  // Offsets count from the given corner, x to the right and y upwards, so those from the right and
  // the upper edge are negative.
  return {Step("Place things here: models, texts, pictures, videos and notes.", "Next", Anchor::BottomRight,
               {-besideAdd, stripHeight + half.y}, Anchor::Right),
          Step("Your scenes. Copy one and move things: they glide there.", "Next", Anchor::Bottom,
               {0, stripHeight + gap + half.y}, Anchor::Bottom),
          Step("Look at it in 3D or AR. To try interactions, open it on the home page.", "Next",
               Anchor::TopRight, {-toTheSide, -belowTop}, Anchor::TopRight),
          Step("Save it here. The tutorial is here, too.", "Got it", Anchor::TopLeft, {toTheSide, -belowTop},
               Anchor::TopLeft)};
}

// Seen only while the panel is, or only while it isn't.
void Follow(SceneObject& object, UIPanel& panel, bool isSeenWithIt) {
  // A group hides by its alpha and leaves the object active: the controller switches the balloon's
  // parent on and off itself, and the two would overrule each other. Nothing changes before the
  // panel's first event.
  auto& group = object.AddComponent<CanvasGroup>();
  auto show = [&group](bool isShown) {
    return [&group, isShown] {
      group.alpha = isShown ? 1 : 0;
      // Alpha alone isn't enough, since an unseen balloon would still take touches meant for what
      // lies below it.
      group.interactable = group.blocksTouches = isShown;
    };
  };
  panel.OnPreShowDelegate.Subscribe(group, show(isSeenWithIt));
  panel.OnPreHideDelegate.Subscribe(group, show(!isSeenWithIt));
}

// Who does what a step tells of needn't be told.
class DoingIsNext final : public Component {
 public:
  void Constructor(Editor::CreationManager& editor, SceneProjectDataManager& project) {
    editor_ = editor;
    project_ = project;
  }
  void OnFirstFrame() override {
    // The handlers stay subscribed through all steps; Done() decides whether an event counts.
    editor_->OnPlaced.Subscribe(*this, [this] { Done(0); });
    project_->onProjectDataInsert.Subscribe(*this, [this](auto&&...) { Done(1); });
    Listen(*this, &DoingIsNext::OnMenuOpen);
  }

 private:
  void OnMenuOpen(const MenuEvents::MenuOpenEvent& event) {
    if (event.MenuId == MenuIds::PreviewMenu) Done(2);
    if (event.MenuId == MenuIds::ProjectMenu) Done(3);
  }
  void Done(int step) {
    // What is done out of turn is ignored and not remembered: opening the preview during step 0
    // changes nothing, and step 2 is still shown later.
    auto& steps = *GetComponent<OnBoardingController>();
    if (steps.CurrentIndex() == step) steps.NextTutorial();
  }

  Ref<Editor::CreationManager> editor_;
  Ref<SceneProjectDataManager> project_;
};

}  // namespace

void AddFirstSteps(SceneObject& safeArea) {
  SceneObject& root = AddElement(safeArea, "FirstSteps").Fill().Owner();
  // Without this menu the root keeps the place that AddElement gave it, and no panel hides it.
  if (SceneObject* menu = safeArea.FindChild(MenuIds::SimpleBuildMenu)) {
    root.SetSiblingIndex(menu->SiblingIndex() + 1);
    if (auto* buttons = menu->FindChild("BottomPanel")) Follow(root, *buttons->GetComponent<UIPanel>(), true);
  }
  auto& steps = root.AddComponent<OnBoardingController>();
  UIRect& parent = AddElement(root, "BalloonParent").Pin(Anchor::Center, {0, 0});
  // ShowBalloon() switches it on. A series that is already over still runs its fade-out at the
  // start, which would be seen if this were active.
  parent.Owner().SetActive(false);
  if (SceneObject* menu = safeArea.FindChild(MenuIds::ObjectMenu)) {  // unfolds over the first balloon
    if (auto* choices = menu->FindChild("Choices"))
      Follow(parent.Owner(), *choices->GetComponent<UIPanel>(), false);
  }
  auto& balloon =
      AddElement(parent, "Balloon").Pin(Anchor::Center, balloonSize).Owner().AddComponent<RoundedRect>();
  balloon.color = balloonColor;
  balloon.radius = 14;
  balloon.shadow = CurrentTheme().shadowBlur;
  auto& button = balloon.Owner().AddComponent<Button>();
  button.colors = {.hovered = Color::White, .pressed = Color::White};
  // The whole balloon is the button. The method is given by name, so this text must change with
  // it.
  button.OnClick.Add(steps, "NextTutorial");
  auto& arrow = AddElement(balloon, "Arrow").Pin(Anchor::Center, arrowSize).Owner().AddComponent<Image>();
  // The controller also turns the arrow about this point, so its middle stays on the balloon's
  // edge at any angle.
  arrow.Frame().SetPivot({0.5f, 0.5f});  // half of it lies in the balloon, whose corners are round
  arrow.sprite = Triangle();
  arrow.color = balloonColor;
  // The tip sticks out of the balloon, and touches there belong to what it points at.
  arrow.catchesTouches = false;
  Label& text = AddLabel(balloon, "");
  text.Frame().Fill({16, 10});
  text.color = Color::White;
  text.size = 15;

  // All this has to be set before the controller's first frame, when AutoStart begins the series.
  steps.BalloonParent = parent;
  steps.BalloonTransform = balloon.Frame();
  steps.Arrow = arrow.Frame();
  steps.TextLabel = text;
  steps.Data = Steps();
  // The current step is stored under this key, so a new name would start the series again for
  // those who have seen it.
  steps.TutorialGroup = "EditorFirstSteps";
  steps.AutoStart = true;
  root.AddComponent<DoingIsNext>();
}

}  // namespace Mokura::Tutorials
