#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Regex.h"
#include "interaction_editor/markup/MarkedBlock.h"

namespace Mokura::InteractionEditor {

// A kind of trigger is a function in scripts: a field of the table that the script returns, or a global one
// in the main script. In it the editor has its marked block (MarkedBlock.h). `table` is the table's name; ""
// for global functions.
class TriggerParser {
 public:
  virtual ~TriggerParser() = default;
  const std::string& GetTriggerName() const { return name_; }  // of the function
  TriggerType GetTriggerType() const { return type_; }

  // Puts those of the triggers that are of this kind into the script's block, in place of what it held.
  void ParseTriggersToFunction(std::string& script, const std::string& table,
                               const std::vector<InteractionTrigger>& triggers) const;
  // Adds those of the script's block.
  void ToTriggers(const std::string& script, const std::string& table,
                  std::vector<InteractionTrigger>& triggers) const;
  // For the main script: a function whose block hands the call on to the modules.
  void MakeMainFunction(std::string& script) const;

 protected:
  TriggerParser(TriggerType type, std::string name, std::string parameter)
      : type_(type), name_(std::move(name)), parameter_(std::move(parameter)) {}

 private:
  // The place in a script that defines the function.
  struct Function {
    size_t bodyBegin = 0, bodyEnd = 0;
    std::string parameter;  // the first one's name
    MarkedBlock::Place block{};
  };

  std::string GetMainScriptDefaultContent(const std::string& parameter) const;
  // None also when the name gets more than one value, so that this one may not be the one that counts.
  std::optional<Function> FindFunction(const std::string& script, const LuaCode& code,
                                       const std::string& table) const;
  // The call that hands taps or the start on to the modules, with the object as its group.
  std::optional<RegexMatch> FindMainCall(const std::string& script, const LuaCode& code,
                                         const Function& function) const;
  std::vector<InteractionTrigger> ReadBlock(const std::string& script, const Function& function) const;
  void WriteBlock(std::string& script, const Function& function, const std::string& content) const;
  void AddParameter(std::string& script, const Function& function) const;  // if it lacks it
  // One more, which takes the name and calls what else may have had it.
  void AddFunction(std::string& script, const std::string& table, const std::string& content,
                   const char* after) const;
  const std::string& ParameterOf(const Function& function) const {
    return parameter_.empty() || function.parameter.empty() ? parameter_ : function.parameter;
  }

  TriggerType type_;
  std::string name_, parameter_;  // the parameter holds the object; "" for a kind without one
};

struct TapTriggerParser final : TriggerParser {
  TapTriggerParser() : TriggerParser(TriggerType::OnTap, "OnTap", "objectName") {}
};
struct StartTriggerParser final : TriggerParser {
  StartTriggerParser() : TriggerParser(TriggerType::OnStart, "Start", "") {}
};
struct TapUIDTriggerParser final : TriggerParser {
  TapUIDTriggerParser() : TriggerParser(TriggerType::OnTapUID, "OnTapUID", "objectUID") {}
};

}  // namespace Mokura::InteractionEditor
