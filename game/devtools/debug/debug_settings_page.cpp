/*
 * Carries out the buttons of the developers' page. A click handler starts a routine without
 * waiting for it; the routine holds a BusyScope while it awaits the server, and afterwards the
 * interface is refreshed or the whole game is loaded anew. Commands for the Zeltbot share one
 * routine, which takes what to do next as a callback. The handlers for pages look them up in the
 * stack and do nothing when a page isn't there. The last group provokes a notification, a server
 * error, an exception or a crash.
 */
#include "game/devtools/debug/debug_settings_page.h"

#include <array>
#include <csignal>
#include <cstdlib>

#include "engine/math/numbers.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/player/player_data.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/live/pvp_manager.h"
#include "game/menus/main/rank_up_view.h"
#include "game/services/lootbox_service.h"
#include "game/social/profile/player_card_page.h"
#include "game/social/teams/team_settings_page.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(DebugSettingsPage);

namespace {

constexpr std::array ERROR_CODES = {401, 403, 404};  // that the server is asked to answer with
// Goes both to the analytics and to the error handler, so the two traces of one test can be
// matched.
constexpr int kTestError = 9999;

// An id that the stack doesn't know is passed over silently.
void ShowPage(std::string_view id) {
  if (Page* page = PagesStack::Find(id)) page->Show();
}

}  // namespace

// ---------------------------------------------------------------- money and unlocks

Routine DebugSettingsPage::task_CheatFunds() {
  // Lives in the coroutine's frame, so it lasts until the awaited request is over and not just
  // until the first suspension.
  BusyScope busy;
  co_await PlayerDataService::Async_GetDebugFunds(*this, &UIObservables::Refresh);
}

Routine DebugSettingsPage::task_CheatPoints() {
  BusyScope busy;
  co_await PlayerDataService::Async_GetDebugTechPoints(*this, &UIObservables::Refresh);
}

Routine DebugSettingsPage::task_CheatMentors() {
  {
    // The inner block ends the busy state before the flag event is sent.
    BusyScope busy;
    co_await PlayerDataService::Async_GetDebugMentors(*this, &UIObservables::Refresh);
  }
  PlayerDataService::SendGameFlagEvent("MENTOR_UNLOCK");
}

Routine DebugSettingsPage::task_CheatReputationPoints() {
  // The amount is chosen here, unlike for funds, tech points and mentors, whose calls name none.
  constexpr int kReputation = 180;
  BusyScope busy;
  co_await PlayerDataService::Async_GetDebugReputationPoints(*this, kReputation, &UIObservables::Refresh);
}

Routine DebugSettingsPage::task_ZeltbotCommand(ZeltbotHelper::Commands command, int amount,
                                               std::function<void()> onComplete) {
  BusyScope busy;
  const PlayerData* player = PlayerDataService::PlayerData();
  // Without a player there is no id to send the command for. The routine then ends without calling
  // onComplete, so a reload or fetch that hangs on it doesn't happen either.
  if (!player) co_return;
  // Drops the text that the command answers with. It holds a copy of onComplete, which must not be
  // empty, since it is called unchecked.
  auto done = [onComplete](const std::string&) { onComplete(); };
  co_await ZeltbotHelper::task_RunCommand(*this, player->id, command, amount, "", done);
}

Routine DebugSettingsPage::task_GetPlayerData() {
  BusyScope busy;
  co_await PlayerDataService::Async_GetPlayerData(*this);
  // Comes after the await, so that the interface is drawn from the record just fetched.
  UIObservables::Refresh();
}

void DebugSettingsPage::OnClick_AddSeasonPoints() {
  // Fetching the player again is enough here; gear, trails and the game day load the whole game
  // anew instead.
  task_ZeltbotCommand(ZeltbotHelper::Commands::AddSeasonPoints, 100, [this] { task_GetPlayerData(); });
}

void DebugSettingsPage::OnClick_AddTokenStoreCurrency() {
  task_ZeltbotCommand(ZeltbotHelper::Commands::AddStoreTokens, 100, [this] { task_GetPlayerData(); });
}

void DebugSettingsPage::OnClick_GetAllGear() {
  task_ZeltbotCommand(ZeltbotHelper::Commands::GetAllGear, 0, &ReloadGame);
}

void DebugSettingsPage::OnClick_GetAllTrails() {
  task_ZeltbotCommand(ZeltbotHelper::Commands::GetAllTrails, 0, &ReloadGame);
}

void DebugSettingsPage::OnLootboxButtonClicked() {
  // Cleared before the popup opens, so that the rewards of an earlier box aren't found there.
  LootboxService::LastRewards().reset();
  // The popup is handed the routine that books and sets up the content of the box.
  LootboxController::OpenLootboxPopup({}, ItemSource::Debug, "", task_OpenLootbox());
}

// A box opens only with something in it, and what it shows is the player's.
Routine DebugSettingsPage::task_OpenLootbox() {
  // One constant for the command and for the reward on show: 100 is asked for, and the box names
  // 100.
  constexpr int kCash = 100;
  // Nothing is left to do on completion, since the awaits below already put the steps in order.
  auto booked = [] {};
  co_await task_ZeltbotCommand(ZeltbotHelper::Commands::AddCash, kCash, booked);
  co_await task_GetPlayerData();
  LootboxReward reward;
  reward.currencies["SOFT_CURRENCY"] = kCash;
  LootboxService::SetupLocalLootbox(reward, "");
}

// ---------------------------------------------------------------- the account

void DebugSettingsPage::ReloadGame() { Upstairs<BootCalls>().ReloadGame(true); }

void DebugSettingsPage::OnClick_IncrementGameDay() {
  task_ZeltbotCommand(ZeltbotHelper::Commands::IncrementGameDay, 0, &ReloadGame);
}

void DebugSettingsPage::OnClick_ResetAccount() {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return;
  // Only the callback of the box starts the reset. It holds a Ref instead of a bare pointer, and
  // tests it, because the page may be gone by the time somebody answers.
  box->SetContent("Reset account",
                  "<b>Warning!</b>\nYou will <b>lose all progress</b>. Do you want to continue?", "Yes", "No",
                  MessageBoxPopup::Buttons::OkCancel, [page = Ref<DebugSettingsPage>(this)] {
                    if (page) page->task_ClearAccount();
                  });
  box->Show();
}

Routine DebugSettingsPage::task_ClearAccount() {
  {
    // The busy state ends with this block, before the reload. The reload has to wait for the
    // reset, or the game could come up with the old progress.
    BusyScope busy;
    co_await PlayerDataService::Async_SendResetAll(*this);
  }
  ReloadGame();
}

// ---------------------------------------------------------------- pages

void DebugSettingsPage::OnClick_ShowTeamEditProfile() {
  // Doesn't go through ShowPage, because this page is initialized before it is shown.
  auto* page = PagesStack::Find<TeamSettingsPage>("TEAM_SETTINGS");
  if (!page) return;
  page->Initialize();
  page->Show();
}

// As the event's sign does: its page, or the way in for whoever doesn't take part yet.
void DebugSettingsPage::OnClick_ShowCanActivationPage() {
  if (const EventData* event = EventService::GetEvent(EventService::EventContext::Primary))
    EventController::OnEventButton(event);
}

void DebugSettingsPage::OnClick_ShowEventInstructionsPage() { EventController::OpenInfoPopup(false); }
void DebugSettingsPage::OnClick_ShowCodeInputPopup() { ShowPage("CODE_INPUT"); }
void DebugSettingsPage::OnClick_ShowEventLandingPopup() { ShowPage("EVENT_LANDING"); }
void DebugSettingsPage::OnClick_ShowTeamLeaderboardPopup() { ShowPage("TEAM_LEADERBOARD"); }

void DebugSettingsPage::OnClick_ShowPlayerCardPage() {
  PlayerCardPage::Open(&PlayerCardPage::SetContent_Player);
}

void DebugSettingsPage::OnClick_ShowRankUpPopup() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  PageManager::CloseAllOverlays();  // its stage lies in the scene behind
  RankUpView::Show(player->reputationTrack.league, {});
}

// ---------------------------------------------------------------- tools

void DebugSettingsPage::OnClick_PlayPvp() {
  Flags::SetLocalFlag(Flags::IsPvpEnabled, true);  // each new record from the server takes it away
  if (PvpManager* manager = PvpManager::Instance()) manager->Play();
}

void DebugSettingsPage::OnClick_TrackSelect() { SceneLoader::LoadGameplay("SceneSelector"); }
void DebugSettingsPage::OnClick_Portraits() { portraits->SetActive(true); }
void DebugSettingsPage::OnClick_LoginPanels() { loginPanels->SetActive(true); }

void DebugSettingsPage::OnClick_LoggerSettings() {
  // Loads the choices and, the first time, makes the rows, so that the view is filled when it
  // appears.
  loggerSettingsContent->Init();
  loggerSettingsContent->object().SetActive(true);
}

void DebugSettingsPage::OnBackButtonPressed() {
  // One press closes one panel, the first open one in this order; the page itself gets the press
  // only when none is open.
  for (Object* panel : {portraits.Get(), loginPanels.Get(), ftueSelect.Get()})
    if (panel->activeSelf()) return panel->SetActive(false);
  // Not in the loop above, since closing this view must also apply and save the switches, which
  // hiding its object wouldn't do.
  if (loggerSettingsContent->object().activeSelf()) return loggerSettingsContent->OnClick_Close();
  Page::OnBackButtonPressed();
}

// ---------------------------------------------------------------- what must go wrong now and then

void DebugSettingsPage::OnClick_Notification() {
  constexpr float kSoon = 120;  // seconds
  NotificationService::SetLocalNotification(NotificationType::Test, kSoon);
}

void DebugSettingsPage::OnClick_NetworkError() {
  // Chosen by chance among the three codes, so it can take several clicks to see a certain one.
  task_NetworkErrorCall(ERROR_CODES[static_cast<size_t>(Random::Range(0, std::ssize(ERROR_CODES)))]);
}

Routine DebugSettingsPage::task_NetworkErrorCall(int errorCode) {
  BusyScope busy;
  // With 403, the address ends in "/api/dev/error?code=403".
  std::string url = NetworkClient::SERVER_ADDRESS + "/api/dev/error?code=" + std::to_string(errorCode);
  Request request = NetworkManager::Instance()->SendGetUrl(url, "", true, {});
  // The result is dropped; the await keeps the busy state up until the request is over.
  co_await Succeeded(request);
}

void DebugSettingsPage::OnClick_ThrowException() {
  try {
    // Index 3 in an array of one element: at() checks the bounds and throws std::out_of_range,
    // which the handler below catches as a std::exception.
    std::array<int, 1>().at(ERROR_CODES.size());
  } catch (const std::exception& error) {
    AnalyticsHit::Exception(error.what(), kTestError, "debug");
    NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(kTestError, "", RequestEntry());
  }
}

// As programs die, for whoever works on the reports of it.
void DebugSettingsPage::OnClick_ForceCrash() {
  // Unless a handler is installed, each of these signals ends the process. SIGBUS comes from
  // POSIX, not from standard C++, so a platform without it can't build this line.
  constexpr std::array kWays = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
  std::raise(kWays[static_cast<size_t>(Random::Range(0, std::ssize(kWays)))]);
}

}  // namespace game
