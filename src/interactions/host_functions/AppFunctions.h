#pragma once
#include "engine/animation/ClipPlayer.h"
#include "engine/net/Http.h"
#include "interactions/host_functions/BaseInteraction.h"
#include "scene_objects/media/ExternalAudioPlayer.h"

// What scripts do with the project and the app around them: scenes, animations, sounds, videos, the web,
// messages, the viewer and its camera.
namespace Mokura::Interactions {

// Some functions take how many seconds the script has waited before the call. What has become meaningless
// meanwhile is passed over.

// --- The project's scenes
// By alias, by "scene-" and a number from 1, or by a number from 0.
struct ChangeScene : BaseInteraction {
  int Mokura_ChangeScene(Text projectId, Text target, double waited);
};
struct GetCurrentSceneAlias : BaseInteraction {
  std::string Mokura_GetCurrentSceneAlias(Text projectId);
};
struct GetCurrentSceneFileId : BaseInteraction {
  std::string Mokura_GetCurrentSceneFileId(Text projectId);
};

// --- Animations, by their purpose
class AnimationInteraction : public BaseInteraction {
 protected:
  static int Play(CreationInstance* instance, Text purpose, WrapMode wrapMode, float speed, double waited);
};
struct PlayAnimation : AnimationInteraction {
  int Mokura_PlayAnimation(Text projectId, Text name, Text purpose, Text wrapMode, float speed,
                           double waited);
};
struct PlayAnimationUID : AnimationInteraction {
  int Mokura_PlayAnimationUID(Text projectId, Text uid, Text purpose, Text wrapMode, float speed,
                              double waited);
};

// --- Sounds from the web; the script names them when it downloads them
class AudioInteraction : public BaseInteraction {
 protected:
  static ExternalAudioPlayer::Callbacks Answers(LuaCallback onDownloaded, LuaCallback onProgress = {});
};
struct DownloadExternalAudio : AudioInteraction {
  int Mokura_DownloadExternalAudio(Text nickname, Text url, LuaCallback onDownloaded);
};
struct PlayExternalAudio : BaseInteraction {
  int Mokura_PlayExternalAudio(Text nickname, bool loop);
};
struct StopExternalAudio : BaseInteraction {
  int Mokura_StopExternalAudio(Text nickname);
};
struct StopAllExternalAudio : BaseInteraction {
  int Mokura_StopAllExternalAudio();
};
struct DownloadAndPlayExternalAudio : BaseInteraction {
  int Mokura_DownloadAndPlayExternalAudio(Text nickname, Text url);
};
struct DownloadCachedExternalAudio : AudioInteraction {
  int Mokura_DownloadCachedExternalAudio(Text projectId, Text nickname, Text url, int version,
                                         LuaCallback onDownloaded, LuaCallback onProgress);
};
struct DownloadAndPlayWithPropAudio : BaseInteraction {
  int Mokura_DownloadAndPlayWithPropAudio(Text nickname, Text url, float volume, float delay, bool loop);
};

// "play", "pause" or "stop" after that many whole seconds.
struct VideoControlUID : BaseInteraction {
  int Mokura_VideoControlUID(Text projectId, Text uid, Text action, float delay);
};

// --- The web. Without any answer, the status is 0 and the text says why.
struct OpenURL : BaseInteraction {
  int Mokura_OpenURL(Text url);
};
class WebInteraction : public BaseInteraction {
 protected:
  static int Send(HttpRequest request, LuaCallback onAnswer);
};
struct GetURL : WebInteraction {
  int Mokura_GetURL(Text url, LuaCallback onAnswer);
};
struct PostURL : WebInteraction {
  int Mokura_PostURL(Text url, Text body, LuaCallback onAnswer);
};

// --- Messages
struct VariableChanged : BaseInteraction {
  int Mokura_VariableChanged(Text projectId, Text name, LuaValue value);
};
// Calls the operation of that name on the object's components.
struct SendMessage : BaseInteraction {
  int Mokura_SendComponentMessage(Text projectId, Text objectName, Text method, LuaValue value,
                                  Text valueType);

 protected:
  virtual SceneObject* GetTarget(Text projectId, Text objectName) { return ByAlias(projectId, objectName); }
};
struct SendMessageRaw : SendMessage {
 protected:
  SceneObject* GetTarget(Text projectId, Text objectName) override;  // none on the screen: that is the user's
};

// --- The viewer
struct SetUIVisible : BaseInteraction {
  int Mokura_SetUIVisible(bool visible);
};
struct ExitViewer : BaseInteraction {
  int Mokura_ExitViewer();
};
struct SwitchViewMode : BaseInteraction {
  int Mokura_SwitchViewMode(Text mode);  // "3d" or "ar"
};

// --- The main camera; zeros when there is none
struct GetCameraPosition : BaseInteraction {
  Vec3 Mokura_GetCameraPosition();
};
struct GetCameraRotation : BaseInteraction {
  Vec3 Mokura_GetCameraRotation();
};
struct GetCameraDirection : BaseInteraction {
  Vec3 Mokura_GetCameraDirection(Text direction);  // "forward", "right" or "up"
};
struct ViewportToWorldPoint : BaseInteraction {
  Vec3 Mokura_ViewportToWorldPoint(Vec3 point);
};

struct VectorDot : BaseInteraction {
  float Mokura_VectorDot(Vec3 a, Vec3 b);
};
struct VectorAdd : BaseInteraction {
  Vec3 Mokura_VectorAdd(Vec3 a, Vec3 b);
};

}  // namespace Mokura::Interactions
