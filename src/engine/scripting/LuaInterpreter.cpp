/*
 * Keeps a Lua state whose allocator counts bytes and whose work is timed. Resume opens a Work,
 * which sets the deadline, then switches the memory limit on and records the running coroutine;
 * CallHost switches the limit off for the length of a host function. Time adds up over all work of
 * a frame, and once it has run out, isStopped_ keeps further resumes from starting.
 */
#include "engine/scripting/LuaInterpreter.h"

#include <cstdlib>
#include <new>
#include <utility>

#include "engine/base/Meanwhile.h"
#include "engine/scripting/LuaSandbox.h"
#include "engine/scripting/LuaStack.h"

namespace Engine {
namespace {

using Clock = std::chrono::steady_clock;

}  // namespace

std::shared_ptr<LuaInterpreter> LuaInterpreter::Create(Scripts scripts, Conditions conditions) {
  // The object comes before the state, because the allocator gets its address and counts from the
  // first block on.
  std::shared_ptr<LuaInterpreter> made(new LuaInterpreter(std::move(scripts), std::move(conditions)));
  made->lua_ = lua_newstate(&LuaInterpreter::Allocate, made.get());
  if (!made->lua_) throw std::bad_alloc();
  LuaSandbox::Fill(made->lua_);
  return made;
}

LuaInterpreter::~LuaInterpreter() {
  // Closing frees the blocks through Allocate, so it has to happen while the members still exist.
  if (lua_) lua_close(lua_);
}

void* LuaInterpreter::Allocate(void* interpreter, void* block, size_t oldSize, size_t newSize) {
  auto& self = *static_cast<LuaInterpreter*>(interpreter);
  if (!block) oldSize = 0;  // it then tells the kind of what is made
  // Only growth can be refused. With a limit of 100 and 90 in use, growing a block from 20 to 40
  // would make 110 and fails.
  if (newSize > oldSize && self.isLimited_ && self.bytes_ - oldSize + newSize > self.conditions_.bytes) {
    return nullptr;
  }
  void* result = nullptr;
  if (newSize == 0) {
    std::free(block);
  } else if (!(result = std::realloc(block, newSize))) {
    return nullptr;
  }
  // When a block shrinks, the unsigned difference wraps around and the addition wraps back, so the
  // sum is right.
  self.bytes_ += newSize - oldSize;
  return result;
}

const char* LuaInterpreter::ReasonToEnd() const {
  if (isStopped_) return "the program was stopped";
  if (Clock::now() > deadline_) return "the program ran for too long without a pause";
  return nullptr;
}

// Nested work leaves program_ empty, so that its time isn't added twice. Earlier work in the same
// frame shortens the deadline: with 2 seconds allowed and 0.5 spent, it lies 1.5 seconds after the
// start.
LuaInterpreter::Work::Work(LuaInterpreter& program) : start_(Clock::now()) {
  if (program.isWorking_) return;
  program_ = program.shared_from_this();
  program.isWorking_ = true;
  if (int64_t frame = program.conditions_.frame(); frame != std::exchange(program.frame_, frame)) {
    program.workTime_ = {};
  }
  auto most = std::chrono::duration<double>(program.conditions_.seconds);
  program.deadline_ = start_ + std::chrono::duration_cast<Clock::duration>(most) - program.workTime_;
}

LuaInterpreter::Work::~Work() {
  if (!program_) return;
  program_->workTime_ += Clock::now() - start_;
  program_->isWorking_ = false;
}

void LuaInterpreter::SetGlobal(const std::string& name, const LuaArgument& value) {
  LuaStack::Push(lua_, value);
  lua_setglobal(lua_, name.c_str());
}

void LuaInterpreter::SetFunction(const std::string& name, LuaFunction function) {
  // The closure holds the bare address of the element. A deque keeps it valid when more are
  // appended; a vector would move its elements.
  functions_.push_back(std::move(function));
  lua_pushlightuserdata(lua_, &functions_.back());
  lua_pushcclosure(lua_, &LuaInterpreter::CallHost, 1);
  lua_setglobal(lua_, name.c_str());
}

int LuaInterpreter::CallHost(lua_State* lua) {
  LuaInterpreter& self = LuaStack::InterpreterOf(lua);
  LuaSandbox::EndWhenOver(lua);
  Meanwhile hostWorks(self.isLimited_, false);
  Meanwhile running(self.running_, lua);  // perhaps a coroutine that the script has resumed itself
  auto& function = *static_cast<LuaFunction*>(lua_touserdata(lua, lua_upvalueindex(1)));
  bool isDone = false;
  try {
    LuaCall call(lua);
    // The function has to push one result, nil included, because 1 is returned to Lua below.
    function(call);
    isDone = true;
  } catch (const std::exception& failure) {
    // Level 1 is the caller of the host function, so the message begins with the script's line.
    luaL_where(lua, 1);
    lua_pushstring(lua, failure.what());
    lua_concat(lua, 2);
  }
  LuaSandbox::EndWhenOver(lua);
  return isDone ? 1 : lua_error(lua);
}

LuaValue LuaInterpreter::GetGlobal(const std::string& name) {
  lua_pushglobaltable(lua_);
  LuaStack::Push(lua_, name);
  // A raw read runs no metamethod that a script may have set on its globals.
  lua_rawget(lua_, -2);
  LuaValue value = LuaStack::Take(lua_);
  lua_pop(lua_, 1);
  return value;
}

Result<void> LuaInterpreter::Run(const std::string& script) {
  auto found = scripts_.find(script);
  if (found == scripts_.end()) return Failure{"there is no script \"" + script + "\""};
  // Begun before loading, so that parsing counts as the program's time too.
  Work work(*this);
  // The "=" makes Lua show the name as it is, which CalledFrom compares with the library's names.
  // Either the function or the error message is then taken from the stack.
  bool isRead = LuaSandbox::Load(lua_, found->second, ("=" + script).c_str());
  LuaValue result = LuaStack::Take(lua_);
  if (!isRead) return Failure{result.Text()};
  return result.Call();
}

namespace {

// " (called from Main:12)" after an error in the library.
std::string CalledFrom(lua_State* coroutine, const std::set<std::string>& library) {
  constexpr int most = 20;  // each level is looked for from the top
  bool isInLibrary = false;
  lua_Debug place;
  for (int level = 0; level < most && lua_getstack(coroutine, level, &place); ++level) {
    lua_getinfo(coroutine, "Sl", &place);
    if (place.currentline < 0) continue;  // not a script's
    // With List in the library, an error at List:8 called from Main:12 skips the first level and
    // names Main:12. An error in Main itself adds nothing.
    if (!library.contains(place.short_src)) {
      std::string line = place.short_src + (":" + std::to_string(place.currentline));
      return isInLibrary ? " (called from " + line + ")" : "";
    }
    isInLibrary = true;
  }
  return "";
}

}  // namespace

Result<bool> LuaInterpreter::Resume(lua_State* coroutine, const LuaArguments& arguments) {
  auto self = shared_from_this();  // whoever holds it may let go meanwhile
  if (isStopped_) return false;
  Work work(*this);
  // Asked after Work has set the deadline: a frame whose time is already spent ends the program
  // here.
  if (const char* reason = ReasonToEnd()) {
    isStopped_ = true;
    return Failure{reason};
  }
  if (!lua_checkstack(coroutine, int(arguments.size()))) return Failure{"too many arguments"};
  for (auto& argument : arguments) LuaStack::Push(coroutine, argument);

  // The one that runs counts how deep scripts and host have called each other.
  lua_State* caller = running_;
  Meanwhile running(running_, coroutine);
  Meanwhile limited(isLimited_, true);
  int state = lua_resume(coroutine, caller, int(arguments.size()));
  if (state == LUA_OK) return false;
  if (state == LUA_YIELD) {
    // Drops the yielded values, so that the next resume finds just its own arguments.
    lua_settop(coroutine, 0);
    return true;
  }
  // Stopped by the host during the run: that counts as an end, not as a failure. Running out of
  // time is reported once, and stops the program as well; other errors leave it usable.
  if (isStopped_) return false;
  isStopped_ = ReasonToEnd();
  const char* message = lua_tostring(coroutine, -1);
  // A failed coroutine keeps its call levels, which CalledFrom still reads. An error value that is
  // no text, such as a table, is named by its type.
  return Failure{(message ? message : luaL_typename(coroutine, -1)) +
                 CalledFrom(coroutine, conditions_.library)};
}

// --- LuaCoroutine

LuaCoroutine::LuaCoroutine(const LuaValue& function) {
  auto interpreter = LuaStack::InterpreterOf(function);
  if (!interpreter) return;
  lua_State* lua = LuaStack::MainOf(*interpreter);
  lua_State* coroutine = lua_newthread(lua);
  // The function waits on the coroutine's own stack, where the first resume expects it below the
  // arguments.
  LuaStack::Push(coroutine, function);
  thread_ = LuaStack::Take(lua);
}

Result<bool> LuaCoroutine::Resume(const LuaArguments& arguments) {
  auto interpreter = LuaStack::InterpreterOf(thread_);
  if (!interpreter) return false;
  lua_State* lua = LuaStack::MainOf(*interpreter);
  LuaStack::Push(lua, thread_);
  lua_State* coroutine = lua_tothread(lua, -1);
  // Popping is harmless, as thread_ still keeps the coroutine from being collected.
  lua_pop(lua, 1);
  return interpreter->Resume(coroutine, arguments);
}

}  // namespace Engine
