#pragma once

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/numbers.h"

namespace game {

// The first entry with this id, compared exactly; none for an empty id.
template <class List>
auto FindById(List& list, std::string_view id) -> decltype(&*list.begin()) {
  if (id.empty()) return nullptr;
  for (auto& entry : list)
    if (entry.id == id) return &entry;
  return nullptr;
}

// The first entry whose field has this value.
template <class List, class Field, class Value>
auto FindBy(List& list, Field field, const Value& value) -> decltype(&*list.begin()) {
  for (auto& entry : list)
    if (entry.*field == value) return &entry;
  return nullptr;
}

// None beyond either end.
template <class List>
auto ElementAt(List& list, int index) -> decltype(&*list.begin()) {
  return index >= 0 && static_cast<size_t>(index) < list.size() ? &list[static_cast<size_t>(index)] : nullptr;
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// Appends unless the value is there already.
template <class T, class Value>
void AddOnce(std::vector<T>& list, const Value& value) {
  if (!Contains(list, value)) list.push_back(T(value));
}

namespace Algorithms {

template <class List>
void Swap(List& list, int a, int b) {
  std::swap(list[static_cast<size_t>(a)], list[static_cast<size_t>(b)]);
}

template <class List>
void Shuffle(List& list) {
  for (int i = static_cast<int>(list.size()); i >= 2; --i) Swap(list, engine::Random::Range(0, i), i - 1);
}

// By chance. The list must not be empty.
template <class List>
const auto& RandomEntry(const List& list) {
  return list[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(std::size(list))))];
}

}  // namespace Algorithms

}  // namespace game
