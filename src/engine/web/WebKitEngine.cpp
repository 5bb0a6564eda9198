/*
 * Shows pages in WebKitGTK views over the app's picture. The views of the app share one context
 * and one network session, which the constructor sets up along with the scheme for the app's own
 * pages and a listener for Tab. SetVariables changes the environment, which processes get when
 * they start, so it has to run before the browser begins any. MakePage hands out the view that
 * PrepareFirstPage has made, or else a new one. Safe browsing gets a session of its own, which
 * ends with its view.
 */
#include "engine/web/WebKitEngine.h"

#include <libsoup/soup.h>
#include <unistd.h>
#include <webkit/webkit.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/base/Logger.h"
#include "engine/net/Proxies.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/web/WebKitDownloads.h"
#include "engine/web/WebKitPage.h"
#include "engine/web/WebKitPermission.h"

namespace Engine {

namespace {

constexpr guint32 longestReturn = 10'000;  // of a key that a page has no use for; milliseconds

// Pages run in a sandbox of the system's bubblewrap. A container may forbid it to root, and then no page
// would open at all; for everybody else the sandbox stays, whatever it costs.
void CheckSandbox() {
  if (geteuid() != 0) return;
  // Runs `true` in a sandbox as a trial. Just an exit status of 0 counts, so a missing bwrap is
  // treated like a container that refuses.
  const char* probe[] = {"bwrap", "--unshare-all", "--ro-bind", "/", "/", "true", nullptr};
  int status = 0;
  auto flags = GSpawnFlags(G_SPAWN_SEARCH_PATH | G_SPAWN_STDOUT_TO_DEV_NULL | G_SPAWN_STDERR_TO_DEV_NULL);
  bool hasRun = g_spawn_sync(nullptr, const_cast<char**>(probe), nullptr, flags, nullptr, nullptr, nullptr,
                             nullptr, &status, nullptr);
  if (hasRun && status == 0) return;
  Logger::Warning("this container has no sandbox for root: web pages run without it");
  g_setenv("WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS", "1", true);
}

void ServeAppPage(WebKitURISchemeRequest* request, void* engine) {
  auto& pages = *static_cast<WebKitEngine*>(engine);
  std::string path = webkit_uri_scheme_request_get_path(request);
  GFile* file = g_file_new_for_path(pages.PageFile("file://" + pages.PageFolder() + path).c_str());
  GError* error = nullptr;
  GFileInputStream* content = g_file_read(file, nullptr, &error);
  if (content) {
    char* type = g_content_type_guess(path.c_str(), nullptr, 0, nullptr);
    char* mime = g_content_type_get_mime_type(type);
    // The length isn't known beforehand, hence -1. The request keeps its own reference to the
    // stream, so ours can go below.
    webkit_uri_scheme_request_finish(request, G_INPUT_STREAM(content), -1, mime);
    g_free(mime);
    g_free(type);
    g_object_unref(content);
  } else {
    webkit_uri_scheme_request_finish_error(request, error);
    g_error_free(error);
  }
  g_object_unref(file);
}

// Pages borrow the keys of a text view that is never shown.
void TameBorrowedKeys(GtkWidget* keys) {
  gtk_widget_set_can_focus(keys, false);  // Tab would lead into it, and never out
  for (const char* unseen : {"menu.popup", "misc.insert-emoji"})
    gtk_widget_action_set_enabled(keys, unseen, false);
  // F7 hides a cursor that it hasn't got, and then GTK ends the app.
  const char* hideCursor = "toggle-cursor-visible";
  // GTK's own handler for this signal runs last, so one that is connected here can still keep it
  // from running.
  auto stop = +[](void* keys, const char* signal) { g_signal_stop_emission_by_name(keys, signal); };
  g_signal_connect(keys, hideCursor, G_CALLBACK(stop), const_cast<char*>(hideCursor));
}

GtkWidget* PageAround(GtkWidget* widget) {
  return widget ? gtk_widget_get_ancestor(widget, WEBKIT_TYPE_WEB_VIEW) : nullptr;
}

// Both the app's views and the one for safe browsing pass through here once they are built, as
// their children must be there to be found.
WebKitWebView* Restrained(void* view) {
  auto* child = gtk_widget_get_first_child(GTK_WIDGET(view));
  for (; child; child = gtk_widget_get_next_sibling(child)) {
    if (GTK_IS_TEXT_VIEW(child)) TameBorrowedKeys(child);
  }
  // What is dropped on a page would be opened in its place, and a script would run as a part of it.
  SetPhase(WEBKIT_WEB_VIEW(view), GTK_TYPE_DROP_TARGET_ASYNC, GTK_PHASE_NONE);
  return WEBKIT_WEB_VIEW(view);
}

constexpr const char* cookieFile = "/cookies.sqlite";

// A single other name is enough for a no. An empty folder would pass, but FolderIn asks only after
// it has found a cookie file inside.
bool HasBrowserFilesOnly(const std::string& folder) {
  static const std::set<std::string> names{"applications",
                                           "cache",
                                           "cookies.sqlite",
                                           "cookies.sqlite-journal",
                                           "databases",
                                           "deviceidhashsalts",
                                           "itp",
                                           "localstorage",
                                           "mediakeys",
                                           "serviceworkers",
                                           "storage"};
  return std::ranges::all_of(Files::List(folder), [&](const std::string& path) {
    return names.contains(std::filesystem::path(path).filename());
  });
}

// Older apps had theirs in "web". That may be a folder of the user's own, also one that both have filled, and
// then it stays as it is. So may "pages".
std::string FolderIn(const std::string& home) {
  std::string folder = home + "/pages", older = home + "/web";
  // The new folder is taken if it has cookies already or the older one has none. Otherwise the
  // older one is moved, and where that isn't allowed or fails, it stays in use, so that the
  // cookies are still found.
  if (Files::Exists(folder + cookieFile) || !Files::Exists(older + cookieFile)) return folder;
  return HasBrowserFilesOnly(older) && Files::Move(older, folder) ? folder : older;
}

void GoDirect(WebKitNetworkSession* session) {
  webkit_network_session_set_proxy_settings(session, WEBKIT_NETWORK_PROXY_MODE_NO_PROXY, nullptr);
}

WebKitNetworkSession* KeepIn(const std::string& folder) {
  auto* session = webkit_network_session_new(folder.c_str(), (folder + "/cache").c_str());
  // A session keeps its cookies in memory unless it is given a file. FolderIn also tells by this
  // file which folder has been in use.
  webkit_cookie_manager_set_persistent_storage(webkit_network_session_get_cookie_manager(session),
                                               (folder + cookieFile).c_str(),
                                               WEBKIT_COOKIE_PERSISTENT_STORAGE_SQLITE);
  return session;
}

}  // namespace

// What the engine holds of GTK and WebKit. It owns a reference to the context, the session and the
// prepared view; the overlay owns the safe browsing box and the key controller.
struct WebKitEngine::Browser {
  GtkOverlay* overlay;
  WebKitWebContext* context;
  WebKitNetworkSession* session;
  WebKitWebView* prepared = nullptr;  // for the first page
  GtkWidget* safeView = nullptr;
  std::function<void()> safeViewClosed;
  GtkEventController* keys = nullptr;
  // Remembered because each safe browsing view has a new session, which has to be told again.
  bool avoidsProxies = false;
  guint32 lastTab = 0;  // that a page has got, by its time

  WebKitWebView* MakeView();
  bool OnTab(bool isBack);
};

// The focus is mostly on a widget inside a page, while the mark is on the web view around it.
// Widgets outside of pages give false.
bool SharesInput(GtkWidget* widget) {
  GtkWidget* view = PageAround(widget);
  return view && g_object_get_data(G_OBJECT(view), inputIsShared);
}

void WebKitEngine::SetVariables() {
  CheckSandbox();
  // Browser and media files look for proxies by themselves. None shall get the key to the site of this
  // computer, or answer in its place.
  g_setenv("no_proxy", HostsWithoutProxy().c_str(), true);
}

WebKitEngine::WebKitEngine(App& app, GtkOverlay* overlay, bool remembersPages)
    : WebEngine(app), browser_(std::make_unique<Browser>()) {
  browser_->overlay = overlay;
  browser_->context = webkit_web_context_new();
  // The safe browsing view is made without a context and so gets the default one, which needs the
  // extensions, too.
  for (auto* context : {browser_->context, webkit_web_context_get_default()})
    webkit_web_context_set_web_process_extensions_directory(context, MOKURA_WEB_EXTENSIONS);
  std::string folder = FolderIn(app.Service<Storage>().Root());
  browser_->session = remembersPages ? KeepIn(folder) : webkit_network_session_new_ephemeral();
  KeepDownloads(app, browser_->session);
  if (HostsWithoutProxy() == "*") GoDirect(browser_->session);  // which the browser doesn't know
  // Registered for the context of the app's views, not for the default one in which safe browsing
  // runs.
  webkit_web_context_register_uri_scheme(browser_->context, appPagesScheme, ServeAppPage, this, nullptr);
  webkit_security_manager_register_uri_scheme_as_secure(
      webkit_web_context_get_security_manager(browser_->context), appPagesScheme);

  browser_->keys = gtk_event_controller_key_new();
  // In this phase the overlay sees a key before the page or widget that has the focus.
  gtk_event_controller_set_propagation_phase(browser_->keys, GTK_PHASE_CAPTURE);
  g_signal_connect(browser_->keys, "key-pressed",
                   G_CALLBACK(+[](GtkEventControllerKey*, unsigned key, unsigned, GdkModifierType,
                                  Browser* browser) -> gboolean {
                     // Tab together with Shift arrives as a key of its own.
                     bool isBack = key == GDK_KEY_ISO_Left_Tab;
                     return (isBack || key == GDK_KEY_Tab) && browser->OnTab(isBack);
                   }),
                   browser_.get());
  gtk_widget_add_controller(GTK_WIDGET(overlay), browser_->keys);
}

// The overlay must still be there. The key controller and the close button call back with plain
// pointers to Browser and to the engine, so both are taken out before these go.
WebKitEngine::~WebKitEngine() {
  CloseSafeBrowsing();
  gtk_widget_remove_controller(GTK_WIDGET(browser_->overlay), browser_->keys);
  g_clear_object(&browser_->prepared);
  g_object_unref(browser_->session);
  g_object_unref(browser_->context);
}

WebKitWebView* WebKitEngine::Browser::MakeView() {
  WebKitSettings* settings = webkit_settings_new();
  webkit_settings_set_enable_media_stream(settings, true);
  webkit_settings_set_media_playback_requires_user_gesture(settings, false);
  WebKitWebsitePolicies* policies =
      webkit_website_policies_new_with_policies("autoplay", WEBKIT_AUTOPLAY_ALLOW, nullptr);
  // Context, session and policies can be set only while the view is being made, so they are passed
  // as properties here.
  void* view = g_object_new(WEBKIT_TYPE_WEB_VIEW, "web-context", context, "network-session", session,
                            "settings", settings, "website-policies", policies, nullptr);
  g_object_unref(policies);
  g_object_unref(settings);
  // A new widget has a floating reference. Sinking it makes it the caller's own, so the view lives
  // without a parent until a page takes it.
  return Restrained(g_object_ref_sink(view));
}

// Behind its last element a page lets go of the focus, and then the same key comes by again. On the app's
// picture, which keeps all keys, the focus would stay for good.
bool WebKitEngine::Browser::OnTab(bool isBack) {
  GtkRoot* window = gtk_widget_get_root(GTK_WIDGET(overlay));
  GtkWidget* focus = gtk_root_get_focus(window);
  guint32 time = gtk_event_controller_get_current_event_time(keys);
  // A new key has a later time than `lastTab`, and the unsigned difference wraps round. With
  // `lastTab` at 5200, a key of 5000 that comes back gives 200 and is past; a new one at 5300
  // gives about 4.29 billion and isn't.
  bool isPast = lastTab - time < longestReturn;
  if (PageAround(focus) && !isPast) lastTab = time;
  if (PageAround(focus) || !isPast) return false;
  // A key that came back has done its work in the page. It moves the focus on just from the app's
  // picture; elsewhere it is swallowed, or it would go one step too far.
  if (focus == gtk_overlay_get_child(overlay))
    gtk_widget_child_focus(GTK_WIDGET(window), isBack ? GTK_DIR_TAB_BACKWARD : GTK_DIR_TAB_FORWARD);
  return true;
}

void WebKitEngine::PrepareFirstPage() {
  browser_->prepared = browser_->MakeView();
  // A view begins its process with the first thing that it has to do.
  webkit_web_view_evaluate_javascript(browser_->prepared, "", 0, nullptr, nullptr, nullptr, nullptr, nullptr);
}

std::unique_ptr<WebPage> WebKitEngine::MakePage(WebPageListener& listener) {
  // Goes to the first page that asks; later calls find null and make their own.
  auto* view = std::exchange(browser_->prepared, nullptr);
  if (!view) view = browser_->MakeView();
  // Set here and not in MakeView, because the prepared view may be older than the app's choice.
  webkit_settings_set_enable_developer_extras(webkit_web_view_get_settings(view), allowsDebugging);
  return std::make_unique<WebKitPage>(app_, *this, listener, view, browser_->overlay);
}

std::string WebKitEngine::DefaultUserAgent() const {
  WebKitSettings* settings = webkit_settings_new();
  // The text belongs to the settings, so it is copied before they are released. New settings carry
  // the browser's default.
  std::string agent = webkit_settings_get_user_agent(settings);
  g_object_unref(settings);
  return agent;
}

void WebKitEngine::ClearCache() {
  // Cookies and local storage stay. Service workers go as well, since they can answer for a site
  // from what they have stored.
  auto kinds = WebKitWebsiteDataTypes(WEBKIT_WEBSITE_DATA_MEMORY_CACHE | WEBKIT_WEBSITE_DATA_DISK_CACHE |
                                      WEBKIT_WEBSITE_DATA_DOM_CACHE |
                                      WEBKIT_WEBSITE_DATA_SERVICE_WORKER_REGISTRATIONS);
  // The 0 means data of any age. The browser clears in its own time, and nobody is told when it is
  // done.
  webkit_website_data_manager_clear(webkit_network_session_get_website_data_manager(browser_->session), kinds,
                                    0, nullptr, nullptr, nullptr);
}

void WebKitEngine::ClearCookies() {
  webkit_website_data_manager_clear(webkit_network_session_get_website_data_manager(browser_->session),
                                    WEBKIT_WEBSITE_DATA_COOKIES, 0, nullptr, nullptr, nullptr);
}

void WebKitEngine::SetCookie(const std::string& address, const std::string& cookie) {
  // The address supplies the domain and path that the cookie doesn't name. If either text can't be
  // parsed, nothing is set.
  GUri* origin = g_uri_parse(address.c_str(), GUriFlags(SOUP_HTTP_URI_FLAGS), nullptr);
  SoupCookie* parsed = origin ? soup_cookie_parse(cookie.c_str(), origin) : nullptr;
  if (parsed) {
    webkit_cookie_manager_add_cookie(webkit_network_session_get_cookie_manager(browser_->session), parsed,
                                     nullptr, nullptr, nullptr);
    soup_cookie_free(parsed);
  }
  if (origin) g_uri_unref(origin);
}

void WebKitEngine::AvoidProxies() {
  browser_->avoidsProxies = true;
  GoDirect(browser_->session);
}

void WebKitEngine::OpenSafeBrowsing(const std::string& address, std::function<void()> closed) {
  // Comes before the new callback is stored, or closing the earlier view would post the wrong one.
  CloseSafeBrowsing();
  // For any other address nothing opens, and `closed` is not called.
  if (!address.starts_with("https://") && !address.starts_with("http://")) {
    return Logger::Error("not a web address, so it isn't opened for safe browsing");
  }
  browser_->safeViewClosed = std::move(closed);
  WebKitNetworkSession* session = webkit_network_session_new_ephemeral();
  KeepDownloads(app_, session);
  // AvoidProxies spares the app's own pages the proxy; other addresses keep the system's settings.
  bool isOwn = browser_->avoidsProxies && IsOwnPage && IsOwnPage(address);
  if (isOwn || HostsWithoutProxy() == "*") GoDirect(session);
  // The view is still floating here and belongs to the box once it is appended. It holds the
  // session, so our reference to that can go.
  WebKitWebView* view = Restrained(g_object_new(WEBKIT_TYPE_WEB_VIEW, "network-session", session, nullptr));
  g_object_unref(session);
  auto ask = +[](WebKitWebView* view, WebKitPermissionRequest* request, void*) -> gboolean {
    return AnswerPermission(request, view, [](const std::string&) { return WebPermission::Ask; });
  };
  g_signal_connect(view, "permission-request", G_CALLBACK(ask), nullptr);

  GtkWidget* title = gtk_label_new(nullptr);
  gtk_label_set_ellipsize(GTK_LABEL(title), PANGO_ELLIPSIZE_MIDDLE);
  // Bound rather than set once, so the bar follows links and redirects.
  g_object_bind_property(view, "uri", title, "label", G_BINDING_SYNC_CREATE);
  GtkWidget* close = gtk_button_new_from_icon_name("window-close-symbolic");
  gtk_widget_set_tooltip_text(close, "Close");
  g_signal_connect_swapped(close, "clicked",
                           G_CALLBACK(+[](WebKitEngine* self) { self->CloseSafeBrowsing(); }), this);

  GtkWidget* bar = gtk_header_bar_new();
  // The window's own buttons would close the whole app instead of this view.
  gtk_header_bar_set_show_title_buttons(GTK_HEADER_BAR(bar), false);
  gtk_header_bar_set_title_widget(GTK_HEADER_BAR(bar), title);
  gtk_header_bar_pack_start(GTK_HEADER_BAR(bar), close);
  GtkWidget* box = gtk_box_new(GTK_ORIENTATION_VERTICAL, 0);
  gtk_box_append(GTK_BOX(box), bar);
  gtk_box_append(GTK_BOX(box), GTK_WIDGET(view));
  gtk_widget_set_vexpand(GTK_WIDGET(view), true);
  GtkEventController* keys = gtk_event_controller_key_new();  // those that the page leaves
  g_signal_connect(keys, "key-pressed",
                   G_CALLBACK(+[](GtkEventControllerKey*, unsigned key, unsigned, GdkModifierType,
                                  WebKitEngine* self) -> gboolean {
                     if (key == GDK_KEY_Escape) self->CloseSafeBrowsing();
                     return key == GDK_KEY_Escape;
                   }),
                   this);
  gtk_widget_add_controller(box, keys);
  gtk_overlay_add_overlay(browser_->overlay, box);
  gtk_widget_set_can_focus(gtk_overlay_get_child(browser_->overlay), false);  // it is covered
  gtk_widget_grab_focus(GTK_WIDGET(view));
  browser_->safeView = box;
  webkit_web_view_load_uri(view, address.c_str());
}

void WebKitEngine::CloseSafeBrowsing() {
  // Lets Escape, the button, the destructor and the next OpenSafeBrowsing call this without asking
  // whether a view is open.
  if (!browser_->safeView) return;
  // The engine has no reference of its own to the box, so the view and its temporary session go
  // with it.
  gtk_overlay_remove_overlay(browser_->overlay, std::exchange(browser_->safeView, nullptr));
  // Takes back what OpenSafeBrowsing did to the covered picture, which could get no keys
  // otherwise.
  gtk_widget_set_can_focus(gtk_overlay_get_child(browser_->overlay), true);
  // Posted, so the app's callback runs after the click or key that closed the view has been dealt
  // with.
  if (auto closed = std::exchange(browser_->safeViewClosed, nullptr)) app_.GetMainThread()->Post(closed);
}

}  // namespace Engine
