// What the publish page asks of the editor, by touches.
#include "app/Editing.h"
#include "backend/Backend.h"
#include "engine/codes/QRCode.h"
#include "engine/web/WebEngine.h"
#include "support/local_service/LocalService.h"
#include "ui/popups/Popup.h"
#include "web/WebCore.h"

namespace Mokura {

namespace {

// The members are built before the constructor's body, so the service already has its address when
// the variable is set. It needs the folder's path, so the folder is declared first.
struct Servers {
  Servers() { setenv("MOKURA_server", service.At("").c_str(), 1); }
  ~Servers() { unsetenv("MOKURA_server"); }
  TemporaryHome folder;
  LocalService service{folder.Path()};
};

// Servers comes first among the bases: the variable is set before the app is built, and the
// service still runs while the app is torn down.
class Sharing : public Servers, public Editing {
 protected:
  void SetUp() override {
    auto& engine = app.Service<WebEngine>();
    // The home page throws at each piece sent to it until isDeaf is cleared, which makes the first
    // attempt fail. The publish page's address contains the project's id, so it can be served only
    // after the project is made.
    engine.Serve(Web::MainAddress(),
                 R"html(<script>var isDeaf = true, pieces = [];</script><input id="sendSplitData"
      onclick="if (isDeaf) throw new Error('deaf'); pieces.push(this.value)">)html");
    MakeProject();
    Place("Armchair", {0, 0, 0});
    id = Backend::Instance().GameDataModule->CurrentRoom()->ID;
    engine.Serve(Web::MainAddress() + "/PublishOption/" + id, R"(<script>var thumbnail = '';</script>
      <input id="refresh-capture-thumbnail" onclick="thumbnail = this.value">)");
    Share();
  }
  void Share() {
    TapNamed("Share");
    ASSERT_TRUE(RunUntil([&] { return PublishPage() && PublishPage()->IsShown(); }));
    app.Run(1);
  }

  WebView* PublishPage() {
    // Looked up at each call and null while there is no page, since the page can close and open
    // again.
    SceneObject* page = app.FindObject("PublishPage");
    return page ? page->GetComponent<WebView>() : nullptr;
  }
  std::string Run(const std::string& script) {
    std::string value;
    // The result comes through a callback, so the app runs for a second before it is read. Polling
    // with Run therefore takes a second each time.
    PublishPage()->Evaluate(script, [&](auto& result) { value = result.data; });
    app.Run(1);
    return value;
  }
  // The message stands in a script between single quotes and must not contain one.
  void Say(const std::string& message) { Run("location.href = 'mokura://" + message + "'"); }
  std::string Notice() {
    // The first label of a shown popup, or an empty text when none is shown.
    for (auto* popup : app.FindComponents<Popup>()) {
      if (popup->IsShown()) return popup->Owner().GetComponentInChildren<Label>()->text;
    }
    return "";
  }

  std::string id;
};

}  // namespace

TEST_F(Sharing, TheProjectGetsAThumbnailAlsoAtTheSecondAttempt) {
  Say("customthumbnail");
  ASSERT_TRUE(app.FindObject("Shutter"));
  auto* capture = app.FindObject("CaptureMenu");
  Button& shutter = *capture->GetComponentsInChildren<Button>().front();
  Tap(Middle(shutter));
  ASSERT_TRUE(RunUntil([&] { return Notice().starts_with("The picture can't"); })) << Notice();
  FindButton("OK")->Click();
  app.Run(1);

  auto& home = Web::WebInterface::Instance();
  home.EvaluateJavaScript("isDeaf = false");
  // The capture menu stayed open after the failure, so the same shutter serves again.
  Tap(Middle(shutter));
  ASSERT_TRUE(RunUntil([&] { return Run("thumbnail") == "captured" + id; }));
  EXPECT_EQ(Notice(), "");
  std::string begin;
  home.EvaluateJavaScript("pieces[0] + ' ' + (pieces.length > 2)",
                          [&](auto& result) { begin = result.data; });
  app.Run(0.5);
  // The first piece announces the name under which the picture is sent; more than two pieces show
  // that data followed it.
  EXPECT_EQ(begin, "startsenddata_captured" + id + " true");
}

TEST_F(Sharing, TheProjectGetsAQRMarkerOnceTheLinksAreThere) {
  // The links fail once, so the second request for a marker can succeed.
  service.Tell("/api/shorten_link/", {.status = 500, .times = 1});
  Say("generate_qr");
  ASSERT_TRUE(RunUntil([&] { return Notice().starts_with("The QR marker can't"); })) << Notice();
  FindButton("OK")->Click();
  app.Run(1);
  TapNamed("CloseQRMarker");
  Share();
  Say("generate_qr");
  auto marker = [&]() -> TexturePtr {
    for (auto* picture : app.FindComponents<RoundedRect>()) {
      // The marker is recognised by its texture's width of 2048 alone.
      if (picture->sprite && picture->sprite->texture && picture->sprite->texture->Width() == 2048) {
        return picture->sprite->texture;
      }
    }
    return nullptr;
  };
  ASSERT_TRUE(RunUntil([&] { return marker() != nullptr; }));
  EXPECT_EQ(ReadQRCodes(marker()->Pixels()).size(), 1u);
}

}  // namespace Mokura
