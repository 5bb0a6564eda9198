/*
 * Builds the table of functions that scripts can call and enters it into an interpreter. Each row
 * joins a class, its operation and its Lua name in one object, which registers itself when asked.
 * The table is made at its first use and then kept, so the same objects serve every program; the
 * machine and the project data that they work on are static members of their base class.
 */
#include "interactions/host_functions/InteractionConfig.h"

#include "interactions/host_functions/AppFunctions.h"
#include "interactions/host_functions/ObjectFunctions.h"
#include "interactions/host_functions/TweenFunctions.h"

namespace Mokura::Interactions {

namespace {

// One row of the table: a class, its operation, and the name under which scripts know it.
template <class Interaction, class Operation>
std::unique_ptr<BaseInteraction> Row(const char* luaName, Operation operation) {
  // Deriving here supplies RegisterInteraction for whatever signature the operation has, so the
  // interaction classes themselves needn't implement it.
  struct Registered final : Interaction {
    Registered(const char* luaName, Operation operation) : luaName(luaName), operation(operation) {}
    void RegisterInteraction(LuaInterpreter& program) override {
      program.SetFunction(luaName, ToLuaFunction(*this, operation));
    }
    const char* luaName;
    Operation operation;
  };
  return std::make_unique<Registered>(luaName, operation);
}
// ROW(LookAt) becomes Row<LookAt>("Mokura_LookAt", &LookAt::Mokura_LookAt). An operation that
// isn't named after its class needs a direct call of Row, as the two for messages show.
#define ROW(name) Row<name>("Mokura_" #name, &name::Mokura_##name)

std::vector<std::unique_ptr<BaseInteraction>> MakeTable() {
  std::unique_ptr<BaseInteraction> rows[] = {
      ROW(FindObject),
      ROW(Duplicate),
      ROW(Destroy),
      ROW(GetObjectPosition),
      ROW(SetObjectPosition),
      ROW(SetObjectGlobalPosition),
      ROW(GetObjectRotation),
      ROW(SetObjectRotation),
      ROW(GetObjectScale),
      ROW(SetObjectScale),
      ROW(VariableChanged),
      Row<SendMessage>("Mokura_SendMessage", &SendMessage::Mokura_SendComponentMessage),
      ROW(ChangeScene),
      ROW(GetCurrentSceneAlias),
      ROW(GetCurrentSceneFileId),
      ROW(TweenPosition),
      ROW(TweenRotation),
      ROW(TweenScale),
      ROW(StartCoroutine),
      ROW(SetLayer),
      ROW(PlayAnimation),
      ROW(PlayAnimationUID),
      ROW(LookAt),
      ROW(LookAtCam),
      ROW(GetCameraPosition),
      ROW(GetCameraRotation),
      ROW(GetCameraDirection),
      ROW(FindObjectRawName),
      Row<SendMessageRaw>("Mokura_SendMessageRaw", &SendMessageRaw::Mokura_SendComponentMessage),
      ROW(GetObjectPositionRaw),
      ROW(SetObjectPositionRaw),
      ROW(GetObjectRotationRaw),
      ROW(SetObjectRotationRaw),
      ROW(GetObjectScaleRaw),
      ROW(SetObjectScaleRaw),
      ROW(DownloadExternalAudio),
      ROW(PlayExternalAudio),
      ROW(StopExternalAudio),
      ROW(StopAllExternalAudio),
      ROW(DownloadAndPlayExternalAudio),
      ROW(DownloadCachedExternalAudio),
      ROW(DownloadAndPlayWithPropAudio),
      ROW(FindObjectUID),
      ROW(TweenPositionUID),
      ROW(TweenScaleUID),
      ROW(TweenRotationUID),
      ROW(TweenShowUID),
      ROW(TweenHideUID),
      ROW(OpenURL),
      ROW(GetURL),
      ROW(PostURL),
      ROW(CreateBody),
      ROW(SetKinematic),
      ROW(EnableCollider),
      ROW(SetColliderConstraint),
      ROW(SetUIVisible),
      ROW(ExitViewer),
      ROW(SwitchViewMode),
      ROW(VectorDot),
      ROW(VectorAdd),
      ROW(ViewportToWorldPoint),
      ROW(VideoControlUID),
  };
  // The rows are moved out of an array because the elements of an initializer list are const, and
  // a unique_ptr can't be copied from there into the vector.
  return {std::make_move_iterator(std::begin(rows)), std::make_move_iterator(std::end(rows))};
}

}  // namespace

const std::vector<std::unique_ptr<BaseInteraction>>& InteractionConfig::Interactions() {
  static const auto table = MakeTable();
  return table;
}

void InteractionConfig::RegisterAllInteractions(LuaInterpreter& program) {
  for (auto& interaction : Interactions()) interaction->RegisterInteraction(program);
}

// The table itself stays. Afterwards Runner gives null and lookups by name find nothing, but
// Machine dereferences the empty reference, so it mustn't be used until a machine is set again.
void InteractionConfig::Clear() {
  BaseInteraction::mainMachine = {};
  BaseInteraction::projectDataManager = {};
}

}  // namespace Mokura::Interactions
