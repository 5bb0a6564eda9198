/*
 * Joins a WorldTextData record to a text object, sorting what is written into shared fields, state
 * and placement, while `OnVisible` brings a record's values back to the object.
 */
#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

class TextBase;

class CreationInstanceText : public CreationInstanceOf<WorldTextData> {
 public:
  void OnComponentCreated() override;

 protected:
  bool FadesInSlowly(const Instantiable&) const override { return true; }
  void WritePlacement(Instantiable& record) const override;
  void WriteShared(SharedFields<WorldTextData> fields) override;  // font, text and version
  void WriteState(WorldTextData& record) override;                // colour and thickness
  void OnVisible(const WorldTextData& record, bool isImmediate) override;

 private:
  TextBase& Text();
  // Empty until `Text()` is first called.
  Ref<TextBase> _textBase;
};

}  // namespace Mokura
