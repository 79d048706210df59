#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"

namespace engine {
class Texture;
struct Picture;
}  // namespace engine

namespace game {

// Pictures that the server's data names by their address: event logos, offers. Kept in memory for this run
// and on the device for later ones; an address is downloaded once, however many ask for it. The game's token
// never goes along.
class WebImageService : public Service<WebImageService> {
 public:
  static constexpr float REQUEST_TIMEOUT = 10;  // seconds

  explicit WebImageService(NetworkClient& client);
  ~WebImageService() override;

  // An address that begins with a slash is the game server's. Calls one of the two, at once or later. The
  // picture is null when the bytes are none, or when another download of the same address failed meanwhile.
  using Picture = std::shared_ptr<engine::Texture>;
  static void DownloadImage(const std::string& imageUrl, std::function<void(Picture)> onComplete,
                            std::function<void(std::string)> onError = {});

  // For developers: downloads a picture into TestOutputTexture, which stays null when that fails.
  static inline Picture TestOutputTexture;
  static engine::Routine Async_TestService(const std::string& imageUrl);

 private:
  engine::Routine task_Download(std::string url, std::function<void(Picture)> onComplete,
                                std::function<void(std::string)> onError);
  void Keep(const std::string& url, const std::optional<engine::Picture>& image);
  Picture FetchFromCache(const std::string& url) const;

  std::set<std::string> downloads_;  // on their way
  std::map<std::string, Picture> textureCache_;
};

}  // namespace game
