/*
 * Switches between the desk and the open book and fits the page's camera into its part of the
 * screen. Whether the book is open is kept in one place, the active state of the game's object:
 * taps, Back and the update read it, and Show sets it together with the panels and the sun.
 */
#include "games/letters/LetterDesk.h"

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/device/Screen.h"
#include "engine/input/GestureHost.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "interactions/sounds/SoundManager.h"

namespace Mokura::Games {

using Interactions::SoundManager;

void LetterDesk::OnFirstFrame() {
  // Another scene may have left a manager behind; a new one is made only when there is none.
  if (!SoundManager::Instance) CreateObject("SoundManager").AddComponent<SoundManager>();
  SoundManager::Instance->PlayBGM("workshop", 0.35f);
  SoundManager::Instance->SetMuteBGM(GetApp().Service<Preferences>().GetInt("BGM", 1) == 0);
  auto tap = GetApp().Service<GestureHost>().Add<TapGesture>(*this);
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    // Taps count only while the book is closed, and by the point where the finger came down.
    if (gesture.State() == GestureState::Ended && !game->Owner().IsActive()) TapDesk(gesture.StartFocus());
  });
}

void LetterDesk::OnComponentDestroyed() {
  if (SoundManager::Instance) SoundManager::Instance->StopBGM();
}

void LetterDesk::CloseBook() {
  // Closes the game while its object is still active; Show switches that off afterwards.
  game->CloseTracingGame();
  Show(false);
}

void LetterDesk::Back() {
  if (game->Owner().IsActive()) return CloseBook();
  std::string former = GameStatic::GetPreviousMenu();
  // The former menu's name may not belong to a scene, and then the way leads home.
  GetApp().LoadScene(GetApp().HasScene(former) ? former : AppScenes::Home);
}

void LetterDesk::ChooseLetter(int index) {
  // LoadLetter takes no argument and the index is static, so it has to be set first. It counts in
  // the order of LetterShapes, as the buttons do.
  TracingHandler::currentLetterIndex = size_t(index);
  game->LoadLetter();
}

void LetterDesk::OnUpdate() {
  // The page's area can change while the book is open, for example when the device is turned.
  if (game->Owner().IsActive()) FitPage();
}

void LetterDesk::TapDesk(Vec2 point) {
  auto hit = GetApp().Service<PhysicsWorld>().Cast(eye->ScreenRay(point));
  if (hit && hit->collider->Owner().IsChildOf(*book)) OpenBook();
}

void LetterDesk::Show(bool isOpen) {
  game->Owner().SetActive(isOpen);
  gamePanel->SetActive(isOpen);
  deskPanel->SetActive(!isOpen);
  sun->SetLocalEulerAngles({52, isOpen ? 35.0f : 215.0f, 0});  // the page is looked at from the other side
  if (isOpen) FitPage();
}

void LetterDesk::FitPage() {
  constexpr Vec2 needed{7.6f, 11};  // a letter with the present below it
  Rect area = pageArea->ScreenArea();
  Vec2 screen = GetApp().Service<Screen>().Size();
  Camera& camera = *game->tracingCamera;
  camera.viewport = {area.x / screen.x, area.y / screen.y, area.width / screen.x, area.height / screen.y};
  // Half the height that is seen. An area of 400 by 500 needs max(11, 9.5) / 2 = 5.5; a narrow one
  // of 300 by 600 needs 15.2 / 2 = 7.6, so that the width still fits. The 1 guards against an area
  // without width.
  camera.orthographicSize = std::max(needed.y, needed.x * area.height / std::max(area.width, 1.0f)) / 2;
}

}  // namespace Mokura::Games
