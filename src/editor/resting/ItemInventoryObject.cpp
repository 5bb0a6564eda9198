/*
 * Fills a row's texts, taking tags out of the name but leaving the quantity as given.
 */
#include "editor/resting/ItemInventoryObject.h"

#include "engine/text/RichText.h"

namespace Mokura::Editor {

void ItemInventoryObject::SetData(const std::string& name, const std::string& quantity) {
  objectName->text = WithoutTags(name);
  objectQuantity->text = quantity;
}

}  // namespace Mokura::Editor
