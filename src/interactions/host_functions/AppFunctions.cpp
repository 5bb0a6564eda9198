/*
 * Carries out what scripts ask of the project and the app: names and texts become scenes, objects
 * and modes, and the work is then handed to the services that do it. Calls that a script has put
 * off work out when they were asked for, and the runner's record of scenes decides whether they
 * still count. Downloads of sounds, orders to videos and addresses to open are counted before they
 * start. Most operations return 0 whether or not anything was done, so a script can't tell from
 * the result.
 */
#include "interactions/host_functions/AppFunctions.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "assets/objects/CustomComponentAnimationController.h"
#include "backend/FromApp.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectEvents.h"
#include "core/project/ScriptedViewer.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/LowerCase.h"
#include "engine/base/ReplaceAll.h"
#include "engine/device/AddressOpener.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "scene_objects/instances/CreationInstanceVideo.h"

namespace Mokura::Interactions {

using Text = std::string_view;

// --- The project's scenes

namespace {

// An alias wins over a number, so a scene with the alias "2" is found by that first. Otherwise
// "scene-3" and "2" both mean the scene with index 2: the prefix sets `first` to 1, and 2 + 1
// matches 3. The sum is made in 64 bits, so that a large index can't overflow. Text that isn't an
// integer gives null.
SceneInfoDataPtr FindScene(const SceneProjectDataManager::ProjectScene& project, Text target) {
  if (auto scene = project.GetSceneFromAlias(std::string(target))) return scene;
  constexpr Text prefix = "scene-";
  int first = target.find(prefix) == Text::npos ? 0 : 1;
  std::string number = ReplaceAll(target, prefix, "");
  int wanted;
  if (!ParseInteger(number, wanted)) return nullptr;
  auto& scenes = project.SceneInfoList;
  auto found = std::find_if(scenes.begin(), scenes.end(),
                            [&](auto& scene) { return int64_t(scene->SceneInfo->index) + first == wanted; });
  return found == scenes.end() ? nullptr : *found;
}

// Throws instead of giving null, because both callers below read a field straight from the result.
const PmokLoader::SceneInfo& CurrentScene(const SceneProjectDataManager& projects,
                                          const std::string& projectId) {
  auto project = projects.GetProjectScene(projectId);
  auto scene = project ? project->CurrentScene() : nullptr;
  if (!scene) throw std::runtime_error("the project has no current scene");
  return *scene->SceneInfo;
}

}  // namespace

int ChangeScene::Mokura_ChangeScene(Text projectId, Text target, double waited) {
  auto project = projectDataManager->GetProjectScene(ProjectOr(projectId));
  auto scene = project ? FindScene(*project, target) : nullptr;
  if (!scene) return 0;
  double askedAt = TimeBefore(waited);
  LuaRunner* runner = Runner(scene->ProjectId);
  // A later choice of another scene wins. Called at 10 after waiting 3 seconds, this change was
  // asked for at 7, and one that was asked for at 8 turns it down. Without a runner there is
  // nothing to compare with, and the change goes ahead.
  if (runner && !runner->scenes.MayLeadTo(scene, askedAt)) return 0;
  // Has to come before the scene is set: entering the scene uses up this time, and without it the
  // moment of entering would count as the time of the choice.
  if (runner) runner->scenes.SetAskedAt(askedAt);
  projectDataManager->SetCurrentSceneByFileId(scene->ProjectId, scene->SceneInfo->fileId, false);
  return 0;
}

std::string GetCurrentSceneAlias::Mokura_GetCurrentSceneAlias(Text projectId) {
  return CurrentScene(*projectDataManager, ProjectOr(projectId)).sceneAlias;
}
std::string GetCurrentSceneFileId::Mokura_GetCurrentSceneFileId(Text projectId) {
  return CurrentScene(*projectDataManager, ProjectOr(projectId)).fileId;
}

// --- Animations

namespace {

// A name in any case or the number of a mode will do. "Clamp" is a second name for Once, and what
// matches no row becomes Default.
WrapMode ParseWrapMode(Text text) {
  constexpr std::pair<Text, WrapMode> names[] = {
      {"Default", WrapMode::Default},   {"Once", WrapMode::Once},
      {"Clamp", WrapMode::Once},        {"Loop", WrapMode::Loop},
      {"PingPong", WrapMode::PingPong}, {"ClampForever", WrapMode::ClampForever}};
  std::string wanted = LowerCase(text);
  int number = -1;
  ParseInteger(text, number);
  for (auto& [name, mode] : names) {
    if (wanted == LowerCase(name) || number == int(mode)) return mode;
  }
  return WrapMode::Default;
}

}  // namespace

int AnimationInteraction::Play(CreationInstance* instance, Text purpose, WrapMode wrapMode, float speed,
                               double waited) {
  auto* animation = instance ? instance->GetComponent<CustomComponentAnimationController>() : nullptr;
  if (!animation) return 0;
  LuaRunner* runner = Runner(instance->ProjectId);
  // A play that was put off is dropped when a scene was shown since it was asked for, unless that
  // change was asked for at the same time or the task outlasts scenes. Asked for at 5 and called
  // at 8, it is dropped if a scene came at 6 by a choice made at 6, but kept if that change was
  // asked for at 5 as well.
  bool isOver =
      runner && !Machine().CurrentTask().outlastsScenes && !runner->scenes.IsAwaited(TimeBefore(waited));
  if (!isOver) animation->DelayPlayAnimation(std::string(purpose), wrapMode, speed, 0);
  return 0;
}

int PlayAnimation::Mokura_PlayAnimation(Text projectId, Text name, Text purpose, Text wrapMode, float speed,
                                        double waited) {
  return Play(Instance(projectId, name), purpose, ParseWrapMode(wrapMode), speed, waited);
}
int PlayAnimationUID::Mokura_PlayAnimationUID(Text projectId, Text uid, Text purpose, Text wrapMode,
                                              float speed, double waited) {
  // Here "ping pong" with a space is accepted too, a spelling that isn't among the names of
  // ParseWrapMode.
  WrapMode mode = LowerCase(wrapMode) == "ping pong" ? WrapMode::PingPong : ParseWrapMode(wrapMode);
  return Play(InstanceUID(projectId, uid), purpose, mode, speed, waited);
}

// --- Sounds

namespace {

// Each takes memory or waits for its time.
constexpr size_t mostMedia = 100;
constexpr double mediaSeconds = 10;

}  // namespace

// A callback that is nil stays unset. The others go through Later while the script's call still
// runs, and the lambdas keep what it returns for the time when the player reports.
ExternalAudioPlayer::Callbacks AudioInteraction::Answers(LuaCallback onDownloaded, LuaCallback onProgress) {
  ExternalAudioPlayer::Callbacks callbacks;
  if (!onDownloaded.IsNil()) {
    callbacks.onDownloaded = [call = Machine().Later(onDownloaded)](auto& sound) { call({sound.nickname}); };
  }
  if (!onProgress.IsNil()) {
    callbacks.onProgress = [call = Machine().Later(onProgress)](auto& nickname, float downloaded,
                                                                float length) {
      call({nickname, double(downloaded), double(length)});
    };
  }
  return callbacks;
}

// Counted before the player is asked, as in the other downloads below. The script gives no project
// id here, so the calling program's own project is passed on.
int DownloadExternalAudio::Mokura_DownloadExternalAudio(Text nickname, Text url, LuaCallback onDownloaded) {
  Machine().CountRequest("sounds", mostMedia, mediaSeconds);
  ExternalAudioPlayer::Instance().DownloadAudio(ProjectOr(), std::string(nickname), std::string(url),
                                                Answers(onDownloaded));
  return 0;
}

int PlayExternalAudio::Mokura_PlayExternalAudio(Text nickname, bool loop) {
  ExternalAudioPlayer::Instance().PlayAudio(std::string(nickname), loop, 100, ProjectOr());
  return 0;
}

int StopExternalAudio::Mokura_StopExternalAudio(Text nickname) {
  ExternalAudioPlayer::Instance().StopAudio(std::string(nickname), AudioContextType::Default);
  return 0;
}

int StopAllExternalAudio::Mokura_StopAllExternalAudio() {
  ExternalAudioPlayer::Instance().StopAllAudio(true);
  return 0;
}

int DownloadAndPlayExternalAudio::Mokura_DownloadAndPlayExternalAudio(Text nickname, Text url) {
  Machine().CountRequest("sounds", mostMedia, mediaSeconds);
  ExternalAudioPlayer::Instance().DownloadAndPlayAudio(std::string(nickname), std::string(url), ProjectOr());
  return 0;
}

// Unlike its neighbours this takes a project id, and an empty one isn't replaced by the caller's
// project. The test for a runner stands before the count, so a call that finds none isn't counted.
int DownloadCachedExternalAudio::Mokura_DownloadCachedExternalAudio(Text projectId, Text nickname, Text url,
                                                                    int version, LuaCallback onDownloaded,
                                                                    LuaCallback onProgress) {
  if (!Runner(projectId)) return 0;
  Machine().CountRequest("sounds", mostMedia, mediaSeconds);
  ExternalAudioPlayer::Instance().DownloadCachedAudio(std::string(projectId), std::string(nickname),
                                                      std::string(url), version, false, 1, false,
                                                      Answers(onDownloaded, onProgress));
  return 0;
}

int DownloadAndPlayWithPropAudio::Mokura_DownloadAndPlayWithPropAudio(Text nickname, Text url, float volume,
                                                                      float delay, bool loop) {
  Machine().CountRequest("sounds", mostMedia, mediaSeconds);
  ExternalAudioPlayer::Instance().DownloadAndPlayAudioWithProp(
      std::string(nickname), std::string(url), {.loop = loop, .volume = volume, .delay = delay},
      AudioContextType::Default, ProjectOr(), {});
  return 0;
}

// The count comes before the lookup, so orders to unknown objects count too.
int VideoControlUID::Mokura_VideoControlUID(Text projectId, Text uid, Text action, float delay) {
  Machine().CountRequest("orders to videos", mostMedia, mediaSeconds);
  SceneObject* object = ByUID(projectId, uid);
  Ref<CreationInstanceVideo> video = object ? object->GetComponent<CreationInstanceVideo>() : nullptr;
  // A coroutine without captures on purpose: its parameters are copied into the coroutine's own
  // frame and outlast this call, while captures would end with the lambda. The reference is tested
  // inside, since the video may have gone during the delay.
  auto control = [](Ref<CreationInstanceVideo> video, std::string action) -> Routine {
    if (video) video->VideoControl(action, 0);
    co_return;
  };
  if (video) {
    constexpr float nextFrame = 0.001f;  // not before: the same tap may lead to the scene that has the video
    // Fractions are cut off: 2.7 waits 2 seconds, while 0.9 becomes 0 and a negative delay stays
    // at or below 0, so that nextFrame takes over for both.
    Machine().RunEngineRoutine(std::string(projectId), {std::max(std::trunc(delay), nextFrame)},
                               control(video, std::string(action)));
  }
  return 0;
}

// --- The web

int OpenURL::Mokura_OpenURL(Text url) {
  std::string address(url);
  Machine().CountRequest("addresses to open", 10, 60);
  Logger::Info("Let's open this URL:" + address);
  // A failure only reaches the log; the script gets 0 either way.
  Result<void> opened = App::Current().Service<AddressOpener>().Open(address);
  if (!opened) Logger::Error(opened.Error());
  return 0;
}

int WebInteraction::Send(HttpRequest request, LuaCallback onAnswer) {
  constexpr int mostOpen = 50;
  // 10 * 1,048,576 = 10,485,760 bytes, the limit for the text that is sent and for the reply
  // alike.
  constexpr size_t mostBytes = 10 << 20;
  // With 50 requests open the next one throws. Both checks stand before the increment, because
  // only an answer lowers the count again and a refused request never gets one.
  if (*Machine().openWebRequests >= mostOpen) throw std::runtime_error("too many requests are on their way");
  if (request.body.size() > mostBytes) throw std::runtime_error("the text is too long to be sent");
  request.maxReply = mostBytes;
  ++*Machine().openWebRequests;
  // Without a callback an empty function takes its place, so the answer needs no special case and
  // the count still goes down.
  auto tell = onAnswer.IsNil() ? [](const LuaArguments&) {} : Machine().Later(onAnswer);
  // The project is read now, while the script's task is the current one; another may be current
  // when the answer comes.
  request = FromProject(std::move(request), Machine().CurrentTask().projectId);
  // Copied before the request is moved away below. Without a '?' the whole address is kept, since
  // find then gives npos.
  std::string address = request.address.substr(0, request.address.find('?'));  // a query may hold a secret
  SendRequest(Machine(), std::move(request), [tell, address, &machine = Machine()](HttpResponse& answer) {
    // Comes before the script is told, so that its callback can send the next request even if 50
    // were open: this one's place is free by then.
    --*machine.openWebRequests;
    // A reply such as 404 is whole as well, and the script gets 404 with its text. Only without a
    // reply does it get 0 and the error.
    bool isWhole = answer.Ok() || answer.outcome == HttpOutcome::HttpError;
    if (!isWhole) Logger::Warning("a script gets no answer from " + address + ": " + answer.error);
    tell({isWhole ? double(answer.status) : 0, isWhole ? std::string(answer.Text()) : answer.error});
  });
  return 0;
}

int GetURL::Mokura_GetURL(Text url, LuaCallback onAnswer) {
  return Send(HttpRequest(std::string(url)), onAnswer);
}
int PostURL::Mokura_PostURL(Text url, Text body, LuaCallback onAnswer) {
  return Send(HttpRequest::Post(std::string(url), body, "application/json"), onAnswer);
}

// --- Messages

int VariableChanged::Mokura_VariableChanged(Text projectId, Text name, LuaValue value) {
  // The name is copied because a Text lasts only during the call, while the routine may go on
  // after it.
  if (Runner(projectId))
    Machine().RunRoutine(std::string(projectId), "OnVariableChanged", {std::string(name), value});
  return 0;
}

namespace {

template <class T>
T Read(const LuaValue& value) {  // empty or 0 for what isn't of that kind
  T read{};
  return value.Read(read) ? read : T{};
}

// Gives one entry for each item: one of another kind becomes empty or 0 instead of being left out,
// so 1, "x", 3 read as numbers gives 1, 0, 3.
template <class T>
std::vector<T> ReadList(const LuaValue& value) {
  std::vector<T> items;
  for (auto& item : value.ListItems()) items.push_back(Read<T>(item));
  return items;
}

// Nothing for an unknown type.
std::optional<OperationArgument> ToArgument(const LuaValue& value, const std::string& type) {
  // Tested before the type, so nil is sent as an empty argument even with an unknown type, while
  // any other value of an unknown type stops the message.
  if (value.IsNil()) return OperationArgument();
  if (type == "string") return Read<std::string>(value);
  if (type == "number" || type == "int" || type == "float") return Read<double>(value);
  if (type == "bool") return value.IsTrue();
  if (type == "stringlist") return ReadList<std::string>(value);
  if (type == "numberlist") return ReadList<double>(value);
  return std::nullopt;
}

}  // namespace

// The target comes from a virtual method, so the raw variant changes only how the object is found
// and shares the rest.
int SendMessage::Mokura_SendComponentMessage(Text projectId, Text objectName, Text method, LuaValue value,
                                             Text valueType) {
  SceneObject* target = GetTarget(projectId, objectName);
  auto argument = ToArgument(value, LowerCase(valueType));
  if (target && argument) target->SendMessage(method, *argument);
  return 0;
}

// An object under a canvas on the screen counts as not found, and its message is dropped. One
// under another kind of canvas, or under none, is returned.
SceneObject* SendMessageRaw::GetTarget(Text projectId, Text objectName) {
  SceneObject* target = ByRawName(projectId, objectName);
  const Canvas* canvas = target ? target->GetComponentInParent<Canvas>() : nullptr;
  return canvas && canvas->IsOnScreen() ? nullptr : target;
}

// --- The viewer

int SetUIVisible::Mokura_SetUIVisible(bool visible) {
  for (auto* controls : App::Current().FindComponents<IHideableControls>()) controls->SetUIVisible(visible);
  return 0;
}

int ExitViewer::Mokura_ExitViewer() {
  App::Current().LoadScene(AppScenes::Home);
  return 0;
}

// Any other word, or an app scene without view modes, leaves the view as it is.
int SwitchViewMode::Mokura_SwitchViewMode(Text mode) {
  auto* modes = App::Current().FindComponent<IViewModes>();
  std::string wanted = LowerCase(mode);
  if (modes && wanted == "3d") modes->Switch3DMode();
  if (modes && wanted == "ar") modes->SwitchARMode();
  return 0;
}

// --- The main camera

Vec3 GetCameraPosition::Mokura_GetCameraPosition() {
  Camera* camera = Camera::Main();
  return camera ? camera->Owner().Position() : Zero;
}
Vec3 GetCameraRotation::Mokura_GetCameraRotation() {
  Camera* camera = Camera::Main();
  return camera ? camera->Owner().EulerAngles() : Zero;
}
// An unknown word gives zeros too, so a script can't tell it from a missing camera.
Vec3 GetCameraDirection::Mokura_GetCameraDirection(Text direction) {
  Camera* camera = Camera::Main();
  std::string wanted = LowerCase(direction);
  if (camera && wanted == "forward") return camera->Owner().ForwardDirection();
  if (camera && wanted == "right") return camera->Owner().RightDirection();
  if (camera && wanted == "up") return camera->Owner().UpDirection();
  return Zero;
}
Vec3 ViewportToWorldPoint::Mokura_ViewportToWorldPoint(Vec3 point) {
  Camera* camera = Camera::Main();
  return camera ? camera->ViewportToWorld(point) : Zero;
}

float VectorDot::Mokura_VectorDot(Vec3 a, Vec3 b) { return glm::dot(a, b); }
Vec3 VectorAdd::Mokura_VectorAdd(Vec3 a, Vec3 b) { return a + b; }

}  // namespace Mokura::Interactions
