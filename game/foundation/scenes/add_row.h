#pragma once

#include "engine/core/object.h"

// Lists are filled with copies of a prototype, which stands in the file switched off.
namespace game {

// Switched on, at the end of the list. Without a name it has the prototype's.
inline engine::Object& AddCopy(const engine::Object& prototype, engine::Object& list,
                               const std::string& name = "") {
  engine::Object& copy = engine::Object::Copy(prototype, &list);
  if (!name.empty()) copy.name = name;
  copy.SetActive(true);
  return copy;
}

template <class Row>
Row& AddRow(const engine::Object& prototype, engine::Object& list, const std::string& name = "") {
  return *AddCopy(prototype, list, name).template Find<Row>();
}
template <class Row>
Row& AddRow(const Ref<Row>& prototype, engine::Object& list, const std::string& name = "") {
  return AddRow<Row>(prototype->object(), list, name);
}

}  // namespace game
