#include "game/boot/local_server.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <utility>

#include "engine/core/log.h"

namespace game {

LocalServer::LocalServer(const std::filesystem::path& program, const std::filesystem::path& data,
                         const std::filesystem::path& content)
    : program_(program.string()), data_(data.string()), content_(content.string()) {
  instance_ = this;
  Start("0");
}

void LocalServer::Start(const std::string& port) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return;
  const char* arguments[] = {program_.c_str(), "--port",    port.c_str(),     "--data",
                             data_.c_str(),    "--content", content_.c_str(), nullptr};
  pid_t parent = getpid();
  process_ = fork();
  if (process_ == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != parent) _exit(1);  // the game ended in between
    dup2(ends[1], STDOUT_FILENO);
    execv(arguments[0], const_cast<char* const*>(arguments));
    _exit(127);
  }
  close(ends[1]);
  output_ = ends[0];
}

void LocalServer::Revive() {
  if (process_ <= 0 || address_.empty() || waitpid(process_, nullptr, WNOHANG) == 0) return;
  engine::Log::Warning("LocalServer", "the local game server has died, starting it again");
  if (output_ >= 0) close(output_);
  process_ = output_ = -1;
  Start(address_.substr(address_.rfind(':') + 1));
  WaitForPort(kPatience);  // the request that missed it has few attempts left
}

LocalServer::~LocalServer() {
  if (instance_ == this) instance_ = nullptr;
  if (output_ >= 0) close(output_);
  if (process_ <= 0) return;
  kill(process_, SIGTERM);
  for (int i = 0; i < 200; ++i) {
    if (waitpid(process_, nullptr, WNOHANG) != 0) return;
    usleep(10'000);
  }
  kill(process_, SIGKILL);
  waitpid(process_, nullptr, 0);
}

std::string LocalServer::Address(float seconds) {
  if (address_.empty()) {
    std::string port = WaitForPort(seconds);
    if (!port.empty()) address_ = "http://127.0.0.1:" + port;
  }
  return address_;
}

std::string LocalServer::WaitForPort(float seconds) {
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(seconds);
  while (output_ >= 0) {
    auto left =
        std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now()).count();
    pollfd waiting{output_, POLLIN, 0};
    if (left <= 0 || poll(&waiting, 1, static_cast<int>(left)) <= 0) break;
    char text[256];
    ssize_t count = read(output_, text, sizeof text);
    if (count <= 0) break;
    said_.append(text, static_cast<size_t>(count));
    size_t at = said_.find("listening on ");
    size_t lineEnd = at == std::string::npos ? at : said_.find('\n', at);
    if (lineEnd == std::string::npos) continue;
    size_t port = at + sizeof "listening on " - 1;
    return std::exchange(said_, "").substr(port, lineEnd - port);
  }
  engine::Log::Error("LocalServer", "the local game server did not start");
  return "";
}

std::filesystem::path LocalServer::ProgramBesideGame() {
  std::error_code error;
  std::filesystem::path self = std::filesystem::read_symlink("/proc/self/exe", error);
  for (std::filesystem::path folder = self.parent_path(); folder.has_relative_path();
       folder = folder.parent_path())
    if (std::filesystem::exists(folder / "server/zelt-server", error)) return folder / "server/zelt-server";
  return "zelt-server";
}

}  // namespace game
