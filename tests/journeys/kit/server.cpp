/*
 * Runs the game server under a keeper, a forked process that obeys one-byte orders from a socket
 * pair. Order() waits for the keeper's answer, whether the server runs, so Start() and Stop()
 * return only after it has acted. The port lies in shared memory, where the test and its games
 * read the same address.
 */
#include "tests/journeys/kit/server.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <optional>
#include <stdexcept>

#include "tests/server/server_process.h"

namespace journeys {

Server::Server() {
  // Monday, 28 December 2026, 10:00 UTC: far from midnight, and from the next phase of all events. CLOCK=...
  // ./test Journey tries other days.
  setenv("CLOCK", "1798452000", false);
  int line[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, line) != 0 || (keeper_ = fork()) < 0)
    throw std::runtime_error("no process for the server");
  if (keeper_ == 0) Keep(line[1]);
  // With this copy closed, the keeper's death makes read() in Order() return 0, which throws,
  // instead of blocking for ever.
  close(line[1]);
  lineToKeeper_ = line[0];
  Start();
}

Server::~Server() {
  send(lineToKeeper_, &kEnd, 1, MSG_NOSIGNAL);
  waitpid(keeper_, nullptr, 0);
  close(lineToKeeper_);
}

void Server::Restart() {
  Stop();
  Start();
}

std::string Server::Address() const { return "http://127.0.0.1:" + std::to_string(*port_); }

void Server::Order(char order) {
  bool runs = false;
  send(lineToKeeper_, &order, 1, MSG_NOSIGNAL);
  if (read(lineToKeeper_, &runs, 1) != 1 || runs != (order == kStart))
    throw std::runtime_error("the server did not start");
}

void Server::Keep(int line) {
  // The keeper has inherited the test's end of the line too, so the test's death alone wouldn't
  // end its read().
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  std::optional<ServerProcess> process;
  for (char order = 0; order != kEnd && read(line, &order, 1) == 1;) {
    if (order == kStart && !process) {
      // 0 at the first start, afterwards the port that the last one got, so the address outlasts a
      // restart.
      const std::string port = std::to_string(*port_);
      process.emplace(Folder(), std::vector<const char*>{"--port", port.c_str()});
      *port_ = process->port;
    } else if (order != kStart && process) {
      process->End(SIGTERM);
      process.reset();
    }
    bool runs = process && process->port != 0;
    send(line, &runs, 1, MSG_NOSIGNAL);
  }
  _exit(0);
}

}  // namespace journeys
