// popup_gallery FOLDER phone|tablet|desktop [SECONDS [turned]]: draws each popup of the popup layer to
// FOLDER, so long after it was shown, on a device that is held upright or turned.
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "support/DeviceNamed.h"
#include "support/ui_gallery/UIGallery.h"
#include "ui/RegisterWidgets.h"
#include "ui/popups/WidgetProxy.h"

using namespace Mokura;

namespace {

// Red grows with x and blue with y, from 0 to almost 1, while green stays at half; the middle is
// grey. A picture that is flipped, cropped or stretched can be told by its colours.
SpritePtr MakePicture() {
  Picture picture(240, 160);
  for (int y = 0; y < 160; ++y) {
    for (int x = 0; x < 240; ++x) picture.Set(x, y, {float(x) / 240, 0.5f, float(y) / 160});
  }
  return MakeSprite(std::make_shared<Texture>(std::move(picture)));
}

// Puts a popup together from its parts, which are all added before Show. It is a function of its
// own and has the signature that a Scene needs.
void ShowComposed(WidgetRoot& root) {
  FlexiButtonPopup& popup = root.GetFlexiButtonPopup();
  popup.CreateTitle("Your storage is almost full");
  popup.CreateDetail("Delete projects that you don't need, or get more room.");
  PopupGauge& gauge = popup.CreatePopupGauge();
  gauge.SetInfo("Storage");
  gauge.SetGaugeValue("460 of 500 MB");
  // Set apart from the label, so the two have to be kept in step: 460 / 500 = 0.92.
  gauge.SetBarFillAmount(0.92f);
  ButtonWell& buttons = popup.CreateButtonWell();
  buttons.CreateButton("My projects", {}).SetBGColor({0.4f, 0.45f, 0.55f});
  buttons.CreateButton("More room", {});
  popup.Show();
}

// One picture: its file name and what brings the popup up. `show` is a plain function pointer, so
// the lambdas below can't capture anything and use only globals and their argument.
struct Scene {
  const char* name;
  void (*show)(WidgetRoot&);
};

const std::string surroundings =
    "While using this app, please be aware of your surroundings.\nIt is recommended that younger children "
    "use it "
    "with a grown-up.";

// The order doesn't matter, as main gives each scene an app of its own. The names have to differ,
// because they become file names.
const Scene scenes[] = {
    {"message", [](WidgetRoot& root) { root.ShowPopup(surroundings, {PopupButton("OK")}); }},
    {"message-only", [](WidgetRoot& root) { root.ShowPopup("Scan a marker to begin."); }},
    {"message-picture",
     [](WidgetRoot& root) {
       // ShowPopup returns the popup, so the picture can be added after it is shown.
       root.ShowPopup("A new version of this project is there.",
                      {PopupButton("Later"), PopupButton("Get it")})
           .SetImage(MakePicture());
     }},
    {"message-stacked",
     [](WidgetRoot& root) {
       root.ShowPopup(
           "There is a newer version of this project.",
           {PopupButton("Go ahead"), PopupButton("Open this one instead", {0.87f, 0, 0.22f}, Color::White)});
     }},
    {"message-long",
     [](WidgetRoot& root) {
       // Forty sentences, numbered 0 to 39, so that the picture tells how much of a long text can
       // be seen.
       std::string text;
       for (int i = 0; i < 40; ++i)
         text += "The server said something about line " + std::to_string(i) + ". ";
       root.ShowPopup(text, {PopupButton("Reload")});
     }},
    {"spinner", [](WidgetRoot& root) { root.ShowSpinner(0, 0, "Loading", true); }},
    {"spinner-only", [](WidgetRoot& root) { root.ShowSpinner(0, 0, "", false); }},
    {"progress-ring",
     [](WidgetRoot& root) {
       // The progress is set after the display is there, here and for the bar below.
       root.ShowProgress("Loading object \"Forest house\"", IPopupLayer::LoadingType::Spinner);
       root.SetProgress(0.7f);
     }},
    {"progress-bar",
     [](WidgetRoot& root) {
       // Unlike the ring, the bar is given a callback, which does nothing here.
       root.ShowProgress("Downloading Forest house", IPopupLayer::LoadingType::ProgressBar, [] {});
       root.SetProgress(0.4f);
     }},
    {"mok",
     [](WidgetRoot& root) {
       root.ShowPopupMok(
           "Sorry, we can't open your project",
           "Some features in it only exist in Mokura Studio. Open Mokura Studio to access.", nullptr,
           {PopupButtonMokUI("OK, got it", {}, true, PopupButtonMokUI::PopupButtonType::Color)});
     }},
    {"mok-close",
     [](WidgetRoot& root) {
       root.ShowPopupMok("Leave without saving?", [] {},
                         {PopupButtonMokUI("Save"), PopupButtonMokUI("Leave")});
     }},
    {"input",
     [](WidgetRoot& root) {
       // The text is filled in after the call that shows the input, as a user would do it.
       root.ShowPopupInput("Name your project", {PopupButton("Cancel"), PopupButton("Create")});
       root.SetPopupInputText("Forest house");
     }},
    {"flexi", ShowComposed},
    {"onboard-welcome",
     [](WidgetRoot& root) {
       // Fonts, colours and sizes are set on the popup itself, before it is shown with its texts.
       PopupOnboard& popup = root.GetPopupOnboard();
       popup.SetMessageFont("NunitoSans-SemiBold SDF");
       popup.SetTitleFont("NunitoSans-SemiBold SDF");
       popup.SetMessageColor({1, 1, 1, 0.5f});
       popup.SetContentPosition(0, -60);
       // Only the height is replaced; the width stays as the popup has it.
       popup.ContainerPopup->SetSizeDelta({popup.ContainerPopup->SizeDelta().x, 185});
       root.ShowPopupOnboard(
           0, -15, "Don't worry, you can quit this tutorial anytime you want.",
           "Welcome to the Simple Editor! Let's get started with the basics.", nullptr, [] {},
           {PopupButton("LATER", {0.01f, 0.16f, 0.42f}, Color::White), PopupButton("LET'S START")});
     }},
    {"onboard-step",
     [](WidgetRoot& root) {
       PopupOnboard& popup = root.GetPopupOnboard();
       popup.SetTitleFont("NunitoSans-ExtraBold SDF");
       popup.SetTitleFontSize(10);
       popup.SetTitleColor({1, 1, 1, 0.5f});
       popup.SetContentPosition(0, -40);
       popup.ContainerPopup->SetSizeDelta({popup.ContainerPopup->SizeDelta().x, 150});
       root.ShowPopupOnboard(
           0, -15, "Can't find the laptop? Let's try to zoom out your view by pinching your screen.", "ZOOM",
           MakePicture(), [] {}, {});
       popup.ShowDone();
       // Two movements that start at (100, 0) and (-100, -200) and meet at (0, -100), halfway
       // between them: the pinch that the text speaks of.
       root.ShowGestureTutor({{{100, 0}, {0, -100}, 1, Ease::OutQuart, 0.5f},
                              {{-100, -200}, {0, -100}, 1, Ease::OutQuart, 0.5f}});
     }},
    {"marker",
     [](WidgetRoot& root) {
       // Shown together with the popup, so that the picture has both the marker and the text about
       // it.
       root.ShowPointMarker(16, -264.6f, 239.8f, 50);
       root.ShowPopupOnboard(
           0, -15,
           "No worries! If you want to try it another time, you can always find the tutorial "
           "here.",
           "SKIP TUTORIAL", nullptr, [] {}, {PopupButton("OK")});
     }},
};

}  // namespace

int main(int count, char** arguments) {
  // A missing device and an unknown one both end up as no profile, and so at the usage line.
  auto profile = count > 2 ? DeviceNamed(arguments[2]) : std::nullopt;
  if (!profile)
    return std::fprintf(stderr, "usage: popup_gallery FOLDER phone|tablet|desktop [SECONDS [turned]]\n"), 2;
  // The presence of a fourth argument is enough, whatever it says. A device of 400 by 800 becomes
  // one of 800 by 400.
  if (count > 4) std::swap(profile->width, profile->height);
  // One context serves the whole run; each app below makes its own graphics device on it.
  auto context = HeadlessContext::Create();
  if (!context) return std::fprintf(stderr, "%s\n", context.Error().c_str()), 1;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");

  for (const Scene& scene : scenes) {
    // A new app for each scene, so that no popup, style or progress is carried over into the next
    // picture.
    App app;
    // Strips at both ends of the screen that the app should keep clear, in proportion to the
    // density: at 160 dpi they are 22.4 and 32 pixels.
    float bar = 0.14f * profile->dpi, notch = 0.2f * profile->dpi;  // pixels
    // The last argument is the usable area as x, y, width and height. With the strips above, a
    // screen 800 pixels high keeps 745.6.
    app.Service<Screen>().Set(profile->width, profile->height, profile->dpi,
                              {0, bar, float(profile->width), float(profile->height) - bar - notch});
    app.Service<Device>().SetProfile(*profile);
    auto& graphics = app.Service<Graphics>();
    graphics.UseDevice(
        OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
    RegisterWidgets(app);
    // Lies behind the popup, so the picture also shows how the popup covers a page.
    BuildGallery(AddCanvas(app.CreateObject("Canvas")));
    scene.show(WidgetProxy::Root());
    // Popups may move as they appear, so the time decides which moment is drawn: 0.8 seconds
    // unless told otherwise.
    app.Run(count > 3 ? std::atof(arguments[3]) : 0.8);
    Bytes file = EncodePng(graphics.ReadScreen());
    std::ofstream(std::string(arguments[1]) + "/" + scene.name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }
}
