#pragma once

namespace engine {

// Where the processor draws, the driver holds a whole compiler for shaders, fifty megabytes of code. A race
// that has begun hardly needs it: this hands the code back, and the next new shader fetches what it uses.
void PutShaderCompilerAway();

}  // namespace engine
