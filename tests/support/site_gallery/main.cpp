// site_gallery FOLDER: pictures of the site's pages at many sizes; prints what
// they tell the app. Needs a display:
//   xvfb-run -s "-screen 0 1400x1400x24" site_gallery FOLDER
#include <webkit/webkit.h>

#include <cstdio>
#include <filesystem>

#include "core/state/Resources.h"
#include "engine/storage/Files.h"
#include "site/Website.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

using namespace Mokura;

namespace {

// The name is the last part of the picture's file name, so it has to be unique among the sizes, or
// one picture overwrites another.
struct Size {
  const char* name;
  int width, height;
};
constexpr Size sizes[] = {{"390x844", 390, 844},
                          {"844x390", 844, 390},
                          {"768x1024", 768, 1024},
                          {"1024x768", 1024, 768},
                          {"1280x800", 1280, 800}};

// An empty script changes nothing on the page. The name begins the file name, so "3-home-menu" at
// the first size is saved as "3-home-menu-390x844.png".
struct Page {
  const char *name, *address, *script;  // run before the picture is taken
};
// The order matters: main adds the people and projects when it reaches "3-home", so the entries
// before it show the site without them and those after it rely on them. The ids in the addresses
// are the ones AddPeopleAndProjects gives out: "first" is not published there and "second" is. 15
// pages at 5 sizes make 75 pictures.
constexpr Page pages[] = {
    {"1-home-empty", "/", ""},
    {"2-account-nobody", "/account", ""},
    {"2-account-add", "/account", "document.getElementById('add').click()"},
    {"3-home", "/", ""},
    {"3-home-below", "/", "scrollTo(0, 10000)"},
    {"3-home-menu", "/", "document.querySelector('#projects [data-more]').click()"},
    {"3-home-delete", "/",
     "document.querySelector('#projects [data-more]').click(); document.querySelector('.menu "
     ".danger').click()"},
    {"4-account", "/account", ""},
    {"5-settings", "/settings", "document.querySelector('[name=quality]').click()"},
    {"6-publish", "/PublishOption/first", ""},
    {"6-published", "/PublishOption/second", ""},
    {"7-link", "/Viewer/second", ""},
    {"8-learning", "/learning-resources", ""},
    {"8-learning-last", "/learning-resources", "document.querySelector('#lessons').lastElementChild.click()"},
    {"9-studio", "/studio", ""},
};

// Website is given this text, Post sends it as a header, and main puts the same name and value
// into the web view as a cookie. The three have to agree, so a change here needs one there too.
constexpr const char* cookie = "mokura=gallery";

// Returns the body whatever the status of the answer, and an empty text if no answer came at all.
std::string Post(TestServer& server, const std::string& path, const std::string& body) {
  httplib::Client client(server.At(""));
  auto answer = client.Post(path, {{"Cookie", cookie}}, body, "application/json");
  return answer ? answer->body : "";
}

// Waits while the main loop keeps turning, which the web view needs to load and draw; a plain
// sleep would hold it still. The timer writes to a local variable, which is fine because the loop
// can't end before the timer has fired.
void RunFor(double seconds) {
  bool isOver = false;
  g_timeout_add_once(
      guint(seconds * 1000), [](void* over) { *static_cast<bool*>(over) = true; }, &isOver);
  while (!isOver) g_main_context_iteration(nullptr, true);
}

// Writes a project straight into the home folder, without asking the server. The id has to be the
// same in the folder, in both file names and in the record. An empty owner makes a project that
// belongs to nobody.
void AddProject(const std::string& home, const std::string& id, const std::string& name,
                const std::string& owner) {
  std::string sample = Resources::Path("sampleProjects/Little Harbour.pmok");
  RoomDB record(name, owner);
  record.ID = id;
  (void)Files::Copy(sample, home + "/AssetData/Creations/" + id + "/" + id + ".pmok");
  (void)Files::Write(home + "/AssetData/DBrooms/" + id + ".mokura", ToJson(record));
}

// Accounts come first because the projects need their ids as owners, and the project files have to
// be there before they are published. Mira ends up with three projects, Jonas with one, and one
// has no owner.
void AddPeopleAndProjects(const std::string& home, TestServer& server) {
  // Returns the id found in the server's answer. An answer that isn't JSON is replaced by an empty
  // value instead of stopping the run.
  auto add = [&](const char* name) {
    return Json::Parse(Post(server, "/site/account", Json::Object({{"name", name}}).Write()))
        .ValueOr({})["id"]
        .AsText();
  };
  std::string mira = add("Mira-von-und-zu-Donaudampfschifffahrtselektrizitaetenhauptbe"),
              jonas = add("Jonas");
  AddProject(home, "first", "My harbour", mira);
  AddProject(home, "second", "The town museum, with all of its rooms and a garden", mira);
  AddProject(home, "third", "Solar system", "");
  AddProject(home, "fourth", "Model railway", jonas);
  AddProject(home, "fifth", "Donaudampfschifffahrtselektrizitaetenhauptbetriebswerkbauunt", mira);
  // Makes the owner of "fourth" the current account before it is published. The same is done for
  // Mira and "second", and she stays the current account for the pages that follow.
  Post(server, "/site/current-account", Json::Object({{"id", jonas}}).Write());
  Post(server, "/site/publish", R"({"id": "fourth", "isPrivate": false})");
  Post(server, "/site/current-account", Json::Object({{"id", mira}}).Write());
  Post(server, "/site/publish", R"({"id": "second", "isPrivate": false})");
}

// WebKit takes the picture in the background, so this turns the main loop until the callback has
// run. Until then the callback's data is a local variable of this function, which therefore must
// not return early.
void Save(WebKitWebView* view, const std::string& file) {
  struct Shot {
    std::string file;
    bool isDone = false;
  } shot{file};
  // The plus turns the lambda into a plain function pointer, which works because it captures
  // nothing; what it needs comes through the data pointer.
  auto save = +[](GObject* view, GAsyncResult* result, void* data) {
    GdkTexture* picture = webkit_web_view_get_snapshot_finish(WEBKIT_WEB_VIEW(view), result, nullptr);
    if (picture) gdk_texture_save_to_png(picture, static_cast<Shot*>(data)->file.c_str());
    if (picture) g_object_unref(picture);
    // Set even when there is no picture, or the loop in Save would wait forever.
    static_cast<Shot*>(data)->isDone = true;
  };
  // Takes the part in view and not the whole page, which is why "3-home-below" has to scroll
  // first.
  webkit_web_view_get_snapshot(view, WEBKIT_SNAPSHOT_REGION_VISIBLE, WEBKIT_SNAPSHOT_OPTIONS_NONE, nullptr,
                               save, &shot);
  while (!shot.isDone) g_main_context_iteration(nullptr, true);
}

// Prints the addresses starting with "mokura:" that a page tries to open, and stops the navigation
// so that the page stays for its picture. False leaves other decisions to WebKit.
gboolean TakeMessages(WebKitWebView*, WebKitPolicyDecision* decision, WebKitPolicyDecisionType type) {
  if (type != WEBKIT_POLICY_DECISION_TYPE_NAVIGATION_ACTION) return false;
  auto* action =
      webkit_navigation_policy_decision_get_navigation_action(WEBKIT_NAVIGATION_POLICY_DECISION(decision));
  std::string address = webkit_uri_request_get_uri(webkit_navigation_action_get_request(action));
  if (!address.starts_with("mokura:")) return false;
  std::puts(address.c_str());
  webkit_policy_decision_ignore(decision);
  return true;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: site_gallery FOLDER\n"), 2;
  setenv("WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS", "1", true);  // only our own pages are shown
  gtk_init();
  std::filesystem::create_directories(arguments[1]);
  // Locals go in reverse order: the server first, then the site added to it, then the home whose
  // path the site was given.
  TemporaryHome home;
  Site::Website site(home.Path(), cookie);
  TestServer server;
  site.AddTo(server);

  GtkWidget* window = gtk_window_new();
  GtkWidget* view = webkit_web_view_new();
  webkit_settings_set_user_agent(webkit_web_view_get_settings(WEBKIT_WEB_VIEW(view)), "MokuraReactJS");
  webkit_settings_set_enable_write_console_messages_to_stdout(
      webkit_web_view_get_settings(WEBKIT_WEB_VIEW(view)), true);
  g_signal_connect(view, "decide-policy", G_CALLBACK(TakeMessages), nullptr);
  // The age of -1 makes it a cookie for this session. The domain has to be the host in the
  // server's addresses, or the view won't send it.
  webkit_cookie_manager_add_cookie(
      webkit_network_session_get_cookie_manager(webkit_web_view_get_network_session(WEBKIT_WEB_VIEW(view))),
      soup_cookie_new("mokura", "gallery", "127.0.0.1", "/", -1), nullptr, nullptr, nullptr);
  gtk_window_set_decorated(GTK_WINDOW(window), false);
  gtk_window_set_child(GTK_WINDOW(window), view);
  gtk_window_present(GTK_WINDOW(window));
  for (const Page& page : pages) {
    if (std::string(page.name) == "3-home") AddPeopleAndProjects(home.Path(), server);
    for (const Size& size : sizes) {
      // The size request keeps the view from getting smaller than this; the window's size lets it
      // shrink again when a smaller one follows.
      gtk_widget_set_size_request(view, size.width, size.height);
      gtk_window_set_default_size(GTK_WINDOW(window), size.width, size.height);
      webkit_web_view_load_uri(WEBKIT_WEB_VIEW(view), server.At(page.address).c_str());
      // Waits before it asks, so a load has time to begin. One that takes a second is found
      // finished at the second check, after 1.6 seconds.
      do RunFor(0.8);
      while (webkit_web_view_is_loading(WEBKIT_WEB_VIEW(view)));
      webkit_web_view_evaluate_javascript(WEBKIT_WEB_VIEW(view), page.script, -1, nullptr, nullptr, nullptr,
                                          nullptr, nullptr);
      // Gives the page time to draw what the script has changed, such as an opened menu.
      RunFor(0.4);
      Save(WEBKIT_WEB_VIEW(view), std::string(arguments[1]) + "/" + page.name + "-" + size.name + ".png");
    }
  }
}
