/*
 * Registers the program with GNOME's session manager over D-Bus, listens for the end of the
 * session and puts a hold on it while work is unsaved. Signals from the terminal or the system
 * lead to the same `close_`. Without a bus or a manager `client_` stays empty, which turns
 * SetUnsaved into mere bookkeeping; the Unix signals work regardless. Calls to the manager block
 * the thread, each for a second at most.
 */
#include "engine/host/DesktopSession.h"

#include <glib-unix.h>

#include <csignal>
#include <utility>

namespace Engine {

namespace {

constexpr const char *manager = "org.gnome.SessionManager", *managerPath = "/org/gnome/SessionManager",
                     *clientInterface = "org.gnome.SessionManager.ClientPrivate";
constexpr int longestAnswer = 1000;  // milliseconds

}  // namespace

DesktopSession::DesktopSession(std::string id, std::function<void()> close)
    : id_(std::move(id)),
      close_(std::move(close)),
      bus_(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr)) {
  if (bus_) Join();
  auto end = +[](void* self) -> gboolean {
    static_cast<DesktopSession*>(self)->close_();
    // Stays installed, so a second Ctrl+C asks again. GLib runs this from the main loop and not
    // inside the signal handler, so `close_` may do ordinary work.
    return G_SOURCE_CONTINUE;
  };
  // From the terminal that has started the app: the first comes by Ctrl+C, the last when it is closed. Those
  // who use nohup have that ignored.
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) {
    struct sigaction before;
    sigaction(signal, nullptr, &before);
    if (before.sa_handler != SIG_IGN) signals_.push_back(g_unix_signal_add(signal, end, this));
  }
}

DesktopSession::~DesktopSession() {
  // Gives back a hold that is still there, which needs the bus and so comes first.
  SetUnsaved(false);
  for (unsigned signal : signals_) g_source_remove(signal);
  if (listening_) g_dbus_connection_signal_unsubscribe(bus_, listening_);
  g_clear_object(&bus_);
}

void DesktopSession::Join() {
  GVariant* joined = Call(managerPath, manager, "RegisterClient", g_variant_new("(ss)", id_.c_str(), ""));
  if (!joined) return;
  const char* path;
  // "&o" only lends the path, so it is copied before the answer is released.
  g_variant_get(joined, "(&o)", &path);
  client_ = path;
  g_variant_unref(joined);
  auto hear = +[](GDBusConnection*, const char*, const char*, const char*, const char* name, GVariant*,
                  void* self) { static_cast<DesktopSession*>(self)->OnSignal(name); };
  listening_ = g_dbus_connection_signal_subscribe(bus_, manager, clientInterface, nullptr, client_.c_str(),
                                                  nullptr, G_DBUS_SIGNAL_FLAGS_NONE, hear, this, nullptr);
}

void DesktopSession::OnSignal(const std::string& name) {
  bool isAsked = name == "QueryEndSession", ends = name == "EndSession";
  if (isAsked || ends) {
    // Agrees even with unsaved work: what delays the end is the hold from SetUnsaved, not this
    // answer.
    GVariant* heard = Call(client_, clientInterface, "EndSessionResponse", g_variant_new("(bs)", true, ""));
    if (heard) g_variant_unref(heard);
  }
  // The session may go on after all. Then the app does so too, unless its user has something to decide.
  if (ends || name == "Stop" || (isAsked && isUnsaved_)) close_();
}

void DesktopSession::SetUnsaved(bool isUnsaved) {
  // Runs every frame, so only a change may reach the blocking calls below.
  if (isUnsaved == std::exchange(isUnsaved_, isUnsaved) || client_.empty()) return;
  constexpr unsigned window = 0, logout = 1;
  GVariant* answer = nullptr;
  if (isUnsaved) {
    answer = Call(managerPath, manager, "Inhibit",
                  g_variant_new("(susu)", id_.c_str(), window, "There may be unsaved changes.", logout));
    if (answer) g_variant_get(answer, "(u)", &hold_);
  } else if (hold_) {
    // The hold is forgotten even if the call fails, so it is given back at most once.
    answer = Call(managerPath, manager, "Uninhibit", g_variant_new("(u)", std::exchange(hold_, 0)));
  }
  if (answer) g_variant_unref(answer);
}

GVariant* DesktopSession::Call(const std::string& object, const char* interface, const char* method,
                               GVariant* arguments) {
  // Consumes the floating `arguments`; the caller has to release the answer.
  return g_dbus_connection_call_sync(bus_, manager, object.c_str(), interface, method, arguments, nullptr,
                                     G_DBUS_CALL_FLAGS_NO_AUTO_START, longestAnswer, nullptr, nullptr);
}

}  // namespace Engine
