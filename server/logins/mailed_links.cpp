/*
 * Makes, checks and uses up the links that let the owner of a mailbox set a password. Make returns
 * the link itself and stores only its hash, so it can't be read back later. LoginOf may be asked
 * repeatedly; a link ends with Use, with time, or when a newer one is made for the same login.
 */
#include "server/logins/mailed_links.h"

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/calendar/calendar.h"
#include "server/requests/request.h"
#include "server/storage/database.h"

namespace server {

MailedLinks::MailedLinks(const Request& request)
    : request_(request), database_(*request.database), now_(request.now) {}

std::string MailedLinks::Make(const Login& login) const {
  constexpr int64_t kLasts = 2 * kDay;
  std::string link = engine::ToBase64Url(engine::RandomBytes(32));
  database_.Run("DELETE FROM mailedLinks WHERE login = ? OR validUntil < ?", login.id, now_);
  database_.Run("INSERT INTO mailedLinks (hash, login, validUntil) VALUES (?, ?, ?)", engine::Sha256Hex(link),
                login.id, now_ + kLasts);
  return link;
}

std::optional<Login> MailedLinks::LoginOf(const std::string& link) const {
  std::string id;
  if (auto rows = database_.Query("SELECT login FROM mailedLinks WHERE hash = ? AND validUntil > ?",
                                  engine::Sha256Hex(link), now_);
      rows.Next())
    id = rows.Text(0);
  // If no row was found the id is still empty, and no login is found for it.
  return Logins(request_).Find(id);
}

void MailedLinks::Use(const std::string& link) const {
  database_.Run("DELETE FROM mailedLinks WHERE hash = ?", engine::Sha256Hex(link));
}

}  // namespace server
