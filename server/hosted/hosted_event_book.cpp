/*
 * Keeps each hosted event as one database row: the whole event as JSON, and beside it the columns
 * that the queries need. Add rolls a code, derives the id from it and writes the row; the two Find
 * methods turn a row back into an event. The gold still to be won stands in prizeLeft, so
 * TakePrize changes that column and leaves the JSON as it was.
 */
#include "server/hosted/hosted_event_book.h"

#include <algorithm>

#include "server/calendar/calendar.h"
#include "server/calendar/dice.h"
#include "server/storage/database.h"

namespace server {

namespace {

constexpr std::string_view kLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";  // none that looks like another
constexpr int kCodeLength = 6;

std::optional<game::CustomEventData> Read(Database::Rows rows) {
  if (!rows.Next()) return {};
  game::CustomEventData event;
  if (!engine::FromJson(rows.Text(0), event)) return {};
  return event;
}

std::string RollCode(const Request& request, int attempt) {
  // Only the attempt differs between two tries within one request.
  Dice dice(request.worldSeed, "hosted event", request.playerId, request.now, attempt);
  std::string code;
  for (int i = 0; i < kCodeLength; ++i)
    code += kLetters[size_t(dice.Between(0, static_cast<int>(kLetters.size()) - 1))];
  return code;
}

}  // namespace

std::optional<game::CustomEventData> HostedEventBook::Find(const Request& request, const std::string& id) {
  return Read(request.database->Query("SELECT event FROM hostedEvents WHERE id = ?", id));
}

std::optional<game::CustomEventData> HostedEventBook::FindByCode(const Request& request,
                                                                 const std::string& code) {
  // "abc 234" becomes "ABC234", the form in which Add stores it.
  std::string typed;
  for (char letter : code)
    if (letter != ' ')
      typed += letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
  return Read(request.database->Query("SELECT event FROM hostedEvents WHERE code = ?", typed));
}

void HostedEventBook::Add(const Request& request, game::CustomEventData& event) {
  int attempt = 0;
  do event.code = RollCode(request, attempt++);
  while (FindByCode(request, event.code));
  event.id = "HOSTED-" + event.code + "-" + std::to_string(event.endTime);  // a code may come again one day
  event.phase.id = event.id;
  // The bike names its phase by id, so it has to follow the id just made.
  if (event.phase.fixedBike) event.phase.fixedBike->phaseId = event.id;
  request.database->Run(
      "INSERT INTO hostedEvents (id, code, player, endsAt, prizeLeft, event) VALUES (?, ?, ?, ?, ?, ?)",
      event.id, event.code, request.playerId, event.endTime, event.prizeValue, engine::ToJson(event));
}

int HostedEventBook::TakePrize(const Request& request, const game::CustomEventData& event, int gold) {
  Database& database = *request.database;
  const auto left =
      static_cast<int>(database.Number("SELECT prizeLeft FROM hostedEvents WHERE id = ?", event.id));
  // With 300 left, a prize of 500 yields 300, and the next one 0. The inner max keeps the upper
  // bound from falling below the lower.
  const int taken = std::clamp(gold, 0, std::max(left, 0));
  database.Run("UPDATE hostedEvents SET prizeLeft = ? WHERE id = ?", left - taken, event.id);
  return taken;
}

void HostedEventBook::ForgetOld(const Request& request) {
  constexpr int64_t kPrizesWait = 45 * kDay;
  request.database->Run("DELETE FROM hostedEvents WHERE endsAt < ?", request.now - kPrizesWait);
}

void HostedEventBook::ForgetHost(const Request& request) {
  constexpr int64_t kNobody = 0;
  // This has to run before the deletion below, which finds the events by the player number set
  // here.
  request.database->Run(
      "UPDATE hostedEvents SET player = ?2, event = json_set(event, '$.hostName', '') WHERE player = ?1",
      request.playerId, kNobody);
  // His name also stands in the answers that others have got.
  request.database->Run(
      "DELETE FROM answers WHERE EXISTS (SELECT 1 FROM hostedEvents WHERE player = ? AND instr(body, id))",
      kNobody);
}

}  // namespace server
