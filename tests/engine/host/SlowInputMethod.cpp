#include "SlowInputMethod.h"

#include <gtk/gtk.h>
#include <gtk/gtkimmodule.h>

#include <cstdlib>

namespace Engine {
namespace {

double thinkingTime = 0;

gboolean FilterKey(GtkIMContext* method, GdkEvent* event) {
  if (gdk_event_get_event_type(event) != GDK_KEY_PRESS) return false;
  gint64 end = g_get_monotonic_time() + gint64(thinkingTime * 1e6);
  while (g_get_monotonic_time() < end) {
    if (!g_main_context_iteration(nullptr, false)) g_usleep(1000);
  }
  char text[] = {char(gdk_key_event_get_keyval(event)), 0};
  g_signal_emit_by_name(method, "commit", text);
  return true;
}

GType MethodType() {
  auto prepare = +[](void* type, void*) { GTK_IM_CONTEXT_CLASS(type)->filter_keypress = FilterKey; };
  static const GType type =
      g_type_register_static_simple(GTK_TYPE_IM_CONTEXT, "SlowInputMethod", sizeof(GtkIMContextClass),
                                    prepare, sizeof(GtkIMContext), nullptr, GTypeFlags(0));
  return type;
}

}  // namespace

void UseSlowInputMethod(double seconds) {
  thinkingTime = seconds;
  g_io_extension_point_register(GTK_IM_MODULE_EXTENSION_POINT_NAME);
  g_io_extension_point_implement(GTK_IM_MODULE_EXTENSION_POINT_NAME, MethodType(), "slow", 10);
  setenv("GTK_IM_MODULE", "slow", true);
}

}  // namespace Engine
