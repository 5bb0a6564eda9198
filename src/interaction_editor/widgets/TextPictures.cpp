#include "interaction_editor/widgets/TextPictures.h"

#include "core/Engine.h"
#include "engine/text/RichText.h"
#include "engine/ui/UIAtlas.h"

namespace Mokura::InteractionEditor {

void RegisterTextPictures() {
  constexpr int pixels = 64;
  for (auto [name, icon] :
       {std::pair("mokuraAtlas7/box", Icon::Cube), {"mokuraAtlas10/tapIcon", Icon::Target}}) {
    if (!TextSprites::Find(name)) TextSprites::Register(name, DrawIcon(icon, pixels));
  }
}

}  // namespace Mokura::InteractionEditor
