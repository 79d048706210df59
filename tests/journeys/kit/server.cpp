#include "tests/journeys/kit/server.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>

#include "game/boot/local_server.h"

namespace journeys {

void Server::Start() {
  if (!Ends(0)) return;
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe for the server");
  std::string program = game::LocalServer::ProgramBesideGame(), port = std::to_string(state_->port);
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
  state_->process = process;
  FILE* said = fdopen(ends[0], "r");
  bool listens = std::fscanf(said, "listening on %d", &state_->port) == 1;
  std::fclose(said);
  if (!listens) throw std::runtime_error("the server did not start");
}

void Server::Stop() {
  if (Ends(0)) return;
  kill(state_->process, SIGTERM);
  Ends(-1);
}

void Server::Restart() {
  Stop();
  Start();
}

std::string Server::Address() const { return "http://127.0.0.1:" + std::to_string(state_->port); }

// Another process of the journey may be its parent, so waitpid alone can't tell.
bool Server::Ends(int milliseconds) const {
  if (state_->process <= 0) return true;
  pollfd process{static_cast<int>(syscall(SYS_pidfd_open, state_->process, 0)), POLLIN, 0};
  if (process.fd >= 0) {
    bool ended = poll(&process, 1, milliseconds) > 0;
    close(process.fd);
    if (!ended) return false;
  }
  waitpid(state_->process, nullptr, WNOHANG);
  state_->process = 0;
  return true;
}

}  // namespace journeys
