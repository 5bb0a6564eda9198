/*
 * Gives PlacePrints its own former answer again and again and compares the places as text, with a
 * dash for an empty one. The cases therefore depend on their order.
 */
#include "markers/targets/RoomPrints.h"

#include <gtest/gtest.h>

namespace Mokura::Markers {

TEST(RoomPrints, KeepTheirPlacesWhenOthersCome) {
  auto names = [](const PrintPlaces& places) {
    std::string all;
    for (const std::string& file : places) all += file.empty() ? "- " : file + " ";
    return all;
  };
  // Carried from case to case: "mine" takes the third place in the second case and still has it in
  // the fourth.
  PrintPlaces places;
  struct {
    std::vector<std::string> known;  // the newest comes last
    const char* lying;
  } cases[] = {
      {{"a", "b", "harbour-lamp"}, "b a - - - - - - harbour-lamp - - "},
      {{"a", "b", "harbour-lamp", "mine"}, "b a mine - - - - - harbour-lamp - - "},
      {{"a", "harbour-lamp", "mine", "c"}, "c a mine - - - - - harbour-lamp - - "},
      {{"a", "mine", "c", "1", "2", "3", "4", "5", "6"}, "c 6 mine 5 4 3 2 1 - - - "},
  };
  for (auto& expected : cases) {
    places = PlacePrints(expected.known, places);
    EXPECT_EQ(names(places), expected.lying);
  }
}

}  // namespace Mokura::Markers
