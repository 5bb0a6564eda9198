// New objects: the operations of CreationManager that make them.
#include <cctype>
#include <cmath>
#include <set>
#include <stdexcept>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/TransformEvents.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/NameUtility.h"
#include "editor/CreationManager.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

using BuildModeEvents::CreationStateEvent;
using MenuEvents::MenuOpenEvent;

namespace {

// Both creation methods end their switches here. At that point made is still null, so the throw
// keeps RecordCreation(*made) from being reached with nothing in it.
[[noreturn]] void RefuseType() { throw std::out_of_range("creationType"); }

// "Armchair" for the library's "11_furnitures_01_armchair-01".
std::string NameInLists(const std::string& objectId) {
  std::string name = NameUtility::DisplayName(objectId);
  // Cuts the trailing number together with the space before it: "Chair 01" becomes "Chair", while
  // a digit inside the name stays.
  size_t end = name.find_last_not_of("0123456789 ");
  // A name made only of digits and spaces has no such end and is kept whole rather than emptied.
  if (end != name.npos) name.resize(end + 1);
  // toupper is undefined for negative values, which a plain char can hold for bytes beyond ASCII,
  // hence the cast.
  if (!name.empty()) name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
  return name;
}

// Users choose objects from lists by their names, and scripts find them by these.
std::string FreeName(const App& app, const std::string& name) {
  std::set<std::string> taken;
  for (auto* data : app.FindComponents<ComponentMetaData>(true)) taken.insert(data->metaData.aliasName);
  std::string free = name;
  // The first one keeps the bare name and counting starts at 2. With "Text" and "Text 2" taken the
  // result is "Text 3"; with "Text" and "Text 3" taken, the gap is filled by "Text 2".
  for (int number = 2; taken.contains(free); ++number) free = name + " " + std::to_string(number);
  return free;
}

}  // namespace

Vec3 CreationManager::SnapToGrid(Vec3 position) {
  // Only x and z go to whole units; the height stays as it was hit.
  return {RoundHalfToEven(position.x), position.y, RoundHalfToEven(position.z)};
}

CreationManager::ImportSettings CreationManager::SettingsFor(Vec3 position, const std::string& name) const {
  ImportSettings settings{.Position = position, .SceneFileId = CurrentFileId()};
  // The metadata is optional and starts out empty, so it has to exist before its fields are
  // written.
  settings.MetaData.emplace();
  settings.MetaData->aliasName = FreeName(GetApp(), name);
  settings.MetaData->uid = NewGuid();
  return settings;
}

// Turns flat things towards the camera in whole steps, and only as far as needed to bring it
// within 48 degrees of their front. At 60 degrees aside, (60 - 48) / 22.5 rounds up to 1 step, a
// turn of 22.5, which leaves 37.5. At -100 it takes 3 steps, so -67.5, which leaves 32.5 on that
// side.
CreationManager::ImportSettings CreationManager::SettingsForFlat(Vec3 position,
                                                                 const std::string& name) const {
  constexpr float farthestAside = 48, step = 22.5f;  // degrees
  ImportSettings settings = SettingsFor(position, name);
  // Without a camera there is nothing to face, and Turn keeps its default.
  if (!activeCamera_) return settings;
  const SceneObject& world = *creationHolder;  // in AR it may be turned
  // Both points are taken into the holder's space before they are subtracted, so the angle is
  // relative to the holder's own axes, however it is turned.
  Vec3 toCamera = world.ToLocal(activeCamera_->Owner().Position()) - world.ToLocal(position);
  // Zero is along +z and positive angles lead towards +x. Height plays no part, and a camera
  // exactly above gives 0, so no turn.
  float aside = ToDegrees(std::atan2(toCamera.x, toCamera.z));
  float steps = std::ceil(std::max(0.0f, std::abs(aside) - farthestAside) / step);
  // The steps were counted without a sign; this gives them back the side the camera is on.
  settings.Turn = std::copysign(steps * step, aside);
  return settings;
}

void CreationManager::RecordCreation(SceneObject& object) {
  std::string scene = CurrentFileId();
  // Without a current scene there is nothing to record the creation under, so it is skipped.
  if (!scene.empty()) ActivityManager->RecordCreationActivity(object, scene);
}

void CreationManager::InstantiateObject(Vec3 position) {
  if (!selectedTemplate_) return Logger::Warning("No object was chosen to be placed");
  std::string name = selectedTemplate_->Name();
  // Whatever needs the finished object happens in this callback, not after Create. It holds its
  // own copy of the name and so does not depend on what selectedTemplate_ is when it runs.
  auto finish = [this, name](SceneObject& object) {
    SelectAnchorObject(object);
    // The numbered name is set first, so the record and the event both get an object that already
    // has it.
    object.SetName(name + NextIdCreation());
    RecordCreation(object);
    Raise(BuildModeEvents::CreateObjectEvent{&object});
  };
  auto settings = SettingsFor(position, NameInLists(name));
  object3DManager_->Create(*selectedTemplate_, settings, finish);
}

void CreationManager::CreationMobile(CreationType creationType, Vec3 hitPoint) {
  SceneObject* made = nullptr;
  switch (creationType) {
    case CreationType::Object:
      InstantiateObject(hitPoint);
      Raise(CreationStateEvent{CreationState::Select});
      Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
      // Returns instead of breaking: made is null here, and the callback of InstantiateObject does
      // the recording.
      return Raise(BuildModeEvents::RecordActivityEvent());
    case CreationType::Text: {
      TextBase& text = textManager_->Create(SettingsForFlat(hitPoint, "Text"));
      made = &text.Owner();
      text.InitDefaultFont();
      Raise(CreationStateEvent{CreationState::Select});
      Raise(MenuOpenEvent{MenuIds::TextMenu});
      SelectAnchorObject(*made);
      break;
    }
    case CreationType::Image:
      made = &imageManager_->Create(SettingsForFlat(hitPoint, "Picture")).Owner();
      Raise(CreationStateEvent{CreationState::Image});
      Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
      Raise(MenuOpenEvent{MenuIds::ImageMenu});
      // The event carries the manager's selection, not made, so selectedImage has to be set by
      // this point.
      Raise(BuildModeEvents::EditImageEvent{imageManager_->selectedImage.Get()});
      break;
    case CreationType::Video:
      made = &videoManager_->Create(SettingsForFlat(hitPoint, "Video")).Owner();
      Raise(CreationStateEvent{CreationState::Video});
      Raise(BuildModeEvents::EditVideoEvent{videoManager_->selectedVideo.Get()});
      Raise(MenuOpenEvent{MenuIds::VideoMenu});
      break;
    case CreationType::Annotation:
      made = &annotationManager_->Create(SettingsFor(hitPoint, "Note")).Owner();
      Raise(CreationStateEvent{CreationState::Annotation});
      Raise(MenuOpenEvent{MenuIds::AnnotationMenu});
      break;
    default:
      RefuseType();
  }
  RecordCreation(*made);
  Raise(BuildModeEvents::RecordActivityEvent());
}

// Unlike on mobile, a new text goes straight into editing, while pictures, videos and notes share
// one ending that selects them.
void CreationManager::CreationDesktop(CreationType creationType, Vec3 hitPoint) {
  SceneObject* made = nullptr;
  switch (creationType) {
    case CreationType::Object:
      InstantiateObject(hitPoint);
      Raise(CreationStateEvent{CreationState::Transform});
      Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
      return Raise(BuildModeEvents::RecordActivityEvent());
    case CreationType::Text: {
      TextBase& text = textManager_->Create(SettingsForFlat(hitPoint, "Text"));
      text.InitDefaultFont();
      Raise(CreationStateEvent{CreationState::Text});
      Raise(TransformEvents::EditTextEvent{textManager_->SelectedText.Get()});
      SelectAnchorObject(text.Owner());
      RecordCreation(text.Owner());
      // This case has already selected and recorded its text; going on to the shared ending would
      // do both twice and replace the Text state with Select.
      return Raise(BuildModeEvents::RecordActivityEvent());
    }
    case CreationType::Image:
      made = &imageManager_->Create(SettingsForFlat(hitPoint, "Picture")).Owner();
      break;
    case CreationType::Video:
      made = &videoManager_->Create(SettingsForFlat(hitPoint, "Video")).Owner();
      break;
    case CreationType::Annotation:
      made = &annotationManager_->Create(SettingsFor(hitPoint, "Note")).Owner();
      break;
    default:
      RefuseType();
  }
  RecordCreation(*made);
  Raise(CreationStateEvent{CreationState::Select});
  SelectAnchorObject(*made);
  Raise(BuildModeEvents::RecordActivityEvent());
}

}  // namespace Mokura::Editor
