#pragma once

namespace engine {

// A software renderer that has to compile a program, as on a computer's first run, keeps all that lay between
// the source and the result: half a megabyte, which it hardly ever looks at again. This has it read the
// program in use back in the short form that it begins with on later runs; on clean pages, the rest of its
// blocks takes no memory. For a program that hasn't drawn yet, or the renderer would have to prepare it once
// more.
void ShrinkProgramInUse(bool onCleanPages);

}  // namespace engine
