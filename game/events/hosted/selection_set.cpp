/*
 * Lets the player choose one of several options. Fill copies a prototype row for each value, and a
 * click on a row goes back to its set, which moves the highlight and reports the value.
 */
#include "game/events/hosted/selection_set.h"

#include "game/foundation/scenes/add_row.h"

namespace game {

COMPONENT(SelectionItem);
COMPONENT(SelectionSet);

void SelectionItem::Initialize(SelectionSet& set, const SelectionValue& value) {
  set_ = &set;
  value_ = value;
  SetSelected(false);
  for (auto* shown : object().FindAllInChildren<IInitializable>(true)) shown->Initialize(value);
}

void SelectionItem::HandleButtonClick() {
  if (set_) set_->HandleSelection(*this);
}

void SelectionSet::Fill(const std::vector<SelectionValue>& values,
                        std::function<void(const SelectionValue&)> chosen) {
  if (!prototype_) prototype_ = object().FindInChildren<SelectionItem>(true);
  options->DestroyChildren();
  items_.clear();
  // The old rows are gone, so the choice must not point to one of them.
  current_ = nullptr;
  chosen_ = std::move(chosen);
  for (const SelectionValue& value : values) {
    items_.emplace_back(AddRow(prototype_, *options));
    items_.back()->Initialize(*this, value);
  }
}

void SelectionSet::HandleSelection(SelectionItem& item) {
  // Touching the chosen item again skips this, but still runs the callback below.
  if (current_ && current_ != &item) current_->SetSelected(false);
  current_ = &item;
  item.SetSelected(true);
  if (chosen_) chosen_(item.Value());
}

void SelectionSet::SetDefault(const SelectionValue& value) {
  // Variants are equal only if their types match too: int 2 doesn't find float 2. Without a match
  // the present choice stays.
  for (const Ref<SelectionItem>& item : items_)
    if (item->Value() == value) return HandleSelection(*item);
}

void SelectionSet::ResetSelection() {
  if (current_) current_->SetSelected(false);
  current_ = nullptr;
}

}  // namespace game
