/*
 * Builds one analytics event, or several that belong together, and hands them to the analytics
 * service. A Hit starts empty or with a copy of the player's or session's parameters, With adds to
 * them, and Send buffers an event that holds the same map. Because copies of a Hit and buffered
 * events share that map, happenings with different parameters each need a Hit of their own.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/data/item_source.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"

// What the functions of the catalogue are written with:
//
//   Hit::OfPlayer().With("mentor_id", id).With("level", level).Send("MentorLevelUp", level, id);
namespace game {

// NameOf looks up the reported text in lists like these, so a value missing here goes out as its
// number.
ENUM_NAMES(AnalyticsHit::LoginProvider, Facebook, Logout, Guest, Kelvora, Apple, Undefined)
ENUM_NAMES(AnalyticsHit::LoginSource, Undefined, FTUE, PauseMenu, SettingsMenu, IAP, Debug, RequestNewTokens,
           Shop, Event, SwitchAccount)
ENUM_NAMES(AnalyticsHit::AdPlacement, Undefined, RaceMainIntroFuel, RaceMainButtonFuel,
           RaceMainButtonFuelChallenge, RaceResultsContinueFuel, TopBarTooltipFuel, Debug, MainMenuRaceButton,
           ChallengeRetryMap, DailySponsorBox, RaceRewardAd)
ENUM_NAMES(AnalyticsHit::PriceType, Currency, Ad, ProPass)
ENUM_NAMES(AnalyticsHit::SponsorBoxState, NotAvailable, Available, VideoAd)

// The parameters of one happening. All its events share them, also what is added after the first was sent.
class Hit {
 public:
  // The map is taken by value, so With doesn't alter the caller's data.
  explicit Hit(AnalyticsParameters parameters = {})
      : parameters_(std::make_shared<AnalyticsParameters>(std::move(parameters))) {}
  static Hit OfPlayer() { return Hit(AnalyticsService::GetPlayerAnalyticsData().GetParams()); }
  static Hit OfSession() { return Hit(AnalyticsService::GetGameSessionAnalyticsData().GetParams()); }

  // Its number, for a value that has no name.
  template <class Enum>
  static std::string NameOf(Enum value) {
    for (const engine::EnumName& name : EnumNamesOf(value))
      if (name.value == static_cast<int64_t>(value)) return std::string(name.name);
    return std::to_string(static_cast<int>(value));
  }

  template <class Value>
  Hit& With(const std::string& key, const Value& value) {
    // Enums go in as names and text as an owned string, since a view may not outlive the buffered
    // event. Anything else keeps its type, so an int and a double stay different. A repeated key
    // overwrites the earlier value.
    if constexpr (std::is_enum_v<Value>) {
      (*parameters_)[key] = NameOf(value);
    } else if constexpr (std::is_convertible_v<Value, std::string_view>) {
      (*parameters_)[key] = std::string(value);
    } else {
      (*parameters_)[key] = value;
    }
    return *this;
  }
  AnalyticsParameters& parameters() { return *parameters_; }

  // Leaving out the value passes an empty optional, which is not the same as sending 0.
  Hit& Send(std::string name, std::optional<double> value = {}, std::string_view info = "") {
    AnalyticsService::BufferAnalyticsEvent(std::move(name), value, std::string(info), parameters_);
    return *this;
  }

 private:
  std::shared_ptr<AnalyticsParameters> parameters_;
};

}  // namespace game
