#pragma once

namespace engine {

// Gives back to the machine what has been freed. The allocator keeps it, many megabytes after loading, and
// what comes next would be scattered over it. That takes a while: call it where nobody notices.
void ReturnFreedMemory();

}  // namespace engine
