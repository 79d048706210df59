#pragma once

#include <memory>
#include <string>

#include "game/data/goals/event_rules.h"

namespace game {

// An event that a player hosts, as its screens see it: what kind of bike it asks for, under which name its
// host is shown, and how far it has got. Cheap to copy; an empty one stands for no event.
class CustomEventDataWrapper {
 public:
  CustomEventDataWrapper() = default;
  explicit CustomEventDataWrapper(CustomEventData event)
      : data_(std::make_shared<const CustomEventData>(std::move(event))) {}

  explicit operator bool() const { return data_ != nullptr; }
  const CustomEventData& operator*() const { return *data_; }
  const CustomEventData* operator->() const { return data_.get(); }
  const std::shared_ptr<const CustomEventData>& Shared() const { return data_; }

  std::string CustomEventType() const;  // "BikeTier", "OwnedBike", "FixedBike", or empty for any bike
  std::string LocalizedType() const;    // "" for any bike
  bool IsTierEvent() const { return CustomEventType() == "BikeTier"; }
  bool IsFixedBikeEvent() const { return CustomEventType() == "FixedBike"; }  // a lent one

  const std::string& HostName() const { return customHostName_.empty() ? data_->hostName : customHostName_; }
  void SetCustomHostName(std::string name) { customHostName_ = std::move(name); }

  // One of the three holds at any time. Prizes can be claimed when the cool-down is over.
  bool IsOnGoing() const;
  bool IsOnCooldown() const;
  bool IsClaimable() const { return !IsOnGoing() && !IsOnCooldown(); }
  // The same as an event of one phase, for the views of timed events.
  EventData GetEvent() const;

  int64_t GetCooldownTime() const { return ResultsFinal(*data_); }  // Unix seconds

 private:
  std::shared_ptr<const CustomEventData> data_;
  std::string customHostName_;
};

}  // namespace game
