#pragma once

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/data/clothing_data.h"
#include "game/ui/page.h"

namespace game {

// The clothes that the player owns, slot by slot. The rider puts them on at once.
class GearPage : public Page {
 public:
  FIELDS_OF(GearPage, Page, slots, itemPrototype, male, female)
  std::vector<engine::Ref<engine::Object>> slots;  // named like the slots of the clothing table
  engine::Ref<engine::Object> itemPrototype;
  engine::Ref<engine::Toggle> male, female;

  bool IgnoreScreenGrabOptimization() const override { return true; }
  void OnStart() override;
  void Show() override;
  void Hide() override;
  // What was put on must not be lost with the game.
  void OnAppPaused(bool) override { SendChanges(); }
  void OnAppQuit() override { SendChanges(); }

 private:
  void Refresh();
  void SendChanges();
  void FillSlot(engine::Object& slot);
  void Wear(const ClothingData& item);
  void ChangeGender(ClothingData::Gender gender);
  bool changed_ = false;
};

}  // namespace game
