/*
 * Makes, numbers, shows and removes annotation points. New points and loaded ones both pass
 * through Add, which enters them in Annotations and gives them the look of the current mode.
 * SelectedPoint, the mode and IsShowingAnnotation are the state that panels depend on; taps, play
 * mode and view mode events change it and open or close the texts. Annotations may hold references
 * whose points are gone, so the methods that look through it go by way of Living.
 */
#include "scene_objects/annotations/AnnotationManager.h"

#include <strings.h>

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura {

void AnnotationManager::OnFirstFrame() {
  Listen(*this, &AnnotationManager::OnTapped);
  Listen(*this, &AnnotationManager::OnPlayMode);
  Listen(*this, &AnnotationManager::OnViewMode);
}

// A text goes with its annotation: the next scene hasn't got it, or the marker below it is out of view.
void AnnotationManager::OnUpdate() {
  if (!SelectedPoint) return;
  const SceneObject& point = SelectedPoint->Owner();
  if (point.Tag() == "hidden" || !point.IsActive()) HideViewAnnotation();
}

// --- Making and loading

AnnotationPoint& AnnotationManager::Create(const ImportSettings& settings) {
  CreateFrom(*GetApp().LoadTemplate("AnnotationPointTemplate"), AnnotationParent.Get(), settings);
  // Relies on SetUpNew having run within CreateFrom and having made the new point the selected
  // one.
  return *SelectedPoint;
}

void AnnotationManager::SetUpNew(SceneObject& object) {
  object.SetLayerRecursively(Layer::Annotation);
  auto& point = *object.GetComponent<AnnotationPoint>();
  // Numbered before Add, so the point's own label can't count as used.
  point.SetNumber(FreeLabel(), false);
  point.SetColor(AnnotationColor::Blue, false);
  object.GetComponent<Billboard>()->Snap();
  Add(point);
  SelectedPoint = point;
}

// Leaves project, camera and labels in fields, because Build is given just a record and its
// parent. They have to be set before Load starts, and another call replaces them.
RoutineHandle AnnotationManager::LoadData(const Records& data, bool loadUniqueData,
                                          const SceneInfoDataPtr& sceneInfoData,
                                          SceneObject* annotationParent, Camera* camera) {
  projectId_ = sceneInfoData ? sceneInfoData->ProjectId : "";
  camera_ = camera;
  // Labels already in the scene count as taken: with 1 and 2 there, a first record without a label
  // gets 3.
  takenLabels_ = UsedLabels();
  nextLabel_ = 1;
  return Load(data,
              {loadUniqueData, sceneInfoData, annotationParent ? annotationParent : AnnotationParent.Get()});
}

SceneObject* AnnotationManager::Build(AnnotationData& record, SceneObject& parent, size_t) {
  SceneObject& object = Instantiate(*GetApp().LoadTemplate("AnnotationPointTemplate"), &parent);
  auto& point = *object.GetComponent<AnnotationPoint>();
  point.SetNumber(NextLabel(record.label), false);
  point.SetAnnotation(record.text, false);
  point.SetColor(record.nativeColor, false);
  point.ColorHex = record.color;
  point.TextColor = record.textColor;
  // Compared without regard to case, so "Line" counts too.
  if (strcasecmp(record.type.c_str(), "line") == 0) point.SetupLineAnnotation(record);
  if (!record.target.uuid.empty()) {
    // Build looks for the target this once, so the object has to be there before its annotations
    // are loaded. Without it the point is still made, just not tied to anything.
    SceneObject* target = FindBone(record.target.uuid, record.target.bone, projectId_);
    if (target) point.SetTarget(*target, record.target.position);
  }
  if (camera_) object.GetComponent<Billboard>()->SetActiveCamera(camera_.Get());
  Add(point);
  return &object;
}

void AnnotationManager::Add(AnnotationPoint& point) {
  bool isFull = Annotations.size() == Annotations.capacity();
  // Dead entries are swept out when the vector would otherwise have to grow, so most additions
  // cost no search.
  if (isFull) std::erase_if(Annotations, [](const Ref<AnnotationPoint>& known) { return !known; });
  Annotations.emplace_back(point);
  // ChangeMode repaints points only when the mode changes; without this a newcomer would keep the
  // wrong look until then.
  SetPale(point, mode_ == AnnotationMode::None);
}

void AnnotationManager::AddAnnotationFromObject(const std::vector<AnnotationPoint*>& points) {
  for (AnnotationPoint* point : points) Add(*point);
}

namespace {

// Of several with that name it is the last one beside the first that is met.
SceneObject* FindBelow(const SceneObject& object, const std::string& name) {
  SceneObject* found = nullptr;
  for (SceneObject* child : object.Children()) {
    // Tested before !found, so a later child of that name replaces a match from deeper below an
    // earlier sibling.
    if (child->Name() == name) {
      found = child;
    } else if (!found) {
      found = FindBelow(*child, name);
    }
  }
  return found;
}

}  // namespace

SceneObject* AnnotationManager::FindBone(const std::string& uuid, const std::string& bone,
                                         const std::string& projectId) {
  for (ComponentMetaData* data : ComponentMetaData::WithUID(uuid)) {
    // Several projects can be there at once, each on its marker, and copies have the same uids.
    auto* placed = data->GetComponent<PlacedObject>();
    // Objects without a PlacedObject pass, and with an empty projectId so does everything else.
    if (placed && !projectId.empty() && placed->ProjectId != projectId) continue;
    // The first object that passes decides: if it has no such bone the answer is null, and other
    // copies aren't searched.
    return bone.empty() ? &data->Owner() : FindBelow(data->Owner(), bone);
  }
  return nullptr;
}

// --- Numbers

std::vector<AnnotationPoint*> AnnotationManager::Living() const {
  std::vector<AnnotationPoint*> points;
  for (auto& point : Annotations) {
    if (point) points.push_back(point.Get());
  }
  return points;
}

bool AnnotationManager::IsLabelUsed(const std::string& label) const {
  auto points = Living();
  return std::any_of(points.begin(), points.end(), [&](auto* point) { return point->Number() == label; });
}

std::set<std::string> AnnotationManager::UsedLabels() const {
  std::set<std::string> labels;
  for (auto* point : Living()) labels.insert(point->Number());
  return labels;
}

// Fills the lowest gap: with 1, 2 and 4 in use it gives 3. Labels that aren't numbers don't
// matter.
std::string AnnotationManager::FreeLabel() const {
  auto used = UsedLabels();
  int number = 1;
  while (used.contains(std::to_string(number))) ++number;
  return std::to_string(number);
}

// While a project is loaded: the record's own, else the lowest free one.
std::string AnnotationManager::NextLabel(const std::string& wanted) {
  while (wanted.empty() && takenLabels_.contains(std::to_string(nextLabel_))) ++nextLabel_;
  // A wanted label is kept as it is, and entering it makes later counting skip it: records with no
  // label, "2" and no label get 1, 2 and 3.
  std::string label = wanted.empty() ? std::to_string(nextLabel_) : wanted;
  takenLabels_.insert(label);
  return label;
}

// The selected point's own label counts as available, so that leaving it unchanged is accepted.
bool AnnotationManager::IsLabelAvailable(const std::string& label) const {
  return (SelectedPoint && SelectedPoint->Number() == label) || !IsLabelUsed(label);
}

// --- Ending

void AnnotationManager::DeleteAnnotation() {
  if (!SelectedPoint) return;
  SceneObject& object = SelectedPoint->Owner();
  // Taken off the list while the point still exists, because the search needs a reference to it.
  DeleteAnnotation(*SelectedPoint);
  Destroy(object);
  // Cleared before the mode changes, so that listeners of OnModeChanged don't come upon the
  // deleted point.
  SelectedPoint = nullptr;
  ChangeMode(AnnotationMode::Add);
}

// Only forgets the point; destroying its object is left to the caller.
void AnnotationManager::DeleteAnnotation(AnnotationPoint& point) {
  std::erase(Annotations, Ref<AnnotationPoint>(point));
}

void AnnotationManager::ClearData() {
  // Living returns a list of its own, so the loop holds even if destroying a point alters
  // Annotations.
  for (AnnotationPoint* point : Living()) Destroy(point->Owner());
  Annotations.clear();
}

// --- Looks

void AnnotationManager::ChangeMode(AnnotationMode mode) {
  // std::exchange returns the old mode, so points are repainted on a real change only. Listeners
  // are told even when the mode stays the same, which lets a second Edit open the edit panel
  // again.
  if (std::exchange(mode_, mode) != mode) SetPale(mode == AnnotationMode::None);
  OnModeChanged.Raise(mode);
}

void AnnotationManager::SetPale(bool isPale) {
  for (AnnotationPoint* point : Living()) SetPale(*point, isPale);
}

void AnnotationManager::SetPale(AnnotationPoint& point, bool isPale) const {
  isPale ? point.ShowTransparentMat() : point.ShowOpaqueMat();
  point.SwitchOutlineMaterial(isPale ? MaterialData->TransparentOutlineMaterial
                                     : MaterialData->OutlineMaterial);
}

void AnnotationManager::SetActive(bool isActive) {
  for (AnnotationPoint* point : Living()) point->Owner().SetActive(isActive);
}

// --- Texts

void AnnotationManager::OnTapped(const AnnotationEvents::ShowAnnotation& event) {
  // Listeners of the mode still see the earlier SelectedPoint, since the tapped one is set
  // afterwards.
  ChangeMode(AnnotationMode::View);
  IsShowingAnnotation = true;
  SelectedPoint = event.annotationPoint;
  if (SelectedPoint) ShowViewAnnotation(*SelectedPoint);
}

void AnnotationManager::OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
  // Points are opaque while playing and turn pale when it stops.
  ChangeMode(event.IsPlaying ? AnnotationMode::View : AnnotationMode::None);
}

void AnnotationManager::OnViewMode(const CameraEvents::ChangeViewModeEvent&) {
  HideEditAnnotation();
  HideViewAnnotation();
}

void AnnotationManager::ShowViewAnnotation(AnnotationPoint& point) {
  if (MenuController) MenuController->ShowViewPanel(point.Annotation);
}

// Drops the selection as well, which ends both the check in OnUpdate and the placing of panels.
// The state is reset even without a menu.
void AnnotationManager::HideViewAnnotation() {
  IsShowingAnnotation = false;
  if (MenuController) MenuController->HideViewPanel();
  SelectedPoint = nullptr;
}

void AnnotationManager::ShowEditAnnotation() {
  if (!MenuController || !SelectedPoint) return;
  MenuController->ShowEditPanel(SelectedPoint->Annotation, SelectedPoint->Number());
  MenuController->SetInitialColor(SelectedPoint->Renderer->GetMaterial()->GetColor());
}

// Keeps the selection, unlike HideViewAnnotation.
void AnnotationManager::HideEditAnnotation() {
  if (MenuController) MenuController->HideEditPanel();
}

}  // namespace Mokura
