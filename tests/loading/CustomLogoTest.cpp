/*
 * Checks which picture a logo ends up with: the server's, the copy on the device, a blank one or
 * the app's own. Show stores a name in the preferences, adds the loader to a new picture, waits
 * for the fetch and returns the picture's width, by which the tests tell the outcomes apart.
 */
#include "loading/CustomLogoLoader.h"

#include "backend/BackendFixture.h"
#include "engine/images/Picture.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

namespace {

class CustomLogos : public BackendFixture {
 public:
  CustomLogos() {
    // A width of 6 can't be mistaken for the 0 or 1 of the other outcomes.
    for (const char* variant : {"house-whiteloader", "house-marker"}) {
      (void)Files::Write(OnServer("storage/Asset/CustomLoader/" + std::string(variant) + ".png"),
                         EncodePng(Picture(6, 4, Color::White)));
    }
  }

  // How wide the logo's picture is in the end. 0: none, the app's own; 1: a blank one.
  int Show(const std::string& name, const std::string& object = "Logo") {
    server.ForgetRequests();
    app->Service<Preferences>().SetText("deeplinkCustomLoader", name);
    logo = AddPicture(AddCanvas(CreateObject("Canvas")), nullptr);
    logo->Owner().SetName(object);
    logo->Frame().SetSize({50, 40});
    logo->Owner().AddComponent<CustomLogoLoader>();
    app->Step(0.05f);
    // A fetch is under way as long as a root object carries a CustomLogoLoaderObject.
    auto isFetched = [this] {
      for (auto* root : app->ActiveScene().Roots()) {
        if (root->GetComponent<CustomLogoLoaderObject>()) return false;
      }
      return true;
    };
    EXPECT_TRUE(RunUntil(isFetched));
    return logo->sprite ? int(logo->sprite->Size().x) : 0;
  }

  Ref<RoundedRect> logo;
};

}  // namespace

TEST_F(CustomLogos, ComeFromTheServerOnceAndFromTheDeviceLater) {
  EXPECT_EQ(Show("house"), 6);
  EXPECT_EQ(server.Requests().size(), 1u);
  EXPECT_EQ(Show("house"), 6);
  EXPECT_TRUE(server.Requests().empty());
  EXPECT_EQ(Show("house", "ImageMarker"), 6);
  // The marker's frame keeps its height and takes the picture's shape: 40 * 6 / 4 = 60.
  EXPECT_EQ(logo->Frame().Size(), Vec2(60, 40));
}

TEST_F(CustomLogos, AMissingOneLeavesThePlaceEmptyAndABadNameTheAppsOwn) {
  EXPECT_EQ(Show("nobody-has-it"), 1);
  for (const char* none : {"", "../x", "a/b"}) {
    EXPECT_EQ(Show(none), 0) << none;
    EXPECT_TRUE(server.Requests().empty());
  }
}

}  // namespace Mokura
