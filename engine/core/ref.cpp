/*
 * Hands out slots with a generation count, reusing freed slots first; a slot's count moves on when
 * its owner dies, so old handles no longer match.
 */
#include "engine/core/ref.h"

#include <vector>

namespace engine {

namespace {
// Never destroyed: handles in static objects may outlive everything else.
std::vector<uint32_t>& Generations() {
  static auto* generations = new std::vector<uint32_t>;
  return *generations;
}
std::vector<uint32_t>& FreeSlots() {
  static auto* slots = new std::vector<uint32_t>;
  return *slots;
}
}  // namespace

Referable::Referable() {
  if (FreeSlots().empty()) {
    slot_ = static_cast<uint32_t>(Generations().size());
    Generations().push_back(1);
    // push_back may have moved the array, so the pointer that Alive reads through is taken anew.
    generations_ = Generations().data();
  } else {
    slot_ = FreeSlots().back();
    FreeSlots().pop_back();
  }
  generation_ = generations_[slot_];
}

Referable::~Referable() {
  Forget();
  FreeSlots().push_back(slot_);
}

void Referable::Forget() {
  if (generations_[slot_] == generation_) ++generations_[slot_];
}

}  // namespace engine
