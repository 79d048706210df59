/*
 * Takes each request from the listener and turns it into an answer. Respond checks the signature
 * and maps exceptions to status codes; Serve describes the request, finds its route and runs it
 * inside a database transaction. Requests that no route covers may still belong to Access. Beside
 * that, Look serves the lines without any HTTP request, and OnQuiet uses pauses to look after the
 * database.
 */
#include "server/http/door.h"

#include <algorithm>

#include "engine/core/build_settings.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/data/player/names.h"
#include "game/data/text.h"
#include "server/calendar/calendar.h"
#include "server/http/player_requests.h"
#include "server/http/routes.h"
#include "server/storage/world.h"

namespace server {

namespace {

constexpr std::string_view kTag = "GameServer";
constexpr size_t kLongestPath = 256;
// 32 KiB for ordinary requests, 4 MiB for a recording.
constexpr size_t kLargestBody = 32 << 10, kLargestRecording = 4 << 20;

std::string ReadSigningKey(const std::filesystem::path& content) {
  // The root must be set before the settings are asked for the key.
  engine::Resources::SetRoot(content);
  std::optional<std::string> key = engine::FromHex(engine::BuildSettings::Get("signingKey"));
  if (!key || key->empty()) throw std::runtime_error("settings.json has no signing key");
  return *key;
}

// Without a question mark, find gives npos and substr keeps the whole target.
std::string PathOf(const HttpRequest& http) { return http.target.substr(0, http.target.find('?')); }

// Its signature covers an empty object in place of the bytes, so it can be checked before they are read.
bool CarriesRecording(const HttpRequest& http) { return PathOf(http) == "/api/dev/record"; }

// Empty when the header is missing or names another scheme.
std::string BearerToken(const HttpRequest& http) {
  constexpr std::string_view kBearer = "Bearer ";
  return http.authorization.starts_with(kBearer) ? http.authorization.substr(kBearer.size()) : "";
}

Request::Query ReadQuery(const std::string& target) {
  size_t begin = target.find('?');
  return begin == target.npos ? Request::Query() : Request::ReadQuery(target.substr(begin + 1));
}

// It becomes part of the addresses in answers and documents.
bool IsHost(std::string_view text) {
  // Letters and digits of ASCII, and what names, ports and bracketed IPv6 addresses need. Taking
  // each letter as unsigned keeps isalnum within its defined range.
  return std::ranges::all_of(text, [](unsigned char letter) {
    return (letter < 0x80 && std::isalnum(letter)) ||
           std::string_view(".-_:[]").find(letter) != std::string::npos;
  });
}

}  // namespace

// The members are built in the order of their declaration, and many need an earlier one: the
// context takes the tables from published_, the clock needs the database, and ghosts and subjects
// need the context. Reordering them in the class would break this.
Door::Door(ServerOptions options)
    : options_(std::move(options)),
      signingKey_(ReadSigningKey(options_.content)),
      published_(options_.content / "tables", options_.published),
      context_(published_.assets.tables()),
      database_(options_.data / "players.sqlite"),
      clock_(database_),
      ghosts_(ReadGhosts()),
      subjects_(MakeSubjects()),
      access_(database_, options_.brandKey),
      mailbox_(options_.data / "mail"),
      lines_(options_.listen, options_.port),
      routes_(subjects_.Routes()),
      worldSeed_(World(database_).Seed()) {
  context_.now = options_.clock;
  // FindRoute takes the first match, so the routes of the subjects go before these.
  for (const Route& route : Lines::Routes()) routes_.push_back(route);
  for (const Route& route : AllRoutes()) routes_.push_back(route);
}

Ghosts Door::ReadGhosts() {
  game::DataScope scope(context_);
  return Ghosts(database_, options_.content / "generated/ghosts");
}

Subjects Door::MakeSubjects() {
  game::DataScope scope(context_);
  return Subjects(options_.content);
}

// Asked when only the head has arrived. The account in the answer lets the listener close an older
// upload of the same player. Callers without a valid player all count as kNobody, and so share a
// single upload among them.
HttpHandler::Allowance Door::MayUpload(const HttpRequest& head) {
  constexpr int64_t kNobody = -1;
  if (!CarriesRecording(head) || !IsSigned(head)) return {kLargestBody};
  int64_t player = Sessions::kDeleted;
  try {
    player = Sessions(database_).Player(Sessions::Kind::Access, BearerToken(head)).value_or(player);
  } catch (const std::exception&) {
    // Whatever is wrong with the disk, the request itself will meet and report it.
  }
  return {kLargestRecording, player == Sessions::kDeleted ? kNobody : player};
}

std::optional<HttpResponse> Door::Respond(HttpRequest& http) {
  const bool isSigned = IsSigned(http);
  // Cut to size, since the caller decides how long both parts are.
  auto name = [&http] { return http.method.substr(0, 10) + " " + PathOf(http).substr(0, kLongestPath); };
  Answer answer;
  try {
    // Now() adds this lead, so it must be fresh before the request gets its time.
    clockLead_ = World(database_).ClockLead();
    answer = Serve(http, isSigned);
    clockLead_ = World(database_).ClockLead();  // the request may have moved it
  } catch (const Errands::Underway&) {
    // Slow work has to be done first. The listener runs it beside the other requests and then
    // calls Respond again with the same request, which is served from the beginning.
    return {};
  } catch (const Refusal& refusal) {
    answer = {refusal.status, ""};
    if (isSigned || MayLogStranger()) engine::Log::Warning(kTag, name() + " refused: " + refusal.what());
  } catch (const std::exception& error) {
    constexpr int kFailed = 500, kDiskFull = 507;
    answer = {dynamic_cast<const DiskFull*>(&error) ? kDiskFull : kFailed, ""};
    if (isSigned || MayLogStranger()) engine::Log::Error(kTag, name() + " failed: " + error.what());
  }
  return HttpResponse{answer.status, std::move(answer.body), std::move(answer.type),
                      std::move(answer.location), Now()};
}

// The wipe comes seldom, and for all deletions together: who has new players deleted one after the other must
// not stop everybody each time.
void Door::OnQuiet() {
  const int64_t now = Now();
  // If the wipe reports false, nextWipe_ stays as it is, and the next quiet moment tries again.
  if (now >= nextWipe_ && database_.WipeFreeSpace()) nextWipe_ = now + kHour;
  database_.Checkpoint();
}

void Door::Look() {
  // No HTTP request stands behind this one, so it has just what Begin fills in: no path, body or
  // player.
  Request request = Begin();
  game::DataContext context = context_;
  context.now = [&request] { return request.now; };
  game::DataScope scope(context);
  lines_.Serve(request);
}

Answer Door::Serve(HttpRequest& http, bool isSigned) {
  Request request = Describe(http);
  game::DataContext context = context_;
  // The game's rules read the time from the request, so they agree with the handler on what time
  // it is. The request is declared first and thus outlives the context that refers to it.
  context.now = [&request] { return request.now; };
  game::DataScope scope(context);

  const Route* route = FindRoute(request);
  if (route && route->caller == Route::Caller::Anybody) {
    // These routes need no signature, and whatever they write is dropped with the transaction.
    Database::Transaction neverCommitted(database_);
    return route->handler(request);
  }
  const bool fromBrowser = route && route->caller == Route::Caller::Browser;
  // Checked before the 404 below, so an unsigned request for an unknown path gets a 403.
  if (!isSigned && !fromBrowser) throw Refusal(403, "wrong signature");
  if (!route && !Access::Handles(request.path)) throw Refusal(404, "unknown request");

  // An exception from here on skips the commit, and the database stays as it was before the
  // request.
  Database::Transaction transaction(database_);
  Answer answer;
  if (!route) {
    answer = access_.Open(request, BearerToken(http));
  } else if (fromBrowser || route->caller == Route::Caller::Game) {
    // These callers are served without a player; the branch below finds him by his token first,
    // also for developer routes.
    answer = route->handler(request);
  } else {
    std::string token = BearerToken(http);
    request.playerId = access_.PlayerOf(Sessions::Kind::Access, token);
    answer = ServePlayer(*route, request, {Sessions::Name(token), http.sequence, http.mac});
  }
  // Before the commit, so that the clock is saved together with the request's changes.
  clock_.Store();
  transaction.Commit();
  return answer;
}

Request Door::Describe(HttpRequest& http) {
  std::string path = PathOf(http);
  if (path.size() > kLongestPath || !game::IsUtf8(path) || !IsHost(http.host))
    throw Refusal(400, "no proper address");
  Request request = Begin();
  request.method = http.method;
  request.path = std::move(path);
  request.query = ReadQuery(http.target);
  // Copied, not moved: after an errand the same HttpRequest is described once more.
  request.body = http.body;
  request.bearer = BearerToken(http);
  request.language = http.language;
  request.address = Address(http);
  // With a public address there is a proxy, and all its requests seem to come from this machine.
  request.developer = options_.developer && http.fromHere && options_.address.empty();
  request.errands = &http.errands;
  return request;
}

Request Door::Begin() {
  return {.now = Now(),
          .worldSeed = worldSeed_,
          .database = &database_,
          .ghosts = &ghosts_,
          .published = &published_,
          .mailbox = &mailbox_,
          .subjects = &subjects_,
          .lines = &lines_};
}

const Route* Door::FindRoute(const Request& request) const {
  bool pathKnown = false;
  for (const Route& route : routes_) {
    if (!route.Covers(request.path)) continue;
    // To others a developer route looks like an unknown path, not like a wrong method.
    if (route.caller == Route::Caller::Developer && !request.developer) continue;
    if (route.method == request.method) return &route;
    pathKnown = true;
  }
  // Thrown after the loop, because a later route may cover the same path with the right method.
  if (pathKnown) throw Refusal(405, "wrong method");
  return nullptr;
}

bool Door::IsSigned(const HttpRequest& http) const {
  if (http.mac.empty()) return false;
  // A GET is signed as if it had no body. A POST of {} to /a with sequence 7 is signed as "POST:",
  // the address, and "/a:7:{}".
  std::string payload = http.method == "GET" ? "" : CarriesRecording(http) ? "{}" : http.body;
  std::string text = http.method + ":" + Address(http) + http.target + ":" + http.sequence + ":" + payload;
  return engine::SameSecret(engine::ToHex(engine::HmacSha256(signingKey_, text)), http.mac);
}

// Also part of the signed text, so the game must use the same address for its signature.
std::string Door::Address(const HttpRequest& http) const {
  return options_.address.empty() ? "http://" + http.host : options_.address;
}

// Whoever can reach the port must not be able to fill the disk with the log.
bool Door::MayLogStranger() {
  // One line a minute for all strangers together, by a clock that doesn't jump when the system
  // time is set.
  auto now = std::chrono::steady_clock::now();
  if (now < nextStrangerLog_) return false;
  nextStrangerLog_ = now + std::chrono::minutes(1);
  return true;
}

}  // namespace server
