#include "engine/render/program_shrinking.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>

#include <array>
#include <string>

#include "engine/core/memory.h"
#include "engine/render/driver.h"

namespace engine {
namespace {

GLint Number(GLuint program, GLenum which) {
  static const auto get = Driver<decltype(glGetProgramiv)>("glGetProgramiv");
  GLint number = 0;
  get(program, which, &number);
  return number;
}

void Compile(GLuint shader, const std::string& source) {
  static const auto setSource = Driver<decltype(glShaderSource)>("glShaderSource");
  static const auto compile = Driver<decltype(glCompileShader)>("glCompileShader");
  const GLchar* text = source.c_str();
  setSource(shader, 1, &text, nullptr);
  compile(shader);
}

// The renderer lets go of a shader's parts only when it tries to compile something else. The real source
// comes back at once: that one it knows by now, and leaves alone until it is joined with another partner.
void ForgetParts(GLuint shader) {
  static const auto getNumber = Driver<decltype(glGetShaderiv)>("glGetShaderiv");
  static const auto getSource = Driver<decltype(glGetShaderSource)>("glGetShaderSource");
  GLint size = 0;
  getNumber(shader, GL_SHADER_SOURCE_LENGTH, &size);
  std::string source(static_cast<size_t>(size), '\0');
  getSource(shader, size, nullptr, source.data());
  Compile(shader, "#error");
  Compile(shader, source);
}

void ForgetPartsOf(GLuint program) {
  static const auto getShaders = Driver<decltype(glGetAttachedShaders)>("glGetAttachedShaders");
  std::array<GLuint, 2> shaders{};
  GLsizei count = 0;
  getShaders(program, shaders.size(), &count, shaders.data());
  for (GLsizei i = 0; i < count; ++i) ForgetParts(shaders[static_cast<size_t>(i)]);
}

}  // namespace

void ShrinkProgramInUse(bool onCleanPages) {
  static const auto getState = Driver<decltype(glGetIntegerv)>("glGetIntegerv");
  static const auto writeDown = Driver<decltype(glGetProgramBinary)>("glGetProgramBinary");
  static const auto readBack = Driver<decltype(glProgramBinary)>("glProgramBinary");
  static const auto link = Driver<decltype(glLinkProgram)>("glLinkProgram");
  GLint current = 0;
  getState(GL_CURRENT_PROGRAM, &current);
  auto program = static_cast<GLuint>(current);
  GLint size = Number(program, GL_PROGRAM_BINARY_LENGTH);
  if (size == 0) return;  // not linked, or a driver that can't
  std::string binary(static_cast<size_t>(size), '\0');
  GLenum format = 0;
  writeDown(program, size, &size, &format, binary.data());

  readBack(program, format, binary.data(), 0);  // fails, and leaves the program empty
  ForgetPartsOf(program);
  if (onCleanPages) ReturnFreedMemory();
  readBack(program, format, binary.data(), size);
  if (!Number(program, GL_LINK_STATUS)) link(program);
}

}  // namespace engine
