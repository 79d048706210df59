#pragma once

#include "engine/core/object.h"

// Parts that a scene's file may leave out.
namespace game {

inline void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}

template <class Part>
void Show(const Ref<Part>& part, bool shown) {
  if (part) part->object().SetActive(shown);
}

}  // namespace game
