#pragma once

namespace Mokura {

// The way back to the app that this one runs in.
class NativeBridge {
 public:
  // Where there is none, it leads to the home screen.
  static void BackToNativeBridge();
};

}  // namespace Mokura
