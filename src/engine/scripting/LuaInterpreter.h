#pragma once
#include <chrono>
#include <cstddef>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/base/Result.h"
#include "engine/scripting/LuaCall.h"
#include "engine/scripting/LuaValue.h"

namespace Engine {

class LuaCoroutine;

// Runs the scripts of strangers. They have Lua's functions for values, texts, tables, numbers and coroutines,
// and what the host adds: no files, no processes, no precompiled code, no `debug`. They may take that much
// memory; beyond that they end with an error. What they do within a frame, all together and with what the
// host does for them, may take that much time; beyond that the program is stopped, also when it catches
// errors.
//
// A script that runs right now may let go of its interpreter: it then closes when that code has returned.
class LuaInterpreter : public std::enable_shared_from_this<LuaInterpreter> {
 public:
  using Scripts = std::map<std::string, std::string>;  // source texts by the names that `require` takes

  struct Conditions {
    double seconds = 2;  // within a frame
    size_t bytes = 64 << 20;
    std::function<void(const std::string&)> print = [](const std::string&) {};
    std::function<double()> clock = [] { return 0.0; };  // seconds, as os.clock() gives them
    std::function<int64_t()> frame = [] { return 0; };   // another number for each
    std::set<std::string> library;  // scripts of the host: their errors also tell which line has called them
  };

  static std::shared_ptr<LuaInterpreter> Create(Scripts scripts, Conditions conditions);
  ~LuaInterpreter();
  LuaInterpreter(const LuaInterpreter&) = delete;

  void SetGlobal(const std::string& name, const LuaArgument& value);
  void SetFunction(const std::string& name, LuaFunction function);
  LuaValue GetGlobal(const std::string& name);

  Result<void> Run(const std::string& script);  // see LuaValue::Call

  // From now on none of its code begins or goes on. What runs right now ends at its next step.
  void Stop() { isStopped_ = true; }
  bool IsStopped() const { return isStopped_; }  // also by itself, when its time was used up

  // The time of this life counts as the program's.
  class Work {
   public:
    explicit Work(LuaInterpreter& program);
    ~Work();
    Work(const Work&) = delete;

   private:
    std::shared_ptr<LuaInterpreter> program_;  // none within other work, which counts already
    std::chrono::steady_clock::time_point start_;
  };

 private:
  friend class LuaCoroutine;
  friend class LuaStack;
  friend class LuaSandbox;

  LuaInterpreter(Scripts scripts, Conditions conditions) : scripts_(scripts), conditions_(conditions) {}
  static int CallHost(lua_State* lua);
  static void* Allocate(void* interpreter, void* block, size_t oldSize, size_t newSize);
  const char* ReasonToEnd() const;  // for the running code; null when it may go on
  Result<bool> Resume(lua_State* coroutine, const LuaArguments& arguments);

  Scripts scripts_;
  Conditions conditions_;
  std::deque<LuaFunction> functions_;
  size_t bytes_ = 0;
  // While a script runs, else the host is at work, which isn't to fail for want of memory.
  bool isLimited_ = false;
  bool isWorking_ = false;
  int64_t frame_ = -1;                               // in which it worked last,
  std::chrono::steady_clock::duration workTime_{0};  // and for how long
  std::chrono::steady_clock::time_point deadline_;
  lua_State* running_ = nullptr;  // the coroutine that runs right now
  bool isStopped_ = false;
  lua_State* lua_ = nullptr;
};

// A function of a script that may pause by `coroutine.yield()`.
class LuaCoroutine {
 public:
  explicit LuaCoroutine(const LuaValue& function);

  // Runs it until it pauses (true), ends (false) or fails. The arguments are what the function is called
  // with, then what the pause returns.
  Result<bool> Resume(const LuaArguments& arguments = {});

 private:
  LuaValue thread_;
};

}  // namespace Engine
