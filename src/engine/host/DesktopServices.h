#pragma once
#include <gtk/gtk.h>

#include "engine/device/AddressOpener.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Cursor.h"
#include "engine/device/FileDialogs.h"

namespace Engine {

// Reads what other programs copy as soon as it changes: the toolkit hands it over later than a key stroke
// can wait.
class DesktopClipboard : public Clipboard {
 public:
  DesktopClipboard(App& app, GtkWindow* window);
  ~DesktopClipboard() override;
  void SetText(std::string text) override;

 private:
  void Read();
  GdkClipboard* clipboard_;
  GCancellable* reading_ = nullptr;
  gulong changed_;
};

class DesktopCursor : public Cursor {
 public:
  DesktopCursor(App& app, GtkWidget* area) : Cursor(app), area_(area) {}

 protected:
  void Show() override;

 private:
  GtkWidget* area_;
};

class DesktopAddressOpener : public AddressOpener {
 public:
  // Programs that are being started. They inherit what is blocked in this thread, and so would a terminal
  // that is opened from there: Ctrl+C would end nothing in it.
  static inline int launching = 0;

  DesktopAddressOpener(App& app, GtkWindow* window) : AddressOpener(app), window_(window) {}

 protected:
  void Launch(const std::string& address) override;

 private:
  GtkWindow* window_;
};

class DesktopFileDialogs : public FileDialogs {
 public:
  DesktopFileDialogs(App& app, GtkWindow* window) : FileDialogs(app), window_(window) {}
  void Show(FileDialog dialog, Answer answer) override;

 protected:
  void AskToReplace(const std::string& path, std::function<void(bool)> answer) override;

 private:
  GtkWindow* window_;
  bool isOpen_ = false;
};

}  // namespace Engine
