/*
 * Answers a request other than a GET from the answers table when its name is already there,
 * without loading the account. Otherwise it loads the account, lets the subjects serve the route
 * on that copy, and writes the account back before it keeps the answer. When the route throws,
 * neither write happens.
 */
#include "server/http/player_requests.h"

#include <charconv>
#include <optional>

#include "game/data/data_context.h"
#include "server/calendar/calendar.h"
#include "server/published/published.h"
#include "server/storage/account_upgrades.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

int64_t SequenceOf(const RequestName& name) {
  // The whole text must be a number that fits 32 bits: an empty one, "-1", "12a" and "4294967296"
  // are all refused.
  uint32_t number = 0;
  const char* last = name.sequence.data() + name.sequence.size();
  auto [end, error] = std::from_chars(name.sequence.data(), last, number);
  if (error != std::errc() || end != last) throw Refusal(400, "Seq is no number");
  return number;
}

std::optional<Answer> Recall(Database& database, const RequestName& name) {
  auto known =
      database.Query("SELECT status, body, type FROM answers WHERE token = ? AND sequence = ? AND mac = ?",
                     name.session, SequenceOf(name), name.mac);
  if (!known.Next()) return {};
  return Answer{static_cast<int>(known.Int(0)), known.Text(1), known.Text(2)};
}

// Only what was on its way when the connection failed comes again, at the latest when the phone wakes up.
void Remember(Database& database, const RequestName& name, const Answer& answer, int64_t now) {
  constexpr int kRemembered = 100;
  int64_t sequence = SequenceOf(name);
  database.Run("DELETE FROM answers WHERE keptAt < ?", now - kWeek);
  // For sequence 500 the rows from 400 to 600 stay, except 500 itself, which makes room for the
  // insert below. The bounds are signed 64-bit numbers, so sequence 5 gives -95 to 105 and doesn't
  // wrap.
  database.Run(
      "DELETE FROM answers WHERE token = ?1 AND (sequence = ?2 OR sequence NOT BETWEEN ?2 - ?3 AND ?2 + ?3)",
      name.session, sequence, kRemembered);
  database.Run(
      "INSERT INTO answers (token, sequence, mac, status, body, type, keptAt) VALUES (?, ?, ?, ?, ?, ?, ?)",
      name.session, sequence, name.mac, answer.status, answer.body, answer.type, now);
}

}  // namespace

Answer ServePlayer(const Route& route, Request& request, const RequestName& name) {
  Database& database = *request.database;
  const bool once = request.method != "GET";
  if (std::optional<Answer> known = once ? Recall(database, name) : std::nullopt) return *known;

  Accounts accounts(database);
  Account account = accounts.Load(request.playerId);
  // This pointer and the one in the data context lead to a local variable, so they hold only until
  // this function returns.
  request.account = &account;
  game::DataContext::Current().player = &account.player;
  GiveFeatures(account, request.published->features);

  Answer answer = request.subjects->Serve(route, request);

  accounts.Store(request.playerId, account);
  if (once) Remember(database, name, answer, request.now);
  return answer;
}

}  // namespace server
