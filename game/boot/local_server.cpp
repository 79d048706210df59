/*
 * Runs the game server as a child process and learns from its standard output whether it listens.
 * Start forks it with a pipe; Poll waits on that pipe, and ReadOutput gathers text until a line
 * names the port or the output ends. Since Start doesn't wait, a started server counts as Starting
 * until someone calls Poll or Address. A process_ or output_ of -1 means that there is none, and
 * Stop relies on it.
 */
#include "game/boot/local_server.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <optional>
#include <utility>

#include "engine/core/log.h"

namespace game {

namespace {

using Clock = std::chrono::steady_clock;
constexpr int kNotRun = 127;      // exit code of a child that couldn't become the server
constexpr float kTimeToEnd = 10;  // seconds; it folds its log into the players' file first

float SecondsSince(Clock::time_point begin) {
  return std::chrono::duration<float>(Clock::now() - begin).count();
}

// The rest of the line that begins so, once that line is complete.
std::optional<std::string> After(std::string_view beginning, const std::string& text) {
  // A read can end within a line: "listening on 80" gives nothing yet, "listening on 8080\n" gives
  // "8080".
  size_t at = text.find(beginning);
  size_t end = at == text.npos ? at : text.find('\n', at);
  if (end == text.npos) return std::nullopt;
  return text.substr(at + beginning.size(), end - at - beginning.size());
}

std::string CauseOf(int status, const std::string& program) {
  if (WIFSIGNALED(status)) return program + ": " + strsignal(WTERMSIG(status));
  if (WEXITSTATUS(status) == kNotRun) return program + " is missing or can't be run";
  return program + " ended with code " + std::to_string(WEXITSTATUS(status));
}

}  // namespace

LocalServer::LocalServer(const std::filesystem::path& program, const std::filesystem::path& data,
                         const std::filesystem::path& content, Options options)
    : command_{program, "--data", data, "--content", content}, options_(std::move(options)) {
  instance_ = this;
  if (options_.developer) command_.push_back("--developer");
  if (!options_.listen.empty()) command_.insert(command_.end(), {"--listen", options_.listen});
  Start("");
}

LocalServer::~LocalServer() {
  if (instance_ == this) instance_ = nullptr;
  // Asks it to end by itself; Stop kills it only when kTimeToEnd has passed.
  if (process_ > 0) kill(process_, SIGTERM);
  Stop(kTimeToEnd);
}

void LocalServer::Start(const std::string& port) {
  state_ = State::Starting;
  started_ = Clock::now();
  said_.clear();
  std::vector<const char*> arguments;
  // These pointers lead into command_ and `port`, so neither may change before execv.
  for (const std::string& word : command_) arguments.push_back(word.c_str());
  // For friends it chooses its own, the same each time: their logins hang on it.
  if (options_.listen.empty())
    arguments.insert(arguments.end(), {"--port", port.empty() ? "0" : port.c_str()});
  arguments.push_back(nullptr);

  int ends[2];
  // Both ends close by themselves at execv, while the copy that dup2 makes stays open as the
  // server's output.
  if (pipe2(ends, O_CLOEXEC) != 0) return Fail(std::strerror(errno));
  pid_t parent = getpid();
  process_ = fork();
  if (process_ == 0) {
    // The kernel takes the thread that forked for the parent, so that thread must last as long as
    // the server should.
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != parent) _exit(1);  // the game ended in between
    dup2(ends[1], STDOUT_FILENO);
    execv(arguments[0], const_cast<char* const*>(arguments.data()));
    // Not exit(), which would run the game's exit handlers and flush its buffers a second time in
    // the child.
    _exit(kNotRun);
  }
  // Set before the check for a failed fork, so that Fail closes this end too.
  output_ = ends[0];
  if (process_ < 0) Fail(std::strerror(errno));
  // While the game held this end open, reading would never report the end of the output.
  close(ends[1]);
}

// Reaps the child and closes the pipe. Past `seconds` it sends SIGKILL and goes on waiting, so
// Stop(0) kills a living server at once. Without a process it returns 0.
int LocalServer::Stop(float seconds) {
  int status = 0;
  for (Clock::time_point begin = Clock::now(); process_ > 0 && waitpid(process_, &status, WNOHANG) == 0;
       usleep(2000))
    if (SecondsSince(begin) >= seconds) kill(process_, SIGKILL);
  if (output_ >= 0) close(output_);
  process_ = output_ = -1;
  return status;
}

void LocalServer::Fail(std::string cause) {
  Stop(0);
  state_ = State::Failed;
  failure_ = std::move(cause);
  Log::Warning("LocalServer", "the local game server did not start: " + failure_);
}

void LocalServer::Revive() {
  if (state_ == State::Failed) return Start("");  // its port may have been the trouble
  if (state_ == State::Starting || waitpid(process_, nullptr, WNOHANG) == 0) return;
  Log::Warning("LocalServer", "the local game server has died, starting it again");
  // The waitpid above has already reaped it, and its number may be given to another process. Stop
  // must therefore not see it and just closes the pipe.
  process_ = -1;
  Stop(0);
  Start(port_);
}

LocalServer::State LocalServer::Poll(float seconds) {
  Clock::time_point begin = Clock::now();
  while (state_ == State::Starting) {
    // When the start was 28 seconds ago, Poll(5) waits 2 seconds first, then finds no patience
    // left and fails. Poll(0) takes only what is already there.
    float patience = kPatience - SecondsSince(started_), left = seconds - SecondsSince(begin);
    pollfd waiting{output_, POLLIN, 0};
    if (poll(&waiting, 1, static_cast<int>(std::max(std::min(patience, left), 0.0f) * 1000)) > 0) {
      ReadOutput();
    } else if (patience <= 0) {
      Fail("no answer in " + std::to_string(static_cast<int>(kPatience)) + " seconds");
    } else if (left <= 0) {
      break;
    }
  }
  return state_;
}

void LocalServer::ReadOutput() {
  char text[256];
  ssize_t count = read(output_, text, sizeof text);
  if (count <= 0) {
    // Half a second lets a server that closed its output end with its own code; after that it is
    // killed, and the cause names the signal.
    std::string ending = CauseOf(Stop(0.5f), std::filesystem::path(command_[0]).filename());
    // The server's own line, if it wrote one, goes before the exit code.
    return Fail(After("cannot start: ", said_).value_or(ending));
  }
  said_.append(text, static_cast<size_t>(count));
  if (std::optional<std::string> port = After("listening on ", said_)) {
    port_ = *port;
    state_ = State::Listening;
  }
}

std::string LocalServer::Address(float seconds) {
  Poll(seconds);
  if (port_.empty()) return "";
  // The two wildcard addresses are for listening, so the game itself connects to the loopback
  // address of the same family.
  std::string host = options_.listen.empty() || options_.listen == "0.0.0.0" ? "127.0.0.1"
                     : options_.listen == "::"                               ? "::1"
                                                                             : options_.listen;
  if (host.find(':') != host.npos) host = "[" + host + "]";
  return "http://" + host + ":" + port_;
}

std::filesystem::path LocalServer::ProgramBesideGame() {
  std::error_code error;
  std::filesystem::path self = std::filesystem::read_symlink("/proc/self/exe", error);
  // Climbs from the program's folder and stops at the root, which has no relative path. An
  // unreadable link leaves the path empty, and the loop doesn't start.
  for (std::filesystem::path folder = self.parent_path(); folder.has_relative_path();
       folder = folder.parent_path())
    if (std::filesystem::exists(folder / "server/zelt-server", error)) return folder / "server/zelt-server";
  // execv doesn't search PATH, so this name counts from the working directory.
  return "zelt-server";
}

}  // namespace game
