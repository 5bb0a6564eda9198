#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/events/Signal.h"
#include "engine/physics/Collider.h"

namespace Mokura {

// A text in the world, as records and the editor know it. With `throwEvent` all texts of the scene write
// themselves back.
class TextBase : public Component {
 public:
  static constexpr const char* defaultFontName = "Bangers-Regular";  // of texts that the user makes

  Color SelectedColor = Color::White;

  Signal<const std::string&> OnRenderStringChanged, OnFontNameChanged;
  Signal<float> OnDepthChanged;
  Signal<Color> OnColorChanged;

  void SetRenderText(const std::string& text, bool throwEvent = false);
  const std::string& GetRenderText() const { return publicRenderText; }

  // Of a font that the device hasn't got only the looks are replaced: the text keeps the name.
  void SetFontName(const std::string& name, bool throwEvent);
  void SetFontName(const std::string& name) { SetFontName(name, false); }
  const std::string& GetFontName() const { return fontName_; }
  void InitDefaultFont() { SetFontName(defaultFontName); }

  void SetDepth(float depth, bool throwEvent = false);  // how thick the letters are, in metres
  float GetDepth() const { return currentDepth; }
  void SetColor(Color color, bool throwEvent = false);

  // Which way the letters look, by the version of the text's record: version 1 knows only -z, version 2 the
  // front of the project, as new texts do.
  void SetVersion(int version);
  int GetVersion() const;

  static void DescribeOperations(OperationTable& table);

 protected:
  // Show what has changed.
  virtual void ShowLetters() {}
  virtual void ShowDepth() {}
  virtual void ShowColor() {}
  std::string FontFile() const;  // the font's name without folder and extension, which old records have
  // Around everything that draws the text.
  void RecalculateSize();

 private:
  // From scripts, which may send anything.
  void TakeText(const std::string& text);
  void TakeDepth(float depth);

  std::string publicRenderText, fontName_;
  float currentDepth = 0.25f;
};

}  // namespace Mokura
