#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "game/data/item_source.h"
#include "game/data/rewards/lootbox.h"

namespace game {

class LootboxPage;

// Opens boxes on the page "OVERLAY_LOOT_BOX". The player has been given the goods before, by whoever claimed
// or bought the box; here they are shown.
//
//   LootboxController::SetupLootbox(rewards, "LOOTBOX_EPIC", ItemSource::Season, [] { ... closed ... });
//
// With a claim that is still under way the box opens at once and waits for it:
//
//   Routine claim = LootboxService::Async_SendClaim_...(*NetworkClient::Instance(), ...);
//   LootboxController::OpenLootboxPopup([] { ... }, ItemSource::RepTrack, "", claim);
class LootboxController : public engine::Component {
 public:
  FIELDS(LootboxController, menuCanvases)
  std::vector<Ref<Canvas>> menuCanvases;  // of the scene, away while a box is open

  using Callback = std::function<void()>;
  static inline bool LootboxOpen = false;

  // All callbacks run when the page has closed, or at once in a scene that has no such page. A title replaces
  // the box's own. Without a card to show no box opens.
  static void OpenPurchaseLootbox(const LootboxReward& reward, std::string lootboxVisual, ItemSource source,
                                  Callback callback = {}, std::string overrideTitle = {}) {
    SetupLootbox(reward, std::move(lootboxVisual), source, std::move(callback), std::move(overrideTitle));
  }
  static void SetupLootbox(const LootboxReward& reward, std::string lootboxVisual, ItemSource analyticsSource,
                           Callback callback = {}, std::string overrideTitle = {});
  // Also shows the trails and moves that the event's last claim brings along.
  static void OpenEventPhaseEndLootbox(const LootboxReward& reward, std::string lootboxVisual,
                                       Callback callback);
  // For what LootboxService::LastRewards holds, or will hold when `claim` has succeeded. When it fails, the
  // page closes by itself.
  static void OpenLootboxPopup(Callback closeCallback, ItemSource source, std::string overrideTitle = {},
                               std::optional<engine::Routine> claim = {});
  static void CloseLootboxPopup();
  // What the last box held; none when its claim has failed.
  static const std::optional<LootboxReward>& ShownRewards();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  static LootboxPage* FindPage();
  static void ShowMenu(bool shown);
  static inline Ref<LootboxController> instance;
  static inline Callback closeCallback_;
};

}  // namespace game
