#pragma once
#include <epoxy/gl.h>

#include <map>
#include <memory>
#include <string>

namespace Engine {

// Texture units of what isn't a material's own.
enum FixedUnit { HidersUnit = 11, ShadowUnit, ShadowDepthUnit, SkyLightUnit, SkyPictureUnit };
enum BlockBinding { FrameBlock = 0, SurfaceBlock = 1 };

struct GlProgram {
  GLuint name = 0;
  GLint Uniform(const char* uniform) const { return glGetUniformLocation(name, uniform); }
};

// Builds the shaders from the files in one folder; each variant once.
class GlPrograms {
 public:
  explicit GlPrograms(std::string folder) : folder_(std::move(folder)) {}
  ~GlPrograms();

  // `defines`: switches separated by spaces. `header`: lines put before the shader's own. The fragment shader
  // of a lit variant gets lighting.glsl too.
  const GlProgram& Get(const std::string& shader, const std::string& defines = "",
                       const std::string& header = "");
  // Runs a fragment shader for each pixel of the viewport.
  void FillPicture(const std::string& shader, const std::string& defines = "");

 private:
  GLuint Compile(GLenum stage, const std::string& name, const std::string& source);
  const std::string& File(const std::string& name);

  std::string folder_;
  std::map<std::string, std::string> files_;
  std::map<std::string, GlProgram> programs_;
  GLuint noVertices_ = 0;
};

}  // namespace Engine
