/*
 * Builds the letters game as two views in one scene: the desk with the book, seen by the main
 * camera, and the page, seen by its own camera on a layer of its own. The things come first, then
 * the canvas with one panel for the desk and one for the game, and LetterDesk is wired to both
 * sides. It then switches between them, so the scene ends with a call to its Show, which needs
 * those parts in place.
 */
#include "games/letters/LetterTracing.h"

#include "core/state/GameStatic.h"
#include "core/state/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MainCamera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "games/GameModels.h"
#include "games/letters/HandPicture.h"
#include "games/letters/LetterBuilder.h"
#include "games/letters/LetterDesk.h"
#include "games/letters/TopPanelManager.h"
#include "games/letters/TracingHandler.h"
#include "interactions/sounds/SoundLibrary.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/SafeAreaController.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Games {

namespace {

constexpr int pageLayer = 12;  // of all that lies on the page: the desk's camera doesn't see it
constexpr Color paper{1, 0.985f, 0.95f}, wall{0.83f, 0.91f, 0.94f};
// The lines get the whole list, while the cards and their badges pick by index, so a new order
// changes their colors too.
constexpr Color inks[] = {{0.93f, 0.36f, 0.32f},
                          {0.17f, 0.52f, 0.87f},
                          {0.2f, 0.66f, 0.42f},
                          {0.95f, 0.6f, 0.12f},
                          {0.58f, 0.38f, 0.8f}};
// These fit together: the top bar less 6 above and below leaves 48 for a button. The bottom holds
// 10 + 68 for the cards, a gap of 16, and 52 + 10 for the letters, which makes 156.
constexpr float barHeight = 60, buttonSize = 48, bottomHeight = 156;

struct Card {
  const char* name;
  // The file's name under Sounds/SFX/; AddCards puts the path before it.
  const char* sound;
  Icon icon;
  Color color;
};
const Card cards[] = {{"Music", "musicbox", Icon::Sound, inks[4]},
                      {"Spring", "boing", Icon::Lightning, inks[2]},
                      {"Drum", "boom", Icon::Record, inks[0]}};

// --- The desk

// Stands on that place.
SceneObject& AddThing(const GameModels& things, const char* name, Vec3 place, float turn = 0, float size = 1,
                      SceneObject* parent = nullptr) {
  SceneObject& thing = things.Add(name, parent);
  auto* box = thing.GetComponent<BoxCollider>();
  // Lifts the thing by half of its scaled box, so that its underside is at the place: a box 0.1
  // high at size 1 goes up by 0.05. A thing without a box is put there as it is.
  thing.SetLocalPosition(place + Up * (box ? box->size.y * size / 2 : 0));
  thing.SetLocalEulerAngles({0, turn, 0});
  thing.SetLocalScale(Vec3(size));
  return thing;
}

Camera& AddEye(AppScene& scene) {
  Camera& camera = AddMainCamera(scene);
  camera.Owner().SetPosition({0, 1.02f, 1.05f});
  // Looks down at 46 degrees and back along z. From 1.02 above, the view meets height 0 after 1.02
  // / tan(46°), about 0.98, so at z 0.07, next to the book at 0.08.
  camera.Owner().SetLocalEulerAngles({46, 180, 0});
  camera.fieldOfView = 50;
  camera.clearMode = ClearMode::Color;
  camera.background = wall;
  camera.cullingMask = ~Layer::Mask(pageLayer);
  return camera;
}

// --- The page

// Of a line's own material: a disc, seen from its end.
SceneObject& AddLineEnd(SceneObject& page, float width) {
  SceneObject& dot = page.GetApp().CreateObject("CirclePoint", &page);
  // A cylinder stands upright, so a quarter turn brings its round end to the camera. Its height of
  // 0.001 leaves only the disc.
  dot.SetLocalEulerAngles({90, 0, 0});
  dot.SetLocalScale({width, 0.001f, width});
  dot.AddComponent<MeshRenderer>().mesh = Shapes::Cylinder();
  dot.SetActive(false);
  return dot;
}

TracingHandler& AddGame(AppScene& scene, const GameModels& things) {
  // Parent of the whole game, with its camera. Switching this one object off stops the page from
  // being drawn and touched.
  SceneObject& page = scene.CreateObject("TracingGame");
  auto& game = page.AddComponent<TracingHandler>();
  SceneObject& eye = scene.CreateObject("TracingCamera", &page);
  auto& camera = eye.AddComponent<Camera>();
  camera.isOrthographic = true;
  camera.nearPlane = -10;  // a stroke begins in front of all that is drawn later
  camera.farPlane = 40;
  camera.clearMode = ClearMode::Color;
  camera.background = paper;
  camera.cullingMask = Layer::Mask(pageLayer);
  camera.depth = 1;
  game.tracingCamera = camera;
  game.TracingGameParent = page;
  // The order is the one of LetterShapes, and the letter buttons count in the same order. An index
  // from a button finds the right letter only while both hold.
  for (const LetterShape& shape : LetterShapes()) game.letters.emplace_back(AddLetter(page, shape));
  AddPageBackground(page);

  SceneObject& line = scene.CreateObject("Line", &page);
  line.SetTag(TracingTags::Line);
  auto& attributes = line.AddComponent<LineRendererAttributes>();
  attributes.material = std::make_shared<Material>("Unlit/Color");
  // The line's template gets all the inks; attributes and renderer share one material, so a color
  // set on it shows on the line.
  attributes.colors.assign(std::begin(inks), std::end(inks));
  attributes.line = line.AddComponent<LineRenderer>();
  attributes.line->SetWidth(0.62f);
  attributes.line->materials = {attributes.material};
  line.SetActive(false);
  game.lineRendererTemplate = attributes;
  // Takes its width from the line, so SetWidth has to come before this. Otherwise the round ends
  // wouldn't match the stroke.
  game.circlePointTemplate = AddLineEnd(page, attributes.line->startWidth);
  game.lineParent = page;

  SceneObject& hand = scene.CreateObject("Hand", &page);
  // The picture is a child that is shifted by itself, so the hand's own position is the
  // fingertip's: moving the hand to a point makes it point there.
  AddPointingHand(hand);
  game.hand = hand;
  // As a child of the hand without a shift, the glow lies around the fingertip and moves along
  // with it.
  game.EffectObj = AddRoundDot(hand, "Glow", 1.7f, Color{1, 0.8f, 0.2f, 0.25f});

  // FitPage shows at least 11 units of height, so from -5.5 to 5.5. This floor lies just above the
  // lower edge, also on the flattest page.
  constexpr float floor = -5.3f;
  constexpr float nearer = 5;
  SceneObject& present = AddThing(things, "Present", {0, floor, nearer}, 200, 1, &page);
  // Same place and same turn as the closed present, so that one can take the place of the other
  // without a jump.
  SceneObject& open = AddThing(things, "OpenPresent", {0, floor, nearer}, 200, 1, &page);
  SceneObject& duck = AddThing(things, "Duck", {0, floor + 0.55f, nearer}, 205, 1.15f, &page);
  game.objectToHide = {present};
  game.objectToShow = {open, duck};
  for (SceneObject* thing : {&present, &open, &duck}) {
    // Only now, because AddThing has used the box to find the height at which the thing stands.
    if (auto* box = thing->GetComponent<BoxCollider>()) Destroy(*box);  // fingers don't meet it
  }

  auto& sounds = scene.GetApp().Service<Interactions::SoundLibrary>();
  game.cheeringSound = sounds.Load("Sounds/SFX/cheer");
  game.positiveSound = sounds.Load("Sounds/SFX/chime");
  game.wrongSound = sounds.Load("Sounds/SFX/oops");
  // Reaches the children that exist at this moment, so it comes after the last of them. On another
  // layer they would be missing from the page's camera and could show up on the desk's.
  page.SetLayerRecursively(pageLayer);
  return game;
}

// --- What lies above it

Button& AddRoundButton(Parent parent, Icon icon) {
  Button& button = AddIconButton(parent, icon, ButtonLook::Quiet);
  button.Frame().Prefer(Vec2(buttonSize));
  return button;
}

HorizontalLayout& AddTopBar(Parent panel, LetterDesk& desk, Icon back, const char* text) {
  auto& bar = AddElement(panel, "Bar").Dock(Edge::Top, barHeight).Owner().AddComponent<Image>();
  bar.color = CurrentTheme().panel;
  HorizontalLayout& row = AddRow(bar);
  row.Frame().Fill({8, 6});
  // Both bars call the same operation. LetterDesk::Back looks at whether the book is open and
  // closes it or leaves the scene.
  AddRoundButton(row, back).OnClick.Add(desk, "Back");
  AddLabel(row, text, TextLook::Heading).Frame().Grow();
  return row;
}

void AddLetterButtons(Parent bar, LetterDesk& desk) {
  HorizontalLayout& row = AddRow(bar, "Letters");
  row.Frame().Pin(Anchor::Bottom, {0, 52}, {0, 10}).FitContent(true, false);
  row.spacing = 8;
  int index = 0;
  for (const LetterShape& shape : LetterShapes()) {
    Button& button = AddButton(row, "", ButtonLook::Quiet);
    button.Owner().SetName(shape.name);
    button.Frame().Prefer(Vec2(52));
    SpritePtr sprite = MakeSprite(std::make_shared<Texture>(DrawLetter(shape, 96), shape.name));
    auto& picture = AddElement(button, "Letter").Pin(Anchor::Center, Vec2(36)).Owner().AddComponent<Image>();
    // Without this the button's own layout would move the picture away from its middle and make
    // room for it.
    picture.GetComponent<UIRect>()->Owner().GetOrAddComponent<LayoutElement>().ignoreLayout = true;
    picture.sprite = sprite;
    // The drawn letter is white and would be hard to see on a light button, so it takes the text's
    // color.
    picture.color = CurrentTheme().text;
    // The touch has to pass through to the button below.
    picture.catchesTouches = false;
    // Counted up after use, so the first button has index 0, like the first letter in the game.
    button.OnClick.Add(desk, "ChooseLetter", index++);
  }
}

// A tap lets a card sound; a star shows which ones have.
void AddCards(Parent bar, TracingHandler& game, Interactions::SoundLibrary& sounds) {
  HorizontalLayout& row = AddRow(bar, "Cards");
  row.Frame().Pin(Anchor::Top, {0, 68}, {0, -10}).FitContent(true, false);
  row.spacing = 10;
  for (const Card& card : cards) {
    Button& button = AddButton(row, card.name, ButtonLook::Primary, card.icon);
    button.Frame().Prefer({112, 68});
    button.target->color = card.color;
    // Read before the card's source is added at the end of this loop, so it is the place that the
    // source will get: 0, 1 and 2 for the three cards.
    int index = int(game.objectHijaiyahTap.size());
    button.Clicked.Subscribe(button, [&game, index] { game.CheckHijaiyahTap(index); });
    SceneObject& heard = AddElement(button, "Heard").Pin(Anchor::TopRight, Vec2(22), {6, 6}).Owner();
    heard.AddComponent<LayoutElement>().ignoreLayout = true;
    auto& disc = heard.AddComponent<RoundedRect>();
    disc.radius = 11;
    disc.color = inks[3];
    disc.catchesTouches = false;
    AddIcon(heard, Icon::Check, 14).Frame().Pin(Anchor::Center, Vec2(14));
    // The sound sits on the badge's own object, so the one reference that the game keeps leads to
    // both of them.
    auto& source = heard.AddComponent<AudioSource>();
    source.volume = 0.8f;
    source.SetClip(sounds.Load(std::string("Sounds/SFX/") + card.sound));
    game.objectHijaiyahTap.emplace_back(source);
  }
}

void AddInstruction(Parent panel, TopPanelManager& top) {
  // Made before the card and therefore below it: it covers the panel but not the instruction.
  Image& veil = AddVeil(panel);
  top.Overlay = veil;
  VerticalLayout& card = AddPanel(panel, "Tutorial");
  // A fixed width of 300; the height follows the text.
  card.Frame().Pin(Anchor::Center, {300, 0}).FitContent(false, true);
  top.Tutorial = card.Frame();
  AddLabel(card, "Draw the letter", TextLook::Title);
  AddLabel(card, "Put your finger on 1 and follow the numbers. Lift it where a stroke ends.");
  AddLabel(card, "And the cards? Tap them!").color = CurrentTheme().quietText;
  Button& start = AddButton(card, "Let's go");
  start.OnClick.Add(top, "HideTutorial");
  // The back key takes the same way as the start button, so the tutorial is hidden by HideTutorial
  // in both cases.
  card.Owner().AddComponent<ClosedByBackKey>().wayOut = start;
}

// The page lies above its tools; on a phone that is held sideways, beside them.
class PagePlaces final : public UIComponent {
 public:
  Wired<UIRect> page{"page"}, tools{"tools"};

  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Arrange(); });
    Arrange();
  }

 private:
  void Arrange() {
    // Wide enough for either row: three cards take 3 * 112 + 2 * 10 = 356, and six letters take 6
    // * 52 + 5 * 8 = 352. More cards or letters need more room here.
    constexpr float sideWidth = 376;
    // A low screen isn't enough: it must also be wider than 2 * 376 - 100 = 652, so that the page
    // keeps at least 276 beside the tools.
    bool isLow = IsLow(Frame().Size()) && Frame().Size().x > 2 * sideWidth - 100;
    isLow ? tools->Dock(Edge::Right, sideWidth, {0, 0, barHeight, 0})
          : tools->Dock(Edge::Bottom, bottomHeight);
    // Leaves out just what the tools and the top bar take, so it has to change together with the
    // docking above.
    page->Fill(isLow ? Insets{0, sideWidth, barHeight, 0} : Insets{0, 0, barHeight, bottomHeight});
  }
};

}  // namespace

void BuildLetterTracing(AppScene& scene) {
  GameModels things(scene.GetApp(), "letters");
  Camera& eye = AddEye(scene);
  AddThing(things, "Desk", {0, -0.047f, 0.17f});
  SceneObject& book = AddThing(things, "Book", {0, 0.005f, 0.08f}, 12);
  AddThing(things, "Pencils", {-0.24f, 0, -0.24f});
  SceneObject& blocks = AddThing(things, "Blocks", {0.15f, 0, -0.24f}, -10);
  blocks.SetActive(false);
  TracingHandler& game = AddGame(scene, things);
  game.objectHijaiyah = {blocks};
  game.Owner().SetActive(false);

  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  SceneObject& deskPanel = AddElement(safeArea, "Desk").Fill().Owner();
  SceneObject& gamePanel = AddElement(safeArea, "Game").Fill().Owner();
  // Lives on the canvas and not on the page, so it goes on running while the page is inactive and
  // can open it again.
  auto& desk = canvas.Owner().AddComponent<LetterDesk>();
  desk.eye = eye;
  // Has no direction yet: LetterDesk::Show turns it, one way for the desk and another for the
  // page.
  desk.sun = scene.CreateObject("Sun");
  desk.sun->AddComponent<Light>().intensity = 0.9f;
  desk.game = game;
  desk.book = book;
  desk.deskPanel = deskPanel;
  desk.gamePanel = gamePanel;
  canvas.Owner().AddComponent<BackKey>().OnBack.Add(desk, "Back");

  AddTopBar(deskPanel, desk, Icon::Back, "Tap the book");
  // These insets are for the upright layout; PagePlaces sets them anew when it arranges the panel.
  desk.pageArea = AddElement(gamePanel, "Page").Fill({0, 0, barHeight, bottomHeight});
  HorizontalLayout& top = AddTopBar(gamePanel, desk, Icon::Close, "Follow the numbers");
  auto& panel = gamePanel.AddComponent<TopPanelManager>();
  // The same key and default as in LetterDesk::OnFirstFrame, so that the switch shows what is
  // heard.
  bool hasMusic = scene.GetApp().Service<Preferences>().GetInt("BGM", 1) != 0;
  Toggle& music = AddSwitch(top, "Music", hasMusic);
  // The heading takes the free width of the bar, and the switch keeps its own.
  music.Frame().Grow(0);
  music.OnValueChanged.Add(panel, "ToggleBGM");
  auto& bottom =
      AddElement(gamePanel, "Bottom").Dock(Edge::Bottom, bottomHeight).Owner().AddComponent<Image>();
  bottom.color = CurrentTheme().panel;
  AddCards(bottom, game, scene.GetApp().Service<Interactions::SoundLibrary>());
  AddLetterButtons(bottom, desk);
  // Sits on the game's panel because it follows the size of its own frame, which here is the whole
  // safe area.
  auto& places = gamePanel.AddComponent<PagePlaces>();
  places.page = desk.pageArea;
  places.tools = bottom.Frame();
  // Added after the page and the tools, so that its veil lies above both.
  AddInstruction(gamePanel, panel);
  // Comes last because it uses the game, the sun and both panels. It sets them to the closed book,
  // whatever state they were built in.
  desk.Show(false);
}

}  // namespace Mokura::Games
