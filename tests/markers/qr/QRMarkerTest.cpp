/*
 * Makes QR markers for projects, reads them back from their pixels and hands their texts to the
 * scanner, which answers with events that name a project and the marker it belongs on. The first
 * tests go this way through the server's short links, and the next ones work the dialog in which a
 * user makes, saves or closes a marker. The last one feeds the scanner with texts directly. Since
 * requests and drawing take time, most steps wait until a callback, an event or a field shows the
 * result.
 */
#include "backend/BackendFixture.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "engine/codes/QRCode.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/storage/UserFolders.h"
#include "markers/qr/GenerateMarkerQR.h"
#include "markers/qr/QRMarkerController.h"
#include "markers/qr/RegisterQRMarkers.h"
#include "markers/qr/TrackerQRCodeScan.h"
#include "ui/menus/BackKey.h"
#include "ui/popups/Popup.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Markers {
namespace {

class QRMarkerTest : public BackendFixture {
 protected:
  QRMarkerTest() {
    // Holds for the whole process, so the destructor takes it away again.
    setenv("MOKURA_shortLinks", server.At("/s/").c_str(), 1);
    backend().Config.mainHostAddress = "http://app.example.org";
    app->Service<Screen>().Set(390, 844, 160);
    context = *HeadlessContext::Create();
    // The function keeps its own share of the context, so the context lives as long as the device
    // may need it, even when the fixture's member has gone.
    app->Service<Graphics>().UseDevice(
        OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = context] { context->MakeCurrent(); }));
  }
  ~QRMarkerTest() override { unsetenv("MOKURA_shortLinks"); }

  std::shared_ptr<HeadlessContext> context;
};

// With no code or several the number is returned, such as "0 codes", so a failed comparison tells
// what was in the picture.
std::string TextOn(const Picture& picture) {
  auto codes = ReadQRCodes(picture);
  return codes.size() == 1 ? codes[0].text : std::to_string(codes.size()) + " codes";
}

}  // namespace

TEST_F(QRMarkerTest, MakesMarkersOneAfterTheOtherThatLeadBackToTheirProjects) {
  auto& generator = QRMarkerGenerator::Build(app->CreateObject("Home"));
  std::vector<std::string> links;
  auto keep = [&](TexturePtr marker) { links.push_back(TextOn(marker->Pixels())); };
  // The second request comes while the first may still be under way. Both have to be answered, and
  // in this order, as the links are told apart by their position.
  generator.GenerateQRMarkerTexture("first", keep);
  generator.GenerateQRMarkerTexture("second one", keep);
  ASSERT_TRUE(RunUntil([&] { return links.size() == 2; }));
  EXPECT_FALSE(generator.qrCaptureController->Owner().IsActive());
  // Both markers go to the same file, so it holds the later one.
  auto file = DecodePicture(*Files::Read(QRCaptureController::MarkerFile()));
  EXPECT_EQ(TextOn(*file), links[1]);

  auto& scan = app->CreateObject("Scan").AddComponent<TrackerQRCodeScan>();
  SceneObject& marker = app->CreateObject("markerqr02");
  std::string brought;
  auto listening = Listen<MarkerScanEvents::ReloadProjectQREvent>(
      [&](auto& event) { brought = event.Object->Name() + " " + event.projectID; });
  scan.Examine(marker, links[0]);
  ASSERT_TRUE(RunUntil([&] { return !brought.empty(); }));
  EXPECT_EQ(brought, "markerqr02 first");

  // Made when this computer's site had another port.
  brought.clear();
  scan.Examine(marker, "http://127.0.0.1:9" + links[1].substr(links[1].find("/s/")));
  ASSERT_TRUE(RunUntil([&] { return !brought.empty(); }));
  EXPECT_EQ(brought, "markerqr02 second one");
}

TEST_F(QRMarkerTest, WithoutAnAnswerThereIsNoMarkerToSave) {
  // A file left from another project has to go when the request fails, or it could be saved as the
  // marker of this one.
  ASSERT_TRUE(Files::Write(QRCaptureController::MarkerFile(), "of the project before"));
  auto& generator = QRMarkerGenerator::Build(app->CreateObject("Home"));
  // Only the next request fails; the one after it gets a proper answer.
  server.Tell("/api/shorten_link/", {.status = 500, .times = 1});
  std::string heard;
  generator.qrCaptureController->GenerateQRMarker(
      "one", [&](TexturePtr) { heard += "picture "; }, [&](const std::string&) { heard += "failure "; });
  ASSERT_TRUE(RunUntil([&] { return !heard.empty(); }));
  EXPECT_FALSE(Files::Exists(QRCaptureController::MarkerFile()));
  generator.GenerateQRMarkerTexture("one", [&](TexturePtr) { heard += "picture "; });
  // If the callbacks of the failed request were still kept, "picture " would be heard twice.
  ASSERT_TRUE(RunUntil([&] { return heard != "failure "; }));
  EXPECT_EQ(heard, "failure picture ") << "once, although the request before had failed";
}

TEST_F(QRMarkerTest, OfTheOpenProjectIsMadeAndLeft) {
  RegisterQRMarkers(*app);
  backend().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>("p"));
  app->CreateObject("Keys").AddComponent<BackKey>();
  auto& opener = app->CreateObject("Button").AddComponent<GenerateQR>();
  // The second round also shows that the dialog opens again after it was closed.
  for (bool byKey : {false, true}) {
    opener.GenerateImageQR();
    app->Run(0.5);
    auto* maker = app->FindComponent<GenerateMarkerQR>();
    ASSERT_TRUE(maker);
    maker->viewButton->Click();
    EXPECT_TRUE(maker->panelCaptureMarker->IsActive());
    maker->shutter->Click();
    ASSERT_TRUE(RunUntil([&] { return maker->qrPreview != nullptr; }));
    if (byKey) {
      app->Service<Input>().PostKey({.key = "Escape"}, true);
    } else {
      maker->closeButtons.back()->Click();
    }
    app->Run(0.2);
    EXPECT_FALSE(app->FindComponent<GenerateMarkerQR>()) << byKey;
  }
}

TEST_F(QRMarkerTest, WhoSavesOneReadsWhetherItIsThere) {
  RegisterQRMarkers(*app);
  backend().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>("p"));
  auto message = [&]() -> std::string {
    for (auto* popup : app->FindComponents<Popup>()) {
      if (popup->IsShown()) return popup->Owner().GetComponentInChildren<Label>()->text;
    }
    return "";
  };
  // A file stands where the folder should be, so nothing can be written into it and the first
  // round has to report a failure.
  const std::string pictures = folder.Path() + "/Pictures", noFolder = folder.Path() + "/file";
  ASSERT_TRUE(Files::Write(noFolder, "x"));
  for (auto [place, expected] : {std::pair(noFolder, "The picture can't be saved."),
                                 {pictures, "The QR marker lies among your pictures."}}) {
    app->Service<UserFolders>().pictures = place;
    app->CreateObject("Button").AddComponent<GenerateQR>().GenerateImageQR();
    app->Run(0.5);
    auto* maker = app->FindComponent<GenerateMarkerQR>();
    maker->plainButton->Click();
    ASSERT_TRUE(RunUntil([&] { return maker->qrPreview != nullptr; }));
    // A second click follows before the first has been dealt with; the count at the end shows that
    // it made no second picture.
    maker->saveButton->Click();
    maker->saveButton->Click();
    ASSERT_TRUE(RunUntil([&] { return !app->FindComponent<GenerateMarkerQR>(); }));
    EXPECT_TRUE(message().starts_with(expected)) << message();
    // The message has to be gone before the next round, since message() returns the first popup
    // that is shown.
    WidgetProxy::Root().HidePopup();
    app->Run(1);
  }
  EXPECT_EQ(Files::List(pictures).size(), 1u);
}

TEST_F(QRMarkerTest, ActsOnWhatCodesSay) {
  auto& scan = app->CreateObject("Scan").AddComponent<TrackerQRCodeScan>();
  SceneObject &marker = app->CreateObject("markerqr02"), &other = app->CreateObject("markerqr03");
  std::string heard;
  auto bring = Listen<MarkerScanEvents::ReloadProjectQREvent>(
      [&](auto& event) { heard += "bring " + event.projectID + " to " + event.Object->Name() + ";"; });
  // A code that leads to no project brings the marker's own name in place of a project's id.
  const std::string nothing = "bring markerqr02 to markerqr02;";
  auto disable = Listen<ScanAREvent::TemporaryDisableMarkerEvent>(
      [&](auto& event) { heard += "disable " + event.markerId + ";"; });
  auto show = Listen<ScanAREvent::ShowScanAccessUserEvent>(
      [&](auto& event) { heard += "show " + event.markerId + ";"; });
  // Access to one's own markers leads nowhere, so the links for "me" and for another user are told
  // apart by this.
  GameStatic::deeplinkUser = "me";
  std::string draft = *Locations::Instance().ProjectFolder("draft");
  // This file in the draft's folder names the id under which the project is known now, so a code
  // with "draft" brings "published".
  ASSERT_TRUE(Files::Write(draft + "/moved", R"({"id": "published"})"));
  const std::string access = "https://app.example.org/applink?action=scanaccess&user=";
  struct Case {
    SceneObject& marker;
    std::string text, expected;
  };
  // The order matters, as the scanner remembers what each marker shows. The second text names the
  // project that is there already and raises nothing, whereas "xyz" is brought again after a code
  // without a project has taken its place.
  for (auto& [on, text, expected] : std::vector<Case>{
           {marker, "abc123", "bring abc123 to markerqr02;"},
           {marker, "http://app.example.org?action=scan&data=abc123", ""},  // is there already
           {other, "abc123", "bring abc123 to markerqr03;"},
           {marker, "http://app.example.org?action=scan&data=xyz", "bring xyz to markerqr02;"},
           {marker, "../../secret", nothing},
           {marker, "xyz", "bring xyz to markerqr02;"},  // which had to go
           {marker, "draft", "bring published to markerqr02;"},
           {marker, "http://elsewhere.example.org/", nothing},
           {marker, access + "me&data=m1&type=2", nothing},
           {marker, access + "you&data=m1&type=two", nothing},
           {marker, access + "y%20u&data=m1&type=2", nothing + "disable activateqr;show m1;"},
           {marker, "applink?action=other", nothing},
       }) {
    heard.clear();
    // Clears the scan before but not what the markers show, or the second case would bring its
    // project again.
    scan.ResetQRScan();
    scan.Examine(on, text);
    EXPECT_EQ(heard, expected) << text;
  }
  // Left by the last access link that was accepted, with %20 decoded to a blank. The one with the
  // type "two" was turned down.
  EXPECT_EQ(GameStatic::deeplinkUser, "y u");
  EXPECT_EQ(GameStatic::depplinkType, 2);
  EXPECT_EQ(ParseQueryString("?a=1&b=2", "a"), "1");
  // A name without an equals sign has no value, which isn't the same as an empty one.
  EXPECT_EQ(ParseQueryString("a&b=2", "a"), std::nullopt);
}

}  // namespace Mokura::Markers
