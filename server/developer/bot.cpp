/*
 * Runs one line of text for the bot: checks that it begins with the caller's own id, finds the
 * first command whose words follow, and hands the rest, split into target and amount, to its
 * function.
 */
#include "server/developer/bot.h"

#include <charconv>

#include "game/data/text.h"
#include "game/data/zeltbot_request.h"
#include "server/storage/account.h"

namespace server {

namespace {

// " KTM_1 500": a target, an amount, both or neither.
BotArguments ReadArguments(std::string_view text) {
  std::vector<std::string> words = game::Split(text, ' ');
  std::erase(words, "");
  BotArguments arguments;
  if (!words.empty()) {
    const std::string& last = words.back();
    auto [end, error] = std::from_chars(last.data(), last.data() + last.size(), arguments.amount);
    if (error == std::errc::result_out_of_range) throw Refusal(400, "the amount is too large");
    // Only a word that is a number to its end is the amount. In "7up" the reading stops after the
    // 7, so the amount goes back to 0 and the word stays as the target.
    if (end == last.data() + last.size()) {
      words.pop_back();
    } else {
      arguments.amount = 0;
    }
  }
  if (words.size() > 1) throw Refusal(400, "the command has too many words");
  if (!words.empty()) arguments.target = words.front();
  return arguments;
}

}  // namespace

Answer RunBot(Request& request, const std::vector<BotCommand>& commands) {
  // The added spaces make whole words match: "7 " doesn't fit "71 add cash", and "add cash" with
  // nothing after it is still found.
  std::string text = request.Body<game::ZeltbotRequest>().command + " ";
  std::string caller = request.account->player.id + " ";
  if (!text.starts_with(caller)) throw Refusal(403, "the command is for somebody else");
  if (request.Get("simulate") == "true") throw Refusal(400, "the bot only does what it says");
  text.erase(0, caller.size());
  for (const BotCommand& command : commands)
    if (text.starts_with(std::string(command.words) + " "))
      return {200, command.run(request, ReadArguments(text.substr(command.words.size()))),
              "text/plain; charset=utf-8"};
  throw Refusal(400, "the bot doesn't know this command");
}

}  // namespace server
