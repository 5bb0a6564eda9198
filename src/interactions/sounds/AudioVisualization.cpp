/*
 * Draws the bands of an AudioProcessor as a line and as the sizes of objects, anew in each update.
 * The first frame notes the scale of each object, and later growth is added to that scale, so
 * nothing piles up from frame to frame.
 */
#include "interactions/sounds/AudioVisualization.h"

#include <algorithm>

#include "engine/scene/App.h"

namespace Mokura::Interactions {

void AudioVisualization::OnFirstFrame() {
  for (Visualization& visualization : transformVisualizations) {
    if (visualization.ObjectTransform) visualization.InitScale = visualization.ObjectTransform->LocalScale();
  }
}

void AudioVisualization::OnUpdate() {
  if (!audioProcessor) return;
  const auto& bands = audioProcessor->freqBand;
  UpdateLine();
  constexpr float usualFrame = 1 / 60.0f;  // a late one would make giants of them
  float share = std::clamp(GetApp().Time().Delta(), 0.0f, usualFrame);
  for (Visualization& visualization : transformVisualizations) {
    // A negative channel becomes a huge size_t, so this one comparison turns away both ends of the
    // range.
    if (!visualization.ObjectTransform || size_t(visualization.Channel) >= bands.size()) continue;
    // A band of 3 with a freqModifier of 1 and a full 1/60 second gives 3 * 1 * 2 / 60 = 0.1.
    float growth = bands[size_t(visualization.Channel)] * freqModifier * 2 * share;
    visualization.ObjectTransform->SetLocalScale(visualization.InitScale + growth);
  }
}

// Between its ends, wherever they are by now; the last point lies a step short of the second one.
void AudioVisualization::UpdateLine() {
  if (!lineRenderer || !lineStartPosition || !lineEndPosition) return;
  const auto& bands = audioProcessor->freqBand;
  Vec3 start = lineStartPosition->Position();
  Vec3 step = (lineEndPosition->Position() - start) / float(bands.size());
  lineInitYPos = start.y;
  lineRenderer->points.resize(bands.size());
  for (size_t i = 0; i < bands.size(); ++i) {
    Vec3 point = start + step * float(i);
    lineRenderer->points[i] = {point.x, lineInitYPos + bands[i] * freqModifier, point.z};
  }
}

}  // namespace Mokura::Interactions
