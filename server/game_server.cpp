/*
 * Runs an HTTP server on the loopback interface that serves tables and recordings, opens sessions
 * and passes players' requests to the route handlers. A request that survives the pre-routing
 * check goes to Respond, which turns exceptions into status codes, and on to Route, which picks
 * the branch. Apart from the tables, a single mutex guards the work on database, sessions and
 * ghosts. A client registers for a permanent token, trades it for a refresh token and that for an
 * access token, which is the kind ServePlayer asks for. GameServer merely forwards to
 * Implementation, whose constructor returns once the server is running.
 */
#include "server/game_server.h"

#include <httplib.h>

#include <chrono>
#include <mutex>

#include "engine/core/build_settings.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/data/data_context.h"
#include "server/account.h"
#include "server/assets.h"
#include "server/database.h"
#include "server/ghosts.h"
#include "server/identity_token.h"
#include "server/routes.h"
#include "server/sessions.h"

namespace server {

namespace {

// In bytes: 4 << 20 is 4194304, or 4 MiB.
constexpr size_t kLargestBody = 4 << 20;
constexpr const char* kJson = "application/json";

struct TokenAnswer {
  FIELDS(TokenAnswer, token)
  std::string token;
};

// LinkBrandAccount takes the new account from networkAuthToken, which must prove it.
// originalNetworkAccountId is only a claim, so it can do no more than drop a link that belongs to
// the caller's own player.
struct LinkBody {
  FIELDS(LinkBody, networkAuthToken, originalNetworkAccountId)
  std::string networkAuthToken, originalNetworkAccountId;
};

int64_t Now() {
  using namespace std::chrono;
  return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

// The prefix is matched with its case and its one space. A missing header or another scheme gives
// an empty token, which the callers look up like any other.
std::string BearerToken(const httplib::Request& http) {
  constexpr std::string_view kBearer = "Bearer ";
  std::string header = http.get_header_value("authorization");
  return header.starts_with(kBearer) ? header.substr(kBearer.size()) : "";
}

}  // namespace

class GameServer::Implementation {
 public:
  explicit Implementation(ServerOptions options)
      : options_(std::move(options)),
        signingKey_(ReadSigningKey(options_.content)),
        assets_(options_.content / "tables"),
        context_(assets_.tables()),
        database_(options_.data / "players.sqlite"),
        ghosts_(ReadGhosts()),
        sessions_(database_),
        routes_(AllRoutes()) {
    Listen();
  }

  // The listening thread works on http_ through this, so it has to end before the members go.
  // After Wait the thread is joined already, hence the check.
  ~Implementation() {
    http_.stop();
    if (thread_.joinable()) thread_.join();
  }

  int port() const { return port_; }
  void Stop() { http_.stop(); }
  // Blocks until another thread calls Stop. It can be called once, since joining a thread a second
  // time throws.
  void Wait() { thread_.join(); }

 private:
  // Runs while the members are being set up, so the resource root is in place before the settings
  // are asked and before assets_ and the members after it are built. Text that isn't hex and an
  // empty key both end the start.
  static std::string ReadSigningKey(const std::filesystem::path& content) {
    engine::Resources::SetRoot(content);
    std::optional<std::string> key = engine::FromHex(engine::BuildSettings::Get("signingKey"));
    if (!key || key->empty()) throw std::runtime_error("settings.json has no signing key");
    return *key;
  }

  // The scope makes the tables current while the recordings are read. It needs context_ and
  // database_, so both must be set up before ghosts_.
  Ghosts ReadGhosts() {
    game::DataScope scope(context_);
    return Ghosts(database_, options_.content / "generated/ghosts");
  }

  void Listen() {
    // httplib takes ownership of the pool. A connection that is kept alive holds its worker until
    // it closes, so 24 connections are served at once and further ones wait; the timeout frees a
    // worker after 30 idle seconds.
    http_.new_task_queue = [] { return new httplib::ThreadPool(24); };
    http_.set_payload_max_length(kLargestBody);
    http_.set_keep_alive_max_count(100000);
    http_.set_keep_alive_timeout(30);
    http_.set_tcp_nodelay(true);
    auto respond = [this](const httplib::Request& request, httplib::Response& response) {
      Respond(request, response);
    };
    http_.Get("/.*", respond);
    http_.Post("/.*", respond);
    // Runs before the patterns are tried. Handled ends the request there, so a refused one never
    // reaches Respond and carries no Server-Time. A path of 256 characters still passes, one of
    // 257 doesn't.
    http_.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
      // Paths are matched by a pattern, which must not see long ones; packed bodies could unpack without end.
      bool refused = request.path.size() > 256 || request.has_header("Content-Encoding");
      if (refused) response.status = 400;
      return refused ? httplib::Server::HandlerResponse::Handled
                     : httplib::Server::HandlerResponse::Unhandled;
    });
    // Port 0 in the options means that the system picks a free one, which port() then tells.
    // Failure gives -1 either way.
    port_ = options_.port ? (http_.bind_to_port("127.0.0.1", options_.port) ? options_.port : -1)
                          : http_.bind_to_any_port("127.0.0.1");
    // Must throw before the thread starts: the destructor doesn't run when the constructor throws,
    // and destroying a thread that is still joinable ends the process.
    if (port_ <= 0) throw std::runtime_error("port " + std::to_string(options_.port) + " is taken");
    thread_ = std::thread([this] { http_.listen_after_bind(); });
    while (!http_.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  // The one place where exceptions become answers, so that none escapes into httplib. The client
  // sees just the status with an empty body; the reason goes to the log. Handlers are tried in
  // order, so Refusal has to stand before std::exception.
  void Respond(const httplib::Request& http, httplib::Response& response) {
    Answer answer;
    const char* type = kJson;
    try {
      answer = Route(http, type);
    } catch (const Refusal& refusal) {
      answer = {refusal.status, ""};
      engine::Log::Warning("GameServer", http.method + " " + http.path + " refused: " + refusal.what());
    } catch (const std::exception& error) {
      answer = {500, ""};
      engine::Log::Error("GameServer", http.method + " " + http.path + " failed: " + error.what());
    }
    response.status = answer.status;
    // Set after the catch blocks, so refusals and failures tell the time too.
    response.set_header("Server-Time", std::to_string(Now()));
    response.set_content(std::move(answer.body), type);
  }

  // The order of the branches decides what each needs: tables neither lock nor signature,
  // recordings the lock alone, everything below both. The type stays JSON, as Respond set it,
  // except for a recording.
  Answer Route(const httplib::Request& http, const char*& type) {
    // Tables and recordings are no secret, and picture loaders send no headers.
    if (http.method == "GET" && http.path.starts_with("/storage/")) {
      const std::string* table = assets_.Find(http.path);
      if (!table) throw Refusal(404, "no such table");
      return {200, *table};
    }
    // Held until the answer is built, because the worker threads share database_, ghosts_ and
    // sessions_. What follows may therefore use them without locks of its own.
    std::lock_guard lock(mutex_);
    constexpr std::string_view kGhosts = "/ghosts/";
    if (http.method == "GET" && http.path.starts_with(kGhosts)) {
      std::optional<std::string> recording = ghosts_.Recording(http.path.substr(kGhosts.size()));
      if (!recording) throw Refusal(404, "no such recording");
      type = "application/octet-stream";
      return {200, std::move(*recording)};
    }

    CheckSignature(http);
    if (http.method == "GET" && http.path == "/download/assets") return Json(assets_.List(Address(http)));
    if (http.path == "/register" || http.path.starts_with("/access/")) return OpenSession(http);
    return ServePlayer(http);
  }

  // This is part of the signed text, so it must equal the address that the client used. Without a
  // configured one, the Host header supplies it.
  std::string Address(const httplib::Request& http) const {
    return options_.address.empty() ? "http://" + http.get_header_value("Host") : options_.address;
  }

  // The signed text is method, address with target, Seq and payload, joined by colons: a POST to
  // /api/bikes/unlock with Seq 7 ends in "/api/bikes/unlock:7:" and then the body. For a GET
  // nothing follows the last colon. The target, unlike the path, includes the query, so changed
  // parameters break the signature as well.
  void CheckSignature(const httplib::Request& http) const {
    // Recordings are signed by an empty object in their place.
    std::string payload = http.method == "GET" ? "" : http.path == "/api/dev/record" ? "{}" : http.body;
    std::string text =
        http.method + ":" + Address(http) + http.target + ":" + http.get_header_value("Seq") + ":" + payload;
    std::string expected = engine::ToHex(engine::HmacSha256(signingKey_, text));
    if (!engine::SameSecret(expected, http.get_header_value("Mac"))) throw Refusal(403, "wrong signature");
  }

  // A device registers once, then each login and each start trades one token for the next.
  Answer OpenSession(const httplib::Request& http) {
    if (http.method != "POST") throw Refusal(405, "only POST");
    game::DataScope scope(context_);
    // A Refusal from any branch leaves before Commit, so a new player and its token are booked
    // together.
    Database::Transaction transaction(database_);
    std::string bearer = BearerToken(http), token;
    if (http.path == "/register") {
      token = sessions_.Create(Sessions::Kind::Permanent, AddPlayer(), Now());
    } else if (http.path == "/access/create") {
      token = Trade(Sessions::Kind::Permanent, bearer, Sessions::Kind::Refresh);
    } else if (http.path == "/access/refresh") {
      token = Trade(Sessions::Kind::Refresh, bearer, Sessions::Kind::Access);
    } else if (http.path == "/access/connect" || http.path == "/access/migrate") {
      token = LinkBrandAccount(http, bearer);
    } else {
      throw Refusal(404, "unknown address");
    }
    transaction.Commit();
    return Json(TokenAnswer{token});
  }

  std::string Trade(Sessions::Kind have, const std::string& token, Sessions::Kind want) {
    std::optional<int64_t> player = sessions_.Player(have, token);
    if (!player) throw Refusal(401, "unknown token");
    return sessions_.Create(want, *player, Now());
  }

  // Ties the device's player to the account that the identity token proves. An account that has a player
  // already brings that one along, so progress follows the login from device to device.
  std::string LinkBrandAccount(const httplib::Request& http, const std::string& permanentToken) {
    // Say the device has player 7. If the account is new, it gets linked to 7 and the token stays
    // with 7. If it already belongs to player 3, the insert is ignored, the query gives 3, and the
    // permanent token is handed over to 3.
    LinkBody body;
    if (!engine::FromJson(http.body, body)) throw Refusal(400, "unreadable body");
    std::optional<int64_t> player = sessions_.Player(Sessions::Kind::Permanent, permanentToken);
    if (!player) throw Refusal(401, "unknown token");
    std::string account = AccountOf(body.networkAuthToken, options_.brandKey, Now());
    if (account.empty()) throw Refusal(403, "the login isn't proven");

    // A move takes the old link along, when it is this player's.
    database_.Run("DELETE FROM brandAccounts WHERE id = ? AND player = ?", body.originalNetworkAccountId,
                  *player);
    // Relies on id being unique in the table: that is what keeps an existing owner, and it means
    // the query below finds a row in both cases.
    database_.Run("INSERT OR IGNORE INTO brandAccounts (id, player) VALUES (?, ?)", account, *player);
    auto rows = database_.Query("SELECT player FROM brandAccounts WHERE id = ?", account);
    rows.Next();
    sessions_.HandOver(permanentToken, rows.Int(0));
    return sessions_.Create(Sessions::Kind::Linked, rows.Int(0), Now());
  }

  // The account's JSON contains the database's id, which exists only after the insert. So a row
  // with '{}' goes in first, is found again by its publicId and then gets the real account, all
  // within the transaction of OpenSession.
  int64_t AddPlayer() {
    std::string publicId = engine::NewGuid();
    database_.Run("INSERT INTO players (publicId, account) VALUES (?, '{}')", publicId);
    auto rows = database_.Query("SELECT id FROM players WHERE publicId = ?", publicId);
    rows.Next();
    int64_t id = rows.Int(0);
    database_.Run("UPDATE players SET account = ? WHERE id = ?",
                  engine::ToJson(NewAccount(id, publicId, Now())), id);
    return id;
  }

  // The request, what it changes and its answer are one transaction: a request that comes again, because its
  // answer got lost, gets the same answer and changes nothing.
  Answer ServePlayer(const httplib::Request& http) {
    // Looked up before the token, so an unknown path gives 404 or 405 even to a client without a
    // session.
    const server::Route* route = FindRoute(http);
    std::string token = BearerToken(http);
    std::optional<int64_t> player = sessions_.Player(Sessions::Kind::Access, token);
    if (!player) throw Refusal(401, "unknown token");
    std::string session = Sessions::Name(token), sequence = http.get_header_value("Seq"),
                mac = http.get_header_value("Mac");

    Database::Transaction transaction(database_);
    bool changes = http.method != "GET";
    if (changes) {
      // The signature is part of the key: the same Seq with another body has another Mac and isn't
      // taken for a repeat. Returning here without Commit loses nothing, as nothing has been
      // written.
      auto known =
          database_.Query("SELECT status, body FROM answers WHERE token = ? AND sequence = ? AND mac = ?",
                          session, sequence, mac);
      if (known.Next()) return {static_cast<int>(known.Int(0)), known.Text(1)};
    }

    Account account = LoadAccount(*player);
    // Holds pointers to the local account and to members, so a handler must not keep the request
    // beyond its call.
    Request request{http.method, http.path,     {http.params.begin(), http.params.end()},
                    http.body,   Address(http), Now(),
                    *player,     &account,      &database_,
                    &ghosts_};
    // A copy, because the player pointer is valid for this call only and must not stay behind in
    // context_. Account, context and scope are declared in this order so that the scope ends
    // before what it refers to.
    game::DataContext context = context_;
    context.player = &account.player;
    game::DataScope scope(context);
    // A handler that throws skips all that follows: its changes to the local account vanish, and
    // no answer is remembered, so a repeat is tried afresh.
    Answer answer = route->handler(request);
    // A GET doesn't store the account, so whatever its handler changes there is lost.
    if (changes) {
      database_.Run("UPDATE players SET account = ? WHERE id = ?", engine::ToJson(account), *player);
      // Only what was on its way when the connection failed comes again.
      constexpr int kRemembered = 100;
      // With Seq 250 the bound is 150: answers below it go, those from 150 on stay.
      database_.Run("DELETE FROM answers WHERE token = ? AND sequence < ? - ?", session, sequence,
                    kRemembered);
      database_.Run("INSERT INTO answers (token, sequence, mac, status, body) VALUES (?, ?, ?, ?, ?)",
                    session, sequence, mac, answer.status, answer.body);
    }
    transaction.Commit();
    return answer;
  }

  // A path that exists under another method gives 405, anything else 404. A developer route is
  // skipped before pathKnown is set, so without the developer option it looks like a path that
  // doesn't exist.
  const server::Route* FindRoute(const httplib::Request& http) const {
    bool pathKnown = false;
    for (const server::Route& route : routes_) {
      if (route.path != http.path || (route.developer && !options_.developer)) continue;
      if (route.method == http.method) return &route;
      pathKnown = true;
    }
    throw Refusal(pathKnown ? 405 : 404, "unknown request");
  }

  Account LoadAccount(int64_t player) {
    auto rows = database_.Query("SELECT account FROM players WHERE id = ?", player);
    Account account;
    // Stays "gone" when there is no row, since the || then skips FromJson; otherwise FromJson has
    // its say. Either way the client gets a 500.
    std::string error = "gone";
    if (!rows.Next() || !engine::FromJson(rows.Text(0), account, &error))
      throw std::runtime_error("player " + std::to_string(player) + ": " + error);
    return account;
  }

  // Members are set up in the order of declaration, and later ones use earlier ones: assets_ needs
  // options_, context_ needs assets_, ghosts_ needs context_ and database_. Keep that order.
  ServerOptions options_;
  std::string signingKey_;
  Assets assets_;
  game::DataContext context_;  // tables and clock; each request adds its player
  Database database_;
  Ghosts ghosts_;
  Sessions sessions_;
  std::vector<server::Route> routes_;
  std::mutex mutex_;  // one request at a time; each takes a millisecond
  httplib::Server http_;
  std::thread thread_;
  int port_ = 0;
};

GameServer::GameServer(ServerOptions options)
    : implementation_(std::make_unique<Implementation>(std::move(options))) {}
// Stands here because unique_ptr can delete Implementation only where the class is complete.
GameServer::~GameServer() = default;
int GameServer::port() const { return implementation_->port(); }
void GameServer::Wait() { implementation_->Wait(); }
void GameServer::Stop() { implementation_->Stop(); }

}  // namespace server
