/*
 * Declares the map badge for an event, which holds its own copy of the event data and remembers
 * the state it was last drawn in. SetContent has to come first, since the state and the marker are
 * read from that copy; until then OnFrame does nothing.
 */
#pragma once

#include <optional>

#include "game/data/goals/event_data.h"
#include "game/menus/map/map_badge.h"
#include "game/services/event_service.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// The event that the map has: its logo and time, and what the player holds in it.
class MapBadgeEvent : public MapBadgeBase {
 public:
  static constexpr const char* DEPLOYMENT_POINT = "GLOBAL_EVENT";
  FIELDS_OF(MapBadgeEvent, MapBadgeBase, frame, webImage, title, description, ticketsObject, rewardsObject,
            eventTickets, eventRewards, timerView, timerViewBg, rewardPointIcon)
  Ref<Graphic> frame, timerViewBg;
  Ref<WebImage> webImage;
  Ref<Text> title, description, eventTickets, eventRewards;
  Ref<Object> ticketsObject, rewardsObject;
  Ref<TimerView> timerView;
  Ref<Image> rewardPointIcon;

  BadgeType Type() const override { return BadgeType::GlobalEvent; }
  engine::Color IconColor() const override { return eventColor_; }
  std::vector<Ref<Text>> TitleTexts() const override { return {title}; }

  void SetContent(const EventData& eventData);
  void OnFrame() override;  // follows the clock

 protected:
  void SetAttentionMarker() override;

 private:
  using State = EventService::State;
  // By the clock alone, with cooldown folded into ended; the player's registration plays no part
  // in it.
  State StateNow() const;
  // Reads eventState_, so that has to be up to date before the call.
  void ShowPlayersPart(const PlayerEventData& part);

  std::optional<EventData> eventData_;
  // The state at the last SetContent. A difference from StateNow is what makes OnFrame act.
  State eventState_ = State::Undefined;
  engine::Color eventColor_{1, 1, 1, 1};
};

}  // namespace game
