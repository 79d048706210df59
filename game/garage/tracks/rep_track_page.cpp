#include "game/garage/tracks/rep_track_page.h"

#include "engine/ui/ui.h"
#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/clothing_data.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/ui_observables.h"
#include "game/services/lootbox_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RepTrackPage);
COMPONENT(RepTrackItem);

namespace {

const RewardTrackItemBase& RewardOf(const RewardTrackItemBase& item) {
  return item.subItem ? *item.subItem : item;
}

std::string NameOf(const RewardTrackItemBase& reward) {
  if (reward.IsCurrency()) return reward.parameter;
  if (reward.type == "UNLOCK_SCRUB") return LocalizationHelper::Find("REPTRACK_SCRUB");
  const ClothingData* clothing = ClothingData::Find(reward.parameter);
  return clothing ? clothing->LocalizedName() : LocalizationHelper::Find("REPTRACK_GEAR");
}

std::string IconOf(const RewardTrackItemBase& reward) {
  std::string own = UIBank::FindSprite(reward.type);
  return own.empty() ? "gift" : own;
}

}  // namespace

void RepTrackItem::SetContent(const RewardTrackItemBase& item, RepTrackPage& page) {
  item_ = &item;
  page_ = &page;
  const RewardTrackItemBase& reward = RewardOf(item);
  if (scoreLimit) scoreLimit->text = std::to_string(item.score);
  if (description) description->text = NameOf(reward);
  if (icon) {
    icon->sprite = IconOf(reward);
    if (!reward.IsCurrency()) icon->color = UIBank::FindColor("UNLOCK_CLOTHING");
  }
  Refresh();
}

void RepTrackItem::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !item_) return;
  bool waits = Contains(player->reputationTrack.unclaimed, item_->score);
  if (collectButton) collectButton->SetActive(waits);
  if (checkmark) checkmark->SetActive(Contains(player->reputationTrack.claimed, item_->score));
  if (activeBackground) activeBackground->style = waits ? "row-active" : "row";
}

void RepTrackItem::OnClick_Collect() {
  if (page_ && item_) page_->Claim(*item_);
}

// ---------------------------------------------------------------- the page

void RepTrackPage::OnStart() {
  if (itemPrototype) itemPrototype->SetActive(false);
}

void RepTrackPage::Populate() {
  if (!rows_.empty() || !itemPrototype) return;
  for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack) {
    if (!item.Collectable()) continue;
    Object& row = Object::Copy(*itemPrototype, itemPrototype->Parent());
    row.name = "Reward" + std::to_string(item.score);
    row.SetActive(true);
    rows_.emplace_back(row.Find<RepTrackItem>());
    rows_.back()->SetContent(item, *this);
  }
}

void RepTrackPage::Show() {
  Populate();
  Refresh();
  Page::Show();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!scroller || !player || rows_.empty()) return;
  // To where the player stands now.
  Ui::Layout(object());
  size_t next = 0;
  for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack)
    next += item.Collectable() && item.score <= player->GetPlayerReputation() ? 1 : 0;
  float part = next < 3 ? 0 : float(next - 2) / float(rows_.size() - 2);
  scroller->SetVerticalPosition(1 - part);
}

void RepTrackPage::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (amountText && player) amountText->text = std::to_string(player->GetPlayerReputation());
  for (const Ref<RepTrackItem>& row : rows_)
    if (row) row->Refresh();
}

void RepTrackPage::Claim(const RewardTrackItemBase& item) {
  const RewardTrackItemBase& reward = RewardOf(item);
  std::optional<BusyScope> busy;
  if (reward.ClaimNeedsServerResponse()) busy.emplace();
  UISounds::Play(AudioEnum::CollectReward);
  LootboxService::Async_SendClaim_RepTrack(*this, item.score, &reward, [this, &item, busy] {
    ShowReward(item);
    Refresh();
    UIObservables::Refresh();
  });
  Refresh();
  UIObservables::Refresh();
}

void RepTrackPage::ShowReward(const RewardTrackItemBase& item) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box || !LootboxService::LastRewards()) return;
  AnalyticsHit::RewardTrackItemUnlocked(RewardOf(item), ItemSource::RepTrack, *LootboxService::LastRewards());
  LootboxService::LastRewards().reset();
  box->SetContent(LocalizationHelper::Find("REPTRACK_UNLOCKED"), NameOf(RewardOf(item)),
                  LocalizationHelper::Find("BUTTON_CONTINUE"), "", MessageBoxPopup::Buttons::Ok);
  box->Show();
}

}  // namespace game
