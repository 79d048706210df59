#include "platform/single_instance.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <system_error>
#include <thread>
#include <utility>

namespace platform {

namespace {

constexpr const char* kSocketName = "links";
constexpr size_t kLongestLink = 8192;  // bytes

int Checked(int result) {
  if (result < 0) throw std::system_error(errno, std::generic_category());
  return result;
}

// By way of the open folder, whose own path may be too long for a socket's address.
sockaddr_un SocketIn(int folder) {
  sockaddr_un address{.sun_family = AF_UNIX};
  std::snprintf(address.sun_path, sizeof address.sun_path, "/proc/self/fd/%d/%s", folder, kSocketName);
  return address;
}

}  // namespace

SingleInstance::SingleInstance(const std::filesystem::path& folder, std::string_view link, float seconds) {
  try {
    std::filesystem::create_directories(folder);
    folder_ = Checked(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    socket_ = Checked(socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    Claim(link, seconds);
  } catch (const std::system_error& error) {
    Close();
    throw std::runtime_error("the data folder '" + folder.string() +
                             "' can't be used: " + error.code().message());
  }
  if (outcome_ == Outcome::HandedOver) Close();
}

// The other game may be just starting, or just ending, so both are tried in turn.
void SingleInstance::Claim(std::string_view link, float seconds) {
  const sockaddr_un address = SocketIn(folder_);
  const auto* place = reinterpret_cast<const sockaddr*>(&address);
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(seconds);
  while (flock(folder_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    if (sendto(socket_, link.data(), link.size(), 0, place, sizeof address) >= 0) {
      outcome_ = Outcome::HandedOver;
      return;
    }
    if (std::chrono::steady_clock::now() > end) throw std::system_error(EBUSY, std::generic_category());
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  unlinkat(folder_, kSocketName, 0);   // of a game that was killed
  fchmod(socket_, S_IRUSR | S_IWUSR);  // links of other users stay out
  // Not every file system holds sockets; the game is played there all the same.
  if (bind(socket_, place, sizeof address) != 0) close(std::exchange(socket_, -1));
}

SingleInstance::~SingleInstance() {
  StopReceiving();
  Close();
}

void SingleInstance::Close() {
  for (int* file : {&socket_, &folder_})
    if (*file >= 0) close(std::exchange(*file, -1));
}

void SingleInstance::StopReceiving() {
  if (socket_ < 0) return;
  unlinkat(folder_, kSocketName, 0);
  close(std::exchange(socket_, -1));
}

std::optional<std::string> SingleInstance::Receive() {
  char link[kLongestLink];
  ssize_t size = socket_ < 0 ? -1 : recv(socket_, link, sizeof link, 0);
  if (size < 0) return std::nullopt;
  return std::string(link, static_cast<size_t>(size));
}

}  // namespace platform
