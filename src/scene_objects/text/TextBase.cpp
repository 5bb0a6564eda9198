/*
 * Holds the state of a text and passes changes on in a fixed order: store the value, let the
 * subclass show it through a virtual hook, fit the collider again where the shape may differ, then
 * raise the events. Scripts come in through the operation table, where text and depth are checked
 * before they reach the same setters. The version isn't stored but read back from the rotation of
 * the first child, which has to be the letters.
 */
#include "scene_objects/text/TextBase.h"

#include <algorithm>
#include <stdexcept>

#include "core/events/EventManager.h"
#include "core/events/TextEditEvents.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/TextRenderer.h"

namespace Mokura {

void TextBase::SetRenderText(const std::string& text, bool throwEvent) {
  publicRenderText = text;
  ShowLetters();
  RecalculateSize();
  if (throwEvent) Raise(TextEditEvents::SetRenderTextEvent(text));
  OnRenderStringChanged.Raise(text);
}

void TextBase::SetFontName(const std::string& name, bool throwEvent) {
  fontName_ = name;
  ShowLetters();
  RecalculateSize();
  // Fonts have no event of their own.
  if (throwEvent) Raise(TextEditEvents::SetDepthTextEvent(currentDepth));
  // Listeners get the bare file name, whereas GetFontName still gives the name as it was set.
  OnFontNameChanged.Raise(FontFile());
}

void TextBase::SetDepth(float depth, bool throwEvent) {
  currentDepth = depth;
  ShowDepth();
  // Has to follow ShowDepth, because the box is computed from the scale and position that the hook
  // gives to the letters.
  RecalculateSize();
  if (throwEvent) Raise(TextEditEvents::SetDepthTextEvent(depth));
  OnDepthChanged.Raise(depth);
}

void TextBase::SetColor(Color color, bool throwEvent) {
  SelectedColor = color;
  ShowColor();
  if (throwEvent) Raise(TextEditEvents::SetColorTextEvent(color));
  OnColorChanged.Raise(color);
}

// Only turns the letters. A subclass may place them by their rotation in ShowDepth, so set the
// depth after the version.
void TextBase::SetVersion(int version) {
  if (SceneObject* letters = Owner().Child(0))
    letters->SetLocalEulerAngles({0, version == 2 ? 180.0f : 0, 0});
}

int TextBase::GetVersion() const {
  const SceneObject* letters = Owner().Child(0);
  // A text without children counts as version 1.
  return !letters || letters->LocalRotation() == Identity ? 1 : 2;
}

// Nothing of what scripts change is stored. Letters and depth last until a scene shows the text again.
void TextBase::DescribeOperations(OperationTable& table) {
  table.Add("SetRenderText", &TextBase::TakeText);
  table.Add("SetFontName", &TextBase::SetFontName);
  table.Add("SetDepth", &TextBase::TakeDepth);
}

void TextBase::TakeText(const std::string& text) {
  constexpr size_t longest = 10'000;  // ten times as much takes many seconds
  // Counts bytes, so letters outside ASCII use up the limit faster.
  if (text.size() > longest) throw std::runtime_error("the text is too long to be shown");
  SetRenderText(text);
}

void TextBase::TakeDepth(float depth) {
  constexpr float greatest = 1000;
  SetDepth(std::min(std::max(0.0f, depth), greatest));  // in this order 0 also stands for what is no number
}

std::string TextBase::FontFile() const {
  // "Fonts/Bangers-Regular.ttf" becomes "Bangers-Regular". Without a folder find_last_of gives
  // npos, and npos + 1 wraps to 0, which keeps the whole name.
  std::string name = fontName_.substr(fontName_.find_last_of("/\\") + 1);
  return name.substr(0, name.rfind('.'));
}

void TextBase::RecalculateSize() {
  Bounds letters;
  SceneObject* helper = nullptr;
  for (SceneObject* child : Owner().Children()) {
    Matrix4 toText = Compose(child->LocalPosition(), child->LocalRotation(), child->LocalScale());
    // The helper is left out of the bounds: it has the size of the last box, so with it the box
    // could never shrink.
    if (child->Name() == "AdditionalMesh") {
      helper = child;
    } else if (auto* text = child->GetComponent<TextRenderer>()) {
      letters.Add(text->GetBounds().Transformed(toText));
    } else if (auto* renderer = child->GetComponent<MeshRenderer>(); renderer && renderer->mesh) {
      letters.Add(renderer->mesh->GetBounds().Transformed(toText));
    }
  }
  auto* box = GetComponent<BoxCollider>();
  if (!box) return;
  box->center = letters.Center();
  box->size = letters.Size();
  if (helper) {
    helper->SetLocalPosition(box->center);
    helper->SetLocalScale(box->size);
  }
}

}  // namespace Mokura
