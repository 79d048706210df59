#include "server/http/game_server.h"

#include <httplib.h>

#include <chrono>
#include <mutex>

#include "engine/core/build_settings.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/data/data_context.h"
#include "server/access/access.h"
#include "server/http/routes.h"
#include "server/published/assets.h"
#include "server/riders/ghosts.h"
#include "server/storage/account.h"
#include "server/storage/database.h"

namespace server {

namespace {

constexpr size_t kLargestBody = 4 << 20;
constexpr const char* kJson = "application/json";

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
        access_(database_, options_.brandKey),
        routes_(AllRoutes()) {
    context_.now = options_.clock;
    Listen();
  }

  ~Implementation() {
    http_.stop();
    if (thread_.joinable()) thread_.join();
  }

  int port() const { return port_; }
  void Stop() { http_.stop(); }
  void Wait() { thread_.join(); }

 private:
  static std::string ReadSigningKey(const std::filesystem::path& content) {
    engine::Resources::SetRoot(content);
    std::optional<std::string> key = engine::FromHex(engine::BuildSettings::Get("signingKey"));
    if (!key || key->empty()) throw std::runtime_error("settings.json has no signing key");
    return *key;
  }

  Ghosts ReadGhosts() {
    game::DataScope scope(context_);
    return Ghosts(database_, options_.content / "generated/ghosts");
  }

  void Listen() {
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
    http_.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
      // Paths are matched by a pattern, which must not see long ones; packed bodies could unpack without end.
      bool refused = request.path.size() > 256 || request.has_header("Content-Encoding");
      if (refused) response.status = 400;
      return refused ? httplib::Server::HandlerResponse::Handled
                     : httplib::Server::HandlerResponse::Unhandled;
    });
    port_ = options_.port ? (http_.bind_to_port("127.0.0.1", options_.port) ? options_.port : -1)
                          : http_.bind_to_any_port("127.0.0.1");
    if (port_ <= 0) throw std::runtime_error("port " + std::to_string(options_.port) + " is taken");
    thread_ = std::thread([this] { http_.listen_after_bind(); });
    while (!http_.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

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
    response.set_header("Server-Time", std::to_string(context_.Now()));
    response.set_content(std::move(answer.body), type);
  }

  Answer Route(const httplib::Request& http, const char*& type) {
    // Tables and recordings are no secret, and picture loaders send no headers.
    if (http.method == "GET" && http.path.starts_with("/storage/")) {
      const std::string* table = assets_.Find(http.path);
      if (!table) throw Refusal(404, "no such table");
      return {200, *table};
    }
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
    return Access::Handles(http.path) ? OpenSession(http) : ServePlayer(http);
  }

  std::string Address(const httplib::Request& http) const {
    return options_.address.empty() ? "http://" + http.get_header_value("Host") : options_.address;
  }

  void CheckSignature(const httplib::Request& http) const {
    // Recordings are signed by an empty object in their place.
    std::string payload = http.method == "GET" ? "" : http.path == "/api/dev/record" ? "{}" : http.body;
    std::string text =
        http.method + ":" + Address(http) + http.target + ":" + http.get_header_value("Seq") + ":" + payload;
    std::string expected = engine::ToHex(engine::HmacSha256(signingKey_, text));
    if (!engine::SameSecret(expected, http.get_header_value("Mac"))) throw Refusal(403, "wrong signature");
  }

  Request Describe(const httplib::Request& http) {
    return {.method = http.method,
            .path = http.path,
            .query = {http.params.begin(), http.params.end()},
            .body = http.body,
            .address = Address(http),
            .now = context_.Now(),
            .database = &database_,
            .ghosts = &ghosts_};
  }

  Answer OpenSession(const httplib::Request& http) {
    game::DataScope scope(context_);
    Database::Transaction transaction(database_);
    Answer answer = access_.Open(Describe(http), BearerToken(http));
    transaction.Commit();
    return answer;
  }

  // The request, what it changes and its answer are one transaction: a request that comes again, because its
  // answer got lost, gets the same answer and changes nothing.
  Answer ServePlayer(const httplib::Request& http) {
    const server::Route* route = FindRoute(http);
    std::string token = BearerToken(http);
    int64_t player = access_.PlayerOf(Sessions::Kind::Access, token);
    std::string session = Sessions::Name(token), sequence = http.get_header_value("Seq"),
                mac = http.get_header_value("Mac");

    Database::Transaction transaction(database_);
    bool changes = http.method != "GET";
    if (changes) {
      auto known =
          database_.Query("SELECT status, body FROM answers WHERE token = ? AND sequence = ? AND mac = ?",
                          session, sequence, mac);
      if (known.Next()) return {static_cast<int>(known.Int(0)), known.Text(1)};
    }

    Account account = LoadAccount(player);
    Request request = Describe(http);
    request.playerId = player;
    request.account = &account;
    game::DataContext context = context_;
    context.player = &account.player;
    game::DataScope scope(context);
    Answer answer = route->handler(request);
    if (changes) {
      database_.Run("UPDATE players SET account = ? WHERE id = ?", engine::ToJson(account), player);
      // Only what was on its way when the connection failed comes again.
      constexpr int kRemembered = 100;
      database_.Run("DELETE FROM answers WHERE token = ? AND sequence < ? - ?", session, sequence,
                    kRemembered);
      database_.Run("INSERT INTO answers (token, sequence, mac, status, body) VALUES (?, ?, ?, ?, ?)",
                    session, sequence, mac, answer.status, answer.body);
    }
    transaction.Commit();
    return answer;
  }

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
    std::string error = "gone";
    if (!rows.Next() || !engine::FromJson(rows.Text(0), account, &error))
      throw std::runtime_error("player " + std::to_string(player) + ": " + error);
    return account;
  }

  ServerOptions options_;
  std::string signingKey_;
  Assets assets_;
  game::DataContext context_;  // tables and clock; each request adds its player
  Database database_;
  Ghosts ghosts_;
  Access access_;
  std::vector<server::Route> routes_;
  std::mutex mutex_;  // one request at a time; each takes a millisecond
  httplib::Server http_;
  std::thread thread_;
  int port_ = 0;
};

GameServer::GameServer(ServerOptions options)
    : implementation_(std::make_unique<Implementation>(std::move(options))) {}
GameServer::~GameServer() = default;
int GameServer::port() const { return implementation_->port(); }
void GameServer::Wait() { implementation_->Wait(); }
void GameServer::Stop() { implementation_->Stop(); }

}  // namespace server
