#include "core/project/ItemDataParser.h"

#include <gtest/gtest.h>

#include "engine/base/Logger.h"

namespace Mokura {

TEST(ItemDataParser, ReadsTheCatalogue) {
  LogCapture log;
  auto catalogue = ItemDataParser::ParseJSON(
      R"({"sword":{"Coin":"12","Diamond":3,"DisplayName":"Sword"},"odd":{"Coin":"many","Active":"yes","Infinite":"TRUE",)"
      R"("UpdatedTime":5},"broken":7})");
  ASSERT_TRUE(catalogue) << catalogue.Error();
  EXPECT_EQ(catalogue->Count(), 2);
  const ItemModel& sword = *catalogue->Get("sword");
  EXPECT_EQ(sword.Coin, 12);
  EXPECT_EQ(sword.Diamond, 3);
  EXPECT_TRUE(sword.Active && !sword.Infinite);
  const ItemModel& odd = *catalogue->Get("odd");
  EXPECT_EQ(odd.Coin, 0);
  EXPECT_TRUE(!odd.Active && odd.Infinite);
  EXPECT_EQ(odd.UpdatedTime, "5");
  EXPECT_TRUE(log.Contains("Data coin for odd can't be parsed"));
  EXPECT_EQ(catalogue->Get("broken"), nullptr);
}

}  // namespace Mokura
