#pragma once
#include "core/Engine.h"
#include "engine/ui/Layout.h"

namespace Mokura {

struct ButtonRowSettings {
  float spacing = 10;
  bool operator==(const ButtonRowSettings&) const = default;
};

// Buttons of equal width side by side; one below the other when a caption needs more room than that
// leaves.
class ButtonRowLayout final : public LayoutGroup, public Watched<ButtonRowSettings> {
 public:
  SizeWish WidthWish() const override;
  SizeWish HeightWish(float width) const override;
  void Arrange(std::span<UIRect* const> children, Vec2 size) const override;
  bool TakeEdits() override { return Watched::TakeEdits(); }

 private:
  using Children = std::span<UIRect* const>;
  bool IsStacked(Children children, float width) const;
  float WidthOfEach(size_t count, float width) const {
    return (width - spacing * float(count - 1)) / float(count);
  }
};

}  // namespace Mokura
