#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "game/devtools/trackbuilder/level_recipe.h"

namespace game {

// Finds what makes the generated level of the scene unfinished or impossible to ride. The race's physics
// relies on these rules.
class LevelValidityChecker {
 public:
  // Each with its place; they go to the log too.
  static std::vector<LevelProblem> VerifyCommonErrors();
  static std::string GetHierarchyName(const Object* object) { return object ? object->Path() : "(null)"; }
};

}  // namespace game
