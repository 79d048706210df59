#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "game/devtools/trackbuilder/level_recipe.h"

namespace game {

// False when there is no such field, or the text doesn't fit it.
template <class Record>
bool SetField(Record& record, std::string_view name, std::string_view value) {
  const Field* field = TypeOf<Record>().Find(name);
  return field && SetFromText(field->type(), reinterpret_cast<char*>(&record) + field->offset, value);
}

// Sets a record's fields from an element's attributes; what doesn't fit goes to `problems` with that line.
template <class Record>
void ReadFields(const pugi::xml_node& element, int line, Record& record,
                std::vector<LevelProblem>& problems) {
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    if (SetField(record, attribute.name(), attribute.value())) continue;
    problems.push_back({line, -1,
                        TypeOf<Record>().Find(attribute.name())
                            ? std::string(attribute.name()) + " can't be \"" + attribute.value() + "\""
                            : std::string("<") + element.name() + "> has no " + attribute.name()});
  }
}

}  // namespace game
