#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// Single-purpose parts for forms, lists and buttons. Each sits on the control that it serves, unless it says
// otherwise.

// The name of a text field: inside it while it is empty, small above the text otherwise.
class InputFieldLabel final : public UIComponent {
 public:
  Wired<Engine::Label> Label{"Label"};
  Vec2 offset{0, 10.465f};
  Color NullColor{0.88f, 0.88f, 0.88f}, ValColor{0.69f, 0.69f, 0.69f};

  void CheckInput(const std::string& text);
  void OnFirstFrame() override;

 private:
  Vec2 initialPosition_{0};
  PerLife<Tween> move_, fade_;
};

// Lets Return in any of its fields submit the whole form, once for each press. An empty field submits
// nothing.
class SubmitForm final : public UIComponent {
 public:
  Signal<> OnSubmit;
  std::vector<Ref<TextInput>> InputFields;
  void OnFirstFrame() override;
};

// Opens a page in the user's browser.
class URLLinkButton final : public UIComponent {
 public:
  std::string URL;
  void OnFirstFrame() override;
};

// Shows one of two things.
class SwapToggle final : public UIComponent {
 public:
  Wired<SceneObject> OnObject{"OnObject"}, OffObject{"OffObject"};
  void OnComponentCreated() override;
};

// A user who was found.
class SearchResultObject final : public UIComponent {
 public:
  Ref<Image> UserPhoto;
  Wired<Label> Username{"Username"};
  std::string UserID;
  void SetUsername(const std::string& username, const std::string& userID);
};

// Shows and hides other objects together with its own.
class OpenOrCloseOtherSceneObject final : public Component {
 public:
  using Objects = std::vector<Ref<SceneObject>>;
  Objects openSceneObjectOnEnable, closeSceneObjectOnEnable;
  Objects OpenSceneObjectOnDisable, closeSceneObjectOnDisable;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

// Fills an image with two colours that run into each other from the middle down.
class GradientColor final : public UIComponent {
 public:
  void SetColor(Color color1, Color color2);  // above and below
  void OnFirstFrame() override;
};

// What several screens of an app scene use.
class UIReuseableAssets final : public Component {
 public:
  inline static Ref<UIReuseableAssets> current;
  Ref<SceneObject> selectedIndicator;
  void OnFirstFrame() override;
};

}  // namespace Mokura
