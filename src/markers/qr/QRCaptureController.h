#pragma once
#include <deque>
#include <functional>
#include <string>

#include "markers/qr/QRMarkerDesign.h"

namespace Mokura::Markers {

// Makes the printable pictures by which the scanner finds projects, one after the other, and keeps the last
// one in a file. Its object is active only while there is something to do.
class QRCaptureController final : public Component {
 public:
  static std::string MarkerFile();  // "QRMarker.jpg"; missing while there is no marker

  Wired<QRMarkerDesign> design{"design"};
  bool DestroyOnFinish = true;  // the object goes with the last picture

  // One of the two is called for each request. Failures are logged already.
  using OnPicture = std::function<void(TexturePtr)>;
  using OnFailure = std::function<void(const std::string&)>;
  void GenerateQRMarker(const std::string& projectID, Image* QRTarget, OnFailure onFailure = {});
  void GenerateQRMarker(const std::string& projectID, OnPicture onSuccess, OnFailure onFailure = {});

 private:
  struct Request {
    std::string projectID;
    OnPicture onSuccess;
    OnFailure onFailure;
  };
  Routine Work();
  Routine Make(Request request);

  PerLife<std::deque<Request>> requests_;  // the first one is being done
};

}  // namespace Mokura::Markers
