#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string_view>

// A line to the server on this machine, for bytes that no HTTP library would send.
class RawConnection {
 public:
  explicit RawConnection(int port, const char* host = "127.0.0.1")
      : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
    inet_pton(AF_INET, host, &address.sin_addr);
    connected_ = connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
  }
  RawConnection(const RawConnection&) = delete;
  ~RawConnection() { close(socket_); }

  bool connected() const { return connected_; }
  void Send(std::string_view bytes) const { send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

  // Of the next answer; 0 when the server hung up, or said nothing in time.
  int Status(int milliseconds = 100000) const {
    timeval patience{milliseconds / 1000, milliseconds % 1000 * 1000};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    char start[1024] = "";
    return recv(socket_, start, sizeof start - 1, 0) > 12 ? std::atoi(start + 9) : 0;
  }

 private:
  int socket_;
  bool connected_ = false;
};
