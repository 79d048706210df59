#include "server/storage/account_upgrades.h"

#include <boost/json.hpp>
#include <stdexcept>

#include "game/data/find.h"
#include "server/storage/account.h"

namespace server {

namespace json = boost::json;

namespace {

// The first accounts got these flags when they were made.
void NoteFirstFeatures(json::object& account) {
  account["features"] = json::array{"Cornering", "LandingBoost", "Scrubs", "Tricks", "BigAir"};
}

// Step N brings an account from version N to N + 1. A new field whose default suits old players needs none; a
// field that moves, or that follows from what a player has done, does. Add at the end, and change none.
constexpr void (*kSteps[])(json::object&) = {
    NoteFirstFeatures,
};

}  // namespace

int AccountVersion() { return static_cast<int>(std::size(kSteps)); }

void UpgradeAccount(json::object& account) {
  const json::value* stored = account.if_contains("version");
  int64_t version = stored && stored->is_int64() ? std::max<int64_t>(stored->get_int64(), 0) : 0;
  if (version > AccountVersion()) throw std::runtime_error("the account was written by a later game");
  for (; version < AccountVersion(); ++version) kSteps[version](account);
  account["version"] = version;
}

void GiveFeatures(Account& account, const std::vector<std::string>& flags) {
  for (const std::string& flag : flags) {
    if (game::Contains(account.features, flag)) continue;
    account.features.push_back(flag);
    game::AddOnce(account.player.gameFlags, flag);
  }
}

}  // namespace server
