#include "core/resting/ImageData.h"

#include <gtest/gtest.h>

namespace Mokura {

TEST(ImageData, GivesTheFirstAndroidPictureOfACode) {
  int marks[2];
  auto sprite = [&](int i) {
    return std::shared_ptr<const Sprite>(std::shared_ptr<int>(), reinterpret_cast<const Sprite*>(&marks[i]));
  };
  ImageData data;
  data.IosImages = {{sprite(0), ImageCode::ARIcon}};
  EXPECT_EQ(data.GetImageByCode(ImageCode::ARIcon), nullptr);
  data.AndroidImages = {{sprite(1), ImageCode::ARIcon}, {sprite(0), ImageCode::ARIcon}};
  EXPECT_EQ(data.GetImageByCode(ImageCode::ARIcon), sprite(1));
}

}  // namespace Mokura
