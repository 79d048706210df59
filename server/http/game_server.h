#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace server {

struct ServerOptions {
  int port = 0;                    // 0: any free one
  std::filesystem::path data;      // folder of the database
  std::filesystem::path content;   // folder with settings.json, tables/ and ghosts/
  std::string address;             // as the game knows this server; empty: as each request names it
  std::string brandKey;            // public key (PEM) of the brand's login service; empty: nobody can log in
  bool developer = false;          // also answers the requests that grant money and the like
  std::function<int64_t()> clock;  // Unix seconds; empty: the machine's
};

// The game server: HTTP in front, the game's own rules in the middle, one database behind. It listens on the
// loopback address only, from construction to destruction.
class GameServer {
 public:
  explicit GameServer(ServerOptions options);  // throws when a file can't be read or the port is taken
  ~GameServer();

  int port() const;
  void Wait();  // until Stop
  void Stop();  // from any thread

 private:
  class Implementation;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace server
