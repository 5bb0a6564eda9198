#pragma once
#include <array>
#include <vector>

#include "core/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "games/letters/TracingParts.h"

namespace Mokura::Games {

// Where the finger is, by the tag of what lies below it.
namespace TracingTags {
inline constexpr char Letter[] = "Letter", Point[] = "TracingPoint", Background[] = "Background",
                      Line[] = "LineRenderer";
}

// The game on the page of a book: a finger draws a letter, stroke by stroke, from checkpoint to checkpoint. A
// right stroke stays, a wrong one vanishes. Beside it lie three things that sound when they are tapped.
class TracingHandler final : public Component {
 public:
  std::vector<Ref<SceneObject>> letters;
  inline static size_t currentLetterIndex = 0;
  Wired<LineRendererAttributes> lineRendererTemplate{"lineRendererTemplate"};
  Wired<SceneObject> circlePointTemplate{"circlePointTemplate"};
  Ref<SceneObject> hand, EffectObj;  // go with the finger; the effect only while it draws
  bool showCursor = true;
  AudioClipPtr cheeringSound, positiveSound, wrongSound;
  Wired<Camera> tracingCamera{"tracingCamera"};
  Wired<SceneObject> lineParent{"lineParent"};
  Ref<SceneObject> TracingGameParent;                        // the camera's, while the game is closed
  std::vector<Ref<SceneObject>> objectToShow, objectToHide;  // when a letter is done
  std::vector<Ref<AudioSource>> objectHijaiyahTap;           // the three that sound
  std::vector<Ref<SceneObject>> objectHijaiyah;              // appear at the end once all three were tapped

  void LoadLetter();
  void RefreshProcess();
  void ResetGameTracing();
  void CheckHijaiyahTap(int pos);
  void CloseTracingGame();
  bool IsLetterDone() const { return letterDone_; }

  void TouchLetterHandle(const SceneObject& object, bool isTouchBegain, Vec3 touchPos);
  void EndTouchLetterHandle();
  static bool PreviousLettersPartsSucceeded(const TracingPart& part, const std::vector<TracingPart*>& parts);

  void OnComponentEnabled() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnComponentDisabled() override;

 private:
  SceneObject* CurrentLetter() const;
  std::vector<TracingPart*> Parts() const;  // the current letter's strokes
  void FollowTouch(const Touch& touch);
  void TakeStep(Vec3 place, bool isBegin);
  void EndTouch();
  void BeginStroke(const SceneObject& object, Vec3 touchPos);
  void ExtendStroke(Vec3 touchPos);
  TracingPart* FindDrawnPart() const;
  void CheckLetterDone();
  void Celebrate();
  void WrapPresent();  // until the next letter is done
  void InstaitaeCirclePoint(Vec3 position, LineRendererAttributes& line);
  Routine SmoothCurrentLine(Ref<LineRendererAttributes> line);
  void RefreshLines();
  void HideLetters();
  void ResetParent();

  bool letterDone_ = false, setRandomColor_ = true;
  // The touch under way.
  bool clickStarted_ = false, clickBeganOrMovedOutOfLetterArea_ = false;
  std::vector<int> currentTracingPoints_;
  int previousTracingPointIndex_ = 0;
  Vec3 previousPosition_{0};
  std::vector<Vec3> touched_;  // where the finger was in each frame
  Ref<LineRendererAttributes> currentLineRender_;

  std::array<bool, 3> hijaiyahTap_{};
  bool hijaiyahTapDone_ = false;
};

}  // namespace Mokura::Games
