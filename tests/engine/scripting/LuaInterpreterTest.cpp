/*
 * Runs small Lua scripts in a restricted interpreter and compares what they print and how they
 * fail with the expected text. Run builds a fresh interpreter with limits on time and memory and a
 * fixed clock, lets prepare install host functions, runs the script as Main, and returns the
 * printed lines, each ended by a semicolon, followed by the error. The derived fixture adds a C++
 * host that scripts can call and that keeps callbacks. The interpreter stays in the fixture after
 * Run, so a test can call into it again, stop it or let it go.
 */
#include "engine/scripting/LuaInterpreter.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

using namespace Engine;

namespace {

struct Scripts : testing::Test {
  // What the script prints, then its error, if any.
  std::string Run(const std::string& script, LuaInterpreter::Scripts others = {}) {
    others["Main"] = script;
    // The memory limit, 8 << 20, is 8388608 bytes. The callbacks read the fixture's members, so a
    // later change of frame reaches this interpreter.
    interpreter =
        LuaInterpreter::Create(others, {.seconds = seconds,
                                        .bytes = 8 << 20,
                                        .print = [&](const std::string& line) { output += line + ";"; },
                                        .clock = [] { return 2.5; },
                                        .frame = [&] { return frame; },
                                        .library = {"Library"}});
    // Cleared after the former interpreter was replaced, so whatever that one may print while
    // closing doesn't count.
    output.clear();
    prepare(*interpreter);
    auto result = interpreter->Run("Main");
    return output + result.Error();
  }

  std::function<void(LuaInterpreter&)> prepare = [](LuaInterpreter&) {};
  double seconds = 5;
  int frame = 0;
  std::string output;
  // Declared last and so destroyed first, while the output and frame that its callbacks use still
  // exist.
  std::shared_ptr<LuaInterpreter> interpreter;
};

TEST_F(Scripts, KeepTheirLanguage) {
  // Some rows hold corner cases: an error at level 0 carries no position, the 4 in the generic for
  // is a surplus value that is dropped, and load calls its reader until it returns nil.
  struct {
    const char *script, *result;
  } cases[] = {
      {"print(1, 'a', nil, true)", "1\ta\tnil\ttrue;"},
      {"print(os.clock(), type(os.time()), #os.date())", "2.5\tnumber\t24;"},
      {"print(pcall(error, 'no'))", "false\tno;"},
      {"print(select(2, xpcall(function() error('a', 0) end, function(e) return e .. 'b' end)))", "ab;"},
      {"local t = setmetatable({}, {__index = string, __gc = print}) print(t.rep('ab', 2, '-'))", "ab-ab;"},
      {"t = {3, 1, 2} table.sort(t) table.insert(t, 4) print(table.concat(t, ','), table.remove(t))",
       "1,2,3,4\t4;"},
      {"print(load('return 1 + ...')(2), load('x =') == nil)", "3\ttrue;"},
      {"print(load('return a', 'name', 'bt', {a = 5})())", "5;"},
      {"print(load(function() error('gone') end))", "nil\tMain:1: gone;"},
      {"t = {'print(', '8)'} load(function() return table.remove(t, 1) end)()", "8;"},
      {"for _, v in next, {7}, nil, 4 do local function f() return v end print(f(), 'do') end", "7\tdo;"},
      {"f = coroutine.wrap(function() pcall(coroutine.yield, 1) print('end') end) print(f()) f()", "1;end;"},
      {"print(collectgarbage('count') > 1, collectgarbage())", "true\t0;"},
      {"print(require('Other').value, require('Other') == package.loaded.Other)", "7\ttrue;"},
      {"error('wrong')", "Main:1: wrong"},
      {"\nlocal x = nil + 1", "Main:2: attempt to perform arithmetic on a nil value"},
      {"x = = 1", "Main:1: unexpected symbol near '='"},
      {"require('Nobody')", "Main:1: module 'Nobody' not found"},
      {"require('Broken')", "Broken:1: unexpected symbol near <eof>"},
      {"coroutine.yield()", "attempt to yield from outside a coroutine"},
  };
  for (auto& [script, result] : cases) {
    EXPECT_EQ(Run(script, {{"Other", "return {value = 7}"}, {"Broken", "x ="}}), result) << script;
  }
}

TEST_F(Scripts, FindPatterns) {
  // Each call is wrapped in print, so several results are joined by tabs. Start 4 in 'abc' is just
  // past the end and still matches the empty pattern, giving 4 and 3, while 10 gives nil. A
  // replacement table or function that yields nil leaves the text as it is, but the match is
  // counted.
  struct {
    const char *call, *result;
  } cases[] = {
      {"('hello world'):find('o w')", "5\t7"},
      {"('hello'):find('l+')", "3\t4"},
      {"('a.b'):find('.', 1, true)", "2\t2"},
      {"('a.b'):find('b', -1)", "3\t3"},
      {"('abc'):find('', 10)", "nil"},
      {"('abc'):find('', 4)", "4\t3"},
      {"('abc'):find('b', 0 / 0)", "2\t2"},
      {"('key = value'):match('^(%w+)%s*=%s*(%w+)$')", "key\tvalue"},
      {"('  x '):match('()x()')", "3\t4"},
      {"('f(a(b)c)d'):match('%b()')", "(a(b)c)"},
      {"('THE (quick) fox'):find('%f[%a]%a+%f[%A]', 5)", "6\t10"},
      {"('say \"hi\"'):match([[(['\"])(.-)%1]])", "\"\thi"},
      {"('a]b-c'):gsub('[]%-]', '_')", "a_b_c\t2"},
      {"('colour color'):gsub('colou?r', {colour = 'X'})", "X color\t2"},
      {"('abc'):gsub('', '-')", "-a-b-c-\t4"},
      {"('abc'):gsub('%w', '%0%0', 2)", "aabbc\t2"},
      {"('a=1'):gsub('(%w)=(%w)', '%2=%1%%')", "1=a%\t1"},
      {"('x y'):gsub('%w', function(c) if c == 'x' then return c:upper() end end)", "X y\t2"},
      {"('^a'):gsub('^%^', '')", "a\t1"},
      {"('aXb'):match('[^%l]')", "X"},
      {"('tom'):match('[a-z]-m')", "tom"},
      {"#('x'):rep(5):gsub('x', '%%')", "5"},
      {"pcall(string.find, 'a', '[a')", "false\tmalformed pattern (missing ']')"},
      {"pcall(string.find, 'a', '%')", "false\tmalformed pattern (ends with '%')"},
      {"pcall(string.gsub, 'a', 'a', '%2')", "false\tinvalid capture index"},
  };
  for (auto& [call, result] : cases)
    EXPECT_EQ(Run(std::string("print(") + call + ")"), std::string(result) + ";") << call;
  EXPECT_EQ(Run("for k, v in ('a=1, b=2'):gmatch('(%w)=(%w)') do print(k .. v) end"), "a1;b2;");
  // An empty match right after a word counts too: %a* matches nothing before the space and again
  // at the end.
  EXPECT_EQ(Run("for w in ('one two'):gmatch('%a*') do print(w) end"), "one;;two;;");
}

TEST_F(Scripts, ReachNothingOutside) {
  for (const char* name :
       {"io", "debug", "dofile", "loadfile", "os.execute", "os.remove", "os.rename", "os.getenv", "os.exit",
        "os.tmpname", "string.dump", "package.loadlib", "package.path"}) {
    EXPECT_EQ(Run(std::string("print(") + name + ")"), "nil;") << name;
  }
  EXPECT_EQ(Run("print(load('\\27Lua'))"), "nil\tattempt to load a binary chunk (mode is 't');");
  // Asking for mode b changes nothing: the message still names t, so binary chunks are refused
  // whatever the script passes.
  EXPECT_EQ(Run("print(load('\\27Lua', 'x', 'b'))"), "nil\tattempt to load a binary chunk (mode is 't');");
  // The hex escape ends before L, which is no hex digit, so the text is the escape byte followed
  // by Lua.
  EXPECT_EQ(Run("\x1bLua"), "attempt to load a binary chunk (mode is 't')");
  EXPECT_EQ(Run("print(pcall(require, 'io'))"), "false\tmodule 'io' not found;");
}

TEST_F(Scripts, EndWhenTheyRunTooLong) {
  seconds = 0.05;
  const std::string tooLong = "the program ran for too long without a pause";
  // The scripts try to outlast the limit in different ways: by catching the error, in a handler, a
  // coroutine or a finalizer, or within one long native call such as a pattern search, where no
  // Lua instruction runs. load(collectgarbage) has an endless source, since its reader keeps
  // returning 0.
  for (const char* script : {
           "while true do end",
           "while true do pcall(function() while true do end end) end",
           "while true do xpcall(function() while true do end end, function() while true do end end) end",
           "while true do coroutine.resume(coroutine.create(function() while true do end end)) end",
           "coroutine.wrap(function() while true do end end)()",
           "function go(n) for i = 1, n do coroutine.wrap(go)(n - 1) end end go(100)",
           "local t = setmetatable({}, {__gc = function() while true do end end}) t = nil while true do end",
           "('a'):rep(50000):find(('a-'):rep(20) .. 'b')",
           "('('):rep(3e6):find('%b()')",
           "('a'):rep(1e6):find('[' .. ('b'):rep(1e6) .. ']')",
           "for i = 1, 1e9 do (''):rep(1e9) end",
           "while true do pcall(string.rep, 'x', 1e9) end",
           "load('if x then ' .. ('elseif x then '):rep(1e5) .. 'end')",
           "load(collectgarbage)",
       }) {
    std::string error = Run(script);
    bool isAtStart = error == tooLong;  // a busy machine may not have come to the first line
    EXPECT_TRUE(isAtStart || (error.starts_with("Main:1: ") && error.ends_with(tooLong))) << script << "\n"
                                                                                          << error;
  }
}

TEST_F(Scripts, EndWhenTheyWouldRunTooLong) {
  // Refused while compiling, so load hands the message back as its second result.
  EXPECT_EQ(Run("print(load(('do goto a::a::end '):rep(1e5)))"),
            "nil\tMain:1: the script has too many jumps;");
  // Inserting at 1 shifts all elements up, so a false length would mean a huge loop. One list
  // claims 2147483646 elements; the other has 30 keys, 1 and the powers of two up to 536870912,
  // whose gaps let the length operator report far more than 30.
  for (const char* list : {"setmetatable({}, {__len = function() return 2^31 - 2 end})", "leaps"}) {
    std::string script = "local leaps = {} for i = 1, 29 do leaps[2^i] = 1 end leaps[1] = 1 table.insert(";
    EXPECT_EQ(Run(script + list + ", 1, 1)"), "Main:1: the length of this table isn't its own");
  }
}

TEST_F(Scripts, EndWhenTheyTakeTooMuchMemory) {
  // Each goes beyond the 8388608 bytes allowed; the last would build 10000 times 10000 bytes. The
  // message comes without a position in the script.
  for (const char* script :
       {"local t = {} while true do t[#t + 1] = {} end", "local function f() return f() + 1 end f()",
        "local s = 'x' while true do s = s .. s end", "('x'):rep(1e8)",
        "('x'):rep(1e4):gsub('x', ('y'):rep(1e4))"}) {
    EXPECT_EQ(Run(script), "not enough memory") << script;
  }
}

TEST_F(Scripts, TellWhoHasCalledTheLibrary) {
  LuaInterpreter::Scripts others{{"Library", "return function(call) call() end"}};
  // The failing line is in the script listed as library, so the error also names the line that
  // called it. Below, the failure lies in Main's own function and nothing is added.
  EXPECT_EQ(Run("require 'Library' ()", others),
            "Library:1: attempt to call local 'call' (a nil value) (called from Main:1)");
  EXPECT_EQ(Run("require 'Library' (function() error('no') end)", others), "Main:1: no");
}

struct Host {
  Vec3 Move(std::string_view name, Vec3 by, float factor) { return name == "cube" ? by * factor : by; }
  std::optional<std::string> Ask(bool fails) {
    if (fails) throw std::runtime_error("the host says no");
    return {};
  }
  int Repeat(int number) { return number; }
  int Keep(LuaCallback given) {
    callback = given;
    return 1;
  }
  int Stop() {
    interpreter->Stop();
    interpreter.reset();  // the last reference but the running one
    return 0;
  }
  LuaCallback callback;
  std::shared_ptr<LuaInterpreter> interpreter;
};

struct Talks : Scripts {
  Talks() {
    // Run calls this before the script, so the names exist when Main starts. A test that assigns
    // prepare again does without them.
    prepare = [this](LuaInterpreter& interpreter) {
      interpreter.SetFunction("Move", ToLuaFunction(host, &Host::Move));
      interpreter.SetFunction("Ask", ToLuaFunction(host, &Host::Ask));
      interpreter.SetFunction("Repeat", ToLuaFunction(host, &Host::Repeat));
      interpreter.SetFunction("Keep", ToLuaFunction(host, &Host::Keep));
      interpreter.SetFunction("Stop", ToLuaFunction(host, &Host::Stop));
      interpreter.SetGlobal("given", std::map<std::string, std::string>{{"key", "value"}});
    };
  }
  Host host;
};

TEST_F(Talks, WithTheHost) {
  // Arguments are converted where that makes sense: the text '3' becomes a number, a fourth
  // element is dropped and 1 counts as true. -2.5 is cut to -2, 1e300 is held at the largest int
  // and NaN becomes 0. Keep takes nil as an empty callback but refuses a string.
  struct {
    const char *script, *result;
  } cases[] = {
      {"print(table.concat(Move('cube', {1, 2, '3', 9}, 2), ' '))", "2 4 6;"},
      {"print(table.concat(Move(nil, {1, 2, 3}), ' '))", "1 2 3;"},
      {"print(Ask(), given.key)", "nil\tvalue;"},
      {"print(Repeat(-2.5), Repeat(1e300), Repeat(0 / 0))", "-2\t2147483647\t0;"},
      {"Ask(true)", "Main:1: the host says no"},
      {"print(pcall(Ask, 1))", "false\tthe host says no;"},
      {"Move('cube', {1, 2})", "Main:1: bad argument #2 to 'Move' (a table of three numbers expected)"},
      {"Move({})", "Main:1: bad argument #1 to 'Move' (string expected, got table)"},
      {"Keep('text')", "Main:1: bad argument #1 to 'Keep' (function expected, got string)"},
      {"print(Keep(nil))", "1;"},
  };
  for (auto& [script, result] : cases) EXPECT_EQ(Run(script), result) << script;
}

TEST_F(Talks, OnlySoDeep) {
  prepare = [](LuaInterpreter& program) {
    program.SetFunction("Call", [](LuaCall& call) {
      LuaCallback function;
      call.Read(0, function);
      call.Return(function.Call().Error());
    });
  };
  EXPECT_EQ(Run(R"(
      local function deep(n) ('x'):gsub('x', function() if n > 0 then deep(n - 1) else go() end end) end
      function go() print(Call(function() coroutine.wrap(deep)(150) end)) end go())"),
            "Main:3: C stack overflow;;");
}

TEST_F(Talks, UntilItsInterpreterHasGone) {
  Run("Keep(function(a, b) print(a, b) if a == 2 then Keep() end end)");
  LuaValue callback = host.callback;
  EXPECT_EQ(callback.TypeName(), "function");
  EXPECT_TRUE(callback.Call({1.0, "text"}));
  EXPECT_EQ(output, "1\ttext;");
  interpreter->Stop();
  // A stopped interpreter accepts the call, runs nothing and reports no failure.
  EXPECT_TRUE(callback.Call());
  EXPECT_EQ(output, "1\ttext;");
  // The callback doesn't keep the interpreter alive; once that has gone it reads as nil.
  interpreter.reset();
  EXPECT_FALSE(callback.IsFunction());
  EXPECT_EQ(TextOf({"a", 1.5, callback}), "[a, 1.5, nil]");
}

TEST_F(Talks, AndMayStopItself) {
  Run("Keep(function() pcall(Stop) print('goes on') end)");
  // Leaves the host with the reference that Stop drops while the script is still running.
  host.interpreter = std::move(interpreter);
  std::weak_ptr<LuaInterpreter> closes = host.interpreter;
  LuaCoroutine coroutine(host.callback);
  Result<bool> isPaused = coroutine.Resume();
  // The result holds false and no error: the coroutine has ended, not paused. The empty output
  // shows that pcall didn't let the script go on after the stop.
  EXPECT_TRUE(isPaused && !*isPaused);
  EXPECT_EQ(output, "");
  EXPECT_TRUE(closes.expired());
}

TEST_F(Talks, WithinTheTimeOfAFrame) {
  seconds = 0.4;
  prepare = [](LuaInterpreter& program) {
    program.SetFunction("Work", [](LuaCall& call) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      call.Return(0);
    });
  };
  Run("function Step() Work() end");
  LuaValue step = interpreter->GetGlobal("Step");
  // Five calls of 100 ms add up to 500 ms, more than the limit of 400, but each falls into a frame
  // of its own.
  for (frame = 1; frame < 6; ++frame) EXPECT_TRUE(step.Call()) << "each frame has its own";
  Result<void> done;
  // The loop above leaves frame at 6, so these calls share one allowance and use it up. A
  // default-made result counts as success, which lets the loop start.
  for (int i = 0; i < 5 && done; ++i) done = step.Call();
  EXPECT_TRUE(done.Error().ends_with("ran for too long without a pause")) << done.Error();
  ++frame;
  // Even in a new frame the interpreter stays stopped.
  EXPECT_TRUE(interpreter->IsStopped()) << "for good";
}

TEST_F(Talks, InCoroutines) {
  Run("Keep(function(...) while true do print(...) if coroutine.yield() == 3 then error('three') end end "
      "end)");
  LuaCoroutine coroutine(host.callback);
  EXPECT_TRUE(*coroutine.Resume({1.0, 2.0}));
  // Resumed without arguments, yield returns nil and not 3, so the loop prints the function's
  // first arguments again.
  EXPECT_TRUE(*coroutine.Resume());
  EXPECT_EQ(coroutine.Resume({3.0}).Error(), "Main:1: three");
  EXPECT_EQ(output, "1\t2;1\t2;");
  // A value that can't be called is accepted by the constructor and reported by Resume.
  EXPECT_EQ(LuaCoroutine(interpreter->GetGlobal("given")).Resume().Error(), "attempt to call a table value");
}

}  // namespace
