/*
 * Fills a progress ring to a fixed 0.3 and turns the arc's parent, so the short arc goes round.
 */
#include "ui/panels/Spinner.h"

#include "engine/ui/Widgets.h"

namespace Mokura {

SceneObject& AddSpinner(SceneObject& parent, float size) {
  Image& arc = AddProgressRing(parent, size);
  arc.fillAmount = 0.3f;
  SceneObject& ring = *arc.Owner().Parent();
  ring.AddComponent<Spinner>();
  return ring;
}

}  // namespace Mokura
