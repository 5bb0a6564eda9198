/*
 * Turns the paths and lists of calls in a component's record into references and callbacks. Object
 * and OfKind do the searching, from the root of the reader's object down, and log what they don't
 * find; the other methods build on these two. A missing part gives null or drops one call, and the
 * rest of the record is still read.
 */
#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Logger.h"
#include "engine/bundles/BundleComponents.h"

namespace Mokura::Interactions {

// Reads what a component's record says of other parts of its template.
class PartFinder {
 public:
  // Keeps references to the reader and its root, so it must not outlive them; the loaders make one
  // for the time of a load.
  explicit PartFinder(const Component& reader) : reader_(reader), root_(reader.Owner().Root()) {}

  SceneObject* Object(const Json& path) const {
    SceneObject* found = path.AsText().empty() ? &root_ : root_.FindChild(path.AsText());
    return found ? found : Missing<SceneObject>(path);
  }
  Component* OfKind(const Json& path, const std::string& kind) const {
    SceneObject* object = Object(path);
    if (!object) return nullptr;
    Component* found = FindBundleComponent(*object, kind);
    return found ? found : Missing<Component>(path, kind);
  }

  // A path that isn't found leaves a null entry, so the others keep their positions: if the second
  // of three is missing, the third is still at index 2.
  std::vector<Ref<SceneObject>> Objects(const Json& paths) const {
    std::vector<Ref<SceneObject>> found;
    for (const Json& path : paths.Elements()) found.emplace_back(Object(path));
    return found;
  }
  std::vector<Ref<Animator>> Animators(const Json& paths) const { return All<Animator>(paths, "Animator"); }
  std::vector<Ref<AudioSource>> Sounds(const Json& paths) const {
    return All<AudioSource>(paths, "AudioSource");
  }
  // Null when the record doesn't name one.
  SceneObject* Optional(const Json& path) const { return path.IsText() ? Object(path) : nullptr; }
  // Null without a warning if the path isn't a text, or if the component that has this kind isn't
  // a T.
  template <class T>
  T* One(const Json& path, const std::string& kind) const {
    return path.IsText() ? dynamic_cast<T*>(OfKind(path, kind)) : nullptr;
  }

  // A list of lists of calls, for a component's list of actions.
  template <class Action>
  std::vector<Action> Actions(const Json& lists) const {
    // Each inner list makes one entry, even when none of its calls has a target, so positions in
    // the record and in the result agree. Action must be an aggregate that starts with a
    // CallbackList.
    std::vector<Action> actions;
    for (const Json& calls : lists.Elements()) actions.push_back({Calls(calls)});
    return actions;
  }
  CallbackList Calls(const Json& calls) const {
    CallbackList list;
    for (const Json& call : calls.Elements()) {
      Component* target = OfKind(call["target"], call["component"].AsText());
      // A call without its target is left out, after OfKind has logged it; those that remain keep
      // their order.
      if (target) list.Add(*target, call["operation"].AsText(), Argument(call["argument"]));
    }
    return list;
  }

 private:
  template <class T>
  std::vector<Ref<T>> All(const Json& paths, const std::string& kind) const {
    std::vector<Ref<T>> found;
    for (const Json& path : paths.Elements()) found.emplace_back(One<T>(path, kind));
    return found;
  }
  OperationArgument Argument(const Json& json) const {
    if (json.IsText()) return json.AsText();
    if (json.IsInteger()) return json.AsInt();
    if (json.IsFraction()) return json.AsDouble();
    if (json.IsBool()) return json.AsBool();
    // Asked before "target" alone, since a reference to a component has both fields; the other way
    // round it would arrive as a reference to the object.
    if (json.Has("component")) return Ref<Engine::Object>(OfKind(json["target"], json["component"].AsText()));
    if (json.Has("target")) return Ref<Engine::Object>(Object(json["target"]));
    // A call without an argument ends here, too.
    return {};
  }

  template <class T>
  T* Missing(const Json& path, const std::string& type = "object") const {
    Logger::Warning(root_.Name() + ": its " + reader_.TypeName() + " misses the " + type + " \"" +
                    path.AsText() + "\"");
    return nullptr;
  }

  const Component& reader_;
  SceneObject& root_;
};

}  // namespace Mokura::Interactions
