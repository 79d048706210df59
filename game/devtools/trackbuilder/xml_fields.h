#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "game/devtools/trackbuilder/level_recipe.h"

namespace game {

// Sets a record's fields from an element's attributes; what doesn't fit goes to `problems` with that line.
template <class Record>
void ReadFields(const pugi::xml_node& element, int line, Record& record,
                std::vector<LevelProblem>& problems) {
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    const Field* field = TypeOf<Record>().Find(attribute.name());
    if (!field) {
      problems.push_back({line, -1, std::string("<") + element.name() + "> has no " + attribute.name()});
    } else if (!SetFromText(field->type(), reinterpret_cast<char*>(&record) + field->offset,
                            attribute.value())) {
      problems.push_back(
          {line, -1, std::string(attribute.name()) + " can't be \"" + attribute.value() + "\""});
    }
  }
}

}  // namespace game
