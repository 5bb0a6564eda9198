/*
 * Drives the popups through the widget root as a user would: a test shows one, lets its fade run
 * with app.Run, finds buttons by caption, taps or presses keys, and reads texts, flags and
 * callbacks back. The popups live under one root and are used again, so many tests show the same
 * one twice and check that nothing of the earlier show is left. A popup counts as hidden as soon
 * as it is told to hide, while its object stays active until the fade has ended. That gap is where
 * repeated clicks, keys and shows are tried.
 */
#include "engine/ui/TestScreen.h"
#include "support/RunUntil.h"
#include "support/TestServer.h"
#include "ui/RegisterWidgets.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

class Popups : public TestScreen {
 protected:
  Popups() {
    // The height of 800 enters into the tap positions of the spotlight test.
    app.Service<Screen>().Set(400, 800, 96);
    RegisterWidgets(app);
  }

  static WidgetRoot& Root() { return WidgetProxy::Root(); }
  // Goes from the label up to the button around it and takes the first match, so a caption should
  // be unique among the popups on show.
  Button* FindButton(const std::string& caption) {
    for (Label* label : Root().Owner().GetComponentsInChildren<Label>()) {
      if (label->text == caption) return label->Owner().GetComponentInParent<Button>();
    }
    return nullptr;
  }
  // This hides TestScreen::Press, which takes a key, so tests must write TestScreen::Press for the
  // keyboard. The ASSERT leaves this helper only; the test itself goes on after a missing button.
  void Press(const std::string& caption) {
    Button* button = FindButton(caption);
    ASSERT_TRUE(button) << caption;
    Tap(*button);
  }
  std::vector<std::string> Texts() {
    std::vector<std::string> texts;
    for (Label* label : Root().Owner().GetComponentsInChildren<Label>()) texts.push_back(label->text);
    return texts;
  }
  size_t CountObjects() {
    size_t count = 0;
    for (SceneObject* root : app.AllRoots()) count += root->GetComponentsInChildren<UIRect>(true).size();
    return count;
  }
  using Strings = std::vector<std::string>;
};

TEST_F(Popups, ShowTheLatestMessageAndItsButtonsOnly) {
  Root().ShowPopup("First", {PopupButton("A"), PopupButton("B"), PopupButton("C")});
  // One button after three: the two that are left over must vanish. The first of the two colours
  // ends up on the button's target.
  Root().ShowPopup("Second", {PopupButton("Only", {1, 0, 0}, {0, 1, 0})});
  app.Run(0.3);
  EXPECT_EQ(Texts(), (Strings{"Second", "Only"}));
  EXPECT_EQ(FindButton("Only")->target->color, (Color{1, 0, 0}));
  Root().ShowPopup("Third");
  app.Run(0.3);
  EXPECT_EQ(Texts(), Strings{"Third"});
}

TEST_F(Popups, AClickIsNotedActsAndHides) {
  // The last argument, false, keeps the popup open after the click. Without it a click hides the
  // popup, as "Go" does.
  int calls = 0;
  PopupButton stay(
      "Stay", [&] { ++calls; }, false),
      go("Go", [&] { ++calls; });
  Root().ShowPopup("Well?", {stay, go});
  app.Run(0.3);
  Press("Stay");
  // The popup got its buttons through a braced list, which copies them, yet the local one knows of
  // the click. Copies therefore have to share that state, and a new show resets it for them, too.
  EXPECT_TRUE(stay.Clicked());
  EXPECT_TRUE(Root().popupMessage->IsShown());
  Press("Go");
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(Root().popupMessage->IsShown());
  app.Run(0.3);
  EXPECT_FALSE(Root().popupMessage->Owner().IsActive());
  Root().ShowPopup("Well?", {stay});
  EXPECT_FALSE(stay.Clicked()) << "each show begins anew";
}

TEST_F(Popups, AreAnsweredByKeyboardAlone) {
  std::string answers;
  auto answer = [&](const char* text) { return PopupButton(text, [&answers, text] { answers += text; }); };
  Button& behind = AddButton(*canvas, "Behind");
  behind.Clicked.Subscribe(behind, [&] { answers += "behind "; });
  Frame();
  behind.Focus();
  Root().ShowPopup("It is so", {answer("OK ")});
  app.Run(0.3);
  // The sole button answers to Return although the focus was on the button behind. The second
  // Return falls into the fade and must reach neither of them.
  TestScreen::Press("Return");
  TestScreen::Press("Return");
  EXPECT_EQ(answers, "OK ") << "not twice, while it fades away";
  app.Run(0.3);
  Root().ShowPopup("Is it so?", {answer("No "), answer("Yes ")});
  app.Run(0.3);
  // With two buttons none is chosen in advance, so Return does nothing. The first Tab goes to "No"
  // and the second to "Yes".
  TestScreen::Press("Return");
  EXPECT_EQ(answers, "OK ") << "nobody has chosen yet";
  TestScreen::Press("Tab");
  TestScreen::Press("Tab");
  TestScreen::Press("Return");
  EXPECT_EQ(answers, "OK Yes ");
  app.Run(0.3);
  // Once the popup has faded, Tab finds its way back to the button behind.
  TestScreen::Press("Tab");
  TestScreen::Press("Return");
  EXPECT_EQ(answers, "OK Yes behind ");
}

TEST_F(Popups, OneThatItsOwnButtonShowsAgainStays) {
  Root().ShowPopup(
      "No connection",
      {PopupButton("Reload", [] { Root().ShowPopup("Still no connection", {PopupButton("Reload")}); })});
  app.Run(0.3);
  Press("Reload");
  app.Run(0.3);
  EXPECT_EQ(Texts(), (Strings{"Still no connection", "Reload"}));

  int closed = 0;
  // The callback replaces itself while it runs, as ShowPopupMok stores a new one. It reads its
  // captured text after that, so the popup has to keep the running function alive until it
  // returns.
  std::function<void()> showAgain = [&, text = std::string("This closes when you have read it")] {
    Root().ShowPopupMok("Again", [] {});
    closed += text.ends_with("read it");
  };
  // The exchange hands the function over and leaves the local one empty, so no second copy here
  // keeps the captured text alive.
  Root().ShowPopupMok("Close me", std::exchange(showAgain, nullptr));
  app.Run(0.3);
  Tap(*Root().popupMok->closeButton);
  app.Run(0.3);
  EXPECT_TRUE(Root().popupMok->IsShown());
  EXPECT_EQ(closed, 1);
}

TEST_F(Popups, AMessageKeepsTouchesAndEscapePressesItsWayOut) {
  auto& events = app.Service<EventSystem>();
  std::string pressed;
  // The inner lambda copies the pointer, because it is called long after note has returned.
  auto note = [&](const char* what) { return [&pressed, what] { pressed += what; }; };
  Root().ShowPopup("Please wait");
  Frame();
  EXPECT_FALSE(events.IsOverUI({5, 5})) << "nobody could leave it";
  auto& field = AddElement(*canvas, "Field").Owner().AddComponent<Button>();
  field.Focus();
  Root().ShowPopup("Failed", {PopupButton("Reload", note("reload "))});
  Frame();
  EXPECT_TRUE(events.IsOverUI({5, 5}));
  EXPECT_FALSE(field.HasFocus());
  TestScreen::Press("Escape");
  EXPECT_EQ(pressed, "reload ");
  EXPECT_TRUE(app.Service<Input>().AreKeysTaken()) << "what lies behind is left, too";
  // Escape must close the question without saying yes: "yes " is missing from the strings compared
  // below.
  Root().ShowPopup("Delete?", {PopupButton("Yes", note("yes ")), PopupButton("No")});
  TestScreen::Press("Escape");
  EXPECT_FALSE(Root().popupMessage->IsShown());
  Root().ShowPopup("Saved", {PopupButton("OK")});
  // Escape goes to the popup on top and there to its close callback, not to button "A".
  Root().ShowPopupMok("Close me", note("close "), {PopupButtonMokUI("A", note("a "))});
  TestScreen::Press("Escape");
  EXPECT_EQ(pressed, "reload close ");
  EXPECT_TRUE(Root().popupMessage->IsShown()) << "it lies below the other one";
  // A card with a "Next" button and a running progress both take Escape as their end or cancel
  // callback.
  Root().ShowPopupOnboard(0, 0, "Tap it", "STEP", nullptr, note("end "), {PopupButton("Next")});
  TestScreen::Press("Escape");
  Root().ShowProgress("Copying", IPopupLayer::LoadingType::Spinner, note("cancel "));
  TestScreen::Press("Escape");
  EXPECT_EQ(pressed, "reload close end cancel ");
}

TEST_F(Popups, AMessageGoesWithWhoeverShowedItUnlessAnotherOneHasCome) {
  Root().ShowPopup("Failed", {PopupButton("Reload")});
  // The subscription stands for the message on show when it was taken. Ending the first hides its
  // message; the second belongs to "Failed again", which has been replaced by then, so ending it
  // leaves the newer message alone.
  Subscription first = Root().OwnPopup();
  first.End();
  EXPECT_FALSE(Root().popupMessage->IsShown());
  Root().ShowPopup("Failed again", {PopupButton("Reload")});
  Subscription second = Root().OwnPopup();
  Root().ShowPopup("Somebody else's", {PopupButton("OK")});
  second.End();
  EXPECT_TRUE(Root().popupMessage->IsShown());
}

TEST_F(Popups, NamesAndLongTextsLeaveThemInShape) {
  Root().ShowProgress("Loading", IPopupLayer::LoadingType::Spinner);
  app.Run(0.3);
  auto height = [] { return Root().popupProgress->ContainerPopup->Size().y; };
  float usual = height();
  // A name may contain what looks like markup. If the tag were obeyed, the letter would grow and
  // the container with it.
  Root().SetProgress(0, "<size=90>A");
  app.Run(0.3);
  EXPECT_EQ(height(), usual);
  // A single word of 200 letters can't be wrapped at a space. The ring beside it must stay as wide
  // as it is high.
  Root().SetProgress(0, "Loading object \"" + std::string(200, 'w') + "\"");
  app.Run(0.3);
  Vec2 ring = Root().popupProgress->spinnerProgressImage->Frame().Size();
  EXPECT_EQ(ring.x, ring.y);
}

TEST_F(Popups, AThousandLeaveNoObjectBehind) {
  auto showAll = [this] {
    Root().ShowPopup("Message", {PopupButton("A"), PopupButton("B")});
    Root().ShowPopupMok("Title", "Message", nullptr, {PopupButtonMokUI("A")});
    Root().GetFlexiButtonPopup().CreateButtonWell().CreateButton("A", {});
    Root().GetFlexiButtonPopup().Show();
    Root().ShowGestureTutor({{}, {}});
    // The short run hides the popups in the middle of their fade, which is the harder case for
    // giving parts back. Four popups in 250 rounds make the thousand.
    app.Run(0.04);
    Root().HidePopup();
    Root().HidePopupMok();
    Root().GetFlexiButtonPopup().Hide();
    Root().HideGestureTutor();
  };
  // The first round creates what is made on first use, so the count to compare with is taken after
  // it, and after the fade has ended.
  showAll();
  app.Run(0.3);
  size_t before = CountObjects();
  for (int i = 0; i < 250; ++i) showAll();
  app.Run(0.3);
  EXPECT_EQ(CountObjects(), before);
}

TEST_F(Popups, HidingWhatWasNeverShownMakesNothing) {
  // Asking for the root may create it, so this comes before the count.
  Root();
  size_t before = CountObjects();
  Root().HidePopup();
  Root().HideSpinner();
  Root().SetProgress(0.5f, "Half");
  Root().HideProgress();
  Root().HidePointMarker();
  Root().HidePopupOnboard();
  Root().HideGestureTutor();
  Root().HidePopupInput();
  Root().ResetPopupInputText();
  Root().HidePopupMok();
  EXPECT_EQ(Root().GetPopupInputText(), "");
  EXPECT_EQ(CountObjects(), before);
}

TEST_F(Popups, OutliveTheAppSceneAndLieAsTheyWereShown) {
  app.RegisterScene("Next", [](AppScene&) {});
  Root().ShowPopup("Message");
  Root().ShowSpinner(0, 0, "Loading", false);
  app.LoadScene("Next");
  app.Run(0.3);
  ASSERT_TRUE(Root().popupMessage->Owner().IsActive());
  // A higher sibling index lies on top. The spinner was shown last; showing the message again has
  // to lift it above the spinner.
  EXPECT_GT(Root().popupSpinner->Owner().SiblingIndex(), Root().popupMessage->Owner().SiblingIndex());
  Root().ShowPopup("Message");
  EXPECT_LT(Root().popupSpinner->Owner().SiblingIndex(), Root().popupMessage->Owner().SiblingIndex());
}

TEST_F(Popups, ABlockingSpinnerKeepsTouchesFromWhatLiesBehind) {
  auto& events = app.Service<EventSystem>();
  Vec2 corner(5, 5);
  Root().ShowSpinner(0, 0, "Saving data", true);
  // The second call doesn't block, but it must not lift the block of the first, though its
  // position does apply. HideSpinner ends the block without waiting for a frame, and the later
  // show doesn't inherit it.
  Root().ShowSpinner(0, -40, "Compressing Project", false);
  Frame();
  EXPECT_TRUE(events.IsOverUI(corner)) << "until it is hidden";
  EXPECT_EQ(Root().popupSpinner->ContainerPopup->AnchoredPosition(), Vec2(0, -40));
  Root().HideSpinner();
  EXPECT_FALSE(events.IsOverUI(corner)) << "at once";
  Root().ShowSpinner(0, 0, "", false);
  Frame();
  EXPECT_FALSE(events.IsOverUI(corner));
}

TEST_F(Popups, ProgressShowsOneLookAndCancelsOnce) {
  int canceled = 0;
  auto cancel = [&] { ++canceled; };
  Root().ShowProgress("Downloading", IPopupLayer::LoadingType::ProgressBar, cancel);
  // Without a text SetProgress keeps the message that is there.
  Root().SetProgress(0.5f);
  PopupProgress& progress = *Root().popupProgress;
  EXPECT_EQ(progress.barProgressImage->fillAmount, 0.5f);
  EXPECT_EQ(progress.barMessageText->text, "Downloading");
  EXPECT_FALSE(progress.spinnerContainerPopup->Owner().IsActive());
  app.Run(0.3);
  Press("Cancel");
  // No time passes between both presses, so the button can still be found while it fades. The
  // callback must have been used up by the first.
  Press("Cancel");
  EXPECT_EQ(canceled, 1);

  Root().ShowProgress("Next", IPopupLayer::LoadingType::Spinner, cancel);
  EXPECT_EQ(progress.spinnerProgressImage->fillAmount, 0);
  EXPECT_FALSE(Root().HasHiddenProgress());
  Root().HideProgress();
  EXPECT_TRUE(Root().HasHiddenProgress());
  // This show brings no callback, so the one given for "Next" must be gone when the button is
  // clicked.
  Root().ShowProgress("Another one", IPopupLayer::LoadingType::Spinner);
  progress.CancelButton_OnClick();
  EXPECT_EQ(canceled, 1) << "what was hidden can't be cancelled any more";
}

TEST_F(Popups, ACancelThatStartsAnewCanBeCancelledToo) {
  bool isSecondCanceled = false;
  Root().ShowProgress("First", IPopupLayer::LoadingType::Spinner, [&] {
    // The first click stores a new callback while the old one is running. Clearing the stored one
    // after the call would wipe out the second, so it has to be taken out before.
    Root().ShowProgress("Second", IPopupLayer::LoadingType::Spinner, [&] { isSecondCanceled = true; });
  });
  Root().popupProgress->CancelButton_OnClick();
  Root().popupProgress->CancelButton_OnClick();
  EXPECT_TRUE(isSecondCanceled);
}

TEST_F(Popups, APictureIsFetchedOnceAndAFailedOneAgain) {
  TestServer server;
  server.set_keep_alive_max_count(1);
  // The server answers on a thread of its own while the test reads the count and changes the flag,
  // hence the atomics.
  std::atomic<int> requests = 0;
  std::atomic<bool> isBroken = true;
  Bytes file = EncodePng(Picture(4, 4));
  server.Get("/picture", [&](auto&, auto& response) {
    ++requests;
    // The answer looks like a success with the right type, but its body is no PNG, so it fails in
    // decoding and not in fetching.
    if (isBroken) return response.set_content("no picture", "image/png");
    response.set_content(std::string(AsText(file)), "image/png");
  });
  auto show = [&] {
    IPopupMessage& popup = Root().ShowPopup("Look", {PopupButton("OK")});
    popup.SetAsyncImage(server.At("/picture"));
    const Image& image = *Root().popupMessage->topImage;
    auto isShown = [&] { return image.sprite && image.color == Color::White; };
    // Waits for one of two ends: the image is switched off after a failure, or it has a sprite and
    // is fully white.
    RunUntil(app, [&] { return !image.Owner().IsActive() || isShown(); });
    return image.Owner().IsActive() && isShown();
  };
  // The failure costs one request and the next show a second one. The third show has to take the
  // picture from memory, which leaves the count at 2.
  EXPECT_FALSE(show());
  isBroken = false;
  EXPECT_TRUE(show());
  EXPECT_TRUE(show());
  EXPECT_EQ(requests, 2);
  Root().ShowPopup("Without");
  EXPECT_FALSE(Root().popupMessage->topImage->Owner().IsActive());
}

TEST_F(Popups, ButtonsStayInReachOfLongTexts) {
  // The text comes to 200 times 22, or 4400, characters. Screen areas count upwards from the
  // bottom, so the second button, being the lower one, must have y above 0, and the first must
  // start at or above its top.
  std::string text;
  for (int i = 0; i < 200; ++i) text += "Many words came back. ";
  Root().ShowPopup(text, {PopupButton("Reload"), PopupButton("Open the one that is on this device")});
  app.Run(0.3);
  Rect first = FindButton("Reload")->Frame().ScreenArea();
  Rect second = FindButton("Open the one that is on this device")->Frame().ScreenArea();
  EXPECT_GT(second.y, 0);
  EXPECT_GE(first.y, second.Max().y) << "captions that need the room are put one below the other";
  EXPECT_GE(second.height, 43.9f);
}

TEST_F(Popups, AStyledMessageKeepsItsPartsUntilItIsHidden) {
  bool isClosed = false;
  Root().ShowPopupMok("Title", "Text", [&] { isClosed = true; }, {PopupButtonMokUI("OK")});
  // Hiding clears the parts, so "Title" and "Text" don't come back. Shown again without hiding,
  // the popup keeps its text and adds the new one below. The close button depends on whether a
  // callback was given.
  Root().HidePopupMok();
  Root().ShowPopupMok("Only this", nullptr);
  app.Run(0.3);
  EXPECT_EQ(Texts(), Strings{"Only this"});
  EXPECT_FALSE(Root().popupMok->closeButton->Owner().IsActive());
  Root().ShowPopupMok("And this", [&] { isClosed = true; });
  app.Run(0.3);
  EXPECT_EQ(Texts(), (Strings{"Only this", "And this"}));
  Tap(*Root().popupMok->closeButton);
  EXPECT_TRUE(isClosed);
  EXPECT_FALSE(Root().popupMok->IsShown());
}

TEST_F(Popups, OneShownAgainBeforeItHasFadedIsEmpty) {
  FlexiButtonPopup& popup = Root().GetFlexiButtonPopup();
  popup.CreateTitle("Storage");
  popup.Show();
  app.Run(0.3);
  // Hide and Show follow each other with no time between, so the old title is still fading. It
  // must not turn up in the new popup.
  popup.Hide();
  popup.Show();
  app.Run(0.3);
  EXPECT_EQ(Texts(), Strings{});
}

TEST_F(Popups, LongTextsLeaveTheButtonsOnTheScreen) {
  std::string text;
  for (int i = 0; i < 400; ++i) text += "many words ";
  auto expectOnScreen = [&](const char* popup) {
    app.Run(0.4);
    // Searches the whole app for the caption. A missing label is a failure as well, since
    // otherwise the check would pass without having looked at anything.
    for (Label* label : app.FindComponents<Label>()) {
      if (label->text != popup) continue;
      Rect area = label->Frame().ScreenArea();
      EXPECT_GT(area.y, 0) << popup;
      EXPECT_LT(area.y + area.height, app.Service<Screen>().Size().y) << popup;
      return;
    }
    ADD_FAILURE() << popup;
  };
  Root().ShowPopupMok("Title", text, nullptr, {PopupButtonMokUI("Styled")});
  expectOnScreen("Styled");
  Root().HidePopupMok();
  FlexiButtonPopup& popup = Root().GetFlexiButtonPopup();
  popup.CreateDetail(text);
  popup.CreateButtonWell().CreateButton("Composed", {});
  popup.Show();
  expectOnScreen("Composed");
}

TEST_F(Popups, AnInputIsReadAndEmptied) {
  std::string name;
  // The text is read inside the button's action, so it must still be there when the click is
  // handled. It is emptied by the reset.
  Root().ShowPopupInput("Name?", {PopupButton("OK", [&] { name = Root().GetPopupInputText(); })});
  Root().SetPopupInputText("Forest");
  app.Run(0.3);
  Press("OK");
  EXPECT_EQ(name, "Forest");
  Root().ResetPopupInputText();
  EXPECT_EQ(Root().GetPopupInputText(), "");
}

TEST_F(Popups, TheSpotlightLeavesOneRectangleOpen) {
  int clicks = 0;
  Button& behind = AddButton(*canvas, "Behind");
  behind.Frame().Fill();
  behind.Clicked.Subscribe(behind, [&] { ++clicks; });
  PointMarker& marker = Root().ShowPointMarker(100, -200, 50, 40);
  marker.SetFocusClickable(true);
  Frame();
  // The marker's position is measured from the top left with y pointing down, taps from the bottom
  // left. Its middle is at x = 100 + 50 / 2 = 125 and 200 + 40 / 2 = 220 below the top.
  Vec2 inside(125, 800 - 220);
  // Steps of 60 leave the hole on each side, as it reaches only 25 sideways and 20 up or down from
  // its middle.
  for (Vec2 around : {Vec2(0, 60), Vec2(0, -60), Vec2(60, 0), Vec2(-60, 0), Vec2(60, 60)})
    Tap(inside + around);
  EXPECT_EQ(clicks, 0);
  Tap(inside);
  EXPECT_EQ(clicks, 1);
  marker.SetFocusClickable(false);
  Tap(inside);
  EXPECT_EQ(clicks, 1);
  // Now the dark part lets touches through while the hole still holds them back: each switch acts
  // on its own area.
  marker.SetBGClickable(true);
  Tap(inside + Vec2(60, 0));
  EXPECT_EQ(clicks, 2);
  Root().HidePointMarker();
  Tap(inside);
  EXPECT_EQ(clicks, 3);
}

TEST_F(Popups, ATutorialCardTellsThatItWasClosedAndStays) {
  int closed = 0;
  auto show = [&] { Root().ShowPopupOnboard(0, -15, "Pinch", "ZOOM", nullptr, [&] { ++closed; }, {}); };
  show();
  app.Run(0.3);
  PopupOnboard& card = *Root().popupOnboard;
  // Closing only notes the click and calls back; the card stays until somebody hides it. The next
  // show has to clear both the note and the done mark.
  Tap(*card.closeButton);
  EXPECT_TRUE(card.CloseClicked());
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(card.IsShown());
  card.ShowDone();
  app.Run(0.6);
  EXPECT_EQ(card.doneMark->alpha, 1);
  show();
  EXPECT_FALSE(card.CloseClicked());
  EXPECT_EQ(card.doneMark->alpha, 0);
}

TEST_F(Popups, AScaledMessageGivesTheScaleBack) {
  auto& scaler = *Root().GetComponent<CanvasScaler>();
  // A value set by the test, so that the reset must bring back what was there before the message
  // and not some fixed default.
  scaler.matchWidthOrHeight = 0.2f;
  Root().ShowPopup("Mind your surroundings", 0.5f, {PopupButton("OK")});
  EXPECT_EQ(scaler.matchWidthOrHeight, 0.5f);
  Root().ResizeDefaultSizeWidgetRoot();
  EXPECT_EQ(scaler.matchWidthOrHeight, 0.2f);
}

class Loader final : public Component {
 public:
  IPopupLayer* popups = nullptr;
  // The test never calls this, yet uses the pointer after the scene has loaded. The layer has to
  // be handed in when the component is made.
  void Construct(IPopupLayer* layer) { popups = layer; }
};

TEST_F(Popups, ModulesBelowReachThemByTheirInterface) {
  app.RegisterScene("Editor", [](AppScene& scene) { scene.CreateObject("Loader").AddComponent<Loader>(); });
  app.LoadScene("Editor");
  Frame();
  app.FindComponent<Loader>()->popups->ShowSpinner(0, 0, "Loading", true);
  app.Run(0.3);
  EXPECT_EQ(Texts(), Strings{"Loading"});
}

}  // namespace

}  // namespace Mokura
