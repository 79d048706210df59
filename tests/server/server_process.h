#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <vector>

// The real program, for developers. It is killed without warning when this object ends, and ends with the
// test in any other way.
class ServerProcess {
 public:
  explicit ServerProcess(const std::filesystem::path& data, std::vector<const char*> options = {}) {
    options.insert(options.begin(),
                   {SERVER_PROGRAM, "--data", data.c_str(), "--content", CONTENT_DIR, "--developer"});
    options.push_back(nullptr);
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return;
    id = fork();
    if (id == 0) {
      prctl(PR_SET_PDEATHSIG, SIGTERM);
      dup2(ends[1], STDOUT_FILENO);
      execv(SERVER_PROGRAM, const_cast<char* const*>(options.data()));
      _exit(127);
    }
    close(ends[1]);
    char line[64] = {};
    if (read(ends[0], line, sizeof line - 1) > 0) port = std::atoi(line + std::strlen("listening on "));
    close(ends[0]);
  }
  ServerProcess(const ServerProcess&) = delete;
  ~ServerProcess() { End(SIGKILL); }

  // Returns its exit status. Signal 0 only waits for it.
  int End(int signal) {
    int status = -1;
    if (id > 0 && kill(id, signal) == 0) waitpid(id, &status, 0);
    id = 0;
    return status;
  }

  pid_t id = 0;
  int port = 0;  // 0: it didn't start
};
