#pragma once

class btManifoldPoint;
struct btCollisionObjectWrapper;

namespace engine {

// Turns what the library says about a body on a triangle mesh into contact with a smooth, single-sided
// ground.
bool CorrectMeshContact(btManifoldPoint& point, const btCollisionObjectWrapper* first, int, int,
                        const btCollisionObjectWrapper* second, int, int);

}  // namespace engine
