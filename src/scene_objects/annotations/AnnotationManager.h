#pragma once
#include <set>
#include <string>
#include <vector>

#include "core/events/AnnotationEditEvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "engine/events/Signal.h"
#include "engine/render/Camera.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/annotations/IAnnotationMenu.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceAnnotation.h"

namespace Mokura {

// What happens to annotations now. None: something else is at hand, and they are pale.
enum class AnnotationMode { Add, Edit, Move, Idle, View, None };

// Makes the annotations and knows which one is shown or edited.
class AnnotationManager : public CreationManagerOf<CreationInstanceAnnotation, AnnotationData> {
 public:
  Wired<SceneObject> AnnotationParent{
      "AnnotationParent"};  // of annotations for which nobody says another one
  std::shared_ptr<const AnnotationMaterial> MaterialData = AnnotationMaterial::Shared();
  std::vector<Ref<AnnotationPoint>> Annotations;  // some may have gone
  Ref<AnnotationPoint> SelectedPoint;
  bool IsShowingAnnotation = false;  // the text of the selected one
  Ref<IAnnotationMenu> MenuController;

  Signal<AnnotationMode> OnModeChanged;  // also when it is set to what it was
  AnnotationMode Mode() const { return mode_; }
  void ChangeMode(AnnotationMode mode);

  AnnotationPoint& Create(const ImportSettings& settings);  // with the lowest free number; becomes selected
  RoutineHandle LoadData(const Records& data, bool loadUniqueData, const SceneInfoDataPtr& sceneInfoData,
                         SceneObject* annotationParent = nullptr, Camera* camera = nullptr);
  // Points that came with an object.
  void AddAnnotationFromObject(const std::vector<AnnotationPoint*>& points);
  void DeleteAnnotation();                                // the selected one
  void DeleteAnnotation(AnnotationPoint& point);          // its number is free; the caller ends the object
  void ClearData();                                       // ends all
  bool IsLabelAvailable(const std::string& label) const;  // for the selected one

  void FadeAnnotations() { SetPale(true); }
  void UnfadeAnnotations() { SetPale(false); }
  void ShowAnnotations() { SetActive(true); }
  void HideAnnotations() { SetActive(false); }

  void ShowEditAnnotation();
  void HideEditAnnotation();
  void ShowViewAnnotation(AnnotationPoint& point);
  void HideViewAnnotation();

  // An object of that project, or the bone of it with that name; null when there is none.
  static SceneObject* FindBone(const std::string& uuid, const std::string& bone,
                               const std::string& projectId);

  void OnFirstFrame() override;
  void OnUpdate() override;
  AnnotationManager() { standsOnGround = false; }

 private:
  void SetUpNew(SceneObject& object) override;
  SceneObject* Build(AnnotationData& record, SceneObject& parent, size_t index) override;
  void Add(AnnotationPoint& point);
  void SetPale(bool isPale);
  void SetPale(AnnotationPoint& point, bool isPale) const;
  std::vector<AnnotationPoint*> Living() const;
  bool IsLabelUsed(const std::string& label) const;
  std::set<std::string> UsedLabels() const;
  std::string FreeLabel() const;
  std::string NextLabel(const std::string& wanted);
  void SetActive(bool isActive);
  void OnTapped(const AnnotationEvents::ShowAnnotation& event);
  void OnPlayMode(const BuildModeEvents::PlayModeEvent& event);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);

  AnnotationMode mode_ = AnnotationMode::None;
  std::string projectId_;  // of what is loaded, and the camera that it is for
  Ref<Camera> camera_;
  std::set<std::string> takenLabels_;
  int nextLabel_ = 1;
};

}  // namespace Mokura
