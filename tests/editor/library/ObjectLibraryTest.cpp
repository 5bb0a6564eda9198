
/*
 * Drives the object library through its chips and cards and records the events that leave it.
 * Opening a category fills the list with cards; clicking a card fetches the object, and success is
 * seen as a pick, a menu change and a change of type, in that order. Loading finishes later than
 * the click, so the tests wait for a condition instead of a fixed time. Picks also feed the
 * history, which is a category of its own.
 */
#include "backend/Locations.h"
#include "core/events/BuildModeEvents.h"
#include "core/state/GameStatic.h"
#include "editor/library/LibraryScene.h"
#include "engine/bundles/Bundle.h"
#include "engine/storage/Files.h"
#include "engine/ui/TestScreen.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

namespace {

// Bases are built in the order they are listed, so the temporary home is there before the app
// starts and goes away after it has ended.
class ObjectLibraryScreen : TemporaryHome, public TestScreen {
 protected:
  ObjectLibraryScreen() {
    app.Service<Screen>().Set(1280, 800, 96);
    library = OpenLibraryScene(app);
    // Both paths lead to a local port instead of a real server, so what isn't on the device can't
    // be had.
    GameStatic::dynamicStorageServerPath = GameStatic::dynamicStorageServerPathR2 = "http://127.0.0.1:1/";
    // Listening starts after the library has been opened, so the event that opened its menu is not
    // among the recorded ones.
    picks_ = Listen<BuildModeEvents::ObjectLibrarySelectedEvent>(
        [this](auto& event) { events.push_back("picked " + event.SelectedObject->Name()); });
    types_ = Listen<BuildModeEvents::ChangeCreationTypeEvent>([this](auto&) { events.push_back("type"); });
    opened_ = Listen<MenuEvents::MenuOpenEvent>(
        [this](const MenuEvents::MenuOpenEvent& event) { events.push_back("open " + event.MenuId); });
  }

  // Until all that other threads do is done.
  bool WaitFor(const std::function<bool()>& condition) { return RunUntil(app, condition); }
  Button& Chip(const std::string& category) {
    return *library->categoriesParent->FindChild(category)->GetComponent<Button>();
  }
  ObjectButton* Card(const std::string& name) { return library->loadedObjectButtons[name].Get(); }
  // The spinner tells when loading is over; the extra frame lets the new cards be laid out before
  // their places are read.
  void Open(const std::string& category) {
    Chip(category).Click();
    WaitFor([&] { return !library->LoadingSpinner->IsActive(); });
    Frame();
  }
  std::string TopMenu() { return app.FindComponent<MenuManager>()->GetTopMenu()->MenuId; }

  Ref<ObjectLibrary> library;
  std::vector<std::string> events;

 private:
  Subscription picks_, types_, opened_;
};

const char sofa[] = "11_furnitures_02_sofa-01", cube[] = "01_basicgeometry_01_cube",
           whale[] = "2_harbour_1_mokf-whale";

TEST_F(ObjectLibraryScreen, BeginsWithAnEmptyHistoryAndShowsTheCategoryChosenLast) {
  EXPECT_EQ(library->currentCategory, "recent");
  EXPECT_TRUE(library->historyEmptyIndicator->IsActive());
  // The second chip is clicked without waiting for the first. Furniture that arrives late must not
  // mix in, which the count of five cards and five children would reveal.
  Chip("furnitures").Click();
  Chip("basicgeometry").Click();
  Open("basicgeometry");
  EXPECT_FALSE(library->historyEmptyIndicator->IsActive());
  EXPECT_EQ(library->categoryLabel->text, "Shapes");
  EXPECT_EQ(library->loadedObjectButtons.size(), 5u);
  EXPECT_EQ(library->populatedObjectParent->ChildCount(), 5u);
  ASSERT_TRUE(Card(cube));
  EXPECT_EQ(Card(cube)->TextInfo->text, "Cube");
  EXPECT_EQ(Card(cube)->Image->color.a, 1);
  EXPECT_GT(Card(cube)->Image->sprite->Size().x, 100);
}

TEST_F(ObjectLibraryScreen, ShowsACategoryFromItsTopOnALowScreen) {
  app.Service<Screen>().Set(844, 390, 96);
  Open("furnitures");
  auto& list = *library->populatedObjectParent->GetComponentInParent<ScrollView>();
  // Position 0 is the bottom of the list and 1 its top, so the new category must undo this
  // scrolling.
  list.SetVerticalPosition(0);
  Frame();
  Open("basicgeometry");
  EXPECT_NEAR(list.VerticalPosition(), 1, 0.01f);

  // A finger between two chips moves their row.
  Vec2 before = CenterOf(Chip("basicgeometry"));
  auto corners = Chip("basicgeometry").Frame().WorldCorners();
  // Starts 3 pixels to the right of the chip's edge, outside of it, so that the row itself has to
  // take the drag.
  Drag({corners[2].x + 3, before.y}, {-60, 0});
  EXPECT_LT(CenterOf(Chip("basicgeometry")).x, before.x - 20);
}

TEST_F(ObjectLibraryScreen, ATapOnACardClosesItAndLetsTheObjectBePlaced) {
  Open("furnitures");
  Tap(*Card(sofa)->TextInfo);
  ASSERT_TRUE(WaitFor([&] { return events.size() == 3; }));
  EXPECT_EQ(events, (std::vector<std::string>{std::string("picked ") + sofa, "open CreationMenu", "type"}));
  EXPECT_EQ(TopMenu(), "CreationMenu");
  // Going back skips the library: the creation menu took its place instead of opening above it.
  Raise(MenuEvents::MenuBackEvent());
  EXPECT_EQ(TopMenu(), "SimpleBuildMenu");
}

TEST_F(ObjectLibraryScreen, OffersThePackagesOfTheDeviceWithTheirPictures) {
  Open("CUSTOM_COMPONENT");
  EXPECT_FALSE(library->noCustomObjectInstruction->IsActive());
  ASSERT_TRUE(Card(whale));
  EXPECT_FALSE(Card(whale)->DownloadButton->Owner().IsActive());
  // The card appears before its picture, which is loaded separately and has to be waited for.
  EXPECT_TRUE(WaitFor([&] { return Card(whale)->Image->sprite != nullptr; }));
  Card(whale)->Button->Click();
  ASSERT_TRUE(WaitFor([&] { return events.size() == 3; }));
  EXPECT_EQ(events[0], std::string("picked ") + whale);

  Open("Recent");
  EXPECT_EQ(library->loadedObjectButtons.size(), 1u);
  EXPECT_TRUE(Card(whale));
}

TEST_F(ObjectLibraryScreen, StaysOpenWithAMessageWhenAnObjectCantBeHad) {
  const std::string name = "05_ghosts_01_ghost";
  BundleWriter pictures;
  pictures.AddTexture(name, Texture(Picture(4, 4, Color::White)));
  // Gives the category a picture on the device but no object to go with it. The card can thus be
  // shown, while fetching the object on a click must fail.
  ASSERT_TRUE(Files::Write(*Locations::Instance().ButtonBundle("ghosts"), *pictures.Write()));
  library->itemData.AddItem(name, {.DisplayName = "Ghost", .Active = true});
  library->PopulatePredefinedObjectCategory("ghosts");
  ASSERT_TRUE(WaitFor([&] { return Card(name) != nullptr; }));
  // Half transparent marks an object that has yet to be fetched; the cube, which is there, has 1.
  EXPECT_EQ(Card(name)->Image->color.a, 0.5f);

  Card(name)->Button->Click();
  auto& popups = WidgetProxy::Root();
  ASSERT_TRUE(WaitFor([&] { return popups.popupMessage && popups.popupMessage->Owner().IsActive(); }));
  // A failed fetch must leave no trace: no pick, no entry in the history and no change of menu.
  EXPECT_TRUE(events.empty());
  EXPECT_TRUE(library->recentObjects.empty());
  EXPECT_EQ(TopMenu(), "SimpleObjectDrawerMenu");

  Raise(BuildEvents::Create3DItemTemplate{name});  // from outside: a box stands for it
  ASSERT_TRUE(WaitFor([&] { return events.size() == 3; }));
  EXPECT_EQ(events[0], "picked " + name);
}

TEST_F(ObjectLibraryScreen, RemembersTheLastFortyPicksOnce) {
  for (int i = 0; i < 40; ++i) library->RecordPick("1_none_1_" + std::to_string(i));
  // Picking an entry again moves it to the end instead of adding it twice, so the order becomes 0,
  // 1, 2, 4 to 39, 3. The sofa then pushes out 0 and the cube 1, which leaves 2 in front.
  library->RecordPick("1_none_1_3");
  EXPECT_EQ(library->recentObjects.size(), 40u);
  EXPECT_EQ(library->recentObjects.back(), "1_none_1_3");
  library->RecordPick(sofa);
  library->RecordPick(cube);
  EXPECT_EQ(library->recentObjects.size(), 40u);
  EXPECT_EQ(library->recentObjects.front(), "1_none_1_2");

  Open("furnitures");
  EXPECT_FALSE(library->clearRecentObjectsButton->Owner().IsActive());
  Open("Recent");
  // Of the 40 names only the sofa and the cube belong to known objects, so the others get no card.
  // The newest pick comes last.
  ASSERT_EQ(library->populatedObjectParent->ChildCount(), 2u);
  EXPECT_EQ(library->populatedObjectParent->Child(1)->Name(), cube);
  library->clearRecentObjectsButton->Click();
  EXPECT_TRUE(library->recentObjects.empty());
  EXPECT_TRUE(library->historyEmptyIndicator->IsActive());
  EXPECT_FALSE(library->clearRecentObjectsButton->Owner().IsActive());
}

TEST(ObjectLibrary, TellsHowMuchOfADownloadHasArrived) {
  // A thousand bytes make a KB, and exactly a million is still written as 1000.0 KB; the larger
  // amounts in the next case go over to MB.
  EXPECT_EQ(DownloadText("Sofa", {0.5f, 500'000, 1'000'000}), "Downloading Sofa\n(500.0 KB/1000.0 KB)");
  EXPECT_EQ(DownloadText("Sofa", {0.5f, 1'500'000, 3'000'000}), "Downloading Sofa\n(1.5 MB/3.0 MB)");
}

}  // namespace

}  // namespace Mokura::Editor
