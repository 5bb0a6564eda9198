/*
 * Answers a page's wish for the camera or the microphone by a rule that the caller gives for the
 * page's host. The rule grants, denies or leaves it to the user; in the last case a dialog keeps
 * the request alive and answers it later. Other kinds of requests are handed back unanswered.
 */
#include "engine/web/WebKitPermission.h"

namespace Engine {

namespace {

// The host is that of the view's page, whichever frame asks. It is empty when there is no address,
// when it can't be parsed or when it has no host, as with about:blank.
std::string HostOf(WebKitWebView* view) {
  const char* address = webkit_web_view_get_uri(view);
  GUri* parts = address ? g_uri_parse(address, G_URI_FLAGS_PARSE_RELAXED, nullptr) : nullptr;
  std::string host = parts && g_uri_get_host(parts) ? g_uri_get_host(parts) : "";
  if (parts) g_uri_unref(parts);
  return host;
}

void Answer(WebKitPermissionRequest* request, bool isGranted) {
  isGranted ? webkit_permission_request_allow(request) : webkit_permission_request_deny(request);
}

void Ask(WebKitPermissionRequest* request, WebKitWebView* view, const std::string& host) {
  auto* media = WEBKIT_USER_MEDIA_PERMISSION_REQUEST(request);
  bool hasPicture = webkit_user_media_permission_is_for_video_device(media);
  bool hasSound = webkit_user_media_permission_is_for_audio_device(media);
  const char* what = hasPicture && hasSound ? "the camera and the microphone"
                     : hasPicture           ? "the camera"
                                            : "the microphone";
  auto* window = GTK_WINDOW(gtk_widget_get_root(GTK_WIDGET(view)));
  GtkWidget* dialog = gtk_message_dialog_new(window, GTK_DIALOG_MODAL, GTK_MESSAGE_QUESTION, GTK_BUTTONS_NONE,
                                             "Allow %s to use %s?", host.c_str(), what);
  gtk_dialog_add_buttons(GTK_DIALOG(dialog), "Not now", GTK_RESPONSE_REJECT, "Allow", GTK_RESPONSE_ACCEPT,
                         nullptr);
  auto respond = +[](GtkDialog* dialog, int response, WebKitPermissionRequest* request) {
    // Anything but "Allow" denies, also closing the dialog without choosing a button.
    Answer(request, response == GTK_RESPONSE_ACCEPT);
    gtk_window_destroy(GTK_WINDOW(dialog));
  };
  // Runs when the signal's connection goes away with the dialog, and drops the reference taken
  // below. Without that reference the request could be gone before the user answers.
  auto release = +[](void* request, GClosure*) { g_object_unref(request); };
  g_signal_connect_data(dialog, "response", G_CALLBACK(respond), g_object_ref(request), release,
                        GConnectFlags(0));
  gtk_window_present(GTK_WINDOW(dialog));
}

}  // namespace

bool AnswerPermission(WebKitPermissionRequest* request, WebKitWebView* view,
                      const std::function<WebPermission(const std::string& host)>& rule) {
  if (!WEBKIT_IS_USER_MEDIA_PERMISSION_REQUEST(request)) return false;
  std::string host = HostOf(view);
  WebPermission permission = rule(host);
  if (permission == WebPermission::Ask) {
    Ask(request, view, host);
  } else {
    Answer(request, permission == WebPermission::Grant);
  }
  // True even while the dialog is still open: the request is taken care of, and the browser must
  // not answer it by default.
  return true;
}

}  // namespace Engine
