#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <variant>
#include <vector>

#include "engine/render/Texture.h"

namespace Engine {

struct ShaderInfo;

struct TextureSlot {
  TexturePtr texture;
  Vec2 scale{1, 1};
  Vec2 offset{0, 0};
};
using MaterialValue = std::variant<float, Vec4, TextureSlot>;

// How a surface looks: a shader by name and its named properties ("_Color", "_MainTex", ...). Shared by
// renderers; a renderer that needs its own asks for a copy. Reading a property that was never set gives the
// shader's default. The shaders and their properties are listed in ShaderTable.cpp.
class Material {
 public:
  explicit Material(std::string shader = "Standard", std::string name = "");

  std::string name;
  const std::string& Shader() const { return shader_; }
  void SetShader(std::string shader);

  bool HasProperty(const std::string& property) const;  // known to the shader or set here
  float GetFloat(const std::string& property) const;
  Color GetColor(const std::string& property) const;
  Vec4 GetVector(const std::string& property) const;
  TexturePtr GetTexture(const std::string& property) const;
  Vec2 GetTextureScale(const std::string& property) const;
  Vec2 GetTextureOffset(const std::string& property) const;
  void SetFloat(const std::string& property, float value);
  void SetColor(const std::string& property, Color value);
  void SetVector(const std::string& property, Vec4 value);
  void SetTexture(const std::string& property, TexturePtr texture);
  void SetTextureScale(const std::string& property, Vec2 scale);
  void SetTextureOffset(const std::string& property, Vec2 offset);
  std::vector<std::string> TextureProperties() const;  // all that the shader has, and those set here
  // Takes over how the other one looks, as far as this shader can show it; the shader and the name stay.
  void CopyPropertiesFrom(const Material& other);

  // "_Color" and "_MainTex" (for GLB materials their base colour).
  Color GetColor() const { return GetColor("_Color"); }
  void SetColor(Color color) { SetColor("_Color", color); }
  TexturePtr MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(TexturePtr texture) { SetTexture("_MainTex", std::move(texture)); }

  void EnableKeyword(const std::string& keyword);
  void DisableKeyword(const std::string& keyword);
  bool IsKeywordEnabled(const std::string& keyword) const { return keywords_.contains(keyword); }

  int RenderQueue() const;         // 2000 opaque, 2450 cut-out, 3000 transparent; the shader's unless set
  void SetRenderQueue(int queue);  // -1: back to the shader's own
  bool enableInstancing = false;
  // Changes with every change; two materials with the same version are alike.
  uint32_t Version() const { return version_; }
  const ShaderInfo& Info() const { return *info_; }

 private:
  template <class T>
  const T* Find(const std::string& property) const;
  void Set(const std::string& property, MaterialValue value);
  TextureSlot& Slot(const std::string& property);
  void MarkChanged();

  std::string shader_;
  const ShaderInfo* info_;
  std::map<std::string, MaterialValue> values_;
  std::set<std::string> keywords_;
  int renderQueue_ = -1;
  uint32_t version_;
};

using MaterialPtr = std::shared_ptr<Material>;

}  // namespace Engine
