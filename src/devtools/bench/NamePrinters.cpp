/*
 * Reports names of scene objects in the log: that of a pressed element, or those of an object's
 * children on the first frame, which printChildNameList also saves to a file, joined by commas.
 */
#include "devtools/bench/NamePrinters.h"

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura::DevTools {

void UINameChecker::HandlePointerDown(PointerEvent&) {
  UIName = Owner().Name();
  Logger::Info(UIName);
}

void printChildNameList::OnFirstFrame() {
  std::string names;
  for (SceneObject* child : Owner().Children()) names += (names.empty() ? "" : ",") + child->Name();
  auto written = Files::Write(*GetApp().Service<Storage>().Path({"Icon", "tempListData.txt"}), names);
  // A failed write is only reported; the names still reach the log.
  if (!written) Logger::Error(written.Error());
  Logger::Info(names);
}

void printNameData::OnFirstFrame() {
  std::string names;
  for (SceneObject* child : data1->Children()) names += child->Name() + "\n";
  Logger::Info(names);
}

}  // namespace Mokura::DevTools
