#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"

// Scenes and templates as XML. See engine/README.md for the format by examples.
namespace engine {

// Attributes of <object> beyond name, tag, layer, active, position, rotation and scale. The interface adds
// its anchors and styles this way.
class ObjectAttributes {
 public:
  // Called while the object is being built, attribute by attribute. Returns an error text, or "".
  using Apply = std::function<std::string(Object&, std::string_view value)>;
  static void Register(std::string_view name, Apply apply);
  static const Apply* Find(std::string_view name);
};

struct SceneProblem {
  std::string file;
  int line = 0;
  std::string text;
};

// Builds files without waking anything, to find their mistakes: unknown components, fields, references and
// templates, values that don't fit. `look` may find more in the objects. For the test that checks all
// content, and for tools.
std::vector<SceneProblem> CheckSceneFile(std::string_view pathInContent,
                                         const std::function<void(const Object& root)>& look = {});

}  // namespace engine
