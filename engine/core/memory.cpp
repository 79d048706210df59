/*
 * Wraps glibc's malloc_trim; zero asks for no spare room at the heap's top.
 */
#include "engine/core/memory.h"

#include <malloc.h>

namespace engine {

void ReturnFreedMemory() { malloc_trim(0); }

}  // namespace engine
