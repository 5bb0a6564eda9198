/*
 * Gives the app the desktop's clipboard, pointer, address opener and file dialogs by way of GTK.
 * Reading the clipboard, starting a program and both kinds of dialog only begin here: each
 * finishes in a callback that the main loop runs later, so the loop has to turn before a result
 * arrives. What a callback needs travels as its data pointer. The clipboard passes itself and
 * cancels its read before it goes, while the others pass a heap object that the callback deletes.
 */
#include "engine/host/DesktopServices.h"

#include <cstring>
#include <filesystem>
#include <memory>
#include <utility>

#include "engine/base/Logger.h"

namespace Engine {

DesktopClipboard::DesktopClipboard(App& app, GtkWindow* window)
    : Clipboard(app), clipboard_(gtk_widget_get_clipboard(GTK_WIDGET(window))) {
  auto changed = +[](GdkClipboard*, DesktopClipboard* self) { self->Read(); };
  changed_ = g_signal_connect(clipboard_, "changed", G_CALLBACK(changed), this);
  // The signal tells of later changes only, so what was copied before the start is fetched here.
  Read();
}

DesktopClipboard::~DesktopClipboard() {
  g_signal_handler_disconnect(clipboard_, changed_);
  // The callback of a read that is under way still runs after this. It then finds the cancellation
  // and leaves the destroyed object alone.
  if (reading_) g_cancellable_cancel(reading_);
  g_clear_object(&reading_);
}

void DesktopClipboard::SetText(std::string text) {
  // This raises "changed" too, but Read returns at once because the clipboard is now local. It
  // comes before the move below, which empties the text.
  gdk_clipboard_set_text(clipboard_, text.c_str());
  Clipboard::SetText(std::move(text));
}

void DesktopClipboard::Read() {
  if (gdk_clipboard_is_local(clipboard_)) return;
  // One read at a time: if two copies follow each other quickly, the late answer to the first
  // can't replace the second.
  if (reading_) g_cancellable_cancel(reading_);
  g_clear_object(&reading_);
  reading_ = g_cancellable_new();
  auto finish = +[](GObject* source, GAsyncResult* result, void* self) {
    GError* error = nullptr;
    char* text = gdk_clipboard_read_text_finish(GDK_CLIPBOARD(source), result, &error);
    bool isCanceled = g_error_matches(error, G_IO_ERROR, G_IO_ERROR_CANCELLED);  // then we may be gone
    g_clear_error(&error);
    // A clipboard without text, such as one with a picture, gives null and an error. That empties
    // the text, so an older copy isn't pasted in its place.
    if (!isCanceled) static_cast<DesktopClipboard*>(self)->text_ = text ? text : "";
    g_free(text);
  };
  gdk_clipboard_read_text_async(clipboard_, reading_, finish, this);
}

void DesktopCursor::Show() {
  GdkCursor* cursor = nullptr;
  if (Image().IsEmpty()) {
    // Indexed by the value of Shape(), so the order must match that enum.
    const char* names[] = {"default", "pointer", "text", "ew-resize", "ns-resize", "crosshair", "none"};
    cursor = gdk_cursor_new_from_name(names[int(Shape())], nullptr);
  } else {
    // X11 counts a pointer in pixels, Wayland in points.
    bool isX11 = std::string_view(G_OBJECT_TYPE_NAME(gtk_widget_get_display(area_))) == "GdkX11Display";
    // On X11 with a scale of 2, a 24 x 24 image becomes 48 x 48 pixels, and a hotspot at 5 moves
    // to 10.
    int scale = isX11 ? gtk_widget_get_scale_factor(area_) : 1;
    Picture image = Resized(Image(), Image().width * scale, Image().height * scale);
    size_t rowSize = size_t(image.width) * 4;
    auto* pixels = static_cast<uint8_t*>(g_malloc(rowSize * image.height));
    for (int y = 0; y < image.height; ++y) {
      // Flips the picture: GDK wants the top row first, while Image() begins at the bottom. With
      // 32 rows, y = 0 takes row 31.
      std::memcpy(pixels + rowSize * y, image.Row(image.height - 1 - y), rowSize);
    }
    // Takes over the pixels and frees them with g_free, which is why they come from g_malloc.
    GBytes* bytes = g_bytes_new_take(pixels, rowSize * image.height);
    GdkTexture* texture =
        gdk_memory_texture_new(image.width, image.height, GDK_MEMORY_R8G8B8A8, bytes, rowSize);
    cursor =
        gdk_cursor_new_from_texture(texture, int(Hotspot().x) * scale, int(Hotspot().y) * scale, nullptr);
    g_object_unref(texture);
    g_bytes_unref(bytes);
  }
  gtk_widget_set_cursor(area_, cursor);
  // The widget keeps a reference of its own.
  g_object_unref(cursor);
}

// The desktop starts the program that is set for the address, with the address as an argument.
void DesktopAddressOpener::Launch(const std::string& address) {
  // Copies, as the answer comes after Launch has returned.
  struct Launched {
    std::string address;
    std::function<void(const std::string&)> onNoProgram;
  };
  auto finish = +[](GObject* window, GAsyncResult* result, void* data) {
    std::unique_ptr<Launched> launched(static_cast<Launched*>(data));
    // Before the check for success, so that a failed start is counted down as well. A count that
    // stayed above 0 would leave Ctrl+C unblocked in this thread for good.
    --launching;
    GError* error = nullptr;
    if (gtk_show_uri_full_finish(GTK_WINDOW(window), result, &error)) return;
    Logger::Error(std::string("the address could not be opened: ") + error->message);
    g_error_free(error);
    if (launched->onNoProgram) launched->onNoProgram(launched->address);
  };
  ++launching;
  gtk_show_uri_full(window_, address.c_str(), GDK_CURRENT_TIME, nullptr, finish,
                    new Launched{address, OnNoProgram});
}

namespace {

struct Asked {
  FileDialog dialog;
  std::function<void(std::optional<std::string>)> deliver;
};

// Turns the answer into a path, delivers it and then frees both the request and the dialog, so it
// must run once per dialog. Everything but an accepted file with a local path is delivered as
// nullopt, just like a cancel.
void OnResponse(GtkNativeDialog* native, int response, Asked* asked) {
  std::optional<std::string> path;
  if (response == GTK_RESPONSE_ACCEPT) {
    GFile* file = gtk_file_chooser_get_file(GTK_FILE_CHOOSER(native));
    char* name = file ? g_file_get_path(file) : nullptr;
    if (name) path = name;
    g_free(name);
    g_clear_object(&file);
  }
  asked->deliver(path);
  delete asked;
  g_object_unref(native);
}

}  // namespace

void DesktopFileDialogs::Show(FileDialog dialog, Answer answer) {
  // The second click of a double one. Another dialog would cover what follows on the first.
  if (std::exchange(isOpen_, true)) return Deliver(dialog, std::nullopt, answer);
  // In the order of FileDialog::Kind, whose value is the index.
  GtkFileChooserAction actions[] = {GTK_FILE_CHOOSER_ACTION_OPEN, GTK_FILE_CHOOSER_ACTION_SAVE,
                                    GTK_FILE_CHOOSER_ACTION_SELECT_FOLDER};
  auto* native =
      gtk_file_chooser_native_new(dialog.title.c_str(), window_, actions[int(dialog.kind)], nullptr, nullptr);
  auto* chooser = GTK_FILE_CHOOSER(native);
  gtk_native_dialog_set_modal(GTK_NATIVE_DIALOG(native), true);
  for (const FileFilter& filter : dialog.filters) {
    GtkFileFilter* added = gtk_file_filter_new();
    gtk_file_filter_set_name(added, filter.name.c_str());
    for (const std::string& extension : filter.extensions)
      gtk_file_filter_add_suffix(added, extension.c_str());
    gtk_file_chooser_add_filter(chooser, added);
    g_object_unref(added);
  }
  if (!dialog.folder.empty()) {
    GFile* folder = g_file_new_for_path(dialog.folder.c_str());
    gtk_file_chooser_set_current_folder(chooser, folder, nullptr);
    g_object_unref(folder);
  }
  if (dialog.kind == FileDialog::Kind::Save) {
    gtk_file_chooser_set_current_name(chooser, WithExtension(dialog, dialog.name).c_str());
  }
  auto* asked = new Asked{dialog, [this, dialog, answer](std::optional<std::string> path) {
                            // Cleared before the answer is delivered, so that whoever gets it can
                            // open the next dialog right away.
                            isOpen_ = false;
                            Deliver(dialog, std::move(path), answer);
                          }};
  // GTK doesn't keep a native dialog alive by itself. The reference from its creation is held
  // until OnResponse drops it.
  g_signal_connect(native, "response", G_CALLBACK(OnResponse), asked);
  gtk_native_dialog_show(GTK_NATIVE_DIALOG(native));
}

void DesktopFileDialogs::AskToReplace(const std::string& path, std::function<void(bool)> answer) {
  std::string name = std::filesystem::path(path).filename();
  GtkWidget* question = gtk_message_dialog_new(
      window_, GtkDialogFlags(GTK_DIALOG_MODAL | GTK_DIALOG_DESTROY_WITH_PARENT), GTK_MESSAGE_QUESTION,
      GTK_BUTTONS_NONE, "A file named “%s” already exists. Do you want to replace it?", name.c_str());
  gtk_dialog_add_buttons(GTK_DIALOG(question), "Cancel", GTK_RESPONSE_CANCEL, "Replace", GTK_RESPONSE_ACCEPT,
                         nullptr);
  using Then = std::function<void(bool)>;
  // Takes over the heap copy of the answer and closes the question before calling it. Only
  // "Replace" counts as yes: closing the window or pressing Escape means no.
  auto finish = +[](GtkWindow* question, int response, Then* then) {
    std::unique_ptr<Then> answer(then);
    gtk_window_destroy(question);
    (*answer)(response == GTK_RESPONSE_ACCEPT);
  };
  g_signal_connect(question, "response", G_CALLBACK(finish), new Then(std::move(answer)));
  gtk_window_present(GTK_WINDOW(question));
}

}  // namespace Engine
