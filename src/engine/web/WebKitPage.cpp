/*
 * Runs one browser view that lies over the app's picture, and turns the browser's signals into
 * calls on the page's listener. Addresses of the app's own pages go in under a private scheme and
 * come back out as file addresses, so the listener's page events don't carry that scheme. A load
 * runs from its start through commit to its finish, and flags shared by the load, failure and
 * crash handlers say what each event means. A failure is reported at once, but the page that tells
 * of it is loaded only when the failed load has finished, and that load stays silent. The view is
 * hidden until it is first placed with some opacity.
 */
#include "engine/web/WebKitPage.h"

#include <cmath>

#include "engine/base/Logger.h"
#include "engine/device/AddressOpener.h"
#include "engine/scene/App.h"
#include "engine/web/ScriptValue.h"
#include "engine/web/WebKitPermission.h"

namespace Engine {

namespace {

constexpr const char* withoutScrollBars = "::-webkit-scrollbar { display: none }";

// The order of the tests matters: an unreachable network belongs to the same domain as the general
// connection errors, so it has to be picked out first or it would become -1004. What fits no case
// keeps the browser's own text under -1.
LoadFailure Describe(const GError* error) {
  if (error->domain == G_RESOLVER_ERROR) return {-1003, "The host could not be found"};
  if (g_error_matches(error, G_IO_ERROR, G_IO_ERROR_NETWORK_UNREACHABLE))
    return {-1009, "There is no network"};
  bool isNoAddress = g_error_matches(error, WEBKIT_POLICY_ERROR, WEBKIT_POLICY_ERROR_CANNOT_SHOW_URI);
  if (error->domain == G_IO_ERROR || isNoAddress)
    return {-1004, std::string("Could not connect to the server: ") + error->message};
  return {-1, error->message};
}

// The texture's rows run from the top down and the picture's from the bottom up, so with a height
// of 3 the picture's row 0 takes the texture's row 2.
Picture ToPicture(GdkTexture* texture) {
  Picture picture(gdk_texture_get_width(texture), gdk_texture_get_height(texture));
  size_t rowSize = size_t(picture.width) * 4;
  std::vector<uint8_t> pixels(rowSize * size_t(picture.height));
  gdk_texture_download(texture, pixels.data(), rowSize);
  for (int y = 0; y < picture.height; ++y) {
    const uint8_t* from = pixels.data() + rowSize * size_t(picture.height - 1 - y);
    uint8_t* to = picture.Row(y);
    for (size_t i = 0; i < rowSize; i += 4) {  // blue, green and red, multiplied by alpha
      int alpha = from[i + 3];
      // Swaps blue and red and divides the alpha out again: a stored 64 at alpha 128 becomes 64 *
      // 255 / 128 = 127. A stored colour is at most its alpha, so the result fits a byte. Alpha 0
      // has no colour to recover and would divide by zero.
      for (size_t j = 0; j < 3; ++j) to[i + j] = alpha == 0 ? 0 : uint8_t(from[i + 2 - j] * 255 / alpha);
      to[i + 3] = uint8_t(alpha);
    }
  }
  return picture;
}

}  // namespace

// Types derived from `kind` match too. The list and each item taken from it come with a reference
// of their own, so both are released here.
void SetPhase(WebKitWebView* view, GType kind, GtkPropagationPhase phase) {
  GListModel* controllers = gtk_widget_observe_controllers(GTK_WIDGET(view));
  for (unsigned i = 0; i < g_list_model_get_n_items(controllers); ++i) {
    auto* controller = static_cast<GtkEventController*>(g_list_model_get_item(controllers, i));
    if (G_TYPE_CHECK_INSTANCE_TYPE(controller, kind))
      gtk_event_controller_set_propagation_phase(controller, phase);
    g_object_unref(controller);
  }
  g_object_unref(controllers);
}

WebKitPage::WebKitPage(App& app, WebEngine& engine, WebPageListener& listener, WebKitWebView* view,
                       GtkOverlay* overlay)
    : app_(app), engine_(engine), listener_(listener), view_(view), overlay_(overlay) {
  // Hidden, to agree with an `opacity_` of 0: the first `Place` with another opacity then shows
  // the view and gives it the focus.
  gtk_widget_set_visible(GTK_WIDGET(view_), false);
  gtk_overlay_add_overlay(overlay_, GTK_WIDGET(view_));
  Connect();
}

WebKitPage::~WebKitPage() {
  // The handlers hold a plain pointer to this page, and the overlay lives on after it, so they
  // have to go before the members do.
  g_signal_handlers_disconnect_by_data(view_, this);
  g_signal_handlers_disconnect_by_data(overlay_, this);
  gtk_widget_remove_controller(GTK_WIDGET(overlay_), keys_);
  webkit_web_view_try_close(view_);
  gtk_overlay_remove_overlay(overlay_, GTK_WIDGET(view_));
  // Gives back the reference that the constructor took over. The overlay held its own, which went
  // with the line before.
  g_object_unref(view_);
}

void WebKitPage::Connect() {
  // GLib passes the user data last, so each handler below has the page as its last parameter. The
  // plus sign turns a lambda without captures into the plain function pointer that GLib calls.
  auto connect = [this](void* source, const char* signal, GCallback handler) {
    g_signal_connect(source, signal, handler, this);
  };
  connect(view_, "load-changed",
          G_CALLBACK(+[](WebKitWebView*, WebKitLoadEvent event, WebKitPage* self) { self->OnLoad(event); }));
  connect(view_, "load-failed",
          G_CALLBACK(+[](WebKitWebView*, WebKitLoadEvent, char* address, GError* error,
                         WebKitPage* self) -> gboolean { return self->OnFailure(address, error); }));
  connect(view_, "decide-policy",
          G_CALLBACK(+[](WebKitWebView*, WebKitPolicyDecision* decision, WebKitPolicyDecisionType type,
                         WebKitPage* self) -> gboolean { return self->OnDecision(decision, type); }));
  // Requests for anything but camera and microphone return false, which leaves them to the
  // browser's default answer.
  connect(view_, "permission-request",
          G_CALLBACK(+[](WebKitWebView*, WebKitPermissionRequest* request, WebKitPage* self) -> gboolean {
            return AnswerPermission(request, self->view_, [self](const std::string& host) {
              return self->listener_.OnMediaCapture(host);
            });
          }));
  connect(view_, "web-process-terminated",
          G_CALLBACK(
              +[](WebKitWebView*, WebKitWebProcessTerminationReason, WebKitPage* self) { self->OnCrash(); }));
  // True means that the event is dealt with, so no menu appears while callouts are off.
  connect(view_, "context-menu",
          G_CALLBACK(+[](WebKitWebView*, WebKitContextMenu*, WebKitHitTestResult*,
                         WebKitPage* self) -> gboolean { return !self->hasCallouts_; }));
  // The overlay asks this for each of its children. False for a widget that isn't ours lets
  // another page's handler, or the overlay's default, place it.
  connect(overlay_, "get-child-position",
          G_CALLBACK(+[](GtkOverlay*, GtkWidget* child, GdkRectangle* place, WebKitPage* self) -> gboolean {
            if (child == GTK_WIDGET(self->view_)) *place = self->place_;
            return child == GTK_WIDGET(self->view_);
          }));

  // Keys that the page leaves come by here.
  keys_ = gtk_event_controller_key_new();
  connect(keys_, "key-pressed",
          G_CALLBACK(+[](GtkEventControllerKey*, unsigned key, unsigned, GdkModifierType,
                         WebKitPage* self) -> gboolean {
            // Other pages may listen on the same overlay, so Escape counts as "back" only for the
            // page that has the focus. Any other key travels on.
            bool isBack = key == GDK_KEY_Escape && self->HasFocus();
            if (isBack) self->listener_.OnBackPressed();
            return isBack;
          }));
  // The overlay now owns the controller, so `keys_` is only a borrowed pointer for the destructor
  // to remove it by.
  gtk_widget_add_controller(GTK_WIDGET(overlay_), keys_);
}

// The focus may be on a widget inside the view rather than on the view itself, so its ancestors
// are looked at too.
bool WebKitPage::HasFocus() const {
  GtkWidget* focus = gtk_root_get_focus(gtk_widget_get_root(GTK_WIDGET(overlay_)));
  return focus && (focus == GTK_WIDGET(view_) || gtk_widget_is_ancestor(focus, GTK_WIDGET(view_)));
}

// The address as the app knows it.
std::string WebKitPage::Outside(const char* address) const {
  std::string text = address ? address : "";
  std::string inside = std::string(appPagesScheme) + "://";
  if (!text.starts_with(inside)) return text;
  size_t path = text.find('/', inside.size());  // after the host
  return "file://" + engine_.PageFolder() + (path == text.npos ? "" : text.substr(path));
}

// Only file addresses are translated; the rest reach the browser unchanged. `Outside` is the way
// back, so the two have to be changed together.
void WebKitPage::Load(const std::string& address) {
  if (!address.starts_with("file:")) return webkit_web_view_load_uri(view_, address.c_str());
  std::string file = engine_.PageFile(address);
  // No load starts here, so the page that is there stays, and the listener is told before `Load`
  // returns.
  if (file.empty()) return listener_.OnPageFailed(-1, "not one of the app's pages: " + address);
  std::string path = file.substr(engine_.PageFolder().size());
  // Slashes stay and other special characters are escaped, so "/a b.html" becomes "/a%20b.html". A
  // question mark within a file's name can't be taken for the start of a query.
  char* escaped = g_uri_escape_string(path.c_str(), "/", false);
  size_t query = address.find_first_of("?#");
  std::string inside = std::string(appPagesScheme) + "://" + engine_.pagesHost + escaped;
  g_free(escaped);
  // Taken from the given address as it stands, since escaping it would make the question mark part
  // of the path.
  if (query != address.npos) inside += address.substr(query);
  webkit_web_view_load_uri(view_, inside.c_str());
}

void WebKitPage::Reload() {
  if (failedAddress_.empty()) return webkit_web_view_reload(view_);
  // A copy, because the start of the new load makes `OnLoad` clear `failedAddress_` while `Load`
  // may still be reading its argument.
  Load(std::string(failedAddress_));  // the page that is there is an older one, or tells of the failure
}

void WebKitPage::Stop() { webkit_web_view_stop_loading(view_); }
bool WebKitPage::CanGoBack() const {
  auto* before = webkit_back_forward_list_get_back_item(webkit_web_view_get_back_forward_list(view_));
  const char* address = before ? webkit_back_forward_list_item_get_uri(before) : nullptr;
  // An own page doesn't count as a way back, so the user can go back among foreign pages but not
  // from the first of them into the app's pages. With nothing before, the answer is false.
  return address && !std::string_view(address).starts_with(appPagesScheme);
}
void WebKitPage::GoBack() { webkit_web_view_go_back(view_); }
std::string WebKitPage::Address() const { return Outside(webkit_web_view_get_uri(view_)); }

void WebKitPage::Evaluate(const std::string& script, std::function<void(WebScriptResult)> done) {
  using Done = std::function<void(WebScriptResult)>;
  auto finish = +[](GObject* view, GAsyncResult* answer, void* data) {
    // Takes back the function that was put on the heap below, so it is freed after its one call.
    // Nothing here touches the page object, and the answer may therefore arrive after that is
    // gone.
    std::unique_ptr<Done> done(static_cast<Done*>(data));
    GError* error = nullptr;
    JSCValue* value = webkit_web_view_evaluate_javascript_finish(WEBKIT_WEB_VIEW(view), answer, &error);
    (*done)(error ? WebScriptResult{"1", error->message} : ToScriptResult(value));
    g_clear_error(&error);
    g_clear_object(&value);
  };
  // The length goes along, so the script needn't end at a zero byte. The null world is the page's
  // own, where the script sees the page's variables.
  webkit_web_view_evaluate_javascript(view_, script.c_str(), gssize(script.size()), nullptr, nullptr, nullptr,
                                      finish, new Done(std::move(done)));
}

void WebKitPage::Apply(const WebPageSettings& settings) {
  hasCallouts_ = settings.hasCallouts;
  WebKitSettings* own = webkit_web_view_get_settings(view_);
  // Null brings back the browser's default user agent.
  webkit_settings_set_user_agent(own, settings.userAgent.empty() ? nullptr : settings.userAgent.c_str());
  Color color = settings.background;
  GdkRGBA background{color.r, color.g, color.b, color.a};
  webkit_web_view_set_background_color(view_, &background);
  g_object_set_data(G_OBJECT(view_), inputIsShared, settings.sharesInput ? this : nullptr);

  WebKitUserContentManager* content = webkit_web_view_get_user_content_manager(view_);
  // Removed first, so that applying settings repeatedly doesn't pile up sheets, and scroll bars
  // come back when they are wanted again.
  webkit_user_content_manager_remove_all_style_sheets(content);
  if (!settings.hasScrollBars) {
    auto* sheet = webkit_user_style_sheet_new(withoutScrollBars, WEBKIT_USER_CONTENT_INJECT_ALL_FRAMES,
                                              WEBKIT_USER_STYLE_LEVEL_USER, nullptr, nullptr);
    webkit_user_content_manager_add_style_sheet(content, sheet);
    // The content manager keeps its own reference.
    webkit_user_style_sheet_unref(sheet);
  }

  SetPhase(view_, GTK_TYPE_GESTURE_ZOOM, settings.canZoom ? GTK_PHASE_CAPTURE : GTK_PHASE_NONE);
}

void WebKitPage::Place(Rect area, float opacity) {
  auto* widget = GTK_WIDGET(view_);
  const Screen& screen = app_.Service<Screen>();
  // One scale, taken from the widths, serves both directions, so the overlay is taken to have the
  // screen's proportions.
  float scale = float(gtk_widget_get_width(GTK_WIDGET(overlay_))) / screen.Size().x;
  auto toOwn = [scale](float pixels) { return int(std::lround(pixels * scale)); };
  // The app measures y from the bottom, GTK from the top. With a screen of 1000 by 2000 and an
  // overlay 500 wide, the scale is 0.5, and an area at (100, 200) of 400 by 600 lands at (50, 600)
  // with 200 by 300. An empty area still gets one unit each way.
  GdkRectangle place{toOwn(area.x), toOwn(screen.Size().y - area.y - area.height),
                     std::max(1, toOwn(area.width)), std::max(1, toOwn(area.height))};
  if (!gdk_rectangle_equal(&place, &place_)) {
    place_ = place;
    // Makes the overlay ask for the children's positions again, which is how `place_` reaches the
    // view.
    gtk_widget_queue_allocate(GTK_WIDGET(overlay_));
  }
  if (opacity == opacity_) return;
  // Asked before the view is hidden, since a hidden widget loses the focus and the last step
  // couldn't tell any more.
  bool wasHidden = opacity_ == 0, hadFocus = HasFocus();
  opacity_ = opacity;
  gtk_widget_set_opacity(widget, opacity);
  gtk_widget_set_visible(widget, opacity > 0);
  // Only after the view is visible, since a hidden widget can't take the focus.
  if (wasHidden) gtk_widget_grab_focus(widget);  // its keys work at once, also "back"
  // `opacity_` is above 0 by now, so this time `OnCrash` doesn't put the page off again but loads
  // it or reports the failure.
  if (isLost_) OnCrash();
  // Hands the keys back to the app's picture.
  if (opacity == 0 && hadFocus) gtk_widget_grab_focus(gtk_overlay_get_child(overlay_));
}

void WebKitPage::TakePicture(std::function<void(Picture)> done) {
  using Done = std::function<void(Picture)>;
  auto finish = +[](GObject* view, GAsyncResult* answer, void* data) {
    std::unique_ptr<Done> done(static_cast<Done*>(data));
    GError* error = nullptr;
    GdkTexture* texture = webkit_web_view_get_snapshot_finish(WEBKIT_WEB_VIEW(view), answer, &error);
    if (error) Logger::Warning(std::string("no picture of the page: ") + error->message);
    (*done)(texture ? ToPicture(texture) : Picture());
    g_clear_error(&error);
    g_clear_object(&texture);
  };
  GdkRGBA background;
  webkit_web_view_get_background_color(view_, &background);
  // Without this option the browser paints white behind the page, and see-through parts would be
  // lost.
  auto options =
      background.alpha < 1 ? WEBKIT_SNAPSHOT_OPTIONS_TRANSPARENT_BACKGROUND : WEBKIT_SNAPSHOT_OPTIONS_NONE;
  webkit_web_view_get_snapshot(view_, WEBKIT_SNAPSHOT_REGION_VISIBLE, options, nullptr, finish,
                               new Done(std::move(done)));
}

void WebKitPage::OnLoad(WebKitLoadEvent event) {
  if (event == WEBKIT_LOAD_STARTED) {
    isStopped_ = isLost_ = false;
    // Moves the mark from "the next load" to "this load", so it covers just one. While the failure
    // page loads, `failedAddress_` is kept, since `Reload` needs it to try the real page again.
    isShowingFailure_ = std::exchange(isFailureNext_, false);
    if (!isShowingFailure_) failedAddress_.clear();
    requestedAddress_ = Address();
  }
  if (isShowingFailure_) return;
  // The browser's only sign that it refuses the port.
  if (event == WEBKIT_LOAD_COMMITTED && Address() == "about:blank" && requestedAddress_.starts_with("http"))
    return Fail(requestedAddress_, {-1004, "Could not connect to the server: its port isn't for web pages"});
  // Set before the listener hears of the start. A load that fails before its commit leaves the
  // former page's address here, which is right for the checks on navigation and frames.
  if (event == WEBKIT_LOAD_COMMITTED) shownAddress_ = Address();
  if (event == WEBKIT_LOAD_COMMITTED) listener_.OnPageStarted(Address());
  // The browser sends "finished" after a failed or cancelled load as well. A cancelled one ends
  // here without a word to the listener.
  if (event != WEBKIT_LOAD_FINISHED || isStopped_) return;
  if (!failedAddress_.empty()) return ShowFailure();
  WebKitWebResource* page = webkit_web_view_get_main_resource(view_);
  WebKitURIResponse* response = page ? webkit_web_resource_get_response(page) : nullptr;
  int status = response ? int(webkit_uri_response_get_status_code(response)) : 0;
  // Addresses without an HTTP status report 0, which is passed on as 200. A 404 counts as
  // finished, with its own status, not as failed.
  listener_.OnPageFinished(status == 0 ? 200 : status, Address());
}

// Always returns true, which keeps the browser from showing its own error page.
bool WebKitPage::OnFailure(const char* address, const GError* error) {
  isStopped_ = g_error_matches(error, WEBKIT_NETWORK_ERROR, WEBKIT_NETWORK_ERROR_CANCELLED) ||
               g_error_matches(error, WEBKIT_POLICY_ERROR,
                               WEBKIT_POLICY_ERROR_FRAME_LOAD_INTERRUPTED_BY_POLICY_CHANGE);
  // A stopped load is no failure. A failure of the failure page is swallowed too, or each would
  // call for the next.
  if (isStopped_ || isShowingFailure_) return true;
  Fail(Outside(address), Describe(error));
  return true;
}

// Once it may have been the moment's lack of memory. A page that nobody sees or waits for comes back when it
// is to be seen: where its process can't start, the browser ends the app, and there may be unsaved work.
void WebKitPage::OnCrash() {
  // A page that is still loading has someone waiting for it, so it isn't put off even when hidden.
  // `Place` calls here again once the page is to be seen.
  isLost_ = opacity_ == 0 && !webkit_web_view_is_loading(view_);
  if (isLost_) return Logger::Warning("A page has crashed that isn't seen.");
  // With this set, `Reload` goes through `Load` with the address instead of reloading what the
  // view holds.
  failedAddress_ = Address();
  // Crashes that are acted on take turns: the first loads the page again, the second reports a
  // failure, the third loads it again. A successful load in between doesn't reset this.
  isRevived_ = !isRevived_;
  if (isRevived_) {
    Logger::Warning("A page has crashed. It is loaded again.");
    return Reload();
  }
  Fail(failedAddress_, {pageCrashed, "The page has crashed."});
  ShowFailure();  // in place of its last picture
}

// Remembers the failure before telling the listener, so that a `Reload` from there already finds
// the address. Showing it is left to `ShowFailure`.
void WebKitPage::Fail(const std::string& address, const LoadFailure& failure) {
  failedAddress_ = address;
  failure_ = failure.message;
  listener_.OnPageFailed(failure.code, failure.message);
}

void WebKitPage::ShowFailure() {
  // Has to be set before the load below, whose start event reads it.
  isFailureNext_ = true;
  // The message can hold text from elsewhere, and its special characters would otherwise be read
  // as HTML.
  char* text = g_markup_escape_text(failure_.c_str(), -1);
  std::string html =
      std::string("<body style='font: 16px sans-serif; margin: 15vh 10vw; color: #555'>") + text;
  g_free(text);
  // The failed address is given as the page's own, so the view goes on naming the page that was
  // wanted.
  webkit_web_view_load_alternate_html(view_, html.c_str(), failedAddress_.c_str(), nullptr);
}

bool WebKitPage::OnDecision(WebKitPolicyDecision* decision, WebKitPolicyDecisionType type) {
  // A response belongs to another type of decision, so it has to be dealt with before the cast to
  // a navigation below. False leaves the decision to the browser.
  if (type == WEBKIT_POLICY_DECISION_TYPE_RESPONSE) {
    bool isRefused = IsForeignFrame(WEBKIT_RESPONSE_POLICY_DECISION(decision));
    if (isRefused) webkit_policy_decision_ignore(decision);
    return isRefused;
  }
  auto* navigation =
      webkit_navigation_policy_decision_get_navigation_action(WEBKIT_NAVIGATION_POLICY_DECISION(decision));
  std::string address = webkit_uri_request_get_uri(webkit_navigation_action_get_request(navigation));
  bool isNewWindow = type == WEBKIT_POLICY_DECISION_TYPE_NEW_WINDOW_ACTION;
  // Not a mere question: it can open the mail program and run `BeforeLoading`, so it is called
  // once per decision. It comes before the window type matters, so mail links meant for a new
  // window work too.
  bool mayNavigate = MayNavigate(address);
  if (mayNavigate && !isNewWindow) return false;
  // The address travels as an argument, not as part of the script's text, so quotes in it can't
  // end the script early. Setting the location brings a navigation decision of its own, so the
  // listener is asked again. A new window for another scheme is just dropped.
  if (mayNavigate && address.starts_with("http")) {
    // There is one window only. The page goes there, not we: cookies know the one from the other. Scripts
    // would run in the page, whichever of its frames they come from.
    webkit_web_view_call_async_javascript_function(view_, "location.href = address", -1,
                                                   g_variant_new_parsed("{'address': <%s>}", address.c_str()),
                                                   nullptr, nullptr, nullptr, nullptr, nullptr);
  }
  webkit_policy_decision_ignore(decision);
  return true;
}

// Nobody tells from which frame a message comes.
bool WebKitPage::IsForeignFrame(WebKitResponsePolicyDecision* decision) const {
  // The page itself may come from anywhere; only what loads into its frames is checked, and only
  // if the engine has a rule for own pages.
  if (webkit_response_policy_decision_is_main_frame_main_resource(decision) || !engine_.IsOwnPage)
    return false;
  std::string address = webkit_uri_request_get_uri(webkit_response_policy_decision_get_request(decision));
  // Refuses just one mix: an own page is shown and the frame's content is foreign. The request's
  // address is translated first, so that the rule sees file addresses for own pages.
  if (!engine_.IsOwnPage(shownAddress_) || engine_.IsOwnPage(Outside(address.c_str()))) return false;
  Logger::Warning("one of the app's pages may not have a foreign one in a frame");
  return true;
}

bool WebKitPage::MayNavigate(const std::string& address) {
  // The listener comes first, and its refusal also keeps a mail address from being opened.
  if (!listener_.OnNavigation(address, shownAddress_)) return false;
  if (address.starts_with("mailto:")) {
    if (auto opened = app_.Service<AddressOpener>().Open(address); !opened) Logger::Warning(opened.Error());
    return false;
  }
  // Own pages travel under their private scheme by the time they get here, so a file address can't
  // be one that `Load` has translated.
  if (address.starts_with("file:")) {
    Logger::Warning("a page asked for a local file");
    return false;
  }
  // Runs before the browser gets its answer, and so before the load goes on.
  if (engine_.BeforeLoading) engine_.BeforeLoading();
  return true;
}

}  // namespace Engine
