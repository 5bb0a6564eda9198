#pragma once
#include <vector>

#include "engine/data/Record.h"
#include "engine/render/LineRenderer.h"
#include "interactions/sounds/AudioProcessor.h"

namespace Mokura::Interactions {

// Lets a line and other objects move with a sound.
class AudioVisualization final : public Component {
 public:
  struct Visualization {
    Ref<SceneObject> ObjectTransform;  // grows with the band
    int Channel = 0;                   // 0 to 7
    Vec3 InitScale{1};
  };

  Ref<SceneObject> lineStartPosition, lineEndPosition;
  Ref<LineRenderer> lineRenderer;  // may be missing
  Ref<AudioProcessor> audioProcessor;
  std::vector<Visualization> transformVisualizations;
  float freqModifier = 1;
  RECORD_FIELDS(freqModifier)
  float lineInitYPos = 0;  // where the line rests

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void UpdateLine();
};

}  // namespace Mokura::Interactions
