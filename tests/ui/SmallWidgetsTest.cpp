/*
 * Puts small widgets on the canvas of a test screen, lets the app run for a moment and compares
 * what their rects, labels, events and preferences hold afterwards. Widgets that need references
 * get them in the callback given to AddComponent. The waits are part of the checks: after app.Run
 * an animation must have reached a known state, so a longer duration in a widget can call for
 * other numbers here. The fixture adds nothing of its own; app and canvas come from TestScreen.
 */
#include "core/state/Settings.h"
#include "engine/device/AddressOpener.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/TestScreen.h"
#include "ui/RegisterWidgets.h"
#include "ui/notices/Confirmation.h"
#include "ui/popups/StudioSettings.h"
#include "ui/popups/WidgetProxy.h"
#include "ui/resting/BaseTweening.h"
#include "ui/resting/LivelyParts.h"
#include "ui/resting/NotificationMessage.h"
#include "ui/resting/RectTransfomSizeFollower.h"
#include "ui/resting/SubmitForm.h"
#include "ui/resting/UIPopupMessage.h"

namespace Mokura {

namespace {

class SmallWidgets : public TestScreen {};

TEST_F(SmallWidgets, TweensGoThereAndBackAsOftenAsAsked) {
  // A case pairs the way to attach a tween with the one number it changes, so the same steps can
  // judge positions and a colour alike. The end value repeats the target set in the callback; for
  // black that is a red part of 0.
  struct {
    const char* name;
    std::function<BaseTweening&(SceneObject&)> add;
    std::function<float(SceneObject&)> read;
    float end;
  } cases[] = {
      {"anchored",
       [](SceneObject& object) -> BaseTweening& {
         return object.AddComponent<TweenAnchorPos>([](auto& tween) { tween.targetPosition = {80, 0}; });
       },
       [](SceneObject& object) { return object.GetComponent<UIRect>()->AnchoredPosition().x; }, 80},
      {"world",
       [](SceneObject& object) -> BaseTweening& {
         return object.AddComponent<TweenMove>([](auto& tween) { tween.targetPosition = {90, 0, 0}; });
       },
       [](SceneObject& object) { return object.Position().x; }, 90},
      {"local",
       [](SceneObject& object) -> BaseTweening& {
         return object.AddComponent<TweenLocalMove>([](auto& tween) { tween.targetPosition = {70, 0, 0}; });
       },
       [](SceneObject& object) { return object.LocalPosition().x; }, 70},
      {"colour",
       [](SceneObject& object) -> BaseTweening& {
         return object.AddComponent<TweenColor>([](auto& tween) { tween.targetColor = Color::Black; });
       },
       [](SceneObject& object) { return object.GetComponent<Image>()->color.r; }, 0},
  };
  for (auto& test : cases) {
    SceneObject& object = Box(*canvas, {10, 10}).Owner();
    Frame();
    BaseTweening& tween = test.add(object);
    float start = test.read(object);
    app.Run(0.6);
    EXPECT_EQ(test.read(object), start) << test.name << ": it waits to be started";
    // The second round catches a tween that takes its present place as a new start or adds the
    // target to it: the anchored one must go to 80, back, to 80 and back again.
    for (int round = 0; round < 2; ++round) {
      tween.StartTweening();
      app.Run(0.6);
      EXPECT_NEAR(test.read(object), test.end, 1e-3f) << test.name << round;
      tween.StartBackwardTweening();
      app.Run(0.6);
      EXPECT_NEAR(test.read(object), start, 1e-3f) << test.name << round;
    }
    tween.StartTweening();
    // Stopping after 0.2 seconds must leave the target value itself, not whatever lies on the way
    // there.
    app.Run(0.2);
    tween.StopTweening();
    EXPECT_NEAR(test.read(object), test.end, 1e-3f) << test.name << ": it stops at its end";
  }
}

TEST_F(SmallWidgets, AShakeCanBeRepeated) {
  SceneObject& object = Box(*canvas, {10, 10}).Owner();
  auto& shake = object.AddComponent<TweenShakeScale>();
  for (int round = 0; round < 2; ++round) {
    shake.StartTweening();
    app.Run(0.1);
    EXPECT_NE(object.LocalScale(), Vec3(1)) << round;
    // The comparison is exact, so a shake has to restore the scale rather than come close to it; a
    // small rest would otherwise grow with every repetition.
    app.Run(0.6);
    EXPECT_EQ(object.LocalScale(), Vec3(1)) << round;
  }
}

TEST_F(SmallWidgets, NewsTellWhoAndWhen) {
  auto& news =
      Box(*canvas, {10, 10}).Owner().AddComponent<NotificationMessage>([&](NotificationMessage& made) {
        made.Message = AddLabel(*canvas, "");
        made.MessageTime = AddLabel(*canvas, "");
        made.Image = Box(*canvas, {10, 10}).GetComponent<Image>();
      });
  auto at = [](int secondsFromNow) {
    // The text is written in local time, so the widget has to read it as local time too.
    std::time_t time = std::time(nullptr) + secondsFromNow;
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", std::localtime(&time));
    return std::string(text);
  };
  // Ages are cut to whole units: 90 minutes and 5 seconds make "1 hour ago". The last case lies in
  // the future and still reads "ago"; its 30 spare seconds keep the distance above two full hours
  // while the test runs.
  struct {
    std::string time;
    const char* expected;
  } cases[] = {{"now", "0 second ago"},
               {at(-90 * 60 - 5), "1 hour ago"},
               {at(-3 * 86400 - 5), "3 days ago"},
               {at(2 * 3600 + 30), "2 hours ago"}};
  for (auto& test : cases) {
    news.SetMessage(" liked it", nullptr, test.time);
    EXPECT_EQ(news.MessageTime->text, test.expected);
  }
  news.SetName("Sofa");
  news.NotifCount = 3;
  // An empty name keeps "Sofa" and builds the text anew with the count set just before. Of 3
  // people one is named, which leaves "2 others"; the ending, with its leading space, is still the
  // one from the last SetMessage.
  news.SetName("");
  EXPECT_EQ(news.Message->text, "Sofa and 2 others liked it");
}

TEST_F(SmallWidgets, AnswersReachOnlyThoseWhoStillListen) {
  Confirmation& question = AddConfirmation(canvas->Owner(), {"No", "Yes"});
  std::vector<int> heard;
  // OnConfirmEvent belongs to the class and not to one dialog, so a subscription has to end with
  // its owner. This component serves merely as such an owner; if it were still heard after
  // Destroy, a -1 would turn up in the list.
  SceneObject& leaving = app.CreateObject("Leaving");
  auto& listener = leaving.AddComponent<RotatingRect>();
  Confirmation::OnConfirmEvent.Subscribe(listener, [&](int) { heard.push_back(-1); });
  Confirmation::OnConfirmEvent.Subscribe(question, [&](int answer) { heard.push_back(answer); });
  app.Destroy(leaving);
  Frame();
  question.ShowPanel("Leave?");
  app.Run(0.6);
  Tap(*question.Buttons[1]);
  // The answer is the index of the button in {"No", "Yes"}, and it arrives exactly once.
  EXPECT_EQ(heard, std::vector{1});
  question.HidePanel();
  app.Run(0.6);
  EXPECT_FALSE(question.Overlay->Owner().IsActive());
}

TEST_F(SmallWidgets, AMessageOffersOkOnceItStands) {
  UIRect& box = Box(*canvas, {200, 100});
  auto& message = canvas->Owner().AddComponent<UIPopupMessage>([&](UIPopupMessage& made) {
    made.PopupCanvas = box.Owner().AddComponent<CanvasGroup>();
    made.PopupRT = box;
    made.Message = AddLabel(box, "");
    made.OKButton = AddButton(box, "OK");
    made.ShowPosition = {0, 50};
  });
  Frame();
  // Both types share one popup, so the second round also shows that hiding left it ready for use.
  // After 0.1 seconds the button is still hidden for either type; after 0.4 it is there for
  // MESSAGE_OK alone.
  for (auto type : {UIPopupMessage::PopupType::MESSAGE_ONLY, UIPopupMessage::PopupType::MESSAGE_OK}) {
    message.ShowPopup(type, "Saved");
    app.Run(0.1);
    EXPECT_FALSE(message.OKButton->Owner().IsActive());
    app.Run(0.3);
    EXPECT_EQ(message.OKButton->Owner().IsActive(), type == UIPopupMessage::PopupType::MESSAGE_OK);
    EXPECT_EQ(box.AnchoredPosition().y, 50);
    message.HidePopup();
    app.Run(0.4);
    EXPECT_EQ(message.Message->text, "");
    EXPECT_EQ(message.PopupCanvas->alpha, 0);
  }
}

TEST_F(SmallWidgets, ReturnSubmitsAFormOnce) {
  TextInput& name = AddTextInput(*canvas, "Name");
  int submitted = 0;
  auto& form = canvas->Owner().AddComponent<SubmitForm>();
  form.InputFields = {name};
  form.OnSubmit.Subscribe(form, [&] { ++submitted; });
  Frame();
  // Returns the running total, not the count of this press. Holding the key for many frames must
  // add one at most, which is why the later calls expect 1 and then 2.
  auto submit = [&] {
    name.Focus();
    app.Service<Input>().PostKey({.key = "Return"}, true);
    app.Run(0.3);  // held
    app.Service<Input>().PostKey({.key = "Return"}, false);
    Frame();
    return submitted;
  };
  EXPECT_EQ(submit(), 0) << "it is empty";
  name.SetText("Sofa");
  EXPECT_EQ(submit(), 1);
  EXPECT_EQ(submit(), 2);
}

TEST_F(SmallWidgets, AnElementSpansFromOneToAnother) {
  UIRect& left = Box(*canvas, {10, 10}).Pin(Anchor::Left, {10, 10}, {45, 0});
  UIRect& right = Box(*canvas, {10, 10}).Pin(Anchor::Right, {10, 10}, {-95, 0});
  UIRect& line = Box(*canvas, {10, 10});
  // The line is 10 wide at first, so a width of 260 can come only from where the two others stand.
  line.Owner().AddComponent<RectTransfomSizeFollower>([&](RectTransfomSizeFollower& made) {
    made.leftAnchor = left;
    made.rightAnchor = right;
  });
  app.Run(0.1);
  EXPECT_NEAR(line.Size().x, 260, 0.01f);
}

TEST_F(SmallWidgets, DeveloperSettingsChooseTheSignInAndForgetAll) {
  RegisterWidgets(app);
  auto& preferences = app.Service<Preferences>();
  // A key that the settings panel doesn't write itself, to show later that deleting clears more
  // than the panel's own entries.
  preferences.SetInt("OpenProject", 3);
  WidgetProxy::Root().ShowStudioSettings();
  Frame();
  auto& settings = *WidgetProxy::Root().StudioSettings->GetComponent<StudioSettings>();
  // Values count from 0, so 1 picks the second endpoint. The choice must be stored at once,
  // without closing the panel.
  settings.authEndpointList->SetValue(1);
  EXPECT_EQ(preferences.GetText("AuthEndPoint"), Settings::Text("secondAuthEndPoint"));
  settings.deletePreferencesButton->Click();
  EXPECT_FALSE(preferences.Has("AuthEndPoint"));
  EXPECT_FALSE(preferences.Has("OpenProject"));
  settings.closeButton->Click();
  EXPECT_FALSE(settings.container->IsActive());
}

}  // namespace

}  // namespace Mokura
