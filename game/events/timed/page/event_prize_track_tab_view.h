#pragma once

#include <optional>

#include "game/events/timed/event_web_images.h"
#include "game/events/timed/page/event_popup_tabs.h"
#include "game/events/timed/prizes/event_points_purchase.h"
#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

class EventRewardTrackScroller : public RewardTrackScrollerBase {
 public:
  FIELDS_OF(EventRewardTrackScroller, RewardTrackScrollerBase)
};

// A prize of an event's track.
class EventRewardTrackUiItem : public RewardTrackUIItemBase {
 public:
  FIELDS_OF(EventRewardTrackUiItem, RewardTrackUIItemBase)
  void SetContent(const RewardTrackItemBase* item, const Track& track, int currentScore,
                  ItemSource itemSource) override;
  void OnCollect(ReputationTrackCollectButton* collectButton) override;
  void RefreshItem() override;
};

// The way to the codes that a sponsor's products carry.
class CodeEntryPanel : public engine::Component, public IEventWebImageCollection {
 public:
  FIELDS(CodeEntryPanel, context, decal, buttonCaption, sellOut, footer)
  EventService::EventContext context = EventService::EventContext::Primary;  // nothing reads it
  Ref<WebImage> decal;
  Ref<Text> buttonCaption, sellOut, footer;

  void BeginDownload(const EventData& eventData) override;
  bool AllDownloaded() const override;
  void SetTexts(const EventData& eventData);
};

// The second tab of an event's page: all that its points bring.
class EventPrizeTrackTabView : public EventPopupTabView, public engine::ActionTarget {
 public:
  FIELDS_OF(EventPrizeTrackTabView, EventPopupTabView, rewardTrackScroller, codeEntryPanel, content,
            purchaseButton)
  ACTIONS(OnClick_ShowCanActivationInstructions)
  Ref<EventRewardTrackScroller> rewardTrackScroller;
  Ref<CodeEntryPanel> codeEntryPanel;
  Ref<Object> content;
  Ref<PurchaseEventPointsButton> purchaseButton;

  void OnViewActivated() override { RefreshView(); }
  void OnViewClosed() override;
  void RefreshView();  // also when the points have changed
  void OnClick_ShowCanActivationInstructions();

 private:
  void ShowCodeEntry(const PlayerEventData& record);
  std::optional<EventData> shown_;  // its prizes stand in the rows
  bool codesAlreadyClaimed_ = false;
};

}  // namespace game
