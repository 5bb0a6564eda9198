#pragma once
#include <string>
#include <vector>

#include "interaction_editor/markup/LuaCode.h"
#include "interaction_editor/markup/TriggerModel.h"

// In a function of a script, the editor writes only between two marks; everything else is the user's. Within,
// each trigger has marks of its own:
//   function __S_u_1.OnTapUID(objectUID)
//   --@<:OnTapUID:>
//       --@:<<:0:"u-1":>>
//         if Mokura_GetCurrentSceneFileId() == "s-1" then --@:ifscene:s-1
//           if objectUID == "u-1" then
//               Coroutine.start(Tween.positionUID,{"u-1",{0,1,0},1,0,"OutQuad","Relative"})--@:0:
//               Coroutine.start(Scene.change,{"scene-2",0.5})--@:1:
//           end
//       --@:<</:0:"u-1":>>
//       --@:<<:1:"u-1":>>
//         elseif Mokura_GetCurrentSceneFileId() == "s-2" then --@:ifscene:s-2
//           if objectUID == "u-1" then
//               Coroutine.start(Scene.change,{"scene-1",0})--@:0:
//           end
//       --@:<</:1:"u-1":>>
//         end
//   --@</:OnTapUID:>
//   end
// A trigger's object and scene are read from the marks, its actions from their lines. The numbers only count.
// One for all scenes stands outside their branches, and where no object was tapped none is asked for.
namespace Mokura::InteractionEditor::MarkedBlock {

// In a script's text. Without a block, all four are where it would begin.
struct Place {
  size_t begin, contentBegin, contentEnd, end;

  bool IsMarked() const { return contentBegin > begin; }
  bool IsClosed() const { return end > contentEnd; }
  std::string Content(const std::string& script) const {
    return script.substr(contentBegin, contentEnd - contentBegin);
  }
};

// `function`: the name within its marks. `begin` and `end`: those of the function's body.
Place Find(const std::string& script, const LuaCode& code, const std::string& function, size_t begin,
           size_t end);
std::string Wrap(const std::string& function, const std::string& content);

// The content. `variable` holds the tapped object; empty: the triggers don't ask for one.
std::vector<InteractionTrigger> Read(const std::string& content, TriggerType type,
                                     const std::string& variable);
std::string Write(const std::vector<InteractionTrigger>& triggers, const std::string& variable);

}  // namespace Mokura::InteractionEditor::MarkedBlock
