/*
 * Makes a QR marker of the open project and saves it. The first frame asks the backend for a short
 * link while the user chooses between a plain marker and one over the view. Render waits until the
 * link is in the design, so choosing before the answer comes does no harm; then it draws the
 * marker and shows the result. Saving, closing and a failed link all end by destroying the object.
 * BuildMarkerMaker lays out the screen and fills the fields that the other methods use.
 */
#include "markers/qr/GenerateMarkerQR.h"

#include "backend/Backend.h"
#include "backend/PictureNames.h"
#include "backend/analytics/Analytics.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/Photographer.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"
#include "engine/ui/Widgets.h"
#include "markers/qr/QRCaptureController.h"
#include "markers/qr/QRMarkerController.h"
#include "ui/menus/BackKey.h"
#include "ui/panels/FloatingControls.h"
#include "ui/popups/WidgetProxy.h"
#include "ui/screen/SafeAreaController.h"
#include "web/IQRMarkerGenerator.h"

namespace Mokura::Markers {

namespace {

// Pixels: the side of the marker, and the shorter side of the view behind it.
constexpr int sizeTexture = 1024;

void Log(const char* action) { Analytics::LogEvent("classic_editor", {{"action", action}}); }

}  // namespace

void GenerateMarkerQR::OnComponentCreated() {
  plainButton->Clicked.Subscribe(*this, [this] { SelectDefaultQRMarker(); });
  viewButton->Clicked.Subscribe(*this, [this] { SelectCaptureQRMarker(); });
  shutter->Clicked.Subscribe(*this, [this] { GenerateMarkerImage(); });
  saveButton->Clicked.Subscribe(*this, [this] { ShareQRMarker(); });
  for (auto& button : closeButtons) button->Clicked.Subscribe(*this, [this] { CloseGenerateMarker(); });
}

void GenerateMarkerQR::OnFirstFrame() {
  Own(CloseByBackKey(GetApp(), [this] { CloseGenerateMarker(); }));
  Raise(UIEvents::ScreenRecordStartEvent());  // the interface makes room
  const RoomDB project = CurrentProject();
  projectId = project.ID;
  // "Harbour" at 14:05:09 becomes "Harbour_Marker140509"; a project without a name lends its ID.
  markerName = (project.Name.empty() ? project.ID : project.Name) + "_Marker" + LocalTimeText("%H%M%S");
  std::string& title = textInfoTitle->text;
  // 8 is the length of "FileName". A title without that word stays as it is.
  if (size_t place = title.find("FileName"); place != title.npos) title.replace(place, 8, markerName);
  panelSelectFrame->Show(false);
  AskForLink();
}

// Answers the start event of the first frame, whichever way the object goes.
void GenerateMarkerQR::OnComponentDestroyed() { Raise(UIEvents::ScreenRecordFinishEvent()); }

void GenerateMarkerQR::AskForLink() {
  // The user may close the screen before the backend answers. The reason is logged even then, but
  // only a living component tells the user and closes.
  auto fail = [self = Ref(*this)](const std::string& reason) {
    Logger::Error("QR marker: " + reason);
    if (!self) return;
    TellMarkerFailure();
    self->CloseGenerateMarker();
  };
  auto encode = [self = Ref(*this), fail](const std::string& link) {
    if (!self) return;
    // A link that can't be encoded ends the same way as one that never came.
    Result<void> encoded = self->design->SetCode(link);
    if (!encoded) return fail(encoded.Error());
    self->isCodeThere_ = true;
  };
  if (projectId.empty()) return fail("no project is open");
  Backend::Instance().MokuraAPI->GetShortenLink(projectId, encode, fail);
}

// --- Its buttons

void GenerateMarkerQR::SelectDefaultQRMarker() {
  Log("generate_qr_marker_plain");
  panelSelectFrame->Hide(false);
  StartRoutine(Render(false));
}

void GenerateMarkerQR::SelectCaptureQRMarker() {
  Log("generate_qr_marker_with_screenshot");
  panelSelectFrame->Hide(true);
  // The veil would cover the view that the user is to aim at. Render brings it back for the
  // result.
  veil->SetActive(false);
  panelCaptureMarker->SetActive(true);
}

void GenerateMarkerQR::GenerateMarkerImage() { StartRoutine(Render(true)); }

void GenerateMarkerQR::ClearCode() {
  design->code->texture = nullptr;
  // A Render that starts after this waits until a code is there again.
  isCodeThere_ = false;
}

void GenerateMarkerQR::ShareQRMarker() {
  // There is nothing to save until Render has made a picture.
  if (qrPreview) StartRoutine(Save());
}

void GenerateMarkerQR::CloseGenerateMarker() { Destroy(Owner()); }

void GenerateMarkerQR::testCapture() { StartRoutine(WriteTest()); }

// --- The picture

void GenerateMarkerQR::PhotographView() {
  Camera* view = Camera::Main(GetApp());
  // With no camera the marker simply becomes a plain one.
  if (!view) return design->SetBackground(nullptr);
  Vec2 screen = GetApp().Service<Screen>().Size();
  // Brings the shorter side to the marker's size and keeps the proportions: a screen of 1080 x
  // 2160 is drawn at about 1024 x 2048.
  float scale = float(sizeTexture) / std::min(screen.x, screen.y);
  Picture seen = GetApp().Service<Photographer>().Draw(*view, int(screen.x * scale), int(screen.y * scale),
                                                       Layer::AllButTools);
  design->SetBackground(std::make_shared<Texture>(std::move(seen), "View"));
}

Routine GenerateMarkerQR::Render(bool captureBackground) {
  co_await Until([this] { return isCodeThere_; });
  captureBackground ? PhotographView() : design->SetBackground(nullptr);
  // The background was changed just now; the design is drawn only when this frame is through.
  co_await EndOfFrame();
  qrPreview = std::make_shared<Texture>(design->Draw(sizeTexture), "QR marker");
  qrSpritePreview->sprite = MakeSprite(qrPreview);
  panelCaptureMarker->SetActive(false);
  veil->SetActive(true);
  panelMarker->Show(false);
}

Routine GenerateMarkerQR::Save() {
  // A second press would start another save of the same picture.
  saveButton->interactable = false;
  std::string file = QRCaptureController::MarkerFile();
  // The task shares the picture, which therefore lives until the file is written, even if the
  // screen is closed meanwhile.
  auto written = co_await InBackground(
      [picture = qrPreview, file] { return Files::Write(file, EncodeJpeg(picture->Pixels())); });
  if (written) {
    // Only a marker whose file was written is offered. The project's name is part of `markerName`
    // and can hold characters that don't suit a file name.
    co_await OfferMarker(qrPreview, AsFileName(markerName) + ".jpg");
  } else {
    WidgetProxy::Root().ShowNotice(ExplainUnwritten("The picture can't be saved.", written.AsFailure()));
  }
  CloseGenerateMarker();
}

// Unlike Render it doesn't wait for the code, so the test picture shows the design as it is at the
// moment.
Routine GenerateMarkerQR::WriteTest() {
  PhotographView();
  co_await EndOfFrame();
  Bytes png = EncodePng(design->Draw(sizeTexture));
  auto written = Files::Write(*GetApp().Service<Storage>().Path({"testCapture.png"}), png);
  if (!written) Logger::Error(written.Error());
  design->SetBackground(nullptr);
}

void GenerateQR::GenerateImageQR() {
  // Without the template the button does nothing.
  if (SceneObject* original = GetApp().LoadTemplate("QR/QRGenerator")) Instantiate(*original);
}

// --- Its screen

void BuildMarkerMaker(SceneObject& root) {
  constexpr int overInterface = 50;
  constexpr float shutterSize = 68, edge = 16;
  // OnComponentCreated subscribes to the buttons, so all the fields below must be filled before it
  // runs.
  auto& maker = root.AddComponent<GenerateMarkerQR>();
  maker.design = QRMarkerDesign::Build(root);

  SceneObject& screen = root.GetApp().CreateObject("Screen", &root);
  Canvas& canvas = AddCanvas(screen, overInterface);
  maker.veil = AddVeil(canvas).Owner();
  SceneObject& area = AddElement(canvas, "SafeArea").Fill().Owner();
  area.AddComponent<SafeAreaController>();

  FloatingSheet choice = AddFloatingSheet(area, "Choice", "QR marker", true);
  maker.panelSelectFrame = choice.panel;
  AddLabel(*choice.content, Web::aboutQRMarkers).wraps = true;
  maker.plainButton = AddButton(*choice.content, "Plain marker", ButtonLook::Primary, Icon::QrCode);
  maker.viewButton =
      AddButton(*choice.content, "With a picture of the project", ButtonLook::Quiet, Icon::Camera);

  SceneObject& aim = AddElement(area, "Aim").Fill().Owner();
  // Hidden until the user chooses the marker with a view; Render hides it again.
  aim.SetActive(false);
  maker.panelCaptureMarker = aim;
  Button& shutter = AddRoundButton(aim, Icon::Camera, shutterSize);
  shutter.Frame().Pin(Anchor::Bottom, Vec2(shutterSize), {0, edge});
  maker.shutter = shutter;
  Button& leave = AddRoundButton(aim, Icon::Close);
  leave.Frame().Pin(Anchor::TopRight, leave.Frame().Size(), Vec2(-edge));

  FloatingSheet result = AddFloatingSheet(area, "Result", "Your QR marker", true);
  maker.panelMarker = result.panel;
  // One for each step, choosing, aiming and the result, and all three close the whole maker.
  maker.closeButtons = {*choice.closeButton, leave, *result.closeButton};
  auto& picture = AddPicture(*result.content, nullptr, CurrentTheme().radius);
  picture.preserveAspect = true;
  picture.Frame().Prefer({-1, 300});
  maker.qrSpritePreview = picture;
  // OnFirstFrame looks for this very word and puts the marker's name in its place.
  Label& name = AddLabel(*result.content, "FileName");
  name.alignment = TextAlignment::Center;
  name.color = CurrentTheme().quietText;
  maker.textInfoTitle = name;
  maker.saveButton = AddButton(*result.content, "Save to your pictures", ButtonLook::Primary, Icon::Save);
}

}  // namespace Mokura::Markers
