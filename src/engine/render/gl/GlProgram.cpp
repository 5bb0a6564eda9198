/*
 * Turns shader files into linked GL programs and keeps each under a key of its name, switches and
 * header. Get puts the sources together, compiles and links them, then sets texture units and
 * block bindings once, since a program remembers them. File texts are cached apart from the
 * programs, as variants share them. Get, FillPicture and the destructor call GL directly, so the
 * context has to be current for them, at the end too.
 */
#include "engine/render/gl/GlProgram.h"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

#include "engine/base/Logger.h"

namespace Engine {
namespace {

const char* Version() {
  return epoxy_is_desktop_gl() ? "#version 330 core\n"
                               : "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                 "precision highp sampler2D;\nprecision highp sampler2DShadow;\n";
}

std::string DefineLines(const std::string& defines) {
  std::string lines, word;
  // "LIT WIDEN" gives two lines, #define LIT and #define WIDEN; an empty text gives none.
  for (std::istringstream words(defines); words >> word;) lines += "#define " + word + "\n";
  return lines;
}

// A material's textures take the first units, in the order in which the header declares them.
void SetMaterialUnits(const GlProgram& program, const std::string& header) {
  const std::string declaration = "uniform sampler2D ";
  size_t place = 0;
  // A sampler that the linker dropped has the location -1, which glUniform1i ignores, but it still
  // uses up its unit, so the numbers depend on the header alone. FixedUnit starts at 11, which
  // leaves a header 0 to 10.
  for (int unit = 0; (place = header.find(declaration, place)) != std::string::npos; ++unit) {
    place += declaration.size();
    std::string name = header.substr(place, header.find(';', place) - place);
    glUniform1i(program.Uniform(name.c_str()), unit);
  }
}

void SetFixedUnits(const GlProgram& program) {
  glUniform1i(program.Uniform("hiders"), HidersUnit);
  glUniform1i(program.Uniform("shadowMap"), ShadowUnit);
  glUniform1i(program.Uniform("shadowDepth"), ShadowDepthUnit);
  glUniform1i(program.Uniform("skyLight"), SkyLightUnit);
  glUniform1i(program.Uniform("skyPicture"), SkyPictureUnit);
  auto bind = [&](const char* block, GLuint binding) {
    GLuint index = glGetUniformBlockIndex(program.name, block);
    if (index != GL_INVALID_INDEX) glUniformBlockBinding(program.name, index, binding);
  };
  bind("Frame", FrameBlock);
  bind("Surface", SurfaceBlock);
}

// Not every version of the language knows lines that go on after a backslash.
std::string WithLinesJoined(std::string text) {
  const std::string_view end = "\\\n";
  for (size_t place = 0; (place = text.find(end, place)) != text.npos;) text.erase(place, end.size());
  return text;
}

}  // namespace

GlPrograms::~GlPrograms() {
  if (noVertices_) glDeleteVertexArrays(1, &noVertices_);
  for (auto& [key, program] : programs_) glDeleteProgram(program.name);
}

const std::string& GlPrograms::File(const std::string& name) {
  auto [place, isNew] = files_.try_emplace(name);
  // A missing file is logged once and stays in the cache as an empty text.
  if (isNew) {
    std::ifstream file(folder_ + "/" + name);
    if (!file) Logger::Error("Shader file not found: " + folder_ + "/" + name);
    std::ostringstream text;
    text << file.rdbuf();
    place->second = WithLinesJoined(text.str());
  }
  return place->second;
}

GLuint GlPrograms::Compile(GLenum stage, const std::string& name, const std::string& source) {
  GLuint shader = glCreateShader(stage);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isGood = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
  if (!isGood) {
    std::vector<char> log(4096);
    glGetShaderInfoLog(shader, log.size(), nullptr, log.data());
    Logger::Error("Shader " + name + ": " + log.data());
  }
  return shader;
}

const GlProgram& GlPrograms::Get(const std::string& shader, const std::string& defines,
                                 const std::string& header) {
  auto [place, isNew] = programs_.try_emplace(shader + " " + defines + "\n" + header);
  // std::map leaves its entries in place when others are added, so references handed out stay
  // valid. A variant that fails to build is kept as well: it is logged once, not tried again at
  // each call.
  GlProgram& program = place->second;
  if (!isNew) return program;

  std::string start = DefineLines(defines) + File("common.glsl") + header;
  // The spaces around both make the search match a whole word: LIT, but not UNLIT.
  std::string light = (" " + defines + " ").find(" LIT ") != std::string::npos ? File("lighting.glsl") : "";
  // Those that draw no meshes cover the whole picture.
  std::string vertexFile = std::filesystem::exists(folder_ + "/" + shader + ".vert") ? shader : "picture";
  // GLSL wants the #version line ahead of the code, so it comes before the switches. PASSED stands
  // for out here and for in in the fragment shader, so that shared text can declare a variable for
  // both.
  GLuint vertex = Compile(
      GL_VERTEX_SHADER, shader + ".vert " + defines,
      Version() + DefineLines("VERTEX") + "#define PASSED out\n" + start + File(vertexFile + ".vert"));
  GLuint fragment =
      Compile(GL_FRAGMENT_SHADER, shader + ".frag " + defines,
              std::string(Version()) + "#define PASSED in\n" + start + light + File(shader + ".frag"));
  program.name = glCreateProgram();
  glAttachShader(program.name, vertex);
  glAttachShader(program.name, fragment);
  glLinkProgram(program.name);
  GLint isGood = 0;
  glGetProgramiv(program.name, GL_LINK_STATUS, &isGood);
  if (!isGood) {
    std::vector<char> log(4096);
    glGetProgramInfoLog(program.name, log.size(), nullptr, log.data());
    Logger::Error("Shader " + shader + " " + defines + ": " + log.data());
  }
  // Attached shaders live on until the program goes.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  // glUniform1i writes to the program in use, so this has to come before the units are set.
  glUseProgram(program.name);
  SetMaterialUnits(program, header);
  SetFixedUnits(program);
  return program;
}

void GlPrograms::FillPicture(const std::string& shader, const std::string& defines) {
  glUseProgram(Get(shader, defines).name);
  // The core profile draws nothing without a vertex array, even one with no attributes set up.
  if (!noVertices_) glGenVertexArrays(1, &noVertices_);
  glBindVertexArray(noVertices_);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace Engine
