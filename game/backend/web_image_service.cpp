/*
 * Fetches pictures by address and hands them out as textures, from memory, from URLCache or from
 * the network. Requests for an address that is already in downloads_ wait and then take what the
 * first one left in pictures_. Decoding runs on a thread, which the routine polls frame by frame.
 */
#include "game/backend/web_image_service.h"

#include <future>

#include "engine/net/http.h"
#include "engine/render/texture.h"
#include "game/backend/url_cache.h"

namespace game {

using namespace engine;

SERVICE(22, WebImageService);

namespace {

constexpr int kMostRedirects = 5;

// Large pictures take longer than a frame.
std::shared_future<std::optional<engine::Picture>> DecodeBesideTheGame(std::string bytes) {
  return std::async(std::launch::async, [bytes = std::move(bytes)] {
    return engine::Picture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  });
}

Wait Decoded(std::shared_future<std::optional<engine::Picture>> image) {
  return Until([image] { return image.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
}

}  // namespace

WebImageService::WebImageService(NetworkClient& client) : Service(client) {}
WebImageService::~WebImageService() = default;

void WebImageService::DownloadImage(const std::string& imageUrl, std::function<void(Picture)> onComplete,
                                    std::function<void(std::string)> onError) {
  if (imageUrl.empty()) {
    if (onError) onError("Null URL");
    return;
  }
  if (Instance()) Instance()->task_Download(imageUrl, std::move(onComplete), std::move(onError));
}

Routine WebImageService::task_Download(std::string url, std::function<void(Picture)> onComplete,
                                       std::function<void(std::string)> onError) {
  std::function<bool()> isFree = [this, url] { return !downloads_.contains(url); };
  // Must be read before the wait, after which the address is free. A request that waited gets null
  // if the first one failed, and doesn't download again itself.
  bool waited = !isFree();
  co_await Until(isFree);
  if (waited || pictures_.contains(url)) {
    auto found = pictures_.find(url);
    if (onComplete) onComplete(found == pictures_.end() ? nullptr : found->second);
    co_return;
  }

  // Both ways out below take the address out again. A new return must do so too, or later requests
  // for it would wait forever.
  downloads_.insert(url);
  // Nothing stored and an empty entry come to the same: the network is asked.
  std::string bytes = URLCache::Fetch(url).value_or("");
  bool isNew = bytes.empty();
  if (isNew) {
    HttpRequest request;
    request.url = url;
    request.timeout = REQUEST_TIMEOUT;
    request.redirects = kMostRedirects;
    std::shared_ptr<const HttpCall> call = HttpCall::Send(request);
    std::function<bool()> answered = [call] { return call->done(); };
    co_await Until(answered);
    const HttpResponse& response = call->response();
    if (response.status != 200 || response.body.empty()) {
      // Before onError, so that the callback may ask for the same address again.
      downloads_.erase(url);
      std::string error = response.error;
      // A 200 with an empty body lands here as well, and its text then ends in "response code:
      // 200".
      if (error.empty())
        error = "Failed to generate texture. Invalid URL: " + url +
                " response code: " + std::to_string(response.status);
      if (onError) onError(error);
      co_return;
    }
    bytes = response.body;
  }

  // The thread gets a copy, as URLCache::Add may still need the bytes.
  auto image = DecodeBesideTheGame(bytes);
  co_await Decoded(image);
  Picture picture = image.get() ? Texture::Make(*image.get()) : nullptr;
  if (picture) pictures_[url] = picture;
  if (picture && isNew) URLCache::Add(url, bytes);
  // This request still completes with null; the next finds nothing stored and goes to the network.
  if (!picture && !isNew) URLCache::Remove(url);  // damaged on the device: downloaded anew next time
  downloads_.erase(url);
  if (onComplete) onComplete(picture);
}

}  // namespace game
