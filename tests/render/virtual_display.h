#pragma once

#include <csignal>
#include <cstdlib>
#include <string>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

// A screen in memory, so that real pictures can be tested anywhere. Ends with the object, and with the
// process.
class VirtualDisplay {
 public:
  VirtualDisplay() {
    int ready[2];
    if (pipe(ready) != 0) return;
    server_ = fork();
    if (server_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGTERM);
      close(ready[0]);
      std::string pipeNumber = std::to_string(ready[1]);
      execlp("Xvfb", "Xvfb", "-displayfd", pipeNumber.c_str(), "-screen", "0", "800x800x24", "-nolisten",
             "tcp", "-noreset", nullptr);  // otherwise it is away for a moment when a window closes
      _exit(127);
    }
    close(ready[1]);
    std::string number;  // of the display: a line, once it is open
    char letter = 0;
    while (read(ready[0], &letter, 1) == 1 && letter != '\n') number += letter;
    close(ready[0]);
    if (number.empty()) return;
    setenv("DISPLAY", (":" + number).c_str(), 1);
    open_ = true;
  }
  ~VirtualDisplay() {
    if (server_ <= 0) return;
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
  }
  VirtualDisplay(const VirtualDisplay&) = delete;
  VirtualDisplay& operator=(const VirtualDisplay&) = delete;
  bool IsOpen() const { return open_; }

 private:
  pid_t server_ = 0;
  bool open_ = false;
};
