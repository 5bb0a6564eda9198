#pragma once
#include <optional>
#include <string>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/ar/ImageTracker.h"

namespace Mokura::Markers {

// Acts on what the codes of QR markers in view say: brings a project onto the marker, or shows the markers
// of the user that an access code names. A code counts once, until there is another one in its place or the
// scanner is reset.
class TrackerQRCodeScan final : public Component {
 public:
  Wired<Engine::ImageTracker> tracker{"tracker"};  // it reads the codes

  Ref<SceneObject> markerQRActive;              // the marker that was found last; its name is the marker's id
  std::string examinedCode;                     // what it says
  std::string lastqrprojectID, lastMarkerQRID;  // what it has handed on last; the same isn't done twice

  void ResetQRScan() { examinedCode.clear(); }
  void Examine(SceneObject& marker, const std::string& text);

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void OnQRMarker(const MarkerScanEvents::MarkerQREvent& event);
  void OnReset(const MarkerScanEvents::ResetAREvent&) { ResetQRScan(); }
  void TellFailure(SceneObject& marker, const std::string& reason);
  void TakeProjectAway(SceneObject& marker);
  void ResolveShortLink(SceneObject& marker, const std::string& link);
  void BringProject(SceneObject& marker, const std::string& namedId);
  void TakeAccessCode(const std::string& text);
};

// The value of a name in "?a=1&b=2", decoded.
std::optional<std::string> ParseQueryString(std::string_view query, std::string_view key);

}  // namespace Mokura::Markers
