// marker_menu_gallery FOLDER WIDTH HEIGHT: draws the scanner's menus for users' markers to FOLDER.
#include <cstdio>
#include <cstdlib>

#include "core/events/ScanAREvents.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "markers/UserMarkersFixture.h"
#include "markers/users/CustomMarkerMenus.h"
#include "markers/users/CustomMarkerUIController.h"

using namespace Mokura;
using namespace Mokura::Markers;

namespace {

// Uses a test fixture as an ordinary object, so that main has its app, its files and its helpers
// without a test runner. The constructor writes the users and markers before it adds the menus
// that show them.
class Gallery : public UserMarkersFixture {
 public:
  Gallery(std::string folder, int width, int height) : pictures_(std::move(folder)) {
    app->Service<Screen>().Set(width, height, 160);
    context_ = *HeadlessContext::Create();
    // The callback shares ownership of the context, which therefore lives at least as long as the
    // callback does.
    app->Service<Graphics>().UseDevice(
        OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = context_] { context->MakeCurrent(); }));
    Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
    Canvas& canvas = AddCanvas(app->CreateObject("Canvas"));
    Image& room = AddElement(canvas, "Room").Fill().Owner().AddComponent<Image>();
    room.color = Color(0.55f, 0.6f, 0.58f);
    AddUsers();
    AddCustomMarkerMenus(canvas.Owner());
    menus = app->FindComponent<CustomMarkerUIController>();
  }
  // googletest leaves this method pure virtual; without an override no Gallery could be created.
  void TestBody() override {}

  // Lets 3 seconds of app time pass (60 steps of 0.05) before the picture. The sleeps add at least
  // 0.3 real seconds for work that goes on beside the app's steps.
  void Draw(const char* name) {
    for (int i = 0; i < 60; ++i) {
      app->Step(0.05f);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    if (!Files::Write(pictures_ + "/" + name + ".png", EncodePng(app->Service<Graphics>().ReadScreen())))
      std::fprintf(stderr, "%s can't be written\n", name);
  }

  CustomMarkerUIController* menus;

 private:
  void AddUsers() {
    const char* names[] = {"Ann", "Balthasar von Hohenstein", "Chidi", "Dora", "Emil", "Fatima"};
    std::string featured, markers;
    for (int i = 0; i < 6; ++i) {
      // The comma goes in front of each entry but the first, which keeps both JSON lists valid.
      std::string id = "user" + std::to_string(i), comma = i ? "," : "";
      Color color(0.9f - 0.1f * float(i), 0.5f, 0.3f + 0.1f * float(i));
      AddPicture(id, 64, 64, color);
      // Two shapes of marker picture alternate, 160 by 90 and 120 by 160, so the menus have to
      // cope with both.
      AddPicture("m" + id, i % 2 ? 120 : 160, i % 2 ? 160 : 90, color);
      // Users 2 and 5 have no portrait, which shows what the menus draw in its place.
      std::string portrait = i % 3 == 2 ? "" : "{server}/storage/" + id + ".jpg";
      Write("api/user-profile/" + id + ".json", R"({"AuthID":")" + id + R"(","Name":")" + names[i] +
                                                    R"(","Username":")" + names[i] +
                                                    R"(","ProfilePictureURL":")" + portrait + "\"}");
      featured += comma + "\"" + id + R"(":{"uid":")" + id + "\"}";
      markers += comma + Record("m" + id, "p");
    }
    Write("api/marker/featured/usermarker/app.json", "{" + featured + "}");
    // The six markers form one list under "ann", the name that main loads later. They name the
    // project "p", added next.
    Write(MarkersOf("ann"), "[" + markers + "]");
    AddProject("p");
  }

  std::string pictures_;
  std::shared_ptr<HeadlessContext> context_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 4) return std::fprintf(stderr, "usage: marker_menu_gallery FOLDER WIDTH HEIGHT\n"), 2;
  Gallery gallery(arguments[1], std::atoi(arguments[2]), std::atoi(arguments[3]));
  CustomMarkerPanels& panels = *gallery.menus->panels;
  gallery.app->Step(0.05f);
  Raise(ScanAREvent::ShowSearchMarkerEvent{true});
  gallery.Draw("search-bar");
  panels.ShowSearchUserPanel();
  gallery.Draw("search");
  gallery.menus->search->searchQuery->SetText("a");
  gallery.menus->search->Search("a");
  gallery.Draw("results");
  gallery.menus->search->Search("nobody has this name");
  gallery.Draw("no-results");
  gallery.menus->LoadUserCustomMarker("ann");
  panels.ShowListMarkerPanel();
  gallery.Draw("markers-begin");
  // Each round writes the same file, so what stays is the list 9 seconds after "markers-begin".
  for (int i = 0; i < 3; ++i) gallery.Draw("markers");
  // Takes the second child beside the template, so this has to come after the draws above, which
  // give the list time to fill.
  SceneObject& button = *gallery.menus->markerTemplate->Parent()->Child(1);
  button.GetComponent<Button>()->Click();
  gallery.Draw("preview");
  panels.HidePreviewMarker();
  panels.ShowMarkerInfo();
  gallery.Draw("explanation");
  panels.CloseCustomMarkerMenu();
  gallery.Draw("closed");
}
