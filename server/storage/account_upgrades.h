#pragma once

#include <string>
#include <vector>

namespace boost::json {
class object;
}

// How an account of an earlier game becomes one of this game.
namespace server {

struct Account;

// What every player can choose from, from the first race on.
inline constexpr const char* kFirstVictoryAnimations[] = {"FIST_PUMP", "SALUTE"};
inline constexpr const char* kFirstTrailEffects[] = {"DISABLED", "FEATHERS"};

int AccountVersion();

// Takes a stored account through the steps that it has missed. Throws when a later game has written it: this
// one would drop all it doesn't know.
void UpgradeAccount(boost::json::object& account);

// Switches on each of these flags that the account has never been given, so that old players get a new
// feature like newcomers do. One that the game has switched off since stays off.
void GiveFeatures(Account& account, const std::vector<std::string>& flags);

}  // namespace server
