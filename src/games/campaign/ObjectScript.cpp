/*
 * Runs one piece from its first frame to its end. A piece leaves when it is touched or when its
 * timer fires, and both ways raise Shuffle, then RemoveEnemy, and then destroy the owner. The flag
 * isGone_ is shared by both, so that only the first of them counts.
 */
#include "games/campaign/ObjectScript.h"

#include "core/events/EventManager.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

namespace Mokura::Games {

void PointsShown::Show(int points) {
  text->text = std::to_string(points);
  SceneObject& object = Owner();
  object.SetActive(true);
  // The last number may still be rising. If its fade went on, its end would switch the object off
  // under the new number.
  Tween::KillAllOf(object);
  Tween::KillAllOf(*text);
  constexpr float seconds = 0.9f, rise = 70;
  object.SetLocalScale(Vec3(0.4f));
  Tween::LocalScale(object, Vec3(1), 0.3f).SetEase(Ease::OutBack);
  UIRect& frame = *object.GetComponent<UIRect>();
  Tween::Between(object, 0.0f, rise, seconds, [&frame](float height) {
    frame.SetAnchoredPosition({0, height});
  });
  Color color = text->color.WithAlpha(1);
  // The quadratic ease keeps the number readable at first: after half the time alpha is still 1 -
  // 0.25 = 0.75.
  Tween::Between(*text, 1.0f, 0.0f, seconds,
                 [label = text.Get(), color](float alpha) { label->color = color.WithAlpha(alpha); })
      .SetEase(Ease::InQuad)
      .OnComplete([&object] { object.SetActive(false); });
}

void ObjectScript::OnFirstFrame() {
  if (Camera* camera = Camera::Main(GetApp())) player_ = camera->Owner();
  Listen(*this, &ObjectScript::OnPlay);
  Listen(*this, &ObjectScript::OnView);
  FacePlayer();
  constexpr double idlePause = 5;
  Every(idlePause, idlePause, [this] { PlayIdleSound(); });
  if (enemy) Raise(ARCollector::SetEnemy{&Owner()});
  if (!enemy || moveLikeBullet) After(shuffleTime, [this] { SpawnTreasure(); });
  if (enemy && moveLikeBullet && player_) {
    // Keeps its full length: at speed 1 the bullet covers this way in one second, from near or
    // far. It is taken now, so where the player goes during the wait before the launch doesn't
    // change it.
    direction_ = player_->Position() - Owner().Position();
    After(RandomBetween(1, 2), [this] { isLaunched_ = true; });
  }
}

void ObjectScript::OnView(const CameraEvents::ChangeViewCameraEvent& event) {
  if (event.Camera) player_ = event.Camera->Owner();
}

void ObjectScript::FacePlayer() {
  if (player_) Owner().LookAt(player_->Position());
}

void ObjectScript::OnLateUpdate() {
  if (!enemy || !playing || !player_) return;
  float seconds = GetApp().Time().Delta();
  if (moveLikeBullet) {
    if (!isLaunched_) return FacePlayer();
    Owner().SetPosition(Owner().Position() + direction_ * speed * seconds);
    return;
  }
  FacePlayer();
  Vec3 way = player_->Position() - Owner().Position();
  float distance = glm::length(way), step = speed * seconds;
  // The last step ends on the player instead of beyond: 0.01 away with a step of 0.016 lands
  // there. This also keeps a distance of 0 out of the division.
  Owner().SetPosition(distance <= step ? player_->Position() : Owner().Position() + way / distance * step);
}

void ObjectScript::OnTriggerEnter(Collider&) {
  if (!playing || isGone_) return;
  isGone_ = true;
  Raise(TreasureHuntEvent::Shuffle{enemy});
  Raise(TreasureHuntEvent::AddScore{point});
  if (enemy && hit) hit->SetTrigger("hit");
  // An enemy uses the minus display whatever its points are, and so does a treasure worth 0.
  Ref<PointsShown>& shown = enemy || point <= 0 ? pointMinus : pointPlus;
  if (shown) shown->Show(point);
  Go();
}

void ObjectScript::SpawnTreasure() {
  if (isGone_) return;
  isGone_ = true;
  Raise(TreasureHuntEvent::Shuffle{enemy});
  Go();
}

void ObjectScript::Go() {
  Raise(ARCollector::RemoveEnemy{&Owner()});
  Destroy(Owner());
}

void ObjectScript::PlayIdleSound() {
  if (idleSounds.empty() || !idleSource) return;
  idleSource->SetClip(idleSounds[size_t(RandomIndex(idleSounds.size()))]);
  idleSource->Play();
}

}  // namespace Mokura::Games
