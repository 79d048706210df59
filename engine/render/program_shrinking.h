#pragma once

#include <vector>

namespace engine {

// A software renderer that has to compile a program, as on a computer's first run, keeps all that lay between
// the source and the result: half a megabyte, which it hardly ever looks at again. This has it read finished
// programs back in the short form that it begins with on later runs. That takes some milliseconds for each,
// and their uniforms have to be set anew.
void ShrinkPrograms(const std::vector<unsigned>& programs);

// The program that draws at the moment.
unsigned ProgramInUse();

}  // namespace engine
