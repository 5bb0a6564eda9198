#pragma once

namespace Mokura {

// What the page for publishing asks for.
namespace ShareEvents {

struct CaptureOrRecordEvent {
  bool IsCapture;  // a picture, else a video
};

struct AddOrRemoveThumbnailEvent {
  bool IsAdd;
};

struct GenerateQREvent {};

}  // namespace ShareEvents

}  // namespace Mokura
