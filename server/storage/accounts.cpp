/*
 * Keeps each player's account as JSON text in one column of the players table. Text that is read
 * gets parsed, upgraded and only then turned into an Account. Text to be stored takes that same
 * way as a test before its row is updated.
 */
#include "server/storage/accounts.h"

#include <boost/json.hpp>
#include <stdexcept>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/net/crypto.h"
#include "server/storage/account_upgrades.h"
#include "server/storage/database.h"

namespace server {

namespace {

// A record of a later game makes UpgradeAccount throw, and that passes through Find too; text that
// doesn't parse or fit gives none and a reason.
std::optional<Account> Read(const std::string& text, std::string& error) {
  boost::json::error_code code;
  boost::json::value json = boost::json::parse(text, code);
  if (!json.is_object()) {
    error = code ? code.message() : "it is no record";
    return {};
  }
  UpgradeAccount(json.get_object());
  Account account;
  if (!engine::FromJson(json, account, &error)) return {};
  return account;
}

}  // namespace

int64_t Accounts::Add(int64_t now) {
  std::string publicId = engine::NewGuid();
  // NewAccount needs the id that this insert yields, so '{}' holds the place until Store.
  database_.Run("INSERT INTO players (publicId, account) VALUES (?, '{}')", publicId);
  int64_t id = database_.Number("SELECT last_insert_rowid()");
  Account account = NewAccount(id, publicId, now);
  Store(id, account);
  return id;
}

std::optional<Account> Accounts::Find(int64_t id) const {
  auto rows = database_.Query("SELECT account FROM players WHERE id = ?", id);
  if (!rows.Next()) return {};
  std::string error;
  std::optional<Account> account = Read(rows.Text(0), error);
  if (!account) engine::Log::Error("Accounts", "player " + std::to_string(id) + " is damaged: " + error);
  return account;
}

Account Accounts::Load(int64_t id) const {
  std::optional<Account> account = Find(id);
  if (!account) throw std::runtime_error("player " + std::to_string(id) + " has no account");
  return *std::move(account);
}

void Accounts::Store(int64_t id, Account& account) {
  account.PackStates();
  std::string text = engine::ToJson(account), error;
  // 1 means that the same text is there. A missing row gives 0, as changed text does, and the
  // UPDATE then matches nothing.
  if (database_.Number("SELECT account = ? FROM players WHERE id = ?", text, id)) return;
  if (!Read(text, error))
    throw std::runtime_error("player " + std::to_string(id) + " would become unreadable: " + error);
  database_.Run("UPDATE players SET account = ? WHERE id = ?", text, id);
}

}  // namespace server
