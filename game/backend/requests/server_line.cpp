#include "game/backend/requests/server_line.h"

#include "game/backend/requests/quietly.h"
#include "game/data/player/line_ticket.h"
#include "game/foundation/calls/boot_calls.h"

namespace game {

namespace {

// "http://127.0.0.1:4000" is at 127.0.0.1.
std::string HostOf(std::string address) {
  address = address.substr(address.find("://") + 3);
  return address.substr(0, address.find_first_of(":/"));
}

class Lines : public ServiceBase {
 public:
  static Request AskForTicket(const std::string& service) {
    RequestEntry::Actions refusals = Quietly();
    refusals[401] = {};  // a line was lost while the game signs in anew
    return Network().SendGet(Url("/api/lines/ticket", {{"for", service}}), {}, refusals);
  }
};

}  // namespace

Routine OpenLine(RunsOn host, std::string service, std::function<void(std::unique_ptr<PacketLink>)> opened) {
  try {
    co_await Upstairs<BootCalls>().WakeServer(host, true);
  } catch (const Abandoned&) {  // then nobody gives a ticket either
  }
  Request request = Lines::AskForTicket(service);
  co_await Ended(request);  // whatever became of it, the caller hears of it, or he would wait for ever
  LineTicket ticket;
  bool readable = request->Succeeded() && engine::FromJson(request->answer, ticket);
  opened(readable ? std::make_unique<PacketLink>(HostOf(request->url), ticket.port, ticket.ticket) : nullptr);
}

}  // namespace game
