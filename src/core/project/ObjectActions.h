#pragma once
#include <string>

namespace Mokura {

// What library objects bring along to be played with, as far as the viewer and the editor use it. Components
// implement these.

// A tap on the object runs the next of its actions.
class ITapActions {
 public:
  virtual ~ITapActions() = default;
  virtual void NextAction() = 0;
};

// An object whose actions are explained, one step after the other, in the information panel.
class IInteractiveObject {
 public:
  virtual ~IInteractiveObject() = default;
  virtual bool IsAutoStart() const = 0;  // the panel runs the first step by itself
  virtual int CurrentActionIndex() const = 0;
  virtual int ActionCount() const = 0;
  // Run one action and return what it says.
  virtual std::string NextStep() = 0;
  virtual std::string PreviousStep() = 0;
};

// The object does something while the project plays.
class IPlayable {
 public:
  virtual ~IPlayable() = default;
};

}  // namespace Mokura
