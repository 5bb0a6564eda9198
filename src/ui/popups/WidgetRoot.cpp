/*
 * Creates popups from templates on demand, keeps them in the slots of one lasting layer and shows
 * them again with new content. A show method gets its popup through Ensure or EnsureInFront, sets
 * it up and shows it; the hide methods leave an empty slot alone. Because popups are reused,
 * settings from an earlier showing stay until they are overwritten, which is why methods here
 * reset pictures or actions. The canvas scale is shared by the whole layer.
 */
#include "ui/popups/WidgetRoot.h"

#include <stdexcept>

#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"
#include "ui/texts/CustomFontUpdater.h"

namespace Mokura {

namespace {

SceneObject& CopyTemplate(const std::string& path, SceneObject* parent = nullptr) {
  SceneObject* original = App::Current().LoadTemplate(path);
  if (!original) throw std::runtime_error("there is no template \"" + path + "\"");
  return Instantiate(*original, parent);
}

}  // namespace

WidgetRoot& WidgetProxy::Root() {
  // The Ref is tested on each call, so a layer is built whenever it is empty.
  static Ref<WidgetRoot> root;
  if (!root) root = CopyTemplate("Widgets/WidgetRoot").GetComponent<WidgetRoot>();
  return *root;
}

void WidgetRoot::OnComponentCreated() {
  Owner().SetName("WidgetRoot");
  GetApp().KeepAcrossScenes(Owner());
  canvasScaler_ = GetComponent<CanvasScaler>();
  // Popups go into the first child if it is called SafeArea; with another name, or no child, they
  // go directly below the root.
  SceneObject* first = Owner().Child(0);
  widgetParent_ = first && first->Name() == "SafeArea" ? *first : Owner();
}

// Uses the root itself rather than widgetParent_, so the copy is not bound to the safe area. Being
// static, it goes through Root(), which may create the layer first.
SceneObject& WidgetRoot::CreateInstance(const SceneObject& origin) {
  return Instantiate(origin, &WidgetProxy::Root().Owner());
}

// The font updater is added once, with the new copy; later calls return the same object with its
// state and leave its place among its siblings as it is.
template <class T>
T& WidgetRoot::Ensure(Ref<T>& slot, const char* path) {
  if (!slot) {
    slot = CopyTemplate(path, widgetParent_.Get()).GetComponent<T>();
    CustomFontUpdater::AddTo(slot->Owner());
  }
  return *slot;
}

template <class T>
T& WidgetRoot::EnsureInFront(Ref<T>& slot, const char* path) {
  T& popup = Ensure(slot, path);
  // Siblings made or shown later would otherwise cover a popup that already exists.
  popup.Owner().MoveToFront();
  return popup;
}

// The message popup.

IPopupMessage& WidgetRoot::ShowPopup(const std::string& message, const Buttons& popupButton) {
  PopupMessage& popup = EnsureInFront(popupMessage, "Widgets/PopupMessage");
  popup.Show(message, popupButton);
  // Removes the picture an earlier message may have left. The overload with topSprite has to set
  // its own after this call.
  popup.SetImage(nullptr);
  return popup;
}

IPopupMessage& WidgetRoot::ShowPopup(const std::string& message, float widthContainer, float heightContainer,
                                     const Buttons& popupButton, SpritePtr topSprite) {
  IPopupMessage& popup = ShowPopup(message, popupButton);
  popup.SetSize(widthContainer, heightContainer);
  popup.SetImage(std::move(topSprite));
  return popup;
}

IPopupMessage& WidgetRoot::ShowPopup(const std::string& message, float sizeCanvasScaler,
                                     const Buttons& popupButton) {
  IPopupMessage& popup = ShowPopup(message, popupButton);
  // Keeps the scale that was in force for ResizeDefaultSizeWidgetRoot. With 0.5 in force and 1
  // passed, 0.5 is stored and the canvas goes to 1, which affects the other popups on it too.
  sizeScalerDefault_ = std::exchange(canvasScaler_->matchWidthOrHeight, sizeCanvasScaler);
  return popup;
}

IPopupMessage* WidgetRoot::ResizeDefaultSizeWidgetRoot() {
  canvasScaler_->matchWidthOrHeight = sizeScalerDefault_;
  return popupMessage.Get();
}

void WidgetRoot::HidePopup() {
  if (popupMessage) popupMessage->Hide();
}

Subscription WidgetRoot::OwnPopup() {
  // The count tells one showing from the next, as the object stays the same: taken at 3, the
  // subscription does nothing once another message has made it 4. Call this after ShowPopup, since
  // popupMessage is read at once and must not be empty.
  return Subscription([popup = popupMessage, shown = popupMessage->ShowCount()] {
    if (popup && popup->IsShown() && popup->ShowCount() == shown) popup->Hide();
  });
}

// The styled message popup.

PopupMessageMokUI& WidgetRoot::BeginMok(Action onCloseClicked) {
  PopupMessageMokUI& popup = EnsureInFront(popupMok, "Widgets/PopupMessageMokUI");
  popup.SetImage(nullptr);
  // Tested before the move below, which leaves the function's content unspecified.
  popup.EnableCloseButton(onCloseClicked != nullptr);
  if (onCloseClicked) popup.onCloseClicked = std::move(onCloseClicked);
  return popup;
}

void WidgetRoot::ShowPopupMok(const std::string& message, Action onCloseClicked,
                              const MokButtons& popupButtons) {
  PopupMessageMokUI& popup = BeginMok(std::move(onCloseClicked));
  popup.SetMessageText(message);
  // The line divides the text from the buttons, so without buttons there is none.
  if (!popupButtons.empty()) popup.AddLine();
  popup.Show(popupButtons);
}

void WidgetRoot::ShowPopupMok(const std::string& message, float width, float height, Action onCloseClicked,
                              const MokButtons& popupButtons) {
  ShowPopupMok(message, std::move(onCloseClicked), popupButtons);
  popupMok->SetSize(width, height);
}

void WidgetRoot::ShowPopupMok(const std::string& title, const std::string& message, Action onCloseClicked,
                              const MokButtons& popupButtons) {
  PopupMessageMokUI& popup = BeginMok(std::move(onCloseClicked));
  popup.SetTitleText(title);
  popup.AddLine();
  popup.SetMessageText(message);
  popup.AddLine();
  popup.Show(popupButtons);
}

void WidgetRoot::ShowPopupMok(const std::string& title, const std::string& message, float width, float height,
                              Action onCloseClicked, const MokButtons& popupButtons) {
  ShowPopupMok(title, message, std::move(onCloseClicked), popupButtons);
  popupMok->SetSize(width, height);
}

void WidgetRoot::HidePopupMok() {
  if (popupMok) popupMok->Hide();
}

// Work under way.

void WidgetRoot::ShowSpinner(float posX, float posY, const std::string& text, bool isBlocking) {
  EnsureInFront(popupSpinner, "Widgets/PopupSpinner").Show(posX, posY, text, isBlocking);
}

void WidgetRoot::HideSpinner() {
  if (popupSpinner) popupSpinner->Hide();
}

void WidgetRoot::ShowProgress(const std::string& message, LoadingType type, Action onCancel) {
  EnsureInFront(popupProgress, "Widgets/PopupProgress").Show(message, type, std::move(onCancel));
}

void WidgetRoot::SetProgress(float progress, const std::string& message) {
  // Progress reported before the first ShowProgress is dropped; no popup is made for it.
  if (popupProgress) popupProgress->SetProgress(progress, message);
}

void WidgetRoot::HideProgress() {
  if (popupProgress) popupProgress->Hide();
}

// Tutorials.

PointMarker& WidgetRoot::ShowPointMarker(float posX, float posY, float width, float height) {
  // An existing marker keeps its place in the order, so a popup brought forward since then stays
  // above it.
  PointMarker& marker = Ensure(pointMarker, "Widgets/PointMarker");
  marker.Show(posX, posY, width, height);
  return marker;
}

void WidgetRoot::HidePointMarker() {
  if (pointMarker) pointMarker->Hide();
}

PopupOnboard& WidgetRoot::GetPopupOnboard() { return Ensure(popupOnboard, "Widgets/PopupOnboard"); }

void WidgetRoot::ShowPopupOnboard(float posX, float posY, const std::string& message,
                                  const std::string& title, SpritePtr topSprite, Action onCloseClicked,
                                  const Buttons& popupButton) {
  PopupOnboard& popup = EnsureInFront(popupOnboard, "Widgets/PopupOnboard");
  // Picture, title, close action and position are replaced each time, empty ones included, so the
  // last showing's values do not carry over.
  popup.SetImage(std::move(topSprite));
  popup.SetTitle(title);
  popup.SetCloseAction(std::move(onCloseClicked));
  popup.SetPosition(posX, posY);
  popup.Show(message, popupButton);
}

void WidgetRoot::HidePopupOnboard() {
  if (!popupOnboard) return;
  popupOnboard->SetCloseAction({});  // whoever has shown it may be gone
  popupOnboard->Hide();
}

GestureTutor& WidgetRoot::ShowGestureTutor(const std::vector<GestureTutor::GestureMark>& marks) {
  GestureTutor& tutor = Ensure(gestureTutor, "Widgets/GestureTutor");
  tutor.Show(marks);
  return tutor;
}

void WidgetRoot::HideGestureTutor() {
  if (gestureTutor) gestureTutor->Hide();
}

// The input popup, and the one that callers put together.

PopupInputMessage& WidgetRoot::ShowPopupInput(const std::string& message, const Buttons& popupButton) {
  PopupInputMessage& popup = EnsureInFront(popupInputMessage, "Widgets/PopupInputMessage");
  popup.Show(message, popupButton);
  return popup;
}

void WidgetRoot::HidePopupInput() {
  if (popupInputMessage) popupInputMessage->Hide();
}

std::string WidgetRoot::GetPopupInputText() const {
  return popupInputMessage ? popupInputMessage->GetInput() : "";
}

void WidgetRoot::SetPopupInputText(const std::string& text) {
  if (popupInputMessage) popupInputMessage->SetInputValue(text);
}

FlexiButtonPopup& WidgetRoot::GetFlexiButtonPopup() {
  return Ensure(flexiButtonPopup, "Widgets/FlexiButtonPopup");
}

// For developers.

void WidgetRoot::ShowReportTool() {
  // Copied once; it gets no font updater, as it does not go through Ensure.
  if (!ReportToolSceneObject) ReportToolSceneObject = CopyTemplate("Widgets/ReportTool", widgetParent_.Get());
}

void WidgetRoot::ShowStudioSettings() {
  if (!StudioSettings) StudioSettings = CopyTemplate("Widgets/StudioSettings", widgetParent_.Get());
}

}  // namespace Mokura
