#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "game/data/data_context.h"
#include "server/access/access.h"
#include "server/calendar/steady_clock.h"
#include "server/http/game_server.h"
#include "server/http/http_listener.h"
#include "server/lines/lines.h"
#include "server/published/published.h"
#include "server/requests/request.h"
#include "server/riders/ghosts.h"
#include "server/storage/database.h"
#include "server/storage/mailbox.h"
#include "server/subjects/subject.h"

namespace server {

// Every request comes through here, one at a time. The door checks what no route should have to: the form of
// the request, its signature and who sends it. It also owns all that the routes work with.
class Door : public HttpHandler, public SideDoor {
 public:
  explicit Door(ServerOptions options);

  Allowance MayUpload(const HttpRequest& head) override;
  std::optional<HttpResponse> Respond(HttpRequest& http) override;
  void OnQuiet() override;

  int Socket() const override { return lines_.socket(); }
  bool InUse() const override { return lines_.Busy(); }
  void Look() override;

 private:
  Answer Serve(HttpRequest& http, bool isSigned);
  Request Begin();  // what every request knows
  Request Describe(HttpRequest& http);
  const Route* FindRoute(const Request& request) const;  // null: an unknown path
  bool IsSigned(const HttpRequest& http) const;
  std::string Address(const HttpRequest& http) const;
  int64_t Now() { return clock_.Follow(context_.Now()) + clockLead_; }
  bool MayLogStranger();
  Ghosts ReadGhosts();
  Subjects MakeSubjects();

  ServerOptions options_;
  std::string signingKey_;
  Published published_;
  game::DataContext context_;  // the tables; each request adds its time and its player
  Database database_;
  SteadyClock clock_;
  Ghosts ghosts_;
  Subjects subjects_;
  Access access_;
  Mailbox mailbox_;
  Lines lines_;
  std::vector<Route> routes_;
  int64_t worldSeed_, clockLead_ = 0;
  int64_t nextWipe_ = 0;  // of deleted data, at the earliest
  std::chrono::steady_clock::time_point nextStrangerLog_;
};

}  // namespace server
