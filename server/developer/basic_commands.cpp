/*
 * Holds the bot's commands for the clock, the currencies and the unlocks. Each gets its arguments
 * already split, changes the caller's account or the world's clock, and returns the sentence that
 * the bot says. BasicBotCommands ties them to their words, and AdvanceClock also serves the
 * developers' route for the clock.
 */
#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"
#include "server/calendar/calendar.h"
#include "server/developer/bot.h"
#include "server/storage/account.h"
#include "server/storage/world.h"

namespace server {

namespace {

const game::Tables& Tables() { return *game::DataContext::Current().tables; }

std::string IncrementGameDay(Request& request, const BotArguments& arguments) {
  // The amount counts days. Without one it is 0, which AdvanceClock refuses.
  AdvanceClock(request, arguments.amount * kDay);
  return "The clock is at " + std::to_string(request.now) + ".";
}

// A negative amount takes away, down to nothing.
std::string AddCurrency(Request& request, const std::string& key, int amount) {
  game::PlayerData& player = request.account->player;
  // With 300 held, an amount of -500 becomes max(-500, -300) = -300 and leaves 0.
  player.AdjustCurrency(key, std::max(amount, -player.GetCurrency(key)));
  return key + " is " + std::to_string(player.GetCurrency(key)) + ".";
}

std::string AddCash(Request& request, const BotArguments& arguments) {
  return AddCurrency(request, game::KEY_CURRENCY_SOFT, arguments.amount);
}

std::string AddGold(Request& request, const BotArguments& arguments) {
  return AddCurrency(request, game::KEY_CURRENCY_HARD, arguments.amount);
}

std::string AddStoreTokens(Request& request, const BotArguments& arguments) {
  return AddCurrency(request, game::KEY_CURRENCY_STORE_TOKENS, arguments.amount);
}

// To the tree that is named, or to all.
std::string AddTechPoints(Request& request, const BotArguments& arguments) {
  std::string report;
  for (const game::TechTreeData& tree : *Tables().techTrees) {
    if (!arguments.target.empty() && arguments.target != tree.id) continue;
    // Stops at nothing, as for currencies. An amount of 0 changes nothing, so the command then
    // just reports.
    request.account->player.AdjustTechPoints(tree.id, std::max(arguments.amount, -tree.TechPoints()));
    report += (report.empty() ? "" : " ") + tree.id + " has " + std::to_string(tree.TechPoints()) + ".";
  }
  // Each tree that matches adds a sentence, so an empty report means that none did.
  if (report.empty()) throw Refusal(400, "there is no such tech tree");
  return report;
}

std::string AddFlag(Request& request, const BotArguments& arguments) {
  // "add flag 500" ends here too, since a last word that is a number is read as the amount.
  if (arguments.target.empty()) throw Refusal(400, "the flag's name is missing");
  game::AddOnce(request.account->player.gameFlags, arguments.target);
  return arguments.target + " is on.";
}

std::string UnlockClothes(Request& request, const BotArguments&) {
  // Clothes are unlocked by their group, not by their own id as the trail effects are.
  for (const game::ClothingData& item : Tables().clothing->clothing)
    game::AddOnce(request.account->player.unlocks, item.unlockGroup);
  return "All clothes are unlocked.";
}

std::string UnlockTrailEffects(Request& request, const BotArguments&) {
  for (const game::TrailEffectData& effect : Tables().trailEffects->trailEffects)
    game::AddOnce(request.account->player.trailEffectTrack.unlockedEffects, effect.id);
  return "All trail effects are unlocked.";
}

}  // namespace

void AdvanceClock(Request& request, int64_t seconds) {
  // 100 years of 365 days, as the limit for the whole lead and not for a single step.
  constexpr int64_t kMostLead = 100 * 365 * kDay;
  World world(*request.database);
  if (seconds <= 0 || world.ClockLead() + seconds > kMostLead) throw Refusal(400, "the clock can't go there");
  // The world keeps the lead for later requests. request.now is moved as well, so that the rest of
  // this one, such as the bot's answer, already has the new time.
  world.AdvanceClock(seconds);
  request.now += seconds;
}

// RunBot takes the first entry that fits, so an entry must not come before a longer one that
// begins with the same words: "add" would hide "add cash".
std::vector<BotCommand> BasicBotCommands() {
  return {{"increment game day", IncrementGameDay},
          {"add cash", AddCash},
          {"add gold", AddGold},
          {"add store tokens", AddStoreTokens},
          {"add tech points", AddTechPoints},
          {"add flag", AddFlag},
          {"unlock clothes", UnlockClothes},
          {"unlock trail effects", UnlockTrailEffects}};
}

}  // namespace server
