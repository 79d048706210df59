/*
 * Lets a player have his data mailed to him or erased. Both handlers share one PersonalData, which
 * the Privacy subject makes at the first need and then keeps. A copy is collected and sent within
 * the request, with the time noted in the account's state; a deletion lets all subjects forget him
 * first, then erases his rows and finally clears his letters.
 */
#include <optional>

#include "game/data/language.h"
#include "game/data/player/names.h"
#include "game/data/shipped/localization_database.h"
#include "server/calendar/calendar.h"
#include "server/privacy/personal_data.h"
#include "server/storage/account.h"
#include "server/storage/mailbox.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

constexpr const char* kDone = "OK";
constexpr const char* kPending = "PENDING_REQUEST";

struct PrivacyRequest {
  FIELDS(PrivacyRequest, email, force)
  std::string email;
  bool force = false;
};

struct PrivacyAnswer {
  FIELDS(PrivacyAnswer, status)
  std::string status = kDone;
};

// Kept in the state of the account, so the waiting time counts for each player by himself. 0 means
// that he has never asked.
struct DataRequests {
  FIELDS(DataRequests, last)
  int64_t last = 0;  // Unix seconds
};

// What a player may ask of the server about himself: a copy of his data, and their end.
class Privacy : public Subject {
 public:
  std::vector<Route> Routes() const override {
    return {{"POST", "/api/gdpr/requestData", SendData}, {"POST", "/api/gdpr/deleteData", Delete}};
  }

 private:
  static Answer SendData(Request& request);
  static Answer Delete(Request& request);
  static const PersonalData& DataOf(const Request& request) {
    // Made here because the database comes only with a request. It stays in the subject, as its
    // statements must keep their addresses.
    std::optional<PersonalData>& data = request.subjects->Get<Privacy>().data_;
    if (!data) data.emplace(*request.database);
    return *data;
  }

  std::optional<PersonalData> data_;
};

Answer Privacy::SendData(Request& request) {
  auto body = request.Body<PrivacyRequest>();
  if (!game::IsEmailAddress(body.email)) throw Refusal(400, "no e-mail address");
  DataRequests& requests = request.account->State<DataRequests>();
  // Until kDay has passed since the last copy, nothing is collected or sent.
  if (requests.last && request.now - requests.last < kDay) return Json(PrivacyAnswer{kPending});
  requests.last = request.now;

  const game::PlayerData& player = request.account->player;
  game::LocalizationDatabase texts;
  texts.SetLanguange(game::Language::Deserialize(player.language));
  // Goes to the address in the request, in the language of the player's record. It is filed under
  // his public id, by which Delete finds it again.
  Mailbox::Letter letter{
      body.email, texts.FindLocalizedString("MAIL_DATA_SUBJECT"),
      texts.FindLocalizedString("MAIL_DATA_TEXT") + "\n\n" + DataOf(request).Collect(request.playerId)};
  if (!request.mailbox->Send(player.publicId, letter, request.now))
    throw std::runtime_error("the letter can't be written");
  return Json(PrivacyAnswer{});
}

// The first request only asks whether he means it.
Answer Privacy::Delete(Request& request) {
  if (!request.Body<PrivacyRequest>().force) return Json(PrivacyAnswer{kPending});
  // Before Erase, so that the subjects still find his rows when they clean up.
  for (Subject* subject : request.subjects->All<Subject>()) subject->Forget(request);
  // Erase runs once, and the loop walks through what it returned: public ids and logins, since
  // letters are filed under either.
  for (const std::string& id : DataOf(request).Erase(request.playerId, request.now)) {
    request.mailbox->Withdraw(id);
    request.mailbox->BlackOut(id);
  }
  return Json(PrivacyAnswer{});
}

SUBJECT(Privacy);

}  // namespace

}  // namespace server
