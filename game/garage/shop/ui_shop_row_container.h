#pragma once

#include "engine/ui/selectable.h"

namespace game {

// A row of cards. Once all of them have expired it offers to fill the shop anew.
class UIShopRowContainer : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(UIShopRowContainer, content, expireLayer)
  ACTIONS(OnClick_Refresh)
  Ref<Object> content, expireLayer;

  engine::Object& Content() const { return *content; }
  void Expire();
  void CheckForExpired();
  void OnClick_Refresh();
  void OnCreated() override { expireLayer->SetActive(false); }
};

}  // namespace game
