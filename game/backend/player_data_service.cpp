/*
 * Owns the player's record and keeps the copy in memory in step with the server. A load first lets
 * waiting posts arrive, then swaps the whole record in SetRecord(), which also moves the pointer
 * in DataContext. The Send methods work on that same record in place, and several of them send
 * what stands in it, so callers must change it before they call. The developers' grants share one
 * task that can replace the record with the server's answer.
 */
#include "game/backend/player_data_service.h"

#include "game/backend/chosen_bike.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/social_provider_helper.h"
#include "game/backend/requests/unsent.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/player/registration.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/widget_calls.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

SERVICE(16, PlayerDataService);

PlayerDataService::PlayerDataService(NetworkClient& client) : Service(client) {}

// Goes through SetRecord() so that DataContext doesn't keep a pointer to the freed record.
PlayerDataService::~PlayerDataService() { SetRecord(nullptr); }

PlayerData* PlayerDataService::PlayerData() { return Instance() ? Instance()->playerData_.get() : nullptr; }

const RegionData* PlayerDataService::RegionData() {
  return Instance() ? Instance()->regionData_.get() : nullptr;
}

// The record itself stays readable; only the loaded mark and the bikes on their way are forgotten.
void PlayerDataService::Reset() {
  if (!Instance()) return;
  Instance()->initialized_ = false;
  Instance()->bikeUnlock_ = {};
  Instance()->bikePurchase_ = {};
}

// Frees the old record, so no pointer from PlayerData() may be kept across this call.
void PlayerDataService::SetRecord(std::unique_ptr<game::PlayerData> record) {
  DataContext& data = DataContext::Current();
  // Compared before the old record is freed. A context that points to some other player is left
  // alone; before the first load both are null, and the context gets the new record.
  if (data.player == playerData_.get()) data.player = record.get();
  playerData_ = std::move(record);
  CharacterCustomizationData::ClearCachedAssembly();  // it may be another player
}

// Fetches the record until no change of the player's has crossed the request, then fills in the
// name and the flags that depend on it.
Routine PlayerDataService::Async_GetPlayerData(RunsOn) {
  Instance()->initialized_ = false;
  Request request;
  try {
    // A purchase posted while the first answer was on its way may be missing from it, so a second
    // request follows. The third answer is taken in any case, or a busy player would never finish
    // loading.
    for (int tries = 0; tries < 3; ++tries) {
      co_await Unsent::Delivered();
      // Must be noted before the request goes out; noted later, a post made during the wait would
      // go unseen.
      Request latest = Unsent::LastPost();
      request = Network().SendGet(Url("/api/game/data"));
      co_await Succeeded(request);
      if (Unsent::NothingSince(latest)) break;  // otherwise he has bought or won something meanwhile
    }
    auto record = AnswerOf<game::PlayerData>(request, NetworkErrorCodes::PlayerData);
    // Done before the record is put in place, so that nobody sees it without this step.
    ChosenBike::Restore(record);
    Instance()->SetRecord(std::make_unique<game::PlayerData>(std::move(record)));
  } catch (const Abandoned&) {
    // A game that runs on behind the error's popup still asks for it.
    if (!BootState::playerDataLoaded) Instance()->SetRecord(nullptr);
    // Passed on to the caller; `initialized_` stays false.
    throw;
  }

  const std::string& storedName = AuthenticationService::Cookie().playerName;
  // The stored name only fills a gap: an empty name becomes "Ann" and is sent to the server, while
  // "Bob" in the record stays.
  if (PlayerData()->playerName.empty() && !storedName.empty()) SendSetPlayerName(storedName);
  Flags::SetFlags(PlayerData()->gameFlags);
  // Set last, so that Initialized() promises the record, the name and the flags together.
  Instance()->initialized_ = true;
}

Routine PlayerDataService::Async_GetRegionData(RunsOn) {
  Request request = Network().SendGet(Url("/ageCheck"));
  co_await Succeeded(request);
  auto region = AnswerOf<game::RegionData>(request, NetworkErrorCodes::PlayerRegionData);
  // An earlier region stays in use until the new answer has been read.
  Instance()->regionData_ = std::make_unique<game::RegionData>(std::move(region));
}

// The code is taken by value because the routine may still run when the caller's string is gone.
Routine PlayerDataService::Async_SendSetLanguage(RunsOn, std::string languageCode) {
  if (languageCode.empty()) co_return;
  Request request = Network().SendPost(Url("/api/game/player/language", {{"language", languageCode}}));
  co_await Succeeded(request);
}

// The request goes out even without a record; then there is just nothing to change locally.
void PlayerDataService::SendSetPlayerName(const std::string& name) {
  if (name.empty()) return;
  if (PlayerData()) PlayerData()->playerName = name;
  Network().SendPost(Url("/api/game/player"), ToJson(Registration::PlayerDataChangeRequest{name}));
}

// Uses the same address as SendSetPlayerName(), but name and icon travel in one body.
void PlayerDataService::SendSetPlayerProfile(const std::string& name, const PlayerIcon& icon) {
  if (PlayerData()) {
    PlayerData()->playerName = name;
    PlayerData()->icon = icon;
  }
  Network().SendPost(Url("/api/game/player"), ToJson(Registration::PlayerProfileChangeRequest{name, icon}));
}

// Sends the whole customization as it stands in the record.
void PlayerDataService::SendUpdateCharacterCustomization() {
  if (PlayerData())
    Network().SendPost(Url("/api/game/characterCustomization"), ToJson(PlayerData()->characterCustomization));
}

// The step is stored as given, even if it is lower than the one before: 3 after 5 leaves 3. The
// override is in the query only when it is asked for.
void PlayerDataService::SendSetFtueStep(int step, bool overrideStep) {
  if (PlayerData()) PlayerData()->ftueProgress.ftueStepCompleted = step;
  Query query = {{"stepCompleted", std::to_string(step)}};
  if (overrideStep) query.emplace_back("overrideStep", "true");
  Network().SendPost(Url("/api/tutorial/ftue", query));
  AnalyticsHit::FTUEProgress(step);
}

// The local flags switch at once, and the markers are evaluated right after them without waiting
// for the server.
void PlayerDataService::SendGameFlagEvent(std::string_view gameEvent, bool ignoreTutorial,
                                          std::function<void()> onSuccess) {
  Flags::SetLocalFlags(gameEvent, ignoreTutorial);
  RequestEntry::Handler handler = [onSuccess = std::move(onSuccess)](const std::string&) {
    // The default is an empty function, and calling that would throw.
    if (onSuccess) onSuccess();
  };
  Network().SendPost(Url("/api/gameFlags", {{"condition", std::string(gameEvent)}}), "", handler);
  Upstairs<WidgetCalls>().EvaluateMarkers();
}

// The braces copy the alert, so it may be one from the record's own list.
void PlayerDataService::SendClearAlert(const Alert& alert) { SendClearAlerts({alert}); }

void PlayerDataService::SendClearAlerts(const std::vector<Alert>& alerts) {
  Query query;
  // One entry for each alert under the same key: 3 and 7 give `ordinals` twice. The query is
  // complete before the loop below changes the record, and with it perhaps `alerts`.
  for (const Alert& alert : alerts) query.emplace_back("ordinals", std::to_string(alert.ordinal));
  for (const Alert& alert : std::vector<Alert>(alerts))  // the caller may pass the record's own list
    if (PlayerData()) PlayerData()->LocalClearAlert(alert);
  Network().SendPost(Url("/api/alerts/clear", query));
}

void PlayerDataService::UpdateSocialProviderIds() {
  // A null answer means there is nothing new to tell.
  if (const auto* ids = SocialProviderHelper::GetNewSocialProviderIds())
    Network().SendPost(Url("/api/game/socials"), ToJson(*ids));
}

void PlayerDataService::UpdateMatchmakingGroup() {
  auto group = AnalyticsService::GetVariable<std::string>("MATCHMAKING_GROUP");
  if (!group.empty()) Network().SendPost(Url("/api/game/matchmaking", {{"groupId", group}}));
}

// Unlike the two below, this takes the choice from the caller and leaves the record alone.
void PlayerDataService::SendSelectedTrick(const std::string& trick) {
  Network().SendPost(Url("/api/game/tricks", {{"selectedTrick", trick}}));
}

// The choice must already be in the record. Without a record an empty one is sent.
void PlayerDataService::SendSelectedVictoryAnimation() {
  std::string selected = PlayerData() ? PlayerData()->victoryAnimationTrack.selectedAnimation : "";
  Network().SendPost(Url("/api/game/victoryAnimation", {{"selectedVictoryAnimation", selected}}));
}

void PlayerDataService::SendSelectedTrailEffect() {
  std::string selected = PlayerData() ? PlayerData()->trailEffectTrack.selectedEffect : "";
  Network().SendPost(Url("/api/game/trailEffect", {{"selectedTrailEffect", selected}}));
}

// With `refreshPlayerData` the answer must be a full record, which replaces the present one.
Routine PlayerDataService::task_SendDebugPostRequest(RunsOn, std::string url, bool refreshPlayerData,
                                                     std::function<void()> onDone) {
  Request request = Network().SendPost(url);
  co_await Succeeded(request);
  if (refreshPlayerData) {
    auto record = std::make_unique<game::PlayerData>();
    // Read into a separate record, so a half-read answer can't spoil the present one. `onDone`
    // isn't called on this way out.
    if (IsJsonNull(request->answer) || !FromJson(request->answer, *record)) co_return;  // the old one stays
    Instance()->SetRecord(std::move(record));
  }
  if (onDone) onDone();
}

Routine PlayerDataService::Async_GetDebugFunds(Component& host, std::function<void()> onDone) {
  return task_SendDebugPostRequest(host, Url("/api/dev/shop/currencies"), true, std::move(onDone));
}
Routine PlayerDataService::Async_GetDebugTechPoints(Component& host, std::function<void()> onDone) {
  return task_SendDebugPostRequest(host, Url("/api/dev/shop/techpoints"), true, std::move(onDone));
}
Routine PlayerDataService::Async_GetDebugReputationPoints(Component& host, int amount,
                                                          std::function<void()> onDone) {
  std::string url = Url("/api/dev/shop/reputation", {{"change", std::to_string(amount)}});
  return task_SendDebugPostRequest(host, url, true, std::move(onDone));
}
Routine PlayerDataService::Async_GetDebugMentors(Component& host, std::function<void()> onDone) {
  return task_SendDebugPostRequest(host, Url("/api/dev/shop/mentors"), true, std::move(onDone));
}
Routine PlayerDataService::Async_SendResetFtueProgress(Component& host) {
  return task_SendDebugPostRequest(host, Url("/api/dev/reset/ftue"), true, {});
}
// The answer isn't read as a record here, so the present one stays until it is loaded again.
Routine PlayerDataService::Async_SendResetAll(Component& host) {
  return task_SendDebugPostRequest(host, Url("/api/dev/resetAll"), false, {});
}

}  // namespace game
