/*
 * Carries HTTP calls through libcurl on a worker thread and gives their answers to the game at the
 * start of a frame. HttpCall::Send queues a call in fresh_; the worker admits it, runs it as a
 * Transfer and puts it into finished_, from where OnFrameBegin takes it to arriving_ and marks it
 * done. The mutex guards fresh_, finished_ and open_, the places where the two threads meet. Calls
 * that name another in `after` stay in waiting_ until that one has ended.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/core/engine.h"

namespace engine {
namespace {

constexpr size_t kLargestBody = 64 << 20;
// In seconds. libcurl takes a timeout of 0 as no limit at all, so a request's own value is raised
// to at least this.
constexpr float kShortestTimeout = 0.05f;
constexpr std::chrono::seconds kFarewell{1};

// Header names don't depend on case. The characters pass as unsigned because std::tolower isn't
// defined for negative values other than EOF.
bool SameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(
      a, b, {}, [](unsigned char c) { return std::tolower(c); },
      [](unsigned char c) { return std::tolower(c); });
}

bool FitsHeader(std::string_view text) {
  // A line break would start another header, and a zero would end the C string early. The length 3
  // is given because the literal itself holds a zero.
  return text.find_first_of(std::string_view("\r\n\0", 3)) == text.npos;
}

// A proxy from the environment is for the outside world, not for a server on this machine.
bool IsThisMachine(std::string_view url) {
  size_t start = url.find("://");
  std::string_view host = url.substr(start == url.npos ? 0 : start + 3);
  for (std::string_view name : {"127.0.0.1", "localhost", "[::1]"})
    if (host.starts_with(name)) return true;
  return false;
}

}  // namespace

// The first header of that name wins. The view points into `headers`, so it mustn't outlive the
// response, and an absent header looks the same as one with an empty value.
std::string_view HttpResponse::Header(std::string_view name) const {
  for (const auto& [key, value] : headers)
    if (SameName(key, name)) return value;
  return {};
}

// Runs all calls on one thread of its own and hands their answers over at the beginning of a frame.
class HttpSystem : public System {
 public:
  HttpSystem() {
    current_ = this;
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
  }

  // The worker uses multi_ until it ends, so it must be joined before the handle is cleaned up.
  // The wakeup gets it out of its poll.
  ~HttpSystem() override {
    if (thread_.joinable()) {
      stopping_ = true;
      curl_multi_wakeup(multi_);
      thread_.join();
    }
    curl_multi_cleanup(multi_);
    current_ = nullptr;
  }

  static HttpSystem* Current() { return current_; }

  void Start(std::shared_ptr<HttpCall> call) {
    {
      std::lock_guard lock(mutex_);
      fresh_.push_back(std::move(call));
      // Counted under the same lock as the queueing, so that OnFrameBegin can compare open_ with
      // the finished calls.
      ++open_;
    }
    // The thread begins with the first call. This check stands outside the lock, so calls to Start
    // mustn't overlap.
    if (!thread_.joinable()) thread_ = std::thread([this] { Work(); });
    // Otherwise the new call could lie in fresh_ until the worker's poll runs out.
    curl_multi_wakeup(multi_);
  }

  void OnFrameBegin() override {
    std::unique_lock lock(mutex_);
    // Without a screen frames take no real time, but servers do: a frame then waits as long as it would have
    // lasted, so that limits in game time mean the same.
    if (HttpCall::framesWait)
      answered_.wait(lock, [this] { return finished_.size() == open_; });
    else if (open_ > 0 && Engine::Get().headless())
      answered_.wait_for(lock, std::chrono::duration<float>(std::min(Time::unscaledDelta, 0.1f)),
                         [this] { return !finished_.empty(); });
    // open_ counts calls the worker still owes. Those collected here leave the count even if a
    // delay holds them back in arriving_.
    open_ -= finished_.size();
    for (std::shared_ptr<HttpCall>& call : finished_) {
      if (HttpCall::delay) call->framesLeft_ = HttpCall::delay();
      arriving_.push_back(std::move(call));
    }
    finished_.clear();
    std::erase_if(arriving_, [](const std::shared_ptr<HttpCall>& call) {
      // Tests the count before lowering it: with 0 the call is done in this frame, with 2 it is
      // done two frames later. The result both marks the call and removes it from the list.
      return call->done_ = call->framesLeft_-- <= 0;
    });
  }

 private:
  // Everything one running call needs. libcurl keeps pointers to the response and the error
  // buffer, so a Transfer must not move in memory and is held by unique_ptr.
  struct Transfer {
    std::shared_ptr<HttpCall> call;
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    HttpResponse response;
    char error[CURL_ERROR_SIZE] = "";

    ~Transfer() {
      // The handle goes first, since it refers to the header list, which libcurl doesn't copy.
      curl_easy_cleanup(easy);
      curl_slist_free_all(headers);
    }
  };

  // The worker's loop: admit calls, let libcurl move data, conclude what has ended, then sleep
  // until there is something to do. On leaving it goes on for a while for the sake of calls that
  // change something.
  void Work() {
    using Clock = std::chrono::steady_clock;
    std::optional<Clock::time_point> end;
    while (true) {
      bool leaving = stopping_;  // asked first: what was sent before is then admitted below
      Admit();
      int running = 0;
      curl_multi_perform(multi_, &running);
      int left = 0;
      // The handle and the result are passed on by value, because the message is no longer valid
      // once Conclude removes the handle.
      while (CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) Conclude(message->easy_handle, message->data.result);
      // A call may have been waiting for one concluded just now. It starts at once instead of
      // after the next poll.
      if (!waiting_.empty()) Admit();
      if (leaving) {
        // What somebody did last before leaving the game still reaches the server.
        if (!end) end = Clock::now() + kFarewell;
        // A running GET doesn't hold up the exit, but any call still waiting does, until the time
        // is up.
        if ((!Sending() && waiting_.empty()) || Clock::now() >= *end) break;
      }
      // Network traffic or a wakeup ends the sleep early. While stopping, the short interval keeps
      // the farewell time from being overrun by much.
      curl_multi_poll(multi_, nullptr, 0, stopping_ ? 20 : 1000, nullptr);
    }
    // Handles must leave multi_ before the Transfers clean them up. Calls cut off here are not
    // delivered.
    for (const std::unique_ptr<Transfer>& transfer : transfers_)
      curl_multi_remove_handle(multi_, transfer->easy);
    transfers_.clear();
  }

  // Something that changes things is on its way; whoever only asks can ask again.
  bool Sending() const {
    return std::ranges::any_of(transfers_,
                               [](const auto& transfer) { return transfer->call->request_.method != "GET"; });
  }

  bool Unfinished(const HttpCall* call) const {
    // A null `call` matches nothing, so a request without `after` starts right away.
    return std::ranges::any_of(waiting_, [&](const auto& other) { return other.get() == call; }) ||
           std::ranges::any_of(transfers_,
                               [&](const auto& transfer) { return transfer->call.get() == call; });
  }

  void Admit() {
    // Older waiting calls come before new ones, in the order they were sent. A call's predecessor
    // has thus been placed in transfers_ or waiting_ before the call itself is looked at. Emptying
    // waiting_ here lets the loop fill it again.
    std::vector<std::shared_ptr<HttpCall>> fresh = std::exchange(waiting_, {});
    {
      // Held just for the copying: Deliver, further down, locks the same mutex, which can't be
      // locked twice by one thread.
      std::lock_guard lock(mutex_);
      fresh.insert(fresh.end(), fresh_.begin(), fresh_.end());
      fresh_.clear();
    }
    for (std::shared_ptr<HttpCall>& call : fresh) {
      if (Unfinished(call->request_.after.get())) {
        waiting_.push_back(std::move(call));
        continue;
      }
      auto transfer = std::make_unique<Transfer>();
      transfer->call = std::move(call);
      if (Prepare(*transfer)) {
        curl_multi_add_handle(multi_, transfer->easy);
        transfers_.push_back(std::move(transfer));
      } else {
        // Such a call never reaches multi_, yet it is delivered like the others, so that open_
        // comes out right and the sender gets an answer.
        transfer->response.error = "a header holds a line break";
        Deliver(*transfer);
      }
    }
  }

  // Sets up the handle for one request. False means that a header can't be sent; the Transfer's
  // destructor then frees what was made so far.
  static bool Prepare(Transfer& transfer) {
    const HttpRequest& request = transfer.call->request_;
    CURL* easy = transfer.easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    // Keeps "/../" and "/./" in the path as they were written, where libcurl would resolve them.
    curl_easy_setopt(easy, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, request.redirects > 0 ? 1L : 0L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, static_cast<long>(request.redirects));
    // Without this libcurl may use signals for timeouts, which doesn't go together with threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS,
                     static_cast<long>(std::max(request.timeout, kShortestTimeout) * 1000));
    if (IsThisMachine(request.url)) curl_easy_setopt(easy, CURLOPT_PROXY, "");

    // Every method but GET is sent as a POST with a body, and a name other than POST merely
    // replaces the verb. The explicit size lets the body contain zeros. libcurl doesn't copy the
    // body, which stays alive through the Transfer's hold on the call.
    if (request.method != "GET") {
      curl_easy_setopt(easy, CURLOPT_POST, 1L);
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.data());
      if (request.method != "POST") curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    // What the library would add by itself is switched off by a name without a value.
    for (std::string_view own : {"Accept", "Content-Type", "Expect"})
      if (std::ranges::none_of(request.headers,
                               [&](const auto& header) { return SameName(header.first, own); }))
        transfer.headers = curl_slist_append(transfer.headers, (std::string(own) + ":").c_str());
    for (const auto& [name, value] : request.headers) {
      if (!FitsHeader(name) || !FitsHeader(value)) return false;
      // "Name;" is how libcurl is told to send a header with an empty value; "Name:" would
      // suppress the header instead.
      std::string line = value.empty() ? name + ";" : name + ": " + value;
      transfer.headers = curl_slist_append(transfer.headers, line.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer.headers);

    curl_easy_setopt(easy, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer.error);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, &transfer.response);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &TakeHeader);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer.response);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &TakeBody);
    return true;
  }

  // Called by libcurl for one header line at a time. Returning anything but `size` would abort the
  // transfer, so lines without a colon, such as the blank one at the end, are passed over as
  // taken.
  static size_t TakeHeader(char* data, size_t, size_t size, void* target) {
    auto& response = *static_cast<HttpResponse*>(target);
    std::string_view line(data, size);
    while (!line.empty() && static_cast<unsigned char>(line.back()) <= ' ') line.remove_suffix(1);
    if (line.starts_with("HTTP/")) {  // a new answer begins, after a redirect say
      response.headers.clear();
      // "HTTP/1.1 404 Not Found" leaves "404 Not Found", which Conclude clears for a status of 200
      // to 299. Without a blank the position becomes the line's end and the text is empty.
      response.error = line.substr(std::min(line.find(' '), line.size() - 1) + 1);
      return size;
    }
    // Splits at the first colon, so a value may hold more of them: "Host: a:80" gives "a:80".
    size_t colon = line.find(':');
    if (colon == line.npos) return size;
    std::string_view value = line.substr(colon + 1);
    while (value.starts_with(' ') || value.starts_with('\t')) value.remove_prefix(1);
    response.headers.emplace_back(line.substr(0, colon), value);
    return size;
  }

  static size_t TakeBody(char* data, size_t, size_t size, void* target) {
    auto& response = *static_cast<HttpResponse*>(target);
    // Taking fewer bytes than offered makes libcurl end the transfer with an error, and Conclude
    // then drops the part already received.
    if (response.body.size() + size > kLargestBody) return 0;
    response.body.append(data, size);
    return size;
  }

  void Conclude(CURL* easy, CURLcode result) {
    auto at = std::ranges::find(transfers_, easy, [](const auto& transfer) { return transfer->easy; });
    // Taken out of the list before the entry is erased, so the Transfer lives until the end of
    // this function.
    std::unique_ptr<Transfer> transfer = std::move(*at);
    transfers_.erase(at);
    HttpResponse& response = transfer->response;
    // CURLE_OK means that an answer came in, not that the server agreed: a 404 keeps its status
    // and the text from the status line.
    if (result == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
      response.status = static_cast<int>(status);
      if (status >= 200 && status <= 299) response.error.clear();
    } else {  // half an answer is none
      response = {};
      // The buffer holds details of this very failure; the general text for the code is used when
      // it is empty.
      response.error = transfer->error[0] ? transfer->error : curl_easy_strerror(result);
    }
    // Must come before the Transfer is destroyed, as its destructor cleans up the handle.
    curl_multi_remove_handle(multi_, easy);
    Deliver(*transfer);
  }

  // Hands the call back to the frame. The response is stored before the call enters finished_,
  // both under the lock, so OnFrameBegin finds it complete; the notice wakes a frame that is
  // waiting for it.
  void Deliver(Transfer& transfer) {
    std::lock_guard lock(mutex_);
    transfer.call->response_ = std::move(transfer.response);
    finished_.push_back(std::move(transfer.call));
    answered_.notify_one();
  }

  static inline HttpSystem* current_ = nullptr;
  CURLM* multi_;
  std::thread thread_;
  std::atomic<bool> stopping_ = false;
  std::vector<std::unique_ptr<Transfer>> transfers_;  // the thread's own
  std::vector<std::shared_ptr<HttpCall>> waiting_;    // and those that wait for one of them

  std::mutex mutex_;
  std::condition_variable answered_;
  std::vector<std::shared_ptr<HttpCall>> fresh_, finished_;
  size_t open_ = 0;
  std::vector<std::shared_ptr<HttpCall>> arriving_;  // the game's own
};
SYSTEM(5, HttpSystem);

// Returns at once with a call that fills in later. Without a running system it is already done and
// carries an error, so callers can treat both cases alike.
std::shared_ptr<const HttpCall> HttpCall::Send(HttpRequest request) {
  auto call = std::make_shared<HttpCall>();
  call->request_ = std::move(request);
  if (HttpSystem* system = HttpSystem::Current()) {
    system->Start(call);
  } else {
    call->response_.error = "the engine is not running";
    call->done_ = true;
  }
  return call;
}

}  // namespace engine
