/*
 * Sends CursorManager a chain of requests and checks after each one which type it holds and what
 * the Cursor service received. The manager keeps its state between rows, so their order counts:
 * once Aiming is set, Hand and Normal change nothing until NotAiming ends it.
 */
#include <gtest/gtest.h>

#include "engine/device/Cursor.h"
#include "engine/scene/App.h"
#include "ui/panels/CursorManager.h"

namespace Mokura {

namespace {

TEST(CursorManager, KeepsThePointerWhileTheUserAims) {
  using enum CursorManager::CursorType;
  App app;
  CursorManager& manager = CursorManager::Instance();
  EXPECT_EQ(&CursorManager::Instance(), &manager);
  auto& cursor = app.Service<Cursor>();
  struct Step {
    CursorManager::CursorType wanted, now;
    Vec2 hotspot;  // 0: the system's pointer
  };
  for (const Step& step : {Step{Hand, Hand, {12, 9}},
                           {Normal, Normal, {}},
                           {Aiming, Aiming, {15, 15}},
                           {Hand, Aiming, {15, 15}},
                           {Normal, Aiming, {15, 15}},
                           {NotAiming, NotAiming, {}},
                           {Horizontal, Horizontal, {16, 16}}}) {
    manager.SetCursor(step.wanted);
    EXPECT_EQ(manager.CurrentCursorType(), step.now);
    // A zero hotspot in the table stands for no image at all.
    EXPECT_EQ(cursor.Image().IsEmpty(), step.hotspot == Vec2(0));
    if (!cursor.Image().IsEmpty()) EXPECT_EQ(cursor.Hotspot(), step.hotspot);
  }
}

}  // namespace

}  // namespace Mokura
