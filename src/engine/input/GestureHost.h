#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "engine/input/GestureKinds.h"
#include "engine/scene/Component.h"

namespace Engine {

// Runs all gesture recognizers, once a frame, in the order in which they were added. An app service.
class GestureHost {
 public:
  explicit GestureHost(App& app);

  // The recognizer ends with its owner:
  //   pan = GetApp().Service<GestureHost>().Add<PanGesture>(*this);
  template <class Kind>
  std::shared_ptr<Kind> Add(Component& owner) {
    auto recognizer = std::make_shared<Kind>();
    Add(recognizer, owner);
    return recognizer;
  }
  void Remove(const GestureRecognizer& recognizer) { Remove(recognizer.id_); }

  // Whether the control on which a touch begins keeps it from the gestures, by the element below the finger.
  // Without an answer it does.
  std::function<std::optional<bool>(SceneObject& element)> DoesControlKeepTouch;

 private:
  friend class GestureRecognizer;

  void Add(std::shared_ptr<GestureRecognizer> recognizer, Component& owner);
  void Remove(int id);
  void RunFrame();
  bool IsKeptByControl(const Touch& touch) const;
  GestureRecognizer* Find(int id) const;

  App& app_;
  Input& input_;
  std::vector<std::shared_ptr<GestureRecognizer>> recognizers_;
  std::set<int> keptTouches_;  // ids of those that belong to a control
  int lastId_ = 0;
  Subscription frame_;
};

}  // namespace Engine
