/*
 * Turns the address of a picture into a texture, looking in memory first, then in URLCache, then
 * on the network. DownloadImage starts task_Download, and the set downloads_ makes a second
 * request for an address wait for the first and share its result. Decoding runs on a thread of its
 * own while the routine polls for its end. Bytes from the network go to URLCache only once they
 * have decoded.
 */
#include "game/backend/web/web_image_service.h"

#include <future>

#include "engine/net/http.h"
#include "engine/render/pictures/texture.h"
#include "game/backend/web/url_cache.h"

namespace game {

SERVICE(22, WebImageService);

namespace {

constexpr int kMostRedirects = 5;

// Large pictures take longer than a frame.
std::shared_future<std::optional<engine::Picture>> DecodeBesideTheGame(std::string bytes) {
  // The thread owns its bytes, so the caller's string may go. The last copy of a future from
  // std::async waits in its destructor for the thread, so dropping a routine midway can block
  // until decoding ends.
  return std::async(std::launch::async, [bytes = std::move(bytes)] {
    return engine::Picture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  });
}

// To make a texture of a large picture takes a good part of a frame, so each gets its own.
bool HaveThisFrame() {
  static int64_t taken = -1;
  // True for the first caller in a frame: in frame 7 the first call swaps 6 for 7 and passes, the
  // second swaps 7 for 7 and has to try again in frame 8.
  return std::exchange(taken, Time::frame) != Time::frame;
}

Wait Decoded(std::shared_future<std::optional<engine::Picture>> image) {
  if (HttpCall::framesWait) image.wait();  // tests see the same on a busy machine
  return Until([image] {
    // Readiness is tested first, or a picture still decoding would use up the frame's one turn.
    return image.wait_for(std::chrono::seconds(0)) == std::future_status::ready && HaveThisFrame();
  });
}

// Whoever asks for the same address meanwhile waits for this to end, and a reload may end it at any time.
class UnderWay {
 public:
  UnderWay(std::set<std::string>& all, const std::string& url) : all_(all), place_(all.insert(url).first) {}
  ~UnderWay() { all_.erase(place_); }
  UnderWay(const UnderWay&) = delete;

 private:
  std::set<std::string>& all_;
  std::set<std::string>::iterator place_;
};

std::string ErrorOf(const HttpResponse& response, const std::string& url) {
  if (response.status == 200 && !response.body.empty()) return "";
  if (!response.error.empty()) return response.error;
  return "Failed to generate texture. Invalid URL: " + url +
         " response code: " + std::to_string(response.status);
}

}  // namespace

WebImageService::WebImageService(NetworkClient& client) : Service(client) {}
WebImageService::~WebImageService() { TestOutputTexture.reset(); }

void WebImageService::DownloadImage(const std::string& imageUrl, std::function<void(Picture)> onComplete,
                                    std::function<void(std::string)> onError) {
  if (imageUrl.empty()) {
    if (onError) onError("Null URL");
    return;
  }
  // The full address is the key from here on, in memory, on disk and in downloads_.
  std::string address = imageUrl.starts_with('/') ? NetworkClient::SERVER_ADDRESS + imageUrl : imageUrl;
  if (Instance()) Instance()->task_Download(address, std::move(onComplete), std::move(onError));
}

Routine WebImageService::Async_TestService(const std::string& imageUrl) {
  TestOutputTexture.reset();
  return Instance()->task_Download(imageUrl, [](Picture picture) { TestOutputTexture = std::move(picture); },
                                   {});
}

WebImageService::Picture WebImageService::FetchFromCache(const std::string& url) const {
  auto found = textureCache_.find(url);
  return found == textureCache_.end() ? nullptr : found->second;
}

void WebImageService::Keep(const std::string& url, const std::optional<engine::Picture>& image) {
  if (image) textureCache_[url] = Texture::Make(*image);
}

Routine WebImageService::task_Download(std::string url, std::function<void(Picture)> onComplete,
                                       std::function<void(std::string)> onError) {
  std::function<bool()> isFree = [this, url] { return !downloads_.contains(url); };
  // Noted before the wait, because isFree is true after it. Whoever waited takes what the first
  // request left, even null, and doesn't try again.
  bool waited = !isFree();
  co_await Until(isFree);
  if (waited || FetchFromCache(url)) {
    if (onComplete) onComplete(FetchFromCache(url));
    co_return;
  }

  std::string error;
  try {
    // Ends with the try block, so the address is free again before a callback runs and perhaps
    // asks for it anew.
    UnderWay download(downloads_, url);
    if (std::optional<std::string> stored = URLCache::Fetch(url)) {
      auto image = DecodeBesideTheGame(*std::move(stored));
      co_await Decoded(image);
      Keep(url, image.get());
    }
    if (!FetchFromCache(url)) {  // new, or damaged on the device
      HttpRequest request{.url = url, .timeout = REQUEST_TIMEOUT, .redirects = kMostRedirects};
      std::shared_ptr<const HttpCall> call = HttpCall::Send(request);
      std::function<bool()> answered = [call] { return call->done(); };
      co_await Until(answered);
      error = ErrorOf(call->response(), url);
      if (error.empty()) {
        auto image = DecodeBesideTheGame(call->response().body);
        co_await Decoded(image);
        Keep(url, image.get());
        if (image.get()) URLCache::Add(url, call->response().body);
      }
    }
  } catch (const std::exception& exception) {
    // image.get() rethrows what the decoding thread threw, so that becomes an error text as well.
    error = "Failed to download Web Image. Internal Exception: " + std::string(exception.what());
  }
  // Bytes that arrive but don't decode leave error empty, so onComplete gets null and onError
  // isn't called.
  if (error.empty() && onComplete) onComplete(FetchFromCache(url));
  if (!error.empty() && onError) onError(error);
}

}  // namespace game
