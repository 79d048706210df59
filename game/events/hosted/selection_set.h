#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/ui/selectable.h"

namespace game {

using SelectionValue = std::variant<std::string, int, float>;

// Shows the value of an option: beside its SelectionItem.
class IInitializable {
 public:
  virtual void Initialize(const SelectionValue& value) = 0;

 protected:
  virtual ~IInitializable() = default;
};

class SelectionSet;

// One option of a set.
class SelectionItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(SelectionItem, highlight)
  ACTIONS(HandleButtonClick)
  Ref<Object> highlight;  // shown while it is chosen

  void Initialize(SelectionSet& set, const SelectionValue& value);
  void HandleButtonClick();
  void SetSelected(bool selected) { highlight->SetActive(selected); }
  const SelectionValue& Value() const { return value_; }

 private:
  Ref<SelectionSet> set_;
  SelectionValue value_;
};

// A field of a form: options side by side, of which one is chosen.
class SelectionSet : public engine::Component {
 public:
  FIELDS(SelectionSet, options)
  Ref<Object> options;  // holds the copies of the SelectionItem that stands beside it

  // Other options, none of which is chosen. `chosen` runs whenever one is, also the same one again.
  template <class T>
  void UpdateSelection(const std::vector<T>& values, std::function<void(const T&)> chosen) {
    auto take = [chosen = std::move(chosen)](const SelectionValue& value) { chosen(std::get<T>(value)); };
    Fill({values.begin(), values.end()}, take);
  }
  void SetDefault(const SelectionValue& value);  // as if it had been touched
  void ResetSelection();                         // `chosen` doesn't run
  void HandleSelection(SelectionItem& item);
  void SetVisible(bool visible) { object().SetActive(visible); }

 private:
  void Fill(const std::vector<SelectionValue>& values, std::function<void(const SelectionValue&)> chosen);

  Ref<SelectionItem> prototype_;
  std::vector<Ref<SelectionItem>> items_;
  Ref<SelectionItem> current_;
  std::function<void(const SelectionValue&)> chosen_;
};

}  // namespace game
