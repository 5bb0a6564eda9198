/*
 * Edits the selected video: its link, how it plays and its green screen, with a button to try it
 * out. The selection comes with an event, which ends the step that goes on, takes the new video
 * and fills the controls quietly. From then on the controls write to the video through recorded
 * changes, except for the preview, which only plays or pauses it. As a video can fail or stop by
 * itself, its state is also compared with the sheet in each update while that is shown.
 */
#include "editor/contents/VideoMenuController.h"

#include <cmath>
#include <cstdio>

#include "core/events/EventManager.h"
#include "core/events/VideoEditEvents.h"
#include "editor/CreationManager.h"
#include "editor/contents/ContentMenus.h"
#include "engine/device/Clipboard.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

Component* VideoMenuController::Edited() const { return selectedObject_.Get(); }

void VideoMenuController::OnFirstFrame() {
  ContentMenu::OnFirstFrame();
  Listen(*this, &VideoMenuController::OnEditVideo);
  youtubeUrlInputField->EndEdit.Subscribe(*this, [this](const std::string& link) { SetLink(link); });
  pasteBtn->Clicked.Subscribe(*this, [this] { Paste(); });
  // The toggle is on while the video rests, so switching it off plays. The cast to void is needed
  // because both branches of ?: must have the same type.
  previewBtn->ValueChanged.Subscribe(*this, [this](bool isResting) {
    if (!selectedObject_) return;
    isResting ? selectedObject_->PauseVideo() : void(StartRoutine(selectedObject_->ReplayVideo()));
  });
  TieSwitches();
  Tie(*sliderSensitivity, {[this] { return selectedObject_->GetSensitivityGreenScreen(); },
                           [this](float value) { selectedObject_->SetSensitivityGreenScreen(value); }});
  // Besides the change that Tie() makes, this keeps the number beside the slider in step with it.
  sliderSensitivity->ValueChanged.Subscribe(*this, [this](float value) { ShowSensitivity(value); });
  sensitivityGreenScreenInputText->EndEdit.Subscribe(
      *this, [this](const std::string& text) { TypeSensitivity(text); });
}

void VideoMenuController::TieSwitches() {
  auto tie = [this](Toggle& toggle, Part<bool> part) {
    // The part is copied into the handler, which is called long after TieSwitches() has returned.
    toggle.ValueChanged.Subscribe(*this, [this, part](bool isOn) { ChangeAtOnce(part, isOn); });
  };
  tie(*loopPlay, {[this] { return selectedObject_->IsLooping(); },
                  [this](bool isOn) { selectedObject_->SetLooping(isOn); }});
  tie(*autoPlay, {[this] { return selectedObject_->autoPlayARMode(); },
                  [this](bool isOn) { selectedObject_->SetAutoPlayARMode(isOn); }});
  tie(*greenScreenVideo, {[this] { return selectedObject_->greenScreenVideo; },
                          [this](bool isOn) {
                            // SetGreenscreenVideo() is given no value, so the field is set before
                            // it is called.
                            selectedObject_->greenScreenVideo = isOn;
                            selectedObject_->SetGreenscreenVideo();
                            Raise(VideoEditEvents::SetVideoGreenScreen{isOn});
                          }});
  // Filling the controls is quiet and doesn't come through here, so Fill() shows or hides this row
  // itself.
  greenScreenVideo->ValueChanged.Subscribe(*this, [this](bool isOn) { greenScreenSetting->SetActive(isOn); });
}

void VideoMenuController::Hide() {
  // Quietly, as the handler of the toggle would pause the video too; that is done below, where a
  // video is known to be there.
  previewBtn->SetIsOnQuietly(true);
  if (selectedObject_) selectedObject_->PauseVideo();
  OpenMenu(MenuIds::SimpleBuildMenu);
}

void VideoMenuController::OnEditVideo(const BuildModeEvents::EditVideoEvent& event) {
  // Before the selection changes: the open step compares its old value with what it reads through
  // selectedObject_, and would otherwise read it from the next video.
  EndStep();
  selectedObject_ = event.SelectedVideo;
  Refresh();
}

void VideoMenuController::Fill() {
  const auto& video = *selectedObject_;
  youtubeUrlInputField->SetTextQuietly(video.url());
  loopPlay->SetIsOnQuietly(video.IsLooping());
  autoPlay->SetIsOnQuietly(video.autoPlayARMode());
  greenScreenVideo->SetIsOnQuietly(video.greenScreenVideo);
  greenScreenSetting->SetActive(video.greenScreenVideo);
  sliderSensitivity->SetValueQuietly(video.GetSensitivityGreenScreen());
  ShowSensitivity(sliderSensitivity->Value());
  // After the link has been put into the field, because the status depends on whether that is
  // empty.
  ShowLinkStatus(video.HasFailed());
}

// --- The link

void VideoMenuController::SetLink(const std::string& link) {
  auto set = [this](const std::string& url) {
    selectedObject_->SetUrl(url);
    selectedObject_->SetThumbnailVideo();
  };
  // The same link again isn't loaded anew, as Change() returns for an equal value; the status
  // below is shown in any case.
  ChangeAtOnce<std::string>({[this] { return selectedObject_->url(); }, set}, link);
  ShowLinkStatus(selectedObject_ && selectedObject_->HasFailed());
}

void VideoMenuController::Paste() {
  youtubeUrlInputField->SetText(GetApp().Service<Clipboard>().Text());
  // Takes the link from the field, so that the video gets just what is shown there.
  SetLink(youtubeUrlInputField->Text());
}

// Without a link only the button for pasting is seen, with a link that failed only the warning,
// and otherwise only the preview. What is shown is remembered for OnUpdate() to compare with.
void VideoMenuController::ShowLinkStatus(bool isInvalid) {
  bool isEmpty = youtubeUrlInputField->Text().empty();
  pasteBtn->Owner().SetActive(isEmpty);
  invalidUrl->Owner().SetActive(!isEmpty && isInvalid);
  previewBtn->Owner().SetActive(!isEmpty && !isInvalid);
  hasFailed_ = isInvalid;
}

// The video tells by and by whether it can be played, and when it rests.
void VideoMenuController::OnUpdate() {
  if (!selectedObject_ || !IsShown()) return;
  // Quietly, or each change shown here would itself pause the video or start it from its
  // beginning.
  previewBtn->SetIsOnQuietly(!selectedObject_->IsPlaying());
  // Both are bools that differ, so the opposite of the old one is the new one. The controls are
  // only touched when it changes.
  if (selectedObject_->HasFailed() != hasFailed_) ShowLinkStatus(!hasFailed_);
}

// --- The green screen

namespace {

// The field shows a share of the greatest value and not the value itself: half of the greatest is
// "0.50".
std::string ShareOf(float sensitivity) {
  char text[16];
  std::snprintf(text, sizeof text, "%.2f", double(sensitivity / VideoMenuController::greatestSensitivity));
  return text;
}

}  // namespace

void VideoMenuController::ShowSensitivity(float value) {
  sensitivityGreenScreenInputText->SetTextQuietly(ShareOf(value));
}

void VideoMenuController::TypeSensitivity(const std::string& text) {
  float value = sliderSensitivity->Value(), share = 0;
  // Leaving the field untouched must not round the value: a share of 0.333 is shown as "0.33" and
  // would become 0.33. What isn't a number, or is infinite, is passed over as well.
  bool isNew = text != ShareOf(value) && ParseNumber(text, share) && std::isfinite(share);
  if (isNew) {
    // Ends what was going on before and then this change, so that a typed number is one step of
    // undoing.
    EndStep();
    sliderSensitivity->SetValue(share * greatestSensitivity);
    EndStep();
  }
  // Writes the slider's value back in the usual form, which also replaces text that was no number.
  ShowSensitivity(sliderSensitivity->Value());
}

namespace {

// Shows what a touch will do: play while it is on, rest while it is off.
Toggle& AddPlayToggle(Parent parent) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, "Preview").Prefer(Vec2(theme.controlHeight)).Owner();
  auto addFace = [&](SceneObject& face, Icon icon) -> RoundedRect& {
    auto& surface = face.AddComponent<RoundedRect>();
    surface.color = theme.accent;
    surface.radius = theme.radius;
    AddIcon(face, icon).color = theme.onAccent;
    return surface;
  };
  addFace(object, Icon::Pause);
  auto& toggle = object.AddComponent<Toggle>();
  SceneObject& mark = AddElement(object, "Resting").Fill().Owner();
  // The mark lies over the toggle's own surface and has to let touches through to it.
  addFace(mark, Icon::Play).catchesTouches = false;
  toggle.mark = mark.GetComponent<UIRect>();
  toggle.SetIsOnQuietly(true);
  return toggle;
}

void AddGreenScreen(VideoMenuController& menu, SceneObject& content) {
  menu.greenScreenVideo = AddSwitch(content, "Green screen");
  HorizontalLayout& row = AddRow(content, "GreenScreenSetting");
  menu.greenScreenSetting = row.Owner();
  menu.sliderSensitivity = AddSlider(row, 0, VideoMenuController::greatestSensitivity);
  menu.sliderSensitivity->Frame().Grow();
  menu.sensitivityGreenScreenInputText = AddTextInput(row);
  menu.sensitivityGreenScreenInputText->Frame().Prefer({72, CurrentTheme().controlHeight});
  menu.sensitivityGreenScreenInputText->SetContentType(ContentType::DecimalNumber);
  // Hidden until Fill() or the switch finds the green screen on.
  row.Owner().SetActive(false);
}

}  // namespace

void AddVideoMenu(SceneObject& parent) {
  auto& menu = AddMenu<VideoMenuController>(parent, MenuIds::VideoMenu);
  Sheet sheet = AddSheet(menu.Owner(), "VideoSheet", "Video");
  menu.panels = {sheet.panel};
  // Not Closes(), as with the other sheets: Hide() also pauses the video before it opens the next
  // menu.
  menu.Bind(*sheet.closeButton, [&menu] { menu.Hide(); });
  sheet.content->spacing = 4;
  HorizontalLayout& row = AddRow(*sheet.content, "Link");
  row.spacing = 8;
  menu.youtubeUrlInputField = AddTextInput(row, "Link to a video");
  menu.youtubeUrlInputField->Frame().Grow();
  menu.pasteBtn = AddButton(row, "Paste", ButtonLook::Quiet);
  menu.previewBtn = AddPlayToggle(row);
  menu.invalidUrl =
      AddLabel(*sheet.content, "This link can't be played: take one to an MP4 video", TextLook::Small);
  menu.invalidUrl->color = CurrentTheme().danger;
  menu.AddHint(*sheet.content);
  menu.loopPlay = AddSwitch(*sheet.content, "Play again and again");
  menu.autoPlay = AddSwitch(*sheet.content, "Begin by itself");
  AddGreenScreen(menu, sheet.content->Owner());
}

}  // namespace Mokura::Editor
