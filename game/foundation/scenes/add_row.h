#pragma once

#include "engine/core/object.h"

// Lists are filled with copies of a prototype, which stands in the file switched off.
namespace game {

// Switched on, at the end of the list.
inline engine::Object& AddCopy(const engine::Object& prototype, engine::Object& list) {
  engine::Object& copy = engine::Object::Copy(prototype, &list);
  copy.SetActive(true);
  return copy;
}

template <class Row>
Row& AddRow(const engine::Object& prototype, engine::Object& list) {
  return *AddCopy(prototype, list).template Find<Row>();
}
template <class Row>
Row& AddRow(const engine::Ref<Row>& prototype, engine::Object& list) {
  return AddRow<Row>(prototype->object(), list);
}

}  // namespace game
