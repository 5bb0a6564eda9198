/*
 * Holds which option is chosen and opens a list to pick another. Show copies the inactive list,
 * fills it with one toggle per option, places it and puts a blocker behind it. A toggle leads to
 * Choose, which sets the value and then closes the list; the blocker and the Escape key close it
 * without a choice. Changes of the value pass through Set, except that ClearOptions puts it back
 * to 0 silently.
 */
#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/scene/App.h"
#include "engine/text/RichText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

namespace {

// Names are shown as they stand. An option that begins with a picture is the app's own.
std::string AsShown(const std::string& text) {
  return text.starts_with("<sprite=") ? text : WithoutTags(text);
}

constexpr int ListOrder = 30000;
constexpr float FadeSeconds = 0.15f;
constexpr float ListGap = 6;

}  // namespace

std::string Dropdown::SelectedText() const {
  return value_ >= 0 && size_t(value_) < options.size() ? options[value_].text : "";
}

void Dropdown::AddOptions(const std::vector<std::string>& texts) {
  for (const std::string& text : texts) options.push_back({text});
  RefreshShownValue();
}

void Dropdown::ClearOptions() {
  options.clear();
  value_ = 0;
  RefreshShownValue();
}

void Dropdown::RefreshShownValue() {
  if (caption) caption->text = AsShown(SelectedText());
  if (!captionImage) return;
  // NothingChosen, as size_t, is larger than any list of options, so it fails this test as well
  // and gives no picture.
  captionImage->sprite = size_t(value_) < options.size() ? options[value_].image : nullptr;
  captionImage->SetEnabled(captionImage->sprite != nullptr);
}

void Dropdown::Set(int value, bool doesReport) {
  // With three options 7 becomes 2 and -5 becomes -1. Without options the upper bound stays 0, so
  // that the clamp's range is valid.
  value = std::clamp(value, NothingChosen, std::max(int(options.size()) - 1, 0));
  if (value == value_) return;
  value_ = value;
  RefreshShownValue();
  if (!doesReport) return;
  Ref<Dropdown> self(this);  // a listener may destroy it
  ValueChanged.Raise(value);
  // Reads value_ afresh, since a listener of ValueChanged may have set another one.
  if (self) OnValueChanged.Invoke(double(value_));
}

void Dropdown::HandleClick(PointerEvent&) { Show(); }

bool Dropdown::HandleKey(const KeyPress& press) {
  // An open list swallows every key, so that none reaches the rest of the interface.
  if (IsOpen()) {
    if (press.key == "Escape") OnCancel();
    return true;
  }
  if (press.key == "Up" || press.key == "Down") {
    // Set stops Down at the last option. Up stops at 0 here, or it would step on to NothingChosen.
    if (IsInteractable()) SetValue(press.key == "Down" ? value_ + 1 : std::max(value_ - 1, 0));
    return true;
  }
  if (press.key != "Return" && press.key != "space") return false;
  Show();
  return true;
}

void Dropdown::Show() {
  Canvas* canvas = Frame().FindCanvas();
  if (IsOpen() || !IsInteractable() || !list || !canvas) return;
  SceneObject& opened = Instantiate(list->Owner(), &Owner());
  openList_ = opened;
  opened.SetName("Dropdown List");
  opened.GetOrAddComponent<Canvas>().order = ListOrder;
  opened.GetOrAddComponent<LayoutElement>().ignoreLayout = true;
  auto& group = opened.GetOrAddComponent<CanvasGroup>();
  group.alpha = 0;
  // The fade writes to the group, so Close has to stop it before it starts its own.
  Tween::Between(group, 0.0f, 1.0f, FadeSeconds, [&group](float alpha) {
    group.alpha = alpha;
  }).IgnoreTimeScale();
  opened.SetActive(true);
  AddItems(opened);
  // Comes after the items, because the height depends on how much they fill.
  PlaceList(*opened.GetComponent<UIRect>());
  blocker_ = CreateBlocker(canvas->Root().Owner());
}

void Dropdown::AddItems(SceneObject& opened) {
  auto* pattern = opened.GetComponentInChildren<Toggle>(true);
  if (!pattern) return;
  SceneObject& original = pattern->Owner();
  for (int i = 0; i < int(options.size()); ++i) {
    SceneObject& item = Instantiate(original, original.Parent());
    item.SetName("Item " + std::to_string(i) + ": " + options[i].text);
    item.SetActive(true);
    if (auto* label = item.GetComponentInChildren<Label>(true)) label->text = AsShown(options[i].text);
    if (const SceneObject* picture = item.FindDescendant("Picture")) {
      if (auto* image = picture->GetComponent<Image>()) image->sprite = options[i].image;
    }
    auto* toggle = item.GetComponent<Toggle>();
    // Set before subscribing and quietly, so that marking the current option doesn't count as
    // choosing it.
    toggle->SetIsOnQuietly(i == value_);
    // The toggle's new value is ignored: a click on the option already chosen turns it off, but
    // still closes the list.
    toggle->ValueChanged.Subscribe(*this, [this, i](bool) { Choose(i); });
  }
  Destroy(original);
}

void Dropdown::Choose(int index) {
  // SetValue calls listeners, which may destroy this dropdown before it can hide its list.
  Ref<Dropdown> self(this);
  SetValue(index);
  if (self) Hide();
}

// Below the control, or above it where there is more room; as high as its options, up to the height it has.
void Dropdown::PlaceList(UIRect& opened) {
  const UIRect& around = Frame().FindCanvas()->Root().Frame();
  auto corners = Frame().WorldCorners();
  Rect room = around.Area();
  float bottom = around.Owner().ToLocal(corners[0]).y, top = around.Owner().ToLocal(corners[1]).y;
  // One gap lies between control and list, the other between list and the canvas's edge.
  float below = bottom - room.Min().y - 2 * ListGap, above = room.Max().y - top - 2 * ListGap;
  float height = opened.Size().y;
  auto* view = opened.Owner().GetComponentInChildren<ScrollView>();
  if (view && view->content) {
    opened.Rebuild();
    // What the list has around its viewport is added to the content: a list of 200 with a viewport
    // of 180 and a content of 90 gets 90 + 20 = 110.
    height = std::min(height, view->content->Size().y + height - view->Viewport().Size().y);
  }
  // A list of 200 with 150 below and 400 above goes above. With 150 below and 100 above it goes
  // below and is cut to 150.
  bool isBelow = height <= below || below >= above;
  height = std::min(height, isBelow ? below : above);
  // Anchored across the control's whole width, to its lower or upper edge; the pivot is the list's
  // edge that faces the control.
  opened.SetAnchors({0, isBelow ? 0 : 1}, {1, isBelow ? 0 : 1});
  opened.SetPivot({0.5f, isBelow ? 1 : 0});
  opened.SetSizeDelta({0, height});
  opened.SetAnchoredPosition({0, isBelow ? -ListGap : ListGap});
  opened.Rebuild();
  const SceneObject* chosen = view && view->content ? view->content->Owner().Child(value_) : nullptr;
  if (chosen) view->ScrollTo(*chosen->GetComponent<UIRect>());
}

SceneObject* Dropdown::CreateBlocker(SceneObject& canvas) {
  SceneObject& blocker = CreateObject("Blocker", &canvas);
  blocker.SetLayer(canvas.GetLayer());
  blocker.AddComponent<UIRect>().Fill();
  blocker.AddComponent<LayoutElement>().ignoreLayout = true;
  // Just below the list's order, so that the list stays in front of it.
  blocker.AddComponent<Canvas>().order = ListOrder - 1;
  blocker.AddComponent<Image>().color = Color::Clear;
  blocker.AddComponent<Button>().Clicked.Subscribe(*this, [this] { Hide(); });
  return &blocker;
}

void Dropdown::DestroyBlocker(SceneObject& blocker) { Destroy(blocker); }

void Dropdown::Hide() { Close(false); }
void Dropdown::OnComponentDisabled() {
  Control::OnComponentDisabled();
  Close(true);
}

void Dropdown::Close(bool isImmediate) {
  // Both references are emptied first: IsOpen is false at once, and a second call while the list
  // fades finds nothing to close.
  Ref<SceneObject> closing = std::exchange(openList_, {});
  if (Ref<SceneObject> blocker = std::exchange(blocker_, {})) DestroyBlocker(*blocker);
  if (!closing) return;
  // A list opened during the fade is then the only one with the usual name.
  closing->SetName("Closed List");
  auto* group = closing->GetComponent<CanvasGroup>();
  if (isImmediate || !group) return Destroy(*closing);
  group->blocksTouches = false;
  Tween::KillAllOf(*group);
  // Starts from the alpha reached so far, as the list may be closed while it still fades in.
  Tween::Between(*group, group->alpha, 0.0f, FadeSeconds, [group](float alpha) { group->alpha = alpha; })
      .IgnoreTimeScale()
      .OnComplete([closing] {
        if (closing) Destroy(*closing);
      });
}

}  // namespace Engine
