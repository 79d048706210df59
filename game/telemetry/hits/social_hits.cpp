// The catalogue's events around accounts, teams and the events that players host.
#include "game/data/goals/event_data.h"
#include "game/data/player/login_method.h"
#include "game/data/player/region_data.h"
#include "game/data/teams/teams.h"
#include "game/foundation/text/time_utils.h"
#include "game/telemetry/hits/hit.h"

namespace game {

namespace {

// Each call collects the player's parameters anew, so events sent by separate calls don't share a
// map.
Hit OfLogin(AnalyticsHit::LoginSource source) { return Hit::OfPlayer().With("source", source); }

// Once for this provider, and once for all.
void SendByProvider(Hit hit, const std::string& name, AnalyticsHit::LoginProvider provider,
                    std::optional<double> value = {}, std::string_view info = "") {
  // The provider's name is appended without a separator: "LoginStart" with Guest gives
  // "LoginStartGuest", followed by "LoginStartCommon". A provider without a name would appear as
  // its number.
  hit.Send(name + Hit::NameOf(provider), value, info).Send(name + "Common", value, info);
}

// These events use a fixed text as their source instead of a LoginSource.
void SendRefresh(const char* name) { Hit::OfPlayer().With("source", "ZARRefresh").Send(name); }

void SendMembership(const char* name, int64_t teamId, const TeamsTrack& track) {
  // Either the progress or its board may be missing; a default board then supplies the three
  // mission values, so their keys are always present.
  BoardProgress board = track.progress ? track.progress->board.value_or(BoardProgress()) : BoardProgress();
  // Without a team the name is empty and the player count 0, but the event is still sent with the
  // team's id.
  std::string teamName = track.team ? track.team->name : "";
  Hit::OfPlayer()
      .With("team_mission_tier", board.tier)
      .With("team_mission_board", board.board)
      .With("team_mission_round", board.round)
      .With("player_count", track.team ? static_cast<int>(track.team->members.size()) : 0)
      .With("team_name", teamName)
      .Send(name, static_cast<double>(teamId), teamName);
}

}  // namespace

void AnalyticsHit::StartLoginFlow(LoginSource source) { OfLogin(source).Send("LoginFlowStarted"); }

void AnalyticsHit::LoginStart(LoginProvider provider, LoginSource source) {
  SendByProvider(OfLogin(source), "LoginStart", provider);
}

// Sends four events: two for the success and, through LoginEnd, two for the end of the login with
// the value 1. Callers shouldn't report the end separately, or it is counted twice.
void AnalyticsHit::LoginSuccess(LoginProvider provider, LoginSource source) {
  SendByProvider(OfLogin(source), "LoginSuccess", provider);
  LoginEnd(provider, source, 1, "");
}

// The counterpart of LoginSuccess, ending the login with the value -1. The reason is a parameter
// and the info text of the failure events, but only the info text of the end events, because
// LoginEnd starts a new Hit.
void AnalyticsHit::LoginFail(LoginProvider provider, LoginSource source, std::string_view reason) {
  SendByProvider(OfLogin(source).With("reason", reason), "LoginFailed", provider, 0, reason);
  LoginEnd(provider, source, -1, reason);
}

// The result becomes the event's value, so the outcomes can be told apart under one event name.
void AnalyticsHit::LoginEnd(LoginProvider provider, LoginSource source, int result, std::string_view reason) {
  SendByProvider(OfLogin(source), "LoginEnd", provider, result, reason);
}

// Takes a LoginMethod, not a LoginProvider, and sends a single event with the method as a
// parameter and not as part of the name.
void AnalyticsHit::LoginLogout(LoginMethod logoutProvider, LoginSource source) {
  OfLogin(source).With("provider", logoutProvider).Send("LoginLogout", 0, Hit::NameOf(logoutProvider));
}

void AnalyticsHit::LogoutFromSwitchPopup() { Hit::OfPlayer().Send("LogoutFromKvSwitch"); }

void AnalyticsHit::SentEmailFromKvSwitch() {
  // The attribute is updated before the player's parameters are collected for the event.
  AnalyticsService::UpdateAttributes({{"KV_account_mail", "sent"}});
  Hit::OfPlayer().Send("SentKvSwitchEmail");
}

void AnalyticsHit::LoginCancel(LoginSource source) { OfLogin(source).Send("LoginCancel"); }
void AnalyticsHit::LoginSkip(LoginSource source) { OfLogin(source).Send("LoginSkip"); }
void AnalyticsHit::LoginRefreshSuccess() { SendRefresh("LoginRefreshSuccess"); }
void AnalyticsHit::LoginRefreshFailed() { SendRefresh("LoginRefreshFailed"); }
void AnalyticsHit::LoginDuplicateRefreshTokenRetrieved() {
  SendRefresh("LoginDuplicateRefreshTokenRetrieved");
}

void AnalyticsHit::ZarTokenNotValid(std::string_view message) {
  Hit::OfPlayer().With("error_message", message).Send("ZarTokenNotValid");
}

void AnalyticsHit::UserDataRequested() { Hit::OfPlayer().Send("UserDataRequested"); }
void AnalyticsHit::UserDataDeleted() { Hit::OfPlayer().Send("UserDataDeleted"); }

void AnalyticsHit::JoinTeam(int64_t teamId, const TeamsTrack& track) {
  SendMembership("TeamJoin", teamId, track);
}
// The id is an int here and is widened to the 64 bits that SendMembership takes.
void AnalyticsHit::LeaveTeam(int teamId, const TeamsTrack& track) {
  SendMembership("TeamLeave", teamId, track);
}

// Without a board there is nothing to report and no event is sent.
void AnalyticsHit::TeamClaimBoard(const BoardProgress* board) {
  if (!board) return;
  Hit::OfPlayer()
      .With("team_mission_board", board->board)
      .With("team_mission_tier", board->tier)
      .With("team_mission_round", board->round)
      .Send("TeamBoardClaim");
}

// Chat events carry the session's parameters, unlike most others around teams. The team's id is
// the event's value, and the country appears as a parameter and as the info text.
void AnalyticsHit::ChatOpened(const RegionData& playerRegion, int teamID) {
  const std::string& country = playerRegion.isoCountryCode;
  Hit::OfSession().With("player_region", country).Send("ChatOpen", teamID, country);
}

void AnalyticsHit::ChatError(std::string_view errorMsg) {
  Hit::OfSession().With("error_message", errorMsg).Send("ChatError", 0, errorMsg);
}

void AnalyticsHit::EnterCustomEventsInMap() { Hit::OfPlayer().Send("EnterCustomEventMapMenu"); }

// The prize is reported as a parameter, as the event's value and as its info text. The duration is
// passed on in whatever unit the caller uses.
void AnalyticsHit::JoinCustomEvent(int prize, double duration) {
  Hit::OfPlayer()
      .With("duration", duration)
      .With("prize_value", prize)
      .Send("JoinCustomEvent", prize, std::to_string(prize));
}

void AnalyticsHit::CreateCustomEvent(const CustomEventSelectionParams& selections) {
  Hit::OfPlayer()
      .With("duration", static_cast<double>(selections.hourDuration))
      .With("prize_value", selections.prizeValue)
      .With("bikeTier", selections.bikeTier)
      .With("bikeId", selections.bikeId)
      .With("biome", selections.biome)
      .With("bikeSelection", selections.bikeSelection)
      .With("levelId", selections.levelId)
      .Send("CreateCustomEvent", selections.prizeValue, std::to_string(selections.prizeValue));
}

// The duration is worked out from the start and end of the event's phase, as the data is not asked
// for a length directly. The way of sharing changes only the event's name, not its parameters.
void AnalyticsHit::ShareCustomEvent(const CustomEventData& customEvent, bool chat) {
  const double hours =
      TimeUtils::GetDurationInHoursFromSeconds(customEvent.phase.startTime, customEvent.phase.endTime);
  Hit::OfPlayer()
      .With("duration", hours)
      .With("code", customEvent.code)
      .Send(chat ? "CustomEventShareChat" : "CustomEventShareNative");
}

}  // namespace game
