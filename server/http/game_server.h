#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace server {

struct ServerOptions {
  std::string listen = "127.0.0.1";  // address of this machine; "0.0.0.0": all of them
  int port = 0;                      // 0: any free one
  std::filesystem::path data;        // folder of the database
  std::filesystem::path content;     // folder with settings.json, tables/ and generated/ghosts/
  std::filesystem::path published;   // variables, features, pictures and texts; empty: server/ in `content`
  std::string address;               // as the game knows this server; empty: as each request names it
  std::string brandKey;            // public key (PEM) of the brand's login service; empty: this server's own
  bool developer = false;          // grants money and the like to games on this machine
  std::function<int64_t()> clock;  // Unix seconds; empty: the machine's
};

class Door;
class HttpListener;

// The game server: HTTP in front, the game's own rules in the middle, one database behind. It listens from
// construction to destruction, and leaves all it knows in one file.
class GameServer {
 public:
  explicit GameServer(ServerOptions options);  // throws when a file can't be read or the port is taken
  ~GameServer();

  int port() const;

 private:
  std::unique_ptr<Door> door_;
  std::unique_ptr<HttpListener> listener_;
};

}  // namespace server
