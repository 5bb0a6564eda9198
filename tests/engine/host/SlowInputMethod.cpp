/*
 * Registers an input method with GTK that handles a key press only after a set time, during which
 * the main loop goes on. The settings and the composed word are shared by the whole program. The
 * first UseSlowInputMethod has to come before GTK chooses its method; later calls can change the
 * pace or the composing of one in use.
 */
#include "SlowInputMethod.h"

#include <gtk/gtk.h>
#include <gtk/gtkimmodule.h>

#include <cstdlib>
#include <string>

namespace Engine {
namespace {

double thinkingTime = 0;
bool isComposing = false, isHere = false;
std::string word;

void Compose(GtkIMContext* method, const std::string& composed) {
  // Comes before the signal, because GTK answers that by fetching the word through ShowWord.
  word = composed;
  g_signal_emit_by_name(method, "preedit-changed");
}

void ShowWord(GtkIMContext*, char** text, PangoAttrList**, int*) { *text = g_strdup(word.c_str()); }
void Come(GtkIMContext*) { isHere = true; }
// Forgets the word, as on Wayland, where "reset" says nothing.
void Go(GtkIMContext* method) {
  isHere = false;
  Compose(method, "");
}

gboolean FilterKey(GtkIMContext* method, GdkEvent* event) {
  if (gdk_event_get_event_type(event) != GDK_KEY_PRESS) return false;
  gint64 end = g_get_monotonic_time() + gint64(thinkingTime * 1e6);
  // Later keys, clicks and frames are handled inside this loop, so FilterKey may be entered again
  // before it returns.
  while (g_get_monotonic_time() < end) {
    if (!g_main_context_iteration(nullptr, false)) g_usleep(1000);
  }
  char text[] = {char(gdk_key_event_get_keyval(event)), 0};
  if (isComposing && gdk_key_event_get_keyval(event) != GDK_KEY_Return) {
    Compose(method, word + text);
  } else {
    // The commit comes first, since emptying the word would leave nothing to type.
    g_signal_emit_by_name(method, "commit", isComposing ? word.c_str() : text);
    Compose(method, "");
  }
  return true;
}

GType MethodType() {
  auto prepare = +[](void* type, void*) {
    GTK_IM_CONTEXT_CLASS(type)->filter_keypress = FilterKey;
    GTK_IM_CONTEXT_CLASS(type)->get_preedit_string = ShowWord;
    GTK_IM_CONTEXT_CLASS(type)->focus_in = Come;
    GTK_IM_CONTEXT_CLASS(type)->focus_out = Go;
  };
  // Static, because GLib lets a type name be registered only once.
  static const GType type =
      g_type_register_static_simple(GTK_TYPE_IM_CONTEXT, "SlowInputMethod", sizeof(GtkIMContextClass),
                                    prepare, sizeof(GtkIMContext), nullptr, GTypeFlags(0));
  return type;
}

}  // namespace

void UseSlowInputMethod(double seconds, bool composes) {
  thinkingTime = seconds;
  isComposing = composes;
  g_io_extension_point_register(GTK_IM_MODULE_EXTENSION_POINT_NAME);
  g_io_extension_point_implement(GTK_IM_MODULE_EXTENSION_POINT_NAME, MethodType(), "slow", 10);
  setenv("GTK_IM_MODULE", "slow", true);
}

bool HasSlowInputMethod() { return isHere; }

}  // namespace Engine
