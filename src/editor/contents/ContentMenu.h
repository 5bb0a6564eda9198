#pragma once
#include <functional>

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "editor/contents/KeepInSight.h"
#include "editor/menus/EditorMenu.h"
#include "editor/undo/ActivityRecords.h"

namespace Mokura::Editor {

class CreationManager;

// The sheet with the contents of one text, picture, video or note. Changes show at once. Each is recorded
// before it is made; all that is changed by one touch, or without leaving a text field, is one step of
// undoing.
class ContentMenu : public EditorMenu {
 public:
  void OnFirstFrame() override;
  void OnClose(bool isImmediate) override;
  bool IsShown() const { return panels.front()->IsShow(); }
  void AddHint(Parent parent);  // below what all scenes with the object share; seen where there are several

 protected:
  // One part of the contents, as a control changes it.
  template <class Value>
  struct Part {
    std::function<Value()> get;
    std::function<void(const Value&)> set;
  };

  virtual Component* Edited() const = 0;        // what the sheet is about; null: nothing
  virtual bool IsRead() const { return true; }  // from its front; else it looks alike from all sides
  virtual TextInput* Letters() const { return nullptr; }  // what one writes first
  virtual void Fill() = 0;  // shows the contents in the controls and changes nothing

  void OnShow() override;
  void OnHide() override;
  void Refresh();
  Routine KeepInSight();  // what is edited

  void Tie(Slider& slider, Part<float> part);
  void Tie(TextInput& input, Part<std::string> part);
  template <class Value>
  void ChangeAtOnce(const Part<Value>& part, const Value& value) {
    EndStep();
    Change(part, value);
    EndStep();
  }

  ActivityRecordPtr Record(Component& edited);  // as it is before a change
  void EndStep();                               // a value that is again what it was leaves none

  void Use(CreationManager& creationManager);  // for the constructors

 private:
  template <class Value>
  void Change(const Part<Value>& part, const Value& value) {
    if (!Edited() || part.get() == value) return;
    if (!step_) {
      step_ = Record(*Edited());
      hasChanged_ = [get = part.get, before = part.get()] { return get() != before; };
    }
    part.set(value);
  }
  void EndPlacing();
  Routine OfferLetters();
  void OnSceneSet(const CurrentSceneSetEvent& event);
  template <class Event>
  void OnHistory(const Event&) {
    step_ = nullptr;
    Refresh();
  }

  Ref<CreationManager> creationManager_;
  ActivityRecordPtr step_;  // that goes on
  std::function<bool()> hasChanged_;
  Ref<MovedView> view_;
  Ref<Label> hint_;
};

}  // namespace Mokura::Editor
