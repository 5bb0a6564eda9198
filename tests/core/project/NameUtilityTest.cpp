#include "core/project/NameUtility.h"

#include <gtest/gtest.h>

namespace Mokura {

TEST(NameUtility, InventoryIdsLoseWhatMarksAnInstance) {
  struct Case {
    const char *objectId, *inventoryId;
  };
  for (auto [objectId, inventoryId] : std::initializer_list<Case>{
           {"11_furnitures_17_laptop-01_id003(Clone)", "11_furnitures_17_laptop-01"},
           {"1_u7_1_mokf-my_chair.mok_id002", "1_u7_1_mokf-my_chair.mok"},
           {"1_u7_1_mokf-x_video2_id003", "1_u7_1_mokf-x_video2"},
           {"1_u7_1_mokf-chair.mok_id999", "1_u7_1_mokf-chair.mok"},
           {"1_u7_1_mokf-chair_id9", "1_u7_1_mokf-chair_id9"},
           {"cube", "cube"},
       }) {
    EXPECT_EQ(NameUtility::ExtractInventoryId(objectId), inventoryId) << objectId;
  }
}

TEST(NameUtility, RefusesIdsOfTooFewSegments) {
  for (const char* id : {"a_b_c", "1_u_mokf-x", "mokf-x"}) {
    EXPECT_THROW(NameUtility::ExtractInventoryId(id), NameUtility::NameLimitException) << id;
  }
}

TEST(NameUtility, TellsKindsOwnersAndNames) {
  EXPECT_EQ(NameUtility::ExtractCategoryId("11_@furnitures_17_laptop"), "furnitures");
  EXPECT_EQ(NameUtility::ExtractNameId("1_u7_1_mokf-my_chair.mok_id002"), "mokf-my_chair.mok_id002");
  EXPECT_EQ(NameUtility::ExtractMokObjectName("1_u7_1_mokf-chair.mok"), "chair");
  EXPECT_EQ(NameUtility::ExtractMokOwnerId("1_u7_1_mokf-chair.mok"), "u7");
  EXPECT_EQ(NameUtility::DisplayName("1_u7_1_mokf-my_old-chair.mok_id002(Clone)"), "my old chair");
  EXPECT_EQ(NameUtility::DisplayName("12_architectural_01_wall_id004"), "wall");
  EXPECT_TRUE(NameUtility::isMokObject("1_u7_1_mokf-chair"));
  EXPECT_TRUE(NameUtility::isMokObject("3_toys_1_robot-V5"));
  EXPECT_FALSE(NameUtility::isMokObject("11_furnitures_17_laptop-01"));
  EXPECT_FALSE(NameUtility::isMokObject("a_b_c"));
  EXPECT_TRUE(NameUtility::isPublicMokObject("2_u7_1_mokf-chair"));
  EXPECT_FALSE(NameUtility::isPublicMokObject("1_u7_1_mokf-chair"));
}

}  // namespace Mokura
