#pragma once

#include <chrono>
#include <map>
#include <string>
#include <vector>

#include "engine/net/packet_host.h"
#include "game/data/player/line_ticket.h"
#include "server/lines/line_service.h"
#include "server/subjects/subject.h"

namespace server {

// The open connections of all games. Each begins with a ticket, which the game gets by a signed request: what
// travels here isn't encrypted, so the token that lets a player into his account never does.
class Lines {
 public:
  Lines(const std::string& listen, int port);

  static std::vector<Route> Routes();

  int socket() const { return host_.socket(); }
  bool Busy() const { return host_.peers() > 0; }
  // What has come, for a short while: nobody's flood may keep the rest waiting. `request` tells time and
  // world.
  void Serve(Request& request);

  void Send(Line line, std::string_view packet, engine::Delivery delivery = engine::Delivery::Certain) {
    host_.Send(line, packet, delivery);
  }
  void Rename(int64_t playerId, const std::string& name);
  // Those of a player who may no longer be there. His service is told.
  void Close(const Request& request, int64_t playerId, std::string_view service);
  // All of them, and the tickets that he hasn't used yet.
  void ShutOut(const Request& request, int64_t playerId);

 private:
  using Clock = std::chrono::steady_clock;
  struct Invitation {
    LineService* service = nullptr;
    Guest guest;
    Clock::time_point end;
  };
  struct Visit {
    LineService* service = nullptr;  // none before he has shown his ticket
    Guest guest;
    Clock::time_point begin;
  };

  static Answer GiveTicket(Request& request);
  void Receive(Request& request, Line line, const std::string& packet);
  void Open(Request& request, Line line, const std::string& ticket);
  std::vector<Line> LinesOf(int64_t playerId) const;
  // Tells his service that he has left, if he was let in to one.
  void SendAway(const Request& request, Line line, LineEnd reason);
  void SendAwayAfterFault(const Request& request, Line line);
  void SendAwayTheSilent(const Request& request);

  engine::PacketHost host_;
  std::map<std::string, Invitation> invitations_;  // by their ticket
  std::map<Line, Visit> visits_;
};

}  // namespace server
