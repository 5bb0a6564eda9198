/*
 * Builds the treasure hunt's scene and wires its cards, buttons and sounds to one Gameplay
 * component. That component stays disabled until the menu's Play button enables it. The gate leads
 * to the form, and cancelling the form leads back to the gate. Buttons call either operations by
 * name or small functions that switch cards on and off.
 */
#include "games/campaign/CampaignScenes.h"
#include "games/campaign/CampaignScreen.h"
#include "games/campaign/Gameplay.h"
#include "ui/menus/BackKey.h"

namespace Mokura::Games {

namespace {

// Only words: the length of a round isn't set here, so when it changes, this text has to follow.
const std::vector<Hint> rules{
    {Icon::Move, "Walk", "Walk into the treasures. They hang at the height of your eyes."},
    {Icon::Warning, "Ghosts", "They come nearer, and they cost points. Go out of their way."},
    {Icon::Clock, "45 seconds", "Treasures don't wait: after a while they are somewhere else."}};

const std::vector<Hint> firstLook{
    {Icon::Clock, "Your time", "The ring at the top shows how much of it is left."},
    {Icon::Star, "Your points", "They stand at the top right. Treasures bring some, ghosts take some."},
    {Icon::Move, "Off you go",
     "Walk into the treasures around you. In the simulated room, W A S D walk and the arrow keys "
     "turn you."}};

// Where the campaign takes place; the game begins behind it.
SceneObject& AddGate(CampaignScreen& screen, GameRound& round) {
  // The card's own object carries the CheckGame component, which gets the status text and the
  // buttons to work with.
  VerticalLayout& card = AddCard(screen.safeArea, "Gate", "Treasure hunt");
  auto& gate = CardOwner(card).AddComponent<CheckGame>();
  gate.status = AddText(card, "");
  HorizontalLayout& areas = AddRow(card, "Areas");
  auto addArea = [&](const char* name) -> Button& {
    Button& area = AddButton(areas, name, ButtonLook::Quiet);
    area.Frame().Grow();
    return area;
  };
  gate.buttonA = addArea("A");
  gate.buttonB = addArea("B");
  gate.buttonC = addArea("C");
  gate.buttonStart = AddButton(card, "Start");
  gate.buttonStart->OnClick.Add(gate, "PlayGame");
  AddButton(card, "Exit", ButtonLook::Plain).OnClick.Add(round, "ExitGame");
  SceneObject& shown = CardOwner(card);
  shown.SetActive(true);
  // The start button has two listeners: PlayGame on the gate, and this one, which swaps the card
  // for the form. The form is looked up at the click, so the gate can be built before AddForm
  // runs. The captured references are to scene objects, not to locals, and stay valid after this
  // function returns.
  gate.buttonStart->Clicked.Subscribe(gate, [&shown, &round] {
    shown.SetActive(false);
    round.form->SetActive(true);
  });
  return shown;
}

void AddMenu(CampaignScreen& screen, Gameplay& game, SceneObject& controls) {
  VerticalLayout& card = AddCard(screen.safeArea, "Menu", "Treasure hunt");
  game.menu = CardOwner(card);
  AddText(card, "There are treasures all around you. How many can you find?");
  // The component is enabled last, when the menu is gone, the controls are there and the music
  // plays.
  AddButton(card, "Play", ButtonLook::Primary, Icon::Play).Clicked.Subscribe(game, [&game, &controls] {
    game.menu->SetActive(false);
    controls.SetActive(true);
    game.music->Play();
    game.SetEnabled(true);
  });
  Button& howTo = AddButton(card, "How to play", ButtonLook::Quiet);
  AddButton(card, "Exit", ButtonLook::Plain).OnClick.Add(game, "ExitGame");
  howTo.OnClick.Add(AddHowToPlay(screen.safeArea, rules), "ShowOnboardingTutorial");
}

}  // namespace

void BuildTreasureHunt(AppScene& scene) {
  CampaignScreen screen = AddCampaignScreen(scene);
  auto& game = scene.CreateObject("Game").AddComponent<Gameplay>();
  // Disabled before anything else is added, so that the game doesn't run behind the menu.
  game.SetEnabled(false);
  game.parentObjects = screen.pieces;
  PlayControls controls = AddPlayControls(screen, game);
  AddSounds(screen, game);
  GameModels models(scene.GetApp(), "campaign");
  game.treasure = AddPiece(screen, models, "Treasure", false);
  game.ghost = AddPiece(screen, models, "Ghost", true);

  SceneObject& gate = AddGate(screen, game);
  FormButtons form = AddForm(screen.safeArea, game);
  form.submit.OnClick.Add(game, "SubmitForm");
  // The reverse of the gate's start button: the form goes and the gate comes back, while the game
  // itself stays as it is.
  form.cancel.Clicked.Subscribe(game, [&game, &gate] {
    game.form->SetActive(false);
    gate.SetActive(true);
  });
  AddMenu(screen, game, controls.object);
  AddIntroduction(screen.safeArea, game, "TreasureHunt", firstLook);
  EndButtons end = AddEnd(screen.safeArea, game);
  end.again.OnClick.Add(game, "Retry");
  // The exits at the end, in the controls and on the screen for unsupported devices share the
  // operation that the menu, the gate and the back key use, so a change to ExitGame reaches them
  // all.
  for (Button* exit : {&end.exit, &controls.exit, &screen.leaveUnsupported})
    exit->OnClick.Add(game, "ExitGame");
  // Hides the notice alone; the form's own state isn't touched.
  form.closeNotice.Clicked.Subscribe(game, [&game] { game.checkForm->SetActive(false); });
  game.Owner().AddComponent<BackKey>().OnBack.Add(game, "ExitGame");
}

}  // namespace Mokura::Games
