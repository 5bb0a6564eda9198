#pragma once
#include <functional>
#include <string>
#include <vector>

#include "interaction_editor/markup/LuaCode.h"
#include "interaction_editor/markup/TriggerModel.h"

namespace Mokura::InteractionEditor {

// A kind of trigger is a function in scripts: a field of the module that the script makes, or a global one in
// the main script. Within it one marked block belongs to the editor, and everything else to the user:
//   function __S_u_1.OnTapUID(objectUID)
//   --@<:OnTapUID:>
//   ...
//   --@</:OnTapUID:>
//   end
// The parsers are shared; whoever uses them says first whose functions are meant.
class TriggerParser {
 public:
  virtual ~TriggerParser() = default;
  const std::string& GetTriggerName() const { return name_; }  // of the function
  TriggerType GetTriggerType() const { return type_; }
  void SetModuleName(const std::string& moduleName) { moduleName_ = moduleName; }  // "" for global ones

  // Puts those of the triggers that are of this kind into the script's block, in place of what it held.
  void ParseTriggersToFunction(std::string& script, const std::vector<InteractionTrigger>& triggers) const;
  // Adds those of the script's block.
  void ToTriggers(const std::string& script, std::vector<InteractionTrigger>& triggers) const;
  // For the main script: a function whose block hands the call on to the modules.
  void MakeMainFunction(std::string& script) const;

 protected:
  TriggerParser(TriggerType type, std::string name, std::string parameter)
      : type_(type), name_(std::move(name)), parameter_(std::move(parameter)) {}

 private:
  using Content = std::function<std::string(const std::string& parameter)>;

  // A place in a script that defines the function, and the block in it.
  struct Function {
    size_t begin = 0, bodyBegin = 0;
    std::string head, parameters;
    bool hasBlock = false;
    size_t markBegin = 0, contentBegin = 0, contentEnd = 0, markEnd = 0;
  };

  std::string GetModulePrefix() const { return moduleName_.empty() ? "" : moduleName_ + "."; }
  std::string GetMainScriptDefaultContent(const std::string& parameter) const;
  std::string WrapGeneratedScript(const std::string& content) const;
  std::vector<Function> FindFunctions(const std::string& script, const LuaCode& code) const;
  void FindBlock(const std::string& script, const LuaCode& code, Function& function) const;
  // Returns what else stands in the block: lines of the user.
  std::string ReadBlock(const std::string& content, const std::string& parameter,
                        std::vector<InteractionTrigger>& triggers) const;
  bool ReplaceBlock(std::string& script, const Content& content) const;
  void AddFunction(std::string& script, const std::string& content, const char* after) const;

  TriggerType type_;
  std::string name_, parameter_;  // the parameter holds the object; "" for a kind without one
  std::string moduleName_;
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
