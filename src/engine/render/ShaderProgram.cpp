/*
 * Compiles and links a pair of shaders when Use() finds no program. The locations of the uniforms
 * are looked up once after linking, so Uniform() has to come after Use().
 */
#include "engine/render/ShaderProgram.h"

#include <epoxy/gl.h>

#include "base/Exceptions.h"

namespace engine {
namespace {

void Attach(GLuint program, GLenum kind, const std::string& code) {
  // GLSL wants #version before all other code, so the code passed in must not bring its own.
  // Fragment shaders in ES have no default precision for floats.
  const std::string text = "#version 300 es\nprecision highp float;\n" + code;
  const char* lines = text.c_str();
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &lines, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  glDeleteShader(shader);  // it lives on as long as the program
}

}  // namespace

ShaderProgram::ShaderProgram(std::string vertexCode, std::string fragmentCode, std::vector<std::string> uniforms)
    : vertexCode_(std::move(vertexCode)), fragmentCode_(std::move(fragmentCode)), uniforms_(std::move(uniforms)) {}

void ShaderProgram::Use() {
  if (program_.Get() == 0) Build();
  glUseProgram(program_.Get());
}

void ShaderProgram::Build() {
  program_ = GlName(GlName::Kind::Program);
  const GLuint program = program_.Get();
  Attach(program, GL_VERTEX_SHADER, vertexCode_);
  Attach(program, GL_FRAGMENT_SHADER, fragmentCode_);
  glLinkProgram(program);

  GLint linked = 0;
  // A shader that failed to compile makes linking fail too, so this check covers both steps.
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  if (!linked) {
    char reason[1000] = "";
    glGetProgramInfoLog(program, sizeof reason, nullptr, reason);
    throw InvalidOperationException(std::string("the graphics driver refuses a shader: ") + reason);
  }
  locations_.clear();
  // Keeps the order of uniforms_, which Uniform() relies on. A uniform that the shaders don't use
  // gets -1, which glUniform calls ignore.
  for (const std::string& name : uniforms_) locations_.push_back(glGetUniformLocation(program, name.c_str()));
}

}  // namespace engine
