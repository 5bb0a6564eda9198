/*
 * Builds what the campaign's AR games have in common: the player's camera and light, the canvas,
 * and the cards, controls, form, pieces and sounds of a round. AddCampaignScreen comes first, as
 * its result holds the scene objects that the other functions build on. Those put labels, inputs
 * and audio sources into the fields of a GameRound and return buttons that the game wires itself.
 * AddSounds has to run before AddPiece, which searches the safe area for the labels that AddSounds
 * creates. Cards and pieces are handed over switched off.
 */
#include "games/campaign/CampaignScreen.h"

#include "backend/Locations.h"
#include "core/device/DetectARSlamSupport.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "interactions/library_objects/SteadyMotion.h"
#include "interactions/sounds/SoundLibrary.h"
#include "ui/menus/BackKey.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/SafeAreaController.h"
#include "ui/screen/ScreenShape.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/environment/ViewerBody.h"

namespace Mokura::Games {

namespace {

constexpr float edge = 12;  // between the controls and the screen's edge
constexpr Color gold{0.93f, 0.62f, 0.05f};

// Says so where the device can't show the game.
class ARCheck final : public Component {
 public:
  Wired<SceneObject> notSupported{"notSupported"};
  void OnFirstFrame() override { StartRoutine(Check()); }

 private:
  Routine Check() {
    co_await Viewer::PrepareAR();
    // Asked only after AR is prepared. The detector sits on the same object, where
    // AddCampaignScreen adds it before this component.
    bool canTrack = GetComponent<DetectARSlamSupport>()->DetectDeviceSupport();
    notSupported->SetActive(!canTrack || !GetApp().Service<ARSession>().IsAvailable());
  }
};

void AddPlayer(AppScene& scene) {
  SceneObject& session = scene.CreateObject("Session");
  // The same factor scales the pieces, so a metre walked and a metre of a model are equally long.
  session.SetLocalScale(Vec3(Viewer::unitsPerMetreInAR));
  Camera& eye = Viewer::AddARCamera(session);
  Viewer::AddViewerBody(eye, 0.3f);

  // Beside the eye, so that nothing turns a dark side to the player.
  SceneObject& sun = scene.CreateObject("Sun", &eye.Owner());
  sun.SetLocalEulerAngles({35, -25, 0});
  // The light moves with the eye, and shadows would swing about with each turn of the head.
  sun.AddComponent<Light>().shadows = LightShadows::None;
}

RoundedRect& AddPill(Parent parent, const char* name, Vec2 anchor, Vec2 offset, float width) {
  auto& pill = AddElement(parent, name).Pin(anchor, {width, 48}, offset).Owner().AddComponent<RoundedRect>();
  pill.radius = 24;
  pill.color = CurrentTheme().panel;
  pill.shadow = CurrentTheme().shadowBlur * 0.6f;
  return pill;
}

// The name counts: AddPiece tells the label for lost points from the other by it.
PointsShown& AddPointsShown(SceneObject& safeArea, const char* name, Color color) {
  SceneObject& object = AddElement(safeArea, name).Pin(Anchor::Center, {240, 90}).Owner();
  Label& label = AddLabel(object, "", TextLook::Title);
  label.Frame().Fill();
  label.size = 64;
  label.alignment = TextAlignment::Center;
  label.color = color;
  auto& shown = object.AddComponent<PointsShown>();
  shown.text = label;
  object.SetActive(false);
  return shown;
}

// A large symbol in a disc, above a card's text.
void AddEmblem(Parent card, Icon icon) {
  // The outer element reserves the height in the column; the disc is pinned inside it and keeps
  // its square, so that a radius of 36 makes a circle.
  SceneObject& place = AddElement(card, "Emblem").Prefer({-1, 72}).Owner();
  auto& disc = AddElement(place, "Disc").Pin(Anchor::Center, Vec2(72)).Owner().AddComponent<RoundedRect>();
  disc.radius = 36;
  disc.color = gold;
  disc.catchesTouches = false;
  Image& image = AddIcon(disc, icon, 34);
  image.Frame().Pin(Anchor::Center, Vec2(34));
  image.color = Color::White;
}

// The game tells the app's server who plays. Usually that is the site of this computer.
std::string WhereTheyGo() {
  std::string server = Locations::Instance().Api("");
  // Besides an empty address, only one with this very beginning counts as this computer; for the
  // rest the form names the server.
  bool isHere = server.empty() || server.starts_with("http://127.0.0.1:");
  return isHere ? "Nothing you enter leaves your computer." : "What you enter is sent to " + server + ".";
}

// On phones that are held sideways there is no room for ornaments.
class LowScreen final : public UIComponent {
 public:
  Wired<SceneObject> ornament{"ornament"};

  void OnComponentCreated() override {
    // Measures the object it is on, which AddEnd makes the veil and not the card, so hiding the
    // ornament doesn't change what is measured.
    auto fit = [this] { ornament->SetActive(!IsLow(Frame().Size())); };
    Frame().Resized.Subscribe(*this, fit);
    fit();
  }
};

}  // namespace

CampaignScreen AddCampaignScreen(AppScene& scene) {
  AddPlayer(scene);
  // Beside the session and not below it, so the session's scale doesn't reach what is put under
  // it.
  SceneObject& pieces = scene.CreateObject("Pieces");
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  VerticalLayout& card = AddCard(canvas.Owner(), "NotSupported", "No AR here");
  AddText(card, "This game takes place around you, in AR. This device can't show that.");
  Button& leave = AddButton(card, "Exit");
  canvas.Owner().AddComponent<DetectARSlamSupport>();
  canvas.Owner().AddComponent<ARCheck>().notSupported = CardOwner(card);
  return {scene, safeArea, pieces, leave};
}

// Two objects make a card: a veil that carries the name and is switched on and off, and the panel
// within it that takes the content. The panel is returned; CardOwner leads back to the veil.
VerticalLayout& AddCard(SceneObject& safeArea, const std::string& name, const std::string& title) {
  Image& veil = AddVeil(safeArea);
  veil.Owner().SetName(name);
  VerticalLayout& card = AddPanel(veil, "Card");
  // 320 wide, as high as its content, and kept 12 away from the veil's border.
  card.Frame().Pin(Anchor::Center, {320, 0}).FitContent(false, true).StayInParent(edge);
  if (!title.empty()) AddLabel(card, title, TextLook::Title).alignment = TextAlignment::Center;
  veil.Owner().SetActive(false);
  return card;
}

// Goes by the parent, so it only suits cards from AddCard.
SceneObject& CardOwner(const VerticalLayout& card) { return *card.Owner().Parent(); }

Label& AddText(Parent parent, const std::string& text) {
  Label& label = AddLabel(parent, text);
  label.alignment = TextAlignment::Center;
  label.color = CurrentTheme().quietText;
  return label;
}

PlayControls AddPlayControls(CampaignScreen& screen, GameRound& round) {
  SceneObject& object = AddElement(screen.safeArea, "Playing").Fill().Owner();
  Button& exit = AddRoundButton(object, Icon::Close);
  exit.Owner().SetName("Exit");
  exit.Frame().Pin(Anchor::TopLeft, exit.Frame().Size(), {edge, -edge});

  RoundedRect& time = AddPill(object, "Time", Anchor::Top, {0, -edge}, 124);
  Image& ring = AddProgressRing(time, 34);
  // AddProgressRing returns the ring, but its place is set by the holder around it.
  ring.Owner().Parent()->GetComponent<UIRect>()->Pin(Anchor::Left, Vec2(34), {8, 0});
  ring.fillAmount = 1;
  round.clock = ring;
  Label& seconds = AddLabel(time, "--:--", TextLook::Heading);
  // The ring ends at 8 + 34 = 42, so text that begins at 50 leaves a gap of 8.
  seconds.Frame().Fill({50, 12, 0, 0});
  round.time = seconds;

  RoundedRect& score = AddPill(object, "Score", Anchor::TopRight, {-edge, -edge}, 96);
  Image& star = AddIcon(score, Icon::Star, 22);
  star.Frame().Pin(Anchor::Left, Vec2(22), {14, 0});
  star.color = gold;
  Label& points = AddLabel(score, "0", TextLook::Heading);
  points.Frame().Fill({42, 12, 0, 0});
  round.scoreText = points;
  object.SetActive(false);
  return {object, exit, score.Owner()};
}

FormButtons AddForm(SceneObject& safeArea, GameRound& round) {
  VerticalLayout& form = AddCard(safeArea, "Form", "Who is playing?");
  round.form = CardOwner(form);
  // The rule for phone numbers is only told here; the text has to change along with the check.
  AddText(form, "A phone number begins with 0 and has 8 digits or more. " + WhereTheyGo());
  round.inputName = AddTextInput(form, "Name");
  round.inputEmail = AddTextInput(form, "Email");
  round.inputTelp = AddTextInput(form, "Phone, such as 0812345678");
  round.inputTelp->SetContentType(ContentType::IntegerNumber);
  HorizontalLayout& buttons = AddRow(form);
  Button& cancel = AddButton(buttons, "Back", ButtonLook::Quiet);
  Button& submit = AddButton(buttons, "Next");
  for (Button* button : {&cancel, &submit}) button->Frame().Grow();
  // Enter in the last field goes by way of the button, so whatever hangs on Next runs just the
  // same. The capture refers to the button itself and stays valid after this function returns.
  round.inputTelp->Submitted.Subscribe(round, [&submit](auto&) { submit.Click(); });

  VerticalLayout& notice = AddCard(safeArea, "CheckForm", "");
  round.checkForm = CardOwner(notice);
  round.checkFormMessage = AddText(notice, "Mohon isi semua data");
  Button& closeNotice = AddButton(notice, "OK");
  // Form and notice each get their own way out, so the back key can close the notice and leave the
  // form open.
  CardOwner(form).AddComponent<ClosedByBackKey>().wayOut = cancel;
  CardOwner(notice).AddComponent<ClosedByBackKey>().wayOut = closeNotice;
  return {submit, cancel, closeNotice};
}

EndButtons AddEnd(SceneObject& safeArea, GameRound& round) {
  VerticalLayout& end = AddCard(safeArea, "Finished", "Time is up!");
  round.Finished = CardOwner(end);
  AddEmblem(end, Icon::Star);
  Label& score = AddLabel(end, "0", TextLook::Title);
  score.size = 52;
  score.alignment = TextAlignment::Center;
  round.finalScore = score;
  round.textName = AddText(end, "");
  round.textEmail = AddText(end, "");
  round.textPhone = AddText(end, "");
  // Found by its name and dereferenced at once, so AddEmblem has to come before.
  CardOwner(end).AddComponent<LowScreen>().ornament = *end.Owner().FindChild("Emblem");
  HorizontalLayout& buttons = AddRow(end);
  Button& exit = AddButton(buttons, "Exit", ButtonLook::Quiet);
  Button& again = AddButton(buttons, "Again");
  for (Button* button : {&exit, &again}) button->Frame().Grow();
  return {again, exit};
}

void AddIntroduction(SceneObject& safeArea, GameRound& round, const std::string& group,
                     const std::vector<Hint>& hints) {
  auto& series = safeArea.AddComponent<Tutorials::OnBoardingController>();
  series.UseData = false;
  series.TutorialGroup = group;
  for (const Hint& hint : hints) {
    VerticalLayout& card = AddCard(safeArea, hint.title, "");
    AddEmblem(card, hint.icon);
    AddLabel(card, hint.title, TextLook::Title).alignment = TextAlignment::Center;
    AddText(card, hint.text);
    // Compares addresses, which needs the loop to go by reference; a copy would never equal the
    // last element.
    bool isLast = &hint == &hints.back();
    AddButton(card, isLast ? "Go!" : "Next").OnClick.Add(series, "NextTutorial");
    series.Alternative.emplace_back(CardOwner(card));
  }
  round.introduction = series;
}

// The pages lie on top of one another, each filling the view with a CanvasGroup of its own;
// content.content lists these groups in the order of `pages`.
Tutorials::OnboardingTutorialContent& AddHowToPlay(SceneObject& safeArea, const std::vector<Hint>& pages) {
  SceneObject& root = AddElement(safeArea, "HowToPlay").Fill().Owner();
  auto& background = root.AddComponent<Image>();
  background.color = CurrentTheme().panel;
  root.AddComponent<CanvasGroup>();
  auto& content = root.AddComponent<Tutorials::OnboardingTutorialContent>();
  content.panel = root.AddComponent<UIPanel>();
  auto& gestures = root.AddComponent<Tutorials::ScreenGestureDetector>();
  // Centimetres make a swipe equally long on screens of any density.
  gestures.SetThresholdsInCentimetres(0.3f);
  content.gestureDetector = gestures;
  for (const Hint& page : pages) {
    SceneObject& object = AddElement(root, page.title).Fill().Owner();
    content.content.emplace_back(object.AddComponent<CanvasGroup>());
    VerticalLayout& column = AddColumn(object);
    column.Frame().Pin(Anchor::Center, {300, 0}).FitContent(false, true);
    column.spacing = 16;
    AddEmblem(column, page.icon);
    AddLabel(column, page.title, TextLook::Title).alignment = TextAlignment::Center;
    AddText(column, page.text);
  }
  HorizontalLayout& bullets = AddRow(root, "Bullets");
  bullets.Frame().Pin(Anchor::Bottom, {0, 24}, {0, 40}).FitContent(true, false);
  auto& bullet = AddElement(bullets, "Bullet").Prefer(Vec2(10)).Owner().AddComponent<RoundedRect>();
  bullet.radius = 5;
  bullet.color = CurrentTheme().accent;
  bullet.Owner().SetActive(false);
  auto& indicator = bullets.Owner().AddComponent<CustomBulletIndicator>();
  indicator.templateObject = bullet.Frame();
  content.bulletIndicator = indicator;
  Button& close = AddRoundButton(root, Icon::Close);
  close.Frame().Pin(Anchor::TopLeft, close.Frame().Size(), {edge, -edge});
  close.OnClick.Add(content, "HideOnboardingTutorial");
  content.panel->wayOut = close;
  return content;
}

SceneObject& AddPiece(CampaignScreen& screen, const GameModels& models, const char* model, bool isEnemy) {
  SceneObject& piece = models.Add(model);
  piece.SetLocalScale(Vec3(Viewer::unitsPerMetreInAR * (isEnemy ? 1 : 0.7f)));
  // A model may bring a box; left there, it would be a second collider beside the sphere.
  if (auto* box = piece.GetComponent<BoxCollider>()) piece.GetApp().Destroy(*box);
  auto& collider = piece.AddComponent<SphereCollider>();
  // A trigger reports contact without holding anybody back.
  collider.isTrigger = true;
  collider.radius = 0.15f;
  auto& script = piece.AddComponent<ObjectScript>();
  script.enemy = isEnemy;
  if (!isEnemy) piece.AddComponent<Interactions::SimpleRotation>().angularVelocity = 45;
  // The labels are switched off at this time, hence `true` to find those, too. A name other than
  // "Lost" means points gained.
  for (PointsShown* shown : screen.safeArea.GetComponentsInChildren<PointsShown>(true)) {
    (shown->Owner().Name() == "Lost" ? script.pointMinus : script.pointPlus) = *shown;
  }
  piece.SetActive(false);
  return piece;
}

void AddSounds(CampaignScreen& screen, GameRound& round) {
  AddPointsShown(screen.safeArea, "Won", gold);
  AddPointsShown(screen.safeArea, "Lost", CurrentTheme().danger);
  auto& sounds = screen.scene.GetApp().Service<Interactions::SoundLibrary>();
  round.hitSounds = {sounds.Load("Sounds/SFX/oops"), sounds.Load("Sounds/SFX/boing")};
  round.collectSound = sounds.Load("Sounds/SFX/chime");
  SceneObject& object = screen.scene.CreateObject("Sounds");
  // Two sources, so that the sounds of hits have a clip and volume of their own beside the music.
  round.hitSource = object.AddComponent<AudioSource>();
  auto& music = object.AddComponent<AudioSource>();
  music.SetClip(sounds.Load("Sounds/BGM/workshop"));
  music.loops = true;
  music.volume = 0.4f;
  round.music = music;
}

}  // namespace Mokura::Games
