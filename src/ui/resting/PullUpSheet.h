#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "ui/folding/HierarchicalScroll.h"

namespace Mokura {

// A sheet from below that one pulls up over the whole parent, with a list that then scrolls.
struct PullUpSheet {
  Ref<HierarchicalScroll>
      scroll;                   // on the element that fills the parent; touches beside the sheet go through
  Ref<VerticalLayout> panel;    // the sheet itself: what it holds above the list is added here, in front
  Ref<VerticalLayout> content;  // of the list
  Ref<Label> title;
};

struct PullUpHeights {
  float atRest = 320;        // how much of the sheet is seen then
  float aboveWhenOpen = 24;  // room that it leaves free
};

PullUpSheet AddPullUpSheet(SceneObject& parent, const std::string& title, PullUpHeights heights = {});

}  // namespace Mokura
