#include "interactions/sounds/AudioVisualization.h"

#include <algorithm>

#include "engine/scene/App.h"

namespace Mokura::Interactions {

void AudioVisualization::OnFirstFrame() {
  if (lineRenderer && audioProcessor && lineStartPosition && lineEndPosition) {
    size_t bands = audioProcessor->freqBand.size();
    Vec3 start = lineStartPosition->Position(), step = (lineEndPosition->Position() - start) / float(bands);
    lineRenderer->points.clear();
    for (size_t i = 0; i < bands; ++i) lineRenderer->points.push_back(start + step * float(i));
    lineInitYPos = start.y;
  }
  for (Visualization& visualization : transformVisualizations) {
    if (visualization.ObjectTransform) visualization.InitScale = visualization.ObjectTransform->LocalScale();
  }
}

void AudioVisualization::OnUpdate() {
  if (!audioProcessor) return;
  const auto& bands = audioProcessor->freqBand;
  if (lineRenderer) {
    for (size_t i = 0; i < std::min(bands.size(), lineRenderer->points.size()); ++i) {
      lineRenderer->points[i].y = lineInitYPos + bands[i] * freqModifier;
    }
  }
  float share = std::clamp(GetApp().Time().Delta(), 0.0f, 1.0f);
  for (Visualization& visualization : transformVisualizations) {
    if (!visualization.ObjectTransform || size_t(visualization.Channel) >= bands.size()) continue;
    float growth = bands[size_t(visualization.Channel)] * freqModifier * 2 * share;
    visualization.ObjectTransform->SetLocalScale(visualization.InitScale + growth);
  }
}

}  // namespace Mokura::Interactions
