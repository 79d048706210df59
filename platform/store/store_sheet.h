#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace platform {

// The sheet that asks for the money: buy, cancel, or see what happens when a payment fails.
class StoreSheet : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(StoreSheet, price)
  ACTIONS(OnClick_Buy, OnClick_Cancel, OnClick_Fail)
  engine::Ref<engine::Text> price;

  enum class Choice { None, Buy, Cancel, Fail };
  Choice choice = Choice::None;

  void Offer(const std::string& priceText) { price->text = priceText; }
  void OnClick_Buy() { choice = Choice::Buy; }
  void OnClick_Cancel() { choice = Choice::Cancel; }
  void OnClick_Fail() { choice = Choice::Fail; }
  void OnFrame() override;  // the back key cancels
};

}  // namespace platform
