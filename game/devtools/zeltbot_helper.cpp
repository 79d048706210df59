/*
 * Builds a line of words for a command, posts it to the server together with the player's id,
 * waits, and hands the answer to a callback.
 */
#include "game/devtools/zeltbot_helper.h"

#include <map>

#include "game/backend/requests/service_base.h"
#include "game/data/zeltbot_request.h"

namespace game {

namespace {

using enum ZeltbotHelper::Commands;

// Looked up with at(), which throws std::out_of_range for a command without an entry, such as
// CompleteAchievement. Some phrases already hold their own amount, as "season subscribe 5 m" does.
const std::map<ZeltbotHelper::Commands, std::string> CommandDictionary = {
    {IncrementGameDay, "increment game day 1"},
    {ResetSeason, "reset season"},
    {SetSeasonPoints, "set season points"},
    {AddSeasonPoints, "add season points"},
    {ExtendSeasonPass, "season subscribe 5 m"},
    {CompleteSeasonMission, "season complete season-mission"},
    {ExpireSeasonMissions, "expire season-missions"},
    {AddCash, "add cash"},
    {AddGold, "add gold"},
    {AddTechPoints, "add tech points"},
    {AddStoreTokens, "add store tokens"},
    {AdvanceStoryline, "advance storyline"},
    {ResetAchievements, "achievement reset"},
    {AddAchievementPoints, "add achievement points"},
    {SetAchievementPoints, "set achievement points"},
    {CompleteAchievements, "complete achievement all"},
    {AddAchievementProgress, "add achievement progress"},
    {SetAchievementProgress, "set achievement progress"},
    {AddFlag, "add flag"},
    {GetAllGear, "unlock clothes"},
    {GetAllTrails, "unlock trail effects"}};

}  // namespace

// The texts and the callback come by value because the coroutine goes on after the caller's
// temporaries are gone; references to them would dangle during the wait.
Routine ZeltbotHelper::task_RunCommand(RunsOn, std::string playerId, Commands command, int amount,
                                       std::string targetId,
                                       std::function<void(const std::string&)> onComplete) {
  std::string text = CommandDictionary.at(command);
  // The target goes before the amount: AddAchievementProgress with target "x" and 3 becomes "add
  // achievement progress x 3".
  if (!targetId.empty()) text += " " + targetId;
  if (amount != 0) text += " " + std::to_string(amount);
  Request request =
      NetworkManager::Instance()->SendPost(NetworkClient::SERVER_ADDRESS + "/api/dev/bot/run?simulate=false",
                                           ToJson(ZeltbotRequest(playerId, text)));
  co_await Succeeded(request);
  if (onComplete) onComplete(request->answer);
}

}  // namespace game
