#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/Engine.h"
#include "engine/base/Result.h"
#include "engine/scene/Routine.h"

namespace Mokura {

// What an operation with callbacks answers, for a routine that waits for it:
//   Answer<RoomDBPtr> record;
//   Backend::Instance().GetOnlineDBrooms(id, true, record.OnFinished(), record.OnError());
//   co_await record.Wait();
//   if (*record) Open(**record);
// When the routine is stopped meanwhile, the answer goes nowhere.
template <class T>
class Answer {
 public:
  std::function<void(T)> OnFinished() {
    return [state = state_](T value) { *state = Result<T>(std::move(value)); };
  }
  std::function<void(const std::string&)> OnError() {
    return [state = state_](const std::string& message) { *state = Result<T>(Failure{message}); };
  }
  Until Wait() const {
    return Until(std::function<bool()>([state = state_] { return state->has_value(); }));
  }

  // A failure also when the operation broke off without an answer.
  Result<T>& operator*() {
    if (!*state_) *state_ = Result<T>(Failure{"no answer"});
    return **state_;
  }

 private:
  std::shared_ptr<std::optional<Result<T>>> state_ = std::make_shared<std::optional<Result<T>>>();
};

}  // namespace Mokura
