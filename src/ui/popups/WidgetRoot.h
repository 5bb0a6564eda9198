#pragma once
#include "core/state/IPopupLayer.h"
#include "engine/ui/Canvas.h"
#include "ui/popups/FlexiButtonPopup.h"
#include "ui/popups/GestureTutor.h"
#include "ui/popups/PointMarker.h"
#include "ui/popups/PopupInputMessage.h"
#include "ui/popups/PopupMessageMokUI.h"
#include "ui/popups/PopupOnboard.h"
#include "ui/popups/PopupProgress.h"
#include "ui/popups/PopupSpinner.h"

namespace Mokura {

// The popup layer: a canvas above all app scenes that lives as long as the app; see WidgetProxy::Root. Each
// popup is made when first needed and kept. Showing one hides no other: the one shown last lies on top.
class WidgetRoot final : public Component, public IPopupLayer {
 public:
  using Buttons = std::vector<PopupButton>;
  using MokButtons = std::vector<PopupButtonMokUI>;
  using Action = std::function<void()>;

  // The message popup.
  IPopupMessage& ShowPopup(const std::string& message, const Buttons& popupButton = {});
  IPopupMessage& ShowPopup(const std::string& message, float widthContainer, float heightContainer,
                           const Buttons& popupButton, SpritePtr topSprite = nullptr);
  // With another scale of the canvas, until ResizeDefaultSizeWidgetRoot: 0 to 1, see CanvasScaler.
  IPopupMessage& ShowPopup(const std::string& message, float sizeCanvasScaler, const Buttons& popupButton);
  IPopupMessage* ResizeDefaultSizeWidgetRoot();
  void ShowNotice(const std::string& message) override { ShowPopup(message, {PopupButton("OK")}); }
  void HidePopup() override;
  // For who has shown the last message: it goes when the subscription ends, unless another one has taken its
  // place.
  Subscription OwnPopup();

  // The styled message popup; it has a close button when there is a close action.
  void ShowPopupMok(const std::string& message, Action onCloseClicked, const MokButtons& popupButtons = {});
  void ShowPopupMok(const std::string& message, float width, float height, Action onCloseClicked,
                    const MokButtons& popupButtons = {});
  void ShowPopupMok(const std::string& title, const std::string& message, Action onCloseClicked,
                    const MokButtons& popupButtons);
  void ShowPopupMok(const std::string& title, const std::string& message, float width, float height,
                    Action onCloseClicked, const MokButtons& popupButtons);
  void HidePopupMok();

  // Work under way.
  void ShowSpinner(float posX, float posY, const std::string& text, bool isBlocking) override;
  void HideSpinner() override;
  void HideLoading() {}  // nothing of its own lies behind it
  void ShowProgress(const std::string& message, LoadingType type, Action onCancel = {}) override;
  void SetProgress(float progress, const std::string& message = "") override;
  void HideProgress() override;
  bool HasHiddenProgress() const override { return popupProgress && !popupProgress->IsShown(); }

  // Tutorials.
  PointMarker& ShowPointMarker(float posX, float posY, float width, float height);
  void HidePointMarker();
  PopupOnboard& GetPopupOnboard();
  void ShowPopupOnboard(float posX, float posY, const std::string& message, const std::string& title,
                        SpritePtr topSprite, Action onCloseClicked, const Buttons& popupButton);
  void HidePopupOnboard();
  GestureTutor& ShowGestureTutor(const std::vector<GestureTutor::GestureMark>& marks);
  void HideGestureTutor();

  // A text to write.
  PopupInputMessage& ShowPopupInput(const std::string& message, const Buttons& popupButton);
  void HidePopupInput();
  std::string GetPopupInputText() const;
  void SetPopupInputText(const std::string& text);
  void ResetPopupInputText() { SetPopupInputText(""); }

  FlexiButtonPopup& GetFlexiButtonPopup();  // to be filled and shown by the caller

  // For developers; they stay once shown.
  void ShowReportTool();
  void ShowStudioSettings();

  void SetCanvasScalerMatchWidthOrHeight(float value) { canvasScaler_->matchWidthOrHeight = value; }
  void SetScaleMode(CanvasScaleMode scaleMode) { canvasScaler_->scaleMode = scaleMode; }
  static SceneObject& CreateInstance(const SceneObject& origin);  // directly below the canvas

  // Empty until first needed.
  Ref<PopupMessage> popupMessage;
  Ref<PopupSpinner> popupSpinner;
  Ref<PointMarker> pointMarker;
  Ref<PopupOnboard> popupOnboard;
  Ref<PopupInputMessage> popupInputMessage;
  Ref<PopupProgress> popupProgress;
  Ref<GestureTutor> gestureTutor;
  Ref<FlexiButtonPopup> flexiButtonPopup;
  Ref<PopupMessageMokUI> popupMok;
  Ref<SceneObject> ReportToolSceneObject, StudioSettings;

  void OnComponentCreated() override;

 private:
  template <class T>
  T& Ensure(Ref<T>& slot, const char* path);
  template <class T>
  T& EnsureInFront(Ref<T>& slot, const char* path);
  PopupMessageMokUI& BeginMok(Action onCloseClicked);

  Ref<SceneObject> widgetParent_;  // inside the safe area
  Ref<CanvasScaler> canvasScaler_;
  float sizeScalerDefault_ = 0;
};

}  // namespace Mokura
