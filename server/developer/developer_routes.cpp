/*
 * Answers the developers' requests by changing the caller's account or the clock directly, without
 * the costs and conditions of play. The grants and the tutorial's reset end in Record, so the game
 * gets the whole player back, while the full reset and the clock send an empty answer. The bot
 * first gathers its commands from the basic list and from the subjects, then runs one.
 */
#include "server/developer/developer_routes.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "server/developer/bot.h"
#include "server/races/race_rewards.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

// A grant answers with the whole record.
Answer Record(Request& request) { return Json(request.account->player); }

Answer GrantCurrencies(Request& request) {
  // Adds to what he holds, so a repeated call adds the same again.
  for (const char* key : {game::KEY_CURRENCY_SOFT, game::KEY_CURRENCY_HARD, game::KEY_CURRENCY_STORE_TOKENS})
    request.account->player.AdjustCurrency(key, 10000);
  return Record(request);
}

Answer GrantTechPoints(Request& request) {
  for (const game::TechTreeData& tree : *game::DataContext::Current().tables->techTrees)
    request.account->player.AdjustTechPoints(tree.id, 1000);
  return Record(request);
}

Answer GrantReputation(Request& request) {
  constexpr int kMost = 100000;
  int held = request.account->player.GetPlayerReputation();
  // With 300 held, a change of -500 becomes -300. The upper end bounds a single grant, not the
  // total.
  GainReputation(*request.account, std::clamp(request.Number("change"), -held, kMost));
  return Record(request);
}

Answer GrantMentors(Request& request) {
  for (const game::MentorData& mentor : game::DataContext::Current().tables->mentors->mentors)
    request.account->player.AdjustMentorTokenCount(mentor.id, 10);
  return Record(request);
}

Answer GrantBikes(Request& request) {
  game::PlayerData& player = request.account->player;
  // Kept aside and put back after the loop, so that the gifts don't change which bike counts as
  // his recent one.
  const std::string ridden = player.recentBike;
  for (const game::BikeData* bike : player.LockedBikes()) player.LocalGiveBike(bike->id);
  player.recentBike = ridden;
  return Record(request);
}

Answer ResetTutorial(Request& request) {
  request.account->player.ftueProgress = {};
  return Record(request);
}

Answer ResetAll(Request& request) {
  // player refers into the account that is being replaced; NewAccount is called with its publicId
  // before the assignment overwrites it. Both ids are handed on, so he stays the same player with
  // a new record.
  const game::PlayerData& player = request.account->player;
  *request.account = NewAccount(request.playerId, player.publicId, request.now);
  return {};
}

// What has become due is settled at the next request, as after any time away.
Answer MoveClock(Request& request) {
  // Counted in seconds, where the bot's command counts days. Zero and less are refused.
  AdvanceClock(request, request.Number("advance"));
  return {};
}

// Lets a developer see how the game takes an error.
Answer FailWith(Request& request) {
  // A code outside 400 to 599 becomes 400, so that the answer is an error in any case: 200 gives
  // 400, and 503 stays.
  int status = request.Number("code");
  throw Refusal(status >= 400 && status <= 599 ? status : 400, "asked for");
}

Answer Bot(Request& request) {
  // The basic commands come first and RunBot takes the first that fits, so a subject can't replace
  // one of them by using the same words.
  std::vector<BotCommand> commands = BasicBotCommands();
  for (const TeachesTheBot* subject : request.subjects->All<TeachesTheBot>())
    for (const BotCommand& command : subject->BotCommands()) commands.push_back(command);
  return RunBot(request, commands);
}

}  // namespace

std::vector<Route> DeveloperRoutes() {
  using enum Route::Caller;
  // Each route carries the Developer mark for its caller, and a new one in this list needs it too.
  return {{"POST", "/api/dev/shop/currencies", GrantCurrencies, Developer},
          {"POST", "/api/dev/shop/techpoints", GrantTechPoints, Developer},
          {"POST", "/api/dev/shop/reputation", GrantReputation, Developer},
          {"POST", "/api/dev/shop/mentors", GrantMentors, Developer},
          {"POST", "/api/dev/shop/bikes", GrantBikes, Developer},
          {"POST", "/api/dev/reset/ftue", ResetTutorial, Developer},
          {"POST", "/api/dev/resetAll", ResetAll, Developer},
          {"POST", "/api/dev/clock", MoveClock, Developer},
          {"GET", "/api/dev/error", FailWith, Developer},
          {"POST", "/api/dev/bot/run", Bot, Developer}};
}

}  // namespace server
