#include "engine/render/program_shrinking.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>
#include <dlfcn.h>
#include <malloc.h>

#include <array>
#include <functional>
#include <string>

namespace engine {
namespace {

// OGRE has loaded the driver; the game itself isn't linked with it.
template <class Function>
Function* Driver(const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_DEFAULT, name));
}

GLint Number(GLuint program, GLenum which) {
  static const auto get = Driver<decltype(glGetProgramiv)>("glGetProgramiv");
  GLint number = 0;
  get(program, which, &number);
  return number;
}

// A program as the driver writes it down, to read it again itself.
struct Saved {
  explicit Saved(GLuint which) : program(which) {
    static const auto save = Driver<decltype(glGetProgramBinary)>("glGetProgramBinary");
    GLint size = Number(program, GL_PROGRAM_BINARY_LENGTH);
    data.resize(static_cast<size_t>(size));
    save(program, size, &size, &format, data.data());
  }
  void ReadBack(GLsizei size) const {
    static const auto load = Driver<decltype(glProgramBinary)>("glProgramBinary");
    load(program, format, data.data(), size);
  }

  GLuint program;
  GLenum format = 0;
  std::string data;
};

void Compile(GLuint shader, const std::string& source) {
  static const auto setSource = Driver<decltype(glShaderSource)>("glShaderSource");
  static const auto compile = Driver<decltype(glCompileShader)>("glCompileShader");
  const GLchar* text = source.c_str();
  setSource(shader, 1, &text, nullptr);
  compile(shader);
}

// The renderer lets go of a shader's parts only when it compiles another source, which must be one that it
// has never seen. The real source comes back at once: that one it knows, and leaves alone until it is joined
// with another partner.
void ForgetParts(GLuint shader) {
  static const auto getNumber = Driver<decltype(glGetShaderiv)>("glGetShaderiv");
  static const auto getSource = Driver<decltype(glGetShaderSource)>("glGetShaderSource");
  GLint size = 0;
  getNumber(shader, GL_SHADER_SOURCE_LENGTH, &size);
  std::string source(static_cast<size_t>(size), '\0');
  getSource(shader, size, nullptr, source.data());
  Compile(shader,
          "#version 330 core\n// " + std::to_string(std::hash<std::string>()(source)) + "\nvoid main() {}");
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

// All are emptied before the first is read back, so that the short forms don't end up in the many holes that
// the long ones leave.
void ShrinkPrograms(const std::vector<unsigned>& programs) {
  if (programs.empty()) return;
  std::vector<Saved> all;
  for (GLuint program : programs)
    if (Number(program, GL_PROGRAM_BINARY_LENGTH) > 0) all.emplace_back(program);
  for (const Saved& saved : all) {
    saved.ReadBack(0);
    ForgetPartsOf(saved.program);
  }
  malloc_trim(0);
  for (const Saved& saved : all) {
    saved.ReadBack(static_cast<GLsizei>(saved.data.size()));
    if (!Number(saved.program, GL_LINK_STATUS))
      Driver<decltype(glLinkProgram)>("glLinkProgram")(saved.program);
  }
}

unsigned ProgramInUse() {
  static const auto getNumber = Driver<decltype(glGetIntegerv)>("glGetIntegerv");
  GLint program = 0;
  getNumber(GL_CURRENT_PROGRAM, &program);
  return static_cast<unsigned>(program);
}

}  // namespace engine
