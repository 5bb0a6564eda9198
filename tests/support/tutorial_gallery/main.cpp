// tutorial_gallery FOLDER [phone|tablet|desktop ...]: pictures of what leads newcomers through the app: the
// welcome, the first steps in the editor and its tutorial, before and after each step. And the letters game.
#include "app/TutorialPlayer.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "games/letters/LetterDesk.h"
#include "games/letters/LetterShapes.h"
#include "support/AppGallery.h"

using namespace Mokura;

namespace {

// As large to the eye: the tutorial is played frame by frame.
DeviceProfile WithFewPixels(DeviceProfile profile) {
  // Scales the screen down to 160 dots per inch: 1080x2160 at 480 dpi gives a part of 1/3, so
  // 360x720 at 160 dpi. A screen below 160 dpi gets a part of 1 and stays as it is.
  float part = 160 / std::max(profile.dpi, 160.0f);
  profile.width = int(float(profile.width) * part);
  profile.height = int(float(profile.height) * part);
  profile.dpi *= part;
  return profile;
}

// Takes the three sets of pictures in one app, one after the other, each from a scene it opens
// itself. Whether there is a mouse is read from the profile and matters to the TutorialPlayer.
class Gallery : public AppGallery {
 public:
  Gallery(const std::string& folder, const DeviceProfile& profile)
      : AppGallery(folder, WithFewPixels(profile)), hasMouse_(profile.fillsWindow) {}

  void TakeAll() {
    TakeWelcome();
    TakeLetters();
    TakeEditor();
  }

 private:
  void Open(const char* scene) {
    app.LoadScene(scene);
    app.Run(1, 0.1f);
  }
  // A missing button is reported and the run goes on, so the pictures after it show the screen
  // unchanged.
  void PressText(const std::string& text) {
    Button* button = FindButton(text);
    if (!button) return (void)std::fprintf(stderr, "there is no button \"%s\"\n", text.c_str());
    Tap(Middle(*button));
    app.Run(1, 0.1f);
  }

  void TakeWelcome() {
    Open("LandingPage");
    for (int page = 1; page <= 4; ++page) {
      Take("welcome-" + std::to_string(page));
      // Four pages need three presses; the last one is left open.
      if (page < 4) PressText("Next");
    }
  }

  // Plays a stroke as one finger: each point of the path is projected to the screen by the tracing
  // camera and gets a step of its own, so the game sees the points one by one. Without lifting,
  // the finger stays down and the caller has to end the touch.
  void Draw(const std::vector<Vec2>& path, bool lifts) {
    auto& input = app.Service<Input>();
    Camera& page = *app.FindComponent<Games::LetterDesk>()->game->tracingCamera;
    Vec2 finger(0);
    for (size_t i = 0; i < path.size(); ++i) {
      finger = Vec2(page.WorldToScreen({path[i], 0}));
      input.PostTouch(1, i == 0 ? TouchPhase::Began : TouchPhase::Moved, finger);
      app.Step(0.02f);
    }
    if (lifts) input.PostTouch(1, TouchPhase::Ended, finger);
    app.Step(0.02f);
  }

  void TakeLetters() {
    Open("LetterTracing");
    Take("letters-desk");
    auto& desk = *app.FindComponent<Games::LetterDesk>();
    Tap(Vec2(desk.eye->WorldToScreen(desk.book->Position())));
    app.Run(1, 0.1f);
    Take("letters-instruction");
    PressText("Let's go");
    for (int i = 0; i < int(Games::LetterShapes().size()); ++i) {
      const Games::LetterShape& letter = Games::LetterShapes()[size_t(i)];
      std::string name = "letters-" + std::to_string(i + 1);
      desk.ChooseLetter(i);
      app.Run(0.2);
      auto first = letter.strokes[0].Path();
      // Stops after two thirds of the first stroke, 20 of 30 points for example, with the finger
      // still down for the picture.
      Draw({first.begin(), first.begin() + long(first.size() * 2 / 3)}, false);
      Take(name + "a");
      // Ends the touch left open above, so that the full letter can begin with a new one.
      app.Service<Input>().PostTouch(1, TouchPhase::Canceled, {});
      app.Run(0.1);
      for (const auto& stroke : letter.strokes) Draw(stroke.Path(), true);
      app.Run(0.3);
      Take(name + "b");
    }
    for (int card : {0, 1, 2}) desk.game->CheckHijaiyahTap(card);
    Take("letters-cards");
    desk.Back();
    app.Run(0.5);
    Take("letters-blocks");
  }

  // Opens the project menu by its event and then presses the button in it. TakeEditor needs this
  // twice.
  void StartTutorial() {
    Raise(MenuEvents::MenuOpenEvent{"ProjectMenu"});
    app.Run(1, 0.1f);
    PressText("Tutorial");
  }

  void TakeEditor() {
    Open("WebInterface");
    (void)app.Service<ProjectOpener>().EditFile(ProjectOpener::Samples().at(0));
    // The project goes on loading after EditFile returns, so wait until a scene is shown and the
    // loading panel is gone.
    RunUntil([&] { return !ShownScene().empty() && !app.FindObject("LoadingPanel"); });
    app.Run(2, 0.1f);
    // The words here only name the pictures. What moves the steps on is the tap on the balloon,
    // which is left out if there is none.
    for (const char* answer : {"place", "scenes", "others", "save"}) {
      Take(std::string("steps-") + answer);
      if (auto* balloon = app.FindObject("Balloon")) Tap(Middle(*balloon->GetComponent<UIRect>()));
      app.Run(1, 0.1f);
    }
    // Put off once for the picture of that, then started again to be played.
    StartTutorial();
    PressText("LATER");
    Take("tutorial-skipped");
    PressText("OK");
    StartTutorial();
    TutorialPlayer player(*this, hasMouse_);
    int number = 1;
    for (const auto& step : TutorialPlayer::Steps()) {
      bool isThere = player.WaitFor(step);
      std::string name = "tutorial-" + std::string(number < 10 ? "0" : "") + std::to_string(number);
      ++number;
      // Taken even if the step never came, so the picture shows where it got stuck. The run then
      // ends, as the later steps follow from this one.
      Take(name + "a");
      bool isDone = isThere && player.Play(step);
      if (!isDone) return (void)std::fprintf(stderr, "\"%s\" can't be done\n", step.message);
      app.Run(0.6);
      Take(name + "b");
    }
  }

  bool hasMouse_;
};

}  // namespace

int main(int count, char** arguments) { return TakeOnDevices<Gallery>(count, arguments); }
