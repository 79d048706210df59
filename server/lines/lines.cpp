/*
 * Lets games in on packet connections by tickets, then passes their packets to the service that
 * the ticket names. GiveTicket keeps an invitation under a random ticket; Serve notes a visit for
 * each new peer, takes its first packet as the ticket and hands later ones to the service. A visit
 * without a service is thus a peer that hasn't been let in. Both maps are used without a lock, so
 * all calls must come from one thread.
 */
#include "server/lines/lines.h"

#include "engine/core/log.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/storage/account.h"

namespace server {

namespace {

constexpr const char* kTag = "Lines";
constexpr int kMostLines = 500;
constexpr size_t kMostOfOnePlayer = 6;  // chat and a live race on each of his devices
constexpr auto kTicketLasts = std::chrono::seconds(30);
constexpr auto kPatience = std::chrono::seconds(5);    // from the connection to the ticket
constexpr auto kTurn = std::chrono::milliseconds(10);  // then the requests have theirs

// Packets go over IPv4 only.
std::string AddressFor(const std::string& listen) {
  if (listen == "::") return "0.0.0.0";
  // An address with a colon, such as "::1", has no IPv4 form here and becomes the loopback.
  return listen.find(':') == listen.npos ? listen : "127.0.0.1";
}

// A game is told the port with its ticket, so another will do. Friends behind a router opened this one,
// though.
engine::PacketHost Listen(const std::string& listen, int port) {
  try {
    return engine::PacketHost(AddressFor(listen), port, kMostLines);
  } catch (const std::exception& error) {
    engine::Log::Warning(kTag, std::string(error.what()) + ", so chat and live races take another port");
    // Port 0 lets the system choose. A second failure isn't caught and ends the construction of
    // Lines.
    return engine::PacketHost(AddressFor(listen), 0, kMostLines);
  }
}

LineService* FindService(const Subjects& subjects, std::string_view name) {
  for (LineService* service : subjects.All<LineService>())
    if (service->LineName() == name) return service;
  return nullptr;
}

}  // namespace

Lines::Lines(const std::string& listen, int port) : host_(Listen(listen, port)) {}

std::vector<Route> Lines::Routes() { return {{"GET", "/api/lines/ticket", GiveTicket}}; }

Answer Lines::GiveTicket(Request& request) {
  LineService* service = FindService(*request.subjects, request.Need("for"));
  if (!service) throw Refusal(404, "there is no such line");
  auto now = Clock::now();
  Lines& lines = *request.lines;
  // Besides clearing out what has expired, this leaves a player one open ticket per service: when
  // he asks twice for the same one, the first ticket stops working.
  std::erase_if(lines.invitations_, [&](const auto& each) {
    return each.second.end < now ||
           (each.second.guest.playerId == request.playerId && each.second.service == service);
  });
  const game::PlayerData& player = request.account->player;
  std::string ticket = engine::ToHex(engine::RandomBytes(16));
  lines.invitations_[ticket] = {
      service, {request.playerId, player.publicId, player.playerName}, now + kTicketLasts};
  return Json(game::LineTicket{ticket, lines.host_.port()});
}

void Lines::Serve(Request& request) {
  SendAwayTheSilent(request);
  using Kind = engine::PacketHost::Event::Kind;
  // The time is checked before each event, so a slow handler can overrun the turn, but no further
  // event is taken after it. The rest waits for the next call.
  for (const auto end = Clock::now() + kTurn; Clock::now() < end;) {
    const auto event = host_.Next();
    if (event.kind == Kind::None) break;
    if (event.kind == Kind::Joined) {
      visits_[event.peer] = {.begin = Clock::now()};
      continue;
    }
    try {
      if (event.kind == Kind::Packet) {
        // The visit is taken out before Left runs, so it is gone even if Left throws. A line that
        // SendAway has already removed isn't found here, and its service isn't told twice.
        Receive(request, event.peer, event.packet);
      } else if (auto visit = visits_.extract(event.peer); !visit.empty() && visit.mapped().service) {
        visit.mapped().service->Left(request, event.peer, visit.mapped().guest);
      }
    } catch (const std::exception& error) {
      engine::Log::Error(kTag, error.what());
      // Catching inside the loop costs only this peer its line; the events of the others are still
      // served.
      SendAwayAfterFault(request, event.peer);
    }
  }
  host_.Flush();
}

void Lines::Receive(Request& request, Line line, const std::string& packet) {
  auto found = visits_.find(line);
  if (found == visits_.end()) return;
  if (!found->second.service) return Open(request, line, packet);
  Visit visit = found->second;  // the service may close the line
  visit.service->Received(request, line, visit.guest, packet);
}

void Lines::Open(Request& request, Line line, const std::string& ticket) {
  // Taking the invitation out makes the ticket good for one use, even when it turns out to have
  // expired.
  auto invitation = invitations_.extract(ticket);
  if (invitation.empty() || invitation.mapped().end < Clock::now())
    return SendAway(request, line, LineEnd::NoTicket);
  const std::vector<Line> his = LinesOf(invitation.mapped().guest.playerId);
  // The new line has no service yet, so LinesOf doesn't count it: with six open, the seventh
  // pushes out the first of them and the number stays at six.
  if (his.size() >= kMostOfOnePlayer) SendAway(request, his.front(), LineEnd::Unwelcome);
  Visit& visit = visits_[line];
  visit.service = invitation.mapped().service;
  visit.guest = std::move(invitation.mapped().guest);
  // A copy, because Entered may close the line, which destroys the visit while the service still
  // reads its guest.
  Guest guest = visit.guest;
  visit.service->Entered(request, line, guest);
}

void Lines::SendAwayTheSilent(const Request& request) {
  // Collected first, because SendAway removes from the map that this loop walks through.
  std::vector<Line> silent;
  for (const auto& [line, visit] : visits_)
    if (!visit.service && Clock::now() - visit.begin > kPatience) silent.push_back(line);
  for (Line line : silent) SendAway(request, line, LineEnd::NoTicket);
}

void Lines::Rename(int64_t playerId, const std::string& name) {
  for (auto& [line, visit] : visits_)
    if (visit.guest.playerId == playerId) visit.guest.name = name;
}

void Lines::Close(const Request& request, int64_t playerId, std::string_view service) {
  for (Line line : LinesOf(playerId))
    if (visits_[line].service->LineName() == service) SendAway(request, line, LineEnd::Unwelcome);
}

void Lines::ShutOut(const Request& request, int64_t playerId) {
  // Without this, a ticket fetched just before could still open a line for up to 30 seconds.
  std::erase_if(invitations_, [&](const auto& each) { return each.second.guest.playerId == playerId; });
  for (Line line : LinesOf(playerId)) SendAway(request, line, LineEnd::Unwelcome);
}

// The oldest first.
std::vector<Line> Lines::LinesOf(int64_t playerId) const {
  std::vector<Line> lines;
  for (const auto& [line, visit] : visits_)
    if (visit.service && visit.guest.playerId == playerId) lines.push_back(line);
  return lines;
}

void Lines::SendAway(const Request& request, Line line, LineEnd reason) {
  // Removed before the service hears of it, so if Left closes the player's lines in turn, this one
  // no longer turns up among them.
  const auto visit = visits_.extract(line);
  host_.Close(line, static_cast<uint32_t>(reason));
  if (!visit.empty() && visit.mapped().service)
    visit.mapped().service->Left(request, line, visit.mapped().guest);
}

// A service that has just failed may fail again.
void Lines::SendAwayAfterFault(const Request& request, Line line) try {
  // If Left throws here, the visit is already removed and the host told to close the line, so
  // logging is enough. If Left was what failed before, the visit is gone and it isn't called
  // again.
  SendAway(request, line, LineEnd::NotUnderstood);
} catch (const std::exception& error) {
  engine::Log::Error(kTag, error.what());
}

}  // namespace server
