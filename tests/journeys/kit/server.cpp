#include "tests/journeys/kit/server.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "game/boot/local_server.h"

namespace journeys {

Server::Server() {
  // Monday, 28 December 2026, 10:00 UTC: far from midnight, and from the next phase of all events. CLOCK=...
  // ./test Journey tries other days.
  setenv("CLOCK", "1798452000", false);
  int line[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, line) != 0 || (keeper_ = fork()) < 0)
    throw std::runtime_error("no process for the server");
  if (keeper_ == 0) Keep(line[1]);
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
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  pid_t process = 0;
  for (char order = 0; order != kEnd && read(line, &order, 1) == 1;) {
    if (order == kStart) {
      if (process == 0) process = Launch();
    } else if (process != 0) {
      kill(process, SIGTERM);
      waitpid(std::exchange(process, 0), nullptr, 0);
    }
    bool runs = process != 0;
    send(line, &runs, 1, MSG_NOSIGNAL);
  }
  _exit(0);
}

int Server::Launch() {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return 0;
  std::string program = game::LocalServer::ProgramBesideGame(), port = std::to_string(*port_);
  const char* arguments[] = {program.c_str(),  "--developer", "--port",  port.c_str(), "--data",
                             Folder().c_str(), "--content",   "content", nullptr};
  pid_t process = fork();
  if (process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    dup2(ends[1], STDOUT_FILENO);
    execv(arguments[0], const_cast<char* const*>(arguments));
    _exit(127);
  }
  close(ends[1]);
  FILE* said = fdopen(ends[0], "r");
  bool listens = std::fscanf(said, "listening on %d", &*port_) == 1;
  std::fclose(said);
  return listens ? process : 0;
}

}  // namespace journeys
