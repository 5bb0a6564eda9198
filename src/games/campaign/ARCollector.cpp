/*
 * Builds the scene of an AR game in which the player gathers coins and keeps away from ghosts.
 * BuildARCollector creates the parts one after another, partly with the helpers before it and
 * partly with those that the campaign's games share, and hands them to one GameplayARCollector
 * through its fields. Sleeper and Countdown are small components that run by themselves: the first
 * places the ghost of the start card before the player, the second counts down when its panel is
 * switched on.
 */
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "games/campaign/CampaignScenes.h"
#include "games/campaign/CampaignScreen.h"
#include "games/campaign/GameplayARCollector.h"
#include "games/campaign/TrackEnemyPosition.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/ScreenShape.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Games {

namespace {

const std::vector<Hint> firstLook{
    {Icon::Star, "Coins",
     "They hang at all heights. Walk into them. In the simulated room, W A S D walk and the arrow "
     "keys turn you."},
    {Icon::Warning, "Ghosts",
     "Each touch costs points. Arrows at the edge show where those are that you can't see."},
    {Icon::Clock, "One minute", "The ring at the top shows how much of it is left."}};

// Ready to look around?
void AddStart(CampaignScreen& screen, GameplayARCollector& game) {
  VerticalLayout& card = AddCard(screen.safeArea, "CheckAR", "Coins and ghosts");
  AddText(card, "Look around. Is there some room to walk? Don't wake the ghost before you are ready.");
  game.startGameButton = AddButton(card, "Start");
  HorizontalLayout& others = AddRow(card);
  game.resetARButton = AddButton(others, "Look again", ButtonLook::Quiet);
  game.exitGameButton = AddButton(others, "Exit", ButtonLook::Quiet);
  for (auto* button : {&game.resetARButton, &game.exitGameButton}) (*button)->Frame().Grow();
  // The ghost stays in view, also on phones that are held sideways.
  auto place = [&card] {
    // The veil is measured and not the card, whose size says nothing about the screen's shape.
    bool isLow = IsLow(CardOwner(card).GetComponent<UIRect>()->Size());
    isLow ? card.Frame().Pin(Anchor::Left, {320, 0}, {24, 0})
          : card.Frame().Pin(Anchor::Bottom, {320, 0}, {0, 24});
  };
  CardOwner(card).GetComponent<UIRect>()->Resized.Subscribe(card, place);
  // Places the card for the size there is now; the subscription covers later changes.
  place();
  // The veil of this card is clear and lets touches through, so that the room and the ghost stay
  // visible behind it.
  CardOwner(card).GetComponent<Image>()->color = Color::Clear;
  CardOwner(card).GetComponent<Image>()->catchesTouches = false;
  CardOwner(card).SetActive(true);
  game.checkARPanel = CardOwner(card);
}

void AddMenu(CampaignScreen& screen, GameplayARCollector& game) {
  VerticalLayout& card = AddCard(screen.safeArea, "Menu", "Ready?");
  game.menu = CardOwner(card);
  AddText(card, "One minute. Gather coins, mind the ghosts.");
  game.playGameButton = AddButton(card, "Play", ButtonLook::Primary, Icon::Play);
  // The music is looked up at the press and not here, so it doesn't matter whether AddSounds has
  // set game.music yet.
  game.playGameButton->Clicked.Subscribe(game, [&game] { game.music->Play(); });

  VerticalLayout& notice = AddCard(screen.safeArea, "OldVersion", "There is a newer app");
  game.minVersionNotif = CardOwner(notice);
  AddText(notice, "This game was made for a newer version. You can play all the same.");
  game.updateAppButton = AddButton(notice, "Update");
  Button& later = AddButton(notice, "Later", ButtonLook::Quiet);
  later.Clicked.Subscribe(game, [&game] { game.minVersionNotif->SetActive(false); });
  CardOwner(notice).AddComponent<ClosedByBackKey>().wayOut = later;
}

// Sleeps before the player, wherever they look when the device has found its place; and again when they want
// to look anew.
class Sleeper final : public Component {
 public:
  void OnFirstFrame() override {
    Listen(*this, &Sleeper::OnStartScan);
    StartRoutine(AppearInView());
  }

 private:
  Routine AppearInView() {
    co_await NextFrame();  // by then the eyes are where an earlier game left the device
    // Until then the ghost stands where BuildARCollector has put it.
    co_await Until([&app = GetApp()] { return app.Service<ARSession>().Frame().isTracking; });
    StandBefore(Camera::Main(GetApp())->Owner());
  }
  void OnStartScan(const AREvents::ARStartScanEvent&) { StandBefore(Camera::Main(GetApp())->Owner()); }
  // Only the turn to the side is taken from the eyes, so looking up or down doesn't shift the
  // ghost. Eyes at a height of 1.5 metres that look straight ahead put it at 1.25 metres, 1.4 in
  // front.
  void StandBefore(const SceneObject& eyes) {
    constexpr Vec3 place{0, -0.25f, 1.4f};  // as the player sees it, in metres
    Vec3 ahead = FromEuler({0, eyes.EulerAngles().y, 0}) * place;
    Owner().SetPosition(eyes.Position() + ahead * Viewer::unitsPerMetreInAR);
    // Aims at a point at the ghost's own height, so that it turns without tilting.
    Owner().LookAt({eyes.Position().x, Owner().Position().y, eyes.Position().z});
  }
};

// Three, two, one.
class Countdown final : public UIComponent {
 public:
  Wired<Label> number{"number"};
  // Starts from three again each time the panel is switched on.
  void OnComponentEnabled() override { StartRoutine(Count()); }

 private:
  Routine Count() {
    // The routine ends a second after "1" appears and leaves the panel on; hiding it is up to the
    // game.
    for (int left = 3; left > 0; --left) {
      number->text = std::to_string(left);
      co_await Seconds(1);
    }
  }
};

SceneObject& AddCountdown(SceneObject& safeArea) {
  Image& veil = AddVeil(safeArea);
  veil.Owner().SetName("Countdown");
  Label& number = AddLabel(veil, "3", TextLook::Title);
  number.Frame().Fill();
  number.size = 160;
  number.alignment = TextAlignment::Center;
  number.color = Color::White;
  veil.Owner().AddComponent<Countdown>().number = number;
  veil.Owner().SetActive(false);
  return veil.Owner();
}

void AddArrows(SceneObject& safeArea) {
  // Has to match the height in AddPill; the area of the arrows leaves out a strip of this size.
  constexpr float pills = 48;  // of time and points
  SceneObject& parent = AddElement(safeArea, "Arrows").Fill({0, 0, pills, 0}).Owner();
  auto& tracker = parent.AddComponent<TrackEnemyPosition>();
  // A radius of half the side makes a circle. The disc is the template that the tracker gets,
  // together with the arrow inside.
  auto& disc = AddElement(parent, "Enemy").Pin(Anchor::Center, Vec2(40)).Owner().AddComponent<RoundedRect>();
  disc.radius = 20;
  disc.color = CurrentTheme().danger;
  disc.catchesTouches = false;
  Image& arrow = AddIcon(disc, Icon::Up, 22);
  arrow.Frame().Pin(Anchor::Center, Vec2(22));
  arrow.color = Color::White;
  tracker.templatePosEnemy = disc.Frame();
}

}  // namespace

void BuildARCollector(AppScene& scene) {
  CampaignScreen screen = AddCampaignScreen(scene);
  SceneObject& object = scene.CreateObject("Game");
  auto& game = object.AddComponent<GameplayARCollector>();
  game.eventName = "Toyfair";
  game.minimumAppVersion = "1.0";
  game.resetARTrigger = object.AddComponent<Interactions::ResetARTrigger>();
  game.parentObjects = screen.pieces;
  AddArrows(screen.safeArea);
  PlayControls controls = AddPlayControls(screen, game);
  game.timePanel = controls.object;
  game.scorePanel = controls.score;
  // Has to come before AddPiece, which looks under the safe area for the two labels of points that
  // this adds.
  AddSounds(screen, game);
  GameModels models(scene.GetApp(), "campaign");
  game.coin = {AddPiece(screen, models, "Coin", false)};
  game.enemy = {AddPiece(screen, models, "Ghost", true), AddPiece(screen, models, "VioletGhost", true)};
  SceneObject& sleeper = models.Add("SleepingGhost");
  sleeper.SetLocalScale(Vec3(Viewer::unitsPerMetreInAR));
  sleeper.SetPosition(Vec3(0, 1.25f, 1.4f) * Viewer::unitsPerMetreInAR);
  sleeper.SetEulerAngles({0, 180, 0});
  sleeper.AddComponent<Sleeper>();
  game.placeHolderObject = sleeper;

  AddStart(screen, game);
  FormButtons form = AddForm(screen.safeArea, game);
  // The shared helpers know only GameRound, so they return these buttons for the game to put into
  // its own fields.
  game.submitFormButton = form.submit;
  game.cancelSubmitFormButton = form.cancel;
  game.closeNotifFormData = form.closeNotice;
  AddMenu(screen, game);
  AddIntroduction(screen.safeArea, game, "ARCollector", firstLook);
  game.countDownPlayPanel = AddCountdown(screen.safeArea);
  EndButtons end = AddEnd(screen.safeArea, game);
  game.retryGameButton = end.again;
  game.finishGameButton = end.exit;
  game.exitGameNotSupportButton = screen.leaveUnsupported;
  // Called by name: a rename of ExitGame has to reach both strings.
  controls.exit.OnClick.Add(game, "ExitGame");
  object.AddComponent<BackKey>().OnBack.Add(game, "ExitGame");
}

}  // namespace Mokura::Games
