/*
 * Forks a process that passes requests on to the server and spoils some of them while the shared
 * bad_ is set. The constructor returns once the child has put its port into the shared port_; it
 * also delays calls on the game's side. Both kinds of trouble grow from the seed.
 */
#include "tests/journeys/wanderer/bad_line.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>
#include <stdexcept>

#include "engine/net/http.h"
#include "tests/online/faulty_link.h"

namespace journeys {

namespace {

using Fault = FaultyLink::Fault;

// The n-th attempt of a request always meets the same, in whatever order they come.
Fault FaultOf(const httplib::Request& request, int attempt, int seed) {
  constexpr Fault kFaults[] = {Fault::LoseRequest, Fault::LoseAnswer, Fault::CutAnswer, Fault::Duplicate,
                               Fault::Overtaken};
  const size_t name = std::hash<std::string>()(request.target + request.get_header_value("Seq"));
  std::mt19937 dice(static_cast<unsigned>(name) + seed * 100003);
  const unsigned fate = dice() % 1000;
  // Fate 3 spoils every attempt, 150 may spoil attempts 0 and 1, and 700 spoils none.
  const bool hopeless = fate < 5, unlucky = fate < 200;
  // Skips the draws of earlier attempts, so the result doesn't depend on which came first.
  for (int earlier = 0; earlier < attempt; ++earlier) dice();
  if (hopeless) return kFaults[dice() % 3];
  return unlucky && attempt < 2 ? kFaults[dice() % std::size(kFaults)] : Fault::None;
}

}  // namespace

BadLine::BadLine(const Server& server, int seed) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0 || (process_ = fork()) < 0)
    throw std::runtime_error("no process for the line");
  const std::string address = server.Address();
  const int port = std::stoi(address.substr(address.rfind(':') + 1));
  if (process_ == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    FaultyLink link(port, [this, seed](const httplib::Request& request, int attempt) {
      return *bad_ ? FaultOf(request, attempt, seed) : Fault::None;
    });
    const std::string own = link.Address();
    *port_ = std::stoi(own.substr(own.rfind(':') + 1));
    close(ends[0]);
    close(ends[1]);
    while (true) pause();
  }
  // While the parent held its own writing end, the read below could not end.
  close(ends[1]);
  char nothing;
  const bool dead = read(ends[0], &nothing, 1) != 0;  // until it listens
  close(ends[0]);
  // A child that died early closes the pipe too; the port that is still 0 gives it away.
  if (dead || *port_ == 0) throw std::runtime_error("the line did not start");
  engine::HttpCall::delay = [this, dice = std::mt19937(seed)]() mutable {
    const int longest = dice() % 20 == 0 ? 240 : 20;  // frames
    return *bad_ ? static_cast<int>(dice() % longest) : 0;
  };
}

BadLine::~BadLine() {
  // Goes first, as the hook refers to this object.
  engine::HttpCall::delay = {};
  kill(process_, SIGKILL);
  waitpid(process_, nullptr, 0);
}

}  // namespace journeys
