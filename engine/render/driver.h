#pragma once

#include <dlfcn.h>

namespace engine {

// A function of the graphics driver. OGRE has loaded it; the game itself isn't linked with it.
template <class Function>
Function* Driver(const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_DEFAULT, name));
}

}  // namespace engine
