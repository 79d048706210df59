#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class HttpCall;

struct HttpRequest {
  std::string url;  // http or https; sent as it stands
  std::string method = "GET";
  std::vector<std::pair<std::string, std::string>> headers;  // exactly these, beside Host and Content-Length
  std::string body;
  float timeout = 10;                     // real seconds for the whole request
  int redirects = 0;                      // how many to follow
  std::shared_ptr<const HttpCall> after;  // it leaves when that call has ended, also without another frame
};

struct HttpResponse {
  int status = 0;  // 0: the server gave no answer
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;
  std::string error;  // what went wrong; also for a status outside 200 to 299

  std::string_view Header(std::string_view name) const;  // in any letter case; "" when there is none
};

// A request on its way. It runs beside the game and never holds up a frame; the answer appears between two
// frames:
//
//   auto call = HttpCall::Send({.url = address});
//   co_await Until([call] { return call->done(); });
//
// Each call ends within its time-out. Whoever is no longer interested just lets go of it.
class HttpCall {
 public:
  static std::shared_ptr<const HttpCall> Send(HttpRequest request);

  // For tests: no frame begins before every call has ended, so that the machine's load changes nothing.
  static inline bool framesWait = false;
  // For tests: how many frames later the game hears of an answer, on a line as slow as that.
  static inline std::function<int()> delay;

  bool done() const { return done_; }
  const HttpResponse& response() const { return response_; }  // empty until done

 private:
  friend class HttpSystem;
  HttpRequest request_;
  HttpResponse response_;
  int framesLeft_ = 0;
  bool done_ = false;
};

}  // namespace engine
