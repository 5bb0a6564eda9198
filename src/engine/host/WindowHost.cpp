#include "engine/host/WindowHost.h"

#include <epoxy/gl.h>
#include <gtk/gtk.h>

#include <algorithm>
#include <clocale>
#include <cmath>
#include <csignal>

#include "engine/audio/Audio.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/device/WindowClosing.h"
#include "engine/device/WindowFocus.h"
#include "engine/host/DesktopServices.h"
#include "engine/host/DesktopSession.h"
#include "engine/host/WindowInput.h"
#include "engine/render/Graphics.h"
#include "engine/render/OpenGl.h"
#include "engine/scene/App.h"
#include "engine/web/WebKitEngine.h"

namespace Engine {

namespace {

// The largest part of the monitor that a device's window takes at first.
constexpr double largestShare = 0.85;
// What a frame may seem to have lasted: after a rest the app goes on where it was.
constexpr double longestFrame = 0.25;
// A page takes what is written into it letter by letter, between frames. After slow ones it gets a pause for
// that, as long as the frame: else a click, which doesn't wait for the letters, is heard before them.
constexpr double slowFrame = 0.05, longestPause = 0.1;
// A file dialog's menus leave work that the toolkit does when there is nothing else, and that uses what has
// gone if it has to wait for long. So there are such pauses while one is open, and for a while after.
constexpr double dialogRest = 1;
// Without pictures, the app goes on in such steps. It waits for longer than an input method holds pictures
// up, but sounds are fed only half a second ahead.
constexpr double unseenStep = 0.1, longestStandstill = longestFrame + 0.05;

double Now() { return double(g_get_monotonic_time()) / 1e6; }

// The window's scale is a whole number. Desktops without Wayland tell what they want beyond that by the size
// of texts, and pages follow it.
float TextScale() {
  int dpi = 0;
  g_object_get(gtk_settings_get_default(), "gtk-xft-dpi", &dpi, nullptr);
  return std::max(1.0f, float(dpi) / (96 * 1024));
}

void HearCtrlC(bool isHeard) {
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  pthread_sigmask(isHeard ? SIG_UNBLOCK : SIG_BLOCK, &signals, nullptr);
}

// In a terminal, Ctrl+C goes to the processes of pages, too, and would end them while the app still asks.
// They are started by this thread, and inherit what is blocked there: the app hears it only while it waits.
void KeepCtrlCFromPages() {
  HearCtrlC(false);
  auto wait = +[](GPollFD* files, unsigned count, int milliseconds) {
    HearCtrlC(true);
    int ready = g_poll(files, count, milliseconds);
    HearCtrlC(DesktopAddressOpener::launching > 0);
    return ready;
  };
  g_main_context_set_poll_func(nullptr, wait);
}

bool HasDialog(GtkWindow* window) {
  GListModel* all = gtk_window_get_toplevels();
  for (unsigned i = 0; i < g_list_model_get_n_items(all); ++i) {
    auto* other = static_cast<GtkWindow*>(g_list_model_get_item(all, i));
    g_object_unref(other);
    if (other != window && gtk_widget_get_mapped(GTK_WIDGET(other))) return true;
  }
  return false;
}

Vec2 FirstWindowSize(const DeviceProfile& profile) {
  GListModel* monitors = gdk_display_get_monitors(gdk_display_get_default());
  auto* monitor = static_cast<GdkMonitor*>(g_list_model_get_item(monitors, 0));
  Vec2 size = Vec2(profile.width, profile.height) * (profile.fillsWindow ? TextScale() : 1);
  if (!monitor) return size;
  GdkRectangle room;
  gdk_monitor_get_geometry(monitor, &room);
  g_object_unref(monitor);
  float scale = std::min({1.0, largestShare * room.width / size.x, largestShare * room.height / size.y});
  return {std::round(size.x * scale), std::round(size.y * scale)};
}

}  // namespace

struct WindowHost::Parts {
  Parts(App& app, const HostOptions& options);
  ~Parts();

  void BuildWindow();
  void StartPages();
  Result<void> FindOpenGl();
  Result<void> ShowWindow();
  void ProvideServices();
  void FindRefreshRate();
  void UpdateScreen();
  void SetScreen(int width, int height);
  void Turn(int width, int height);
  void Close();
  bool IsFrameDue(double now);
  void RunFrame();
  void RunUnseen();
  void Step(double now);
  void Present();

  App& app;
  Screen& screen;
  HostOptions options;
  GtkWindow* window = nullptr;
  GtkOverlay* overlay = nullptr;
  GtkGLArea* area = nullptr;
  OpenGlDevice* device = nullptr;  // belongs to Graphics
  std::unique_ptr<WindowInput> input;
  std::unique_ptr<DesktopSession> session;
  double lastFrame = 0;
  double frameSeconds = 0;  // that the last frame took with its drawing; 0 until the next one could begin
  double lastDialog = -dialogRest;  // when one was open
  double lastSeen = 0;              // when the last frame that was to be seen, or its drawing, ended
  unsigned freeRunning = 0;         // the timer that drives frames without vertical sync
  unsigned unseen = 0;              // the one that drives them while the display wants none
  Subscription quitting;
};

WindowHost::Parts::Parts(App& app, const HostOptions& options)
    : app(app), screen(app.Service<Screen>()), options(options) {
  BuildWindow();
  input = std::make_unique<WindowInput>(app, GTK_WIDGET(area));
}

// Before the window is drawn on, which takes long: they run beside it.
void WindowHost::Parts::StartPages() {
  auto pages = std::make_shared<WebKitEngine>(app, overlay, options.remembersPages);
  if (options.beginsWithPage) pages->PrepareFirstPage();
  app.SetService<WebEngine>(pages);
}

void WindowHost::Parts::ProvideServices() {
  app.SetService<Audio>(std::make_shared<Audio>(app, AudioOutput::Speakers));
  app.SetService<Clipboard>(std::make_shared<DesktopClipboard>(app, window));
  app.SetService<Cursor>(std::make_shared<DesktopCursor>(app, GTK_WIDGET(area)));
  app.SetService<AddressOpener>(std::make_shared<DesktopAddressOpener>(app, window));
  app.SetService<FileDialogs>(std::make_shared<DesktopFileDialogs>(app, window));
  app.Service<Device>().SetProfile(options.profile);
  screen.Resize = [this](int width, int height) { Turn(width, height); };

  auto made = OpenGlDevice::Create(options.shaderFolder, [this] { gtk_gl_area_make_current(area); });
  device = made.get();
  app.Service<Graphics>().UseDevice(std::move(made));
  app.Service<Graphics>().refinesStillScenes = true;
  // What the app destroys from here on frees its part of the graphics card.
  quitting = app.Quitting.Subscribe([this] { gtk_gl_area_make_current(area); });
}

WindowHost::Parts::~Parts() {
  screen.Resize = nullptr;
  if (freeRunning) g_source_remove(freeRunning);
  g_source_remove(unseen);
  session.reset();
  input.reset();
  gtk_window_destroy(window);
}

void WindowHost::Parts::BuildWindow() {
  window = GTK_WINDOW(gtk_window_new());
  overlay = GTK_OVERLAY(gtk_overlay_new());
  area = GTK_GL_AREA(gtk_gl_area_new());
  Vec2 size = FirstWindowSize(options.profile);
  gtk_window_set_title(window, options.title.c_str());
  gtk_window_set_default_size(window, int(size.x), int(size.y));
  gtk_widget_set_focusable(GTK_WIDGET(area), true);
  gtk_overlay_set_child(overlay, GTK_WIDGET(area));
  gtk_window_set_child(window, GTK_WIDGET(overlay));

  auto present = +[](GtkGLArea*, GdkGLContext*, Parts* self) -> gboolean {
    self->Present();
    return true;
  };
  g_signal_connect(area, "render", G_CALLBACK(present), this);
  auto close = +[](GtkWindow*, Parts* self) -> gboolean {
    self->Close();
    return true;
  };
  g_signal_connect(window, "close-request", G_CALLBACK(close), this);
  auto focus = +[](GtkWindow* window, GParamSpec*, Parts* self) {
    self->app.Service<WindowFocus>().Changed.Raise(gtk_window_is_active(window));
  };
  g_signal_connect(window, "notify::is-active", G_CALLBACK(focus), this);
  auto tick = +[](GtkWidget*, GdkFrameClock*, void* self) -> gboolean {
    auto* parts = static_cast<Parts*>(self);
    if (parts->screen.verticalSync) parts->RunFrame();
    return G_SOURCE_CONTINUE;
  };
  gtk_widget_add_tick_callback(GTK_WIDGET(area), tick, this, nullptr);
  auto goOn = +[](void* self) -> gboolean {
    static_cast<Parts*>(self)->RunUnseen();
    return G_SOURCE_CONTINUE;
  };
  unseen = g_timeout_add_full(G_PRIORITY_DEFAULT_IDLE, unsigned(unseenStep * 1000), goOn, this, nullptr);
}

// Whoever is asked about his work has to see that.
void WindowHost::Parts::Close() {
  app.Service<WindowClosing>().Request();
  if (app.IsQuitRequested()) return;
  gtk_window_unminimize(window);
  gtk_window_present(window);
}

// Boards and phones have OpenGL ES in place of OpenGL.
Result<void> WindowHost::Parts::FindOpenGl() {
  auto* widget = GTK_WIDGET(area);
  for (bool isEs : {false, true}) {
    gtk_gl_area_set_use_es(area, isEs);
    gtk_gl_area_set_required_version(area, 3, isEs ? 0 : 3);
    gtk_widget_realize(widget);
    if (!gtk_gl_area_get_error(area)) return {};
    Logger::Info((isEs ? "OpenGL ES 3.0: " : "OpenGL 3.3: ") +
                 std::string(gtk_gl_area_get_error(area)->message));
    gtk_widget_unrealize(widget);
  }
  return Failure{
      "Mokura needs OpenGL 3.3 or OpenGL ES 3.0. `LIBGL_ALWAYS_SOFTWARE=1 ./run` does without a graphics "
      "card."};
}

Result<void> WindowHost::Parts::ShowWindow() {
  if (auto found = FindOpenGl(); !found) return found;
  gtk_window_present(window);
  gtk_widget_grab_focus(GTK_WIDGET(area));
  FindRefreshRate();
  // The app builds its first screen before the window has got its size.
  int width = 0, height = 0, scale = gtk_widget_get_scale_factor(GTK_WIDGET(area));
  gtk_window_get_default_size(window, &width, &height);
  SetScreen(width * scale, height * scale);
  lastSeen = Now();
  return {};
}

void WindowHost::Parts::FindRefreshRate() {
  GdkSurface* surface = gtk_native_get_surface(GTK_NATIVE(window));
  GdkMonitor* monitor = gdk_display_get_monitor_at_surface(gdk_display_get_default(), surface);
  int rate = monitor ? gdk_monitor_get_refresh_rate(monitor) : 0;
  if (rate > 0) screen.refreshRate = float(rate) / 1000;
}

void WindowHost::Parts::UpdateScreen() {
  int scale = gtk_widget_get_scale_factor(GTK_WIDGET(area));
  int width = gtk_widget_get_width(GTK_WIDGET(area)), height = gtk_widget_get_height(GTK_WIDGET(area));
  if (width > 0 && height > 0) SetScreen(width * scale, height * scale);
}

// The window shows the whole screen of the device, whatever its size: the more pixels, the higher the dpi.
void WindowHost::Parts::SetScreen(int width, int height) {
  const DeviceProfile& profile = options.profile;
  screen.pixelsPerPoint = float(gtk_widget_get_scale_factor(GTK_WIDGET(area)));
  if (profile.fillsWindow) {
    screen.pixelsPerPoint *= TextScale();
    return screen.Set(width, height, profile.dpi * screen.pixelsPerPoint);
  }
  float ratio =
      std::hypot(float(width), float(height)) / std::hypot(float(profile.width), float(profile.height));
  screen.Set(width, height, profile.dpi * ratio, profile.SafeArea(width, height));
}

void WindowHost::Parts::Turn(int width, int height) {
  if (options.profile.fillsWindow) return;
  int scale = gtk_widget_get_scale_factor(GTK_WIDGET(area));
  gtk_window_set_default_size(window, width / scale, height / scale);
}

bool WindowHost::Parts::IsFrameDue(double now) {
  auto state = gdk_toplevel_get_state(GDK_TOPLEVEL(gtk_native_get_surface(GTK_NATIVE(window))));
  if (state & GDK_TOPLEVEL_STATE_MINIMIZED) return false;
  if (input->IsAskingMethod() && now - lastFrame < longestFrame) return false;
  if (frameSeconds == 0 && lastFrame > 0) frameSeconds = now - lastFrame;
  if (HasDialog(window)) lastDialog = now;
  bool isPageSlow = frameSeconds > slowFrame && gtk_window_get_focus(window) != GTK_WIDGET(area);
  if (isPageSlow || now - lastDialog < dialogRest) {
    double pause = std::min(frameSeconds, longestPause);
    if (now - lastFrame < frameSeconds + pause) return false;
  }
  if (screen.frameRateLimit <= 0) return true;
  // A frame that comes a little early is taken: the next one would be too late.
  return now - lastFrame > 0.9 / screen.frameRateLimit;
}

void WindowHost::Parts::RunFrame() {
  double now = Now();
  if (app.IsQuitRequested() || !IsFrameDue(now)) return;
  app.Service<Graphics>().isSeen = true;
  Step(now);
  if (device->IsScreenNew()) gtk_widget_queue_draw(GTK_WIDGET(area));
  lastSeen = Now();

  if (screen.verticalSync || freeRunning) return;
  auto run = +[](void* self) -> gboolean {
    auto* parts = static_cast<Parts*>(self);
    if (!parts->screen.verticalSync) parts->RunFrame();
    return G_SOURCE_CONTINUE;
  };
  // No more urgent than drawing the window: else slow frames would leave no time for that.
  freeRunning = g_timeout_add_full(GDK_PRIORITY_REDRAW, 1, run, this, nullptr);
}

void WindowHost::Parts::RunUnseen() {
  double now = Now();
  if (app.IsQuitRequested() || now - lastSeen < longestStandstill) return;
  app.Service<Graphics>().isSeen = false;
  Step(now);
}

void WindowHost::Parts::Step(double now) {
  double seconds = lastFrame == 0 ? 1 / screen.refreshRate : std::min(now - lastFrame, longestFrame);
  lastFrame = now;
  frameSeconds = 0;
  UpdateScreen();
  input->BeginFrame();
  session->SetUnsaved(app.Service<WindowClosing>().IsSomebodyAsking());
  gtk_gl_area_make_current(area);  // the toolkit and the web views have contexts of their own
  app.Step(float(seconds));
}

// For each redraw of the window, also between two frames of the app.
void WindowHost::Parts::Present() {
  int framebuffer = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &framebuffer);
  auto* widget = GTK_WIDGET(area);
  int scale = gtk_widget_get_scale_factor(widget);
  device->Present(unsigned(framebuffer), gtk_widget_get_width(widget) * scale,
                  gtk_widget_get_height(widget) * scale);
  lastSeen = Now();
}

WindowHost::WindowHost(std::unique_ptr<Parts> parts) : parts_(std::move(parts)) {}
WindowHost::~WindowHost() = default;

Result<WindowHost*> WindowHost::Open(App& app, const HostOptions& options) {
  g_set_prgname(options.id.c_str());
  WebKitEngine::SetVariables();
  if (!gtk_init_check()) return Failure{"there is no display to open a window on"};
  // Ctrl+Shift+D opens a debugger of the toolkit's own, in dialogs too. It may end the app.
  auto* anyWindow = GTK_WINDOW_CLASS(g_type_class_ref(GTK_TYPE_WINDOW));
  anyWindow->enable_debugging = +[](GtkWindow*, gboolean) -> gboolean { return false; };
  // Pages would take a finger that rests on a button for a right click, and no button hears of that.
  constexpr guint never = 1'000'000;  // milliseconds
  g_object_set(gtk_settings_get_default(), "gtk-long-press-time", never, nullptr);
  // Texts are the user's language, numbers in files and scripts are not: 0.5 stays 0.5.
  std::setlocale(LC_NUMERIC, "C");
  std::setlocale(LC_COLLATE, "C");
  std::shared_ptr<WindowHost> host(new WindowHost(std::make_unique<Parts>(app, options)));
  app.SetService<WindowHost>(host);  // first: what needs the window has to go before it
  KeepCtrlCFromPages();
  host->parts_->StartPages();
  if (auto shown = host->parts_->ShowWindow(); !shown) return shown.AsFailure();
  host->parts_->ProvideServices();
  host->parts_->session =
      std::make_unique<DesktopSession>(options.id, [parts = host->parts_.get()] { parts->Close(); });
  return host.get();
}

void WindowHost::Run() {
  while (!parts_->app.IsQuitRequested()) g_main_context_iteration(nullptr, true);
  // All is decided. Nobody has to watch how it ends: a name server that keeps silent may hold that up.
  parts_->session.reset();
  // A terminal that is closed says so twice. What is still being written is finished.
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, SIG_IGN);
  gtk_widget_set_visible(GTK_WIDGET(parts_->window), false);
  gdk_display_flush(gdk_display_get_default());
}

bool WindowHost::RunUntil(const std::function<bool()>& isDone, double longestSeconds) {
  gint64 end = g_get_monotonic_time() + gint64(longestSeconds * 1e6);
  while (!isDone()) {
    if (g_get_monotonic_time() > end) return false;
    if (!g_main_context_iteration(nullptr, false)) g_usleep(1000);
  }
  return true;
}

}  // namespace Engine
