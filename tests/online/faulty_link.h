#pragma once

#include <httplib.h>

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>

// A line between game and server that loses, repeats, delays and cuts what passes through it.
class FaultyLink {
 public:
  enum class Fault {
    None,
    LoseRequest,  // the server never hears of it
    LoseAnswer,   // the server has acted, the game hears nothing
    CutAnswer,    // the answer breaks off in the middle
    Duplicate,    // the request arrives twice
    Delay,        // the answer comes after the game has given up and asked again
    Overtaken,    // the request reaches the server only after the next attempt
  };
  friend void PrintTo(Fault fault, std::ostream* out) {
    constexpr const char* kNames[] = {"None",      "LoseRequest", "LoseAnswer", "CutAnswer",
                                      "Duplicate", "Delay",       "Overtaken"};
    *out << kNames[static_cast<int>(fault)];
  }

  // What happens to the n-th attempt (from 0) of a request.
  using Plan = std::function<Fault(const httplib::Request& request, int attempt)>;

  FaultyLink(int serverPort, Plan plan) : serverPort_(serverPort), plan_(std::move(plan)) {
    auto pass = [this](const httplib::Request& request, httplib::Response& response) {
      Pass(request, response);
    };
    server_.Get(".*", pass);
    server_.Post(".*", pass);
    server_.set_keep_alive_max_count(1);
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
  }
  ~FaultyLink() {
    {
      std::lock_guard lock(mutex_);
      closing_ = true;
    }
    changed_.notify_all();
    server_.stop();
    thread_.join();
  }

  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
  int Count(Fault fault) {
    std::lock_guard lock(mutex_);
    return faults_[fault];
  }

 private:
  void Pass(const httplib::Request& request, httplib::Response& response) {
    std::string key =
        request.target + request.get_header_value("Seq") + request.get_header_value("Authorization");
    std::unique_lock lock(mutex_);
    int attempt = attempts_[key]++;
    changed_.notify_all();
    Fault fault = plan_(request, attempt);
    ++faults_[fault];
    if (fault == Fault::LoseRequest) return BreakOff(response, "");
    if (fault == Fault::Overtaken) {
      held_.emplace(key, request);
      return BreakOff(response, "");
    }

    httplib::Result answer = Forward(request);
    if (auto held = held_.extract(key)) Forward(held.mapped());
    if (fault == Fault::Duplicate) answer = Forward(request);
    if (!answer || fault == Fault::LoseAnswer) return BreakOff(response, "");
    if (fault == Fault::CutAnswer) return BreakOff(response, answer->body.substr(0, answer->body.size() / 2));
    if (fault == Fault::Delay) changed_.wait(lock, [&] { return closing_ || attempts_[key] > attempt + 1; });
    response.status = answer->status;
    if (answer->has_header("Server-Time"))
      response.set_header("Server-Time", answer->get_header_value("Server-Time"));
    if (answer->has_header("Location"))
      response.set_header("Location", EncodedAgain(answer->get_header_value("Location")));
    response.set_content(answer->body, answer->get_header_value("Content-Type"));
  }

  httplib::Result Forward(const httplib::Request& request) {
    httplib::Client client("127.0.0.1", serverPort_);
    client.set_url_encode(false);
    client.set_read_timeout(100);
    httplib::Request copy;
    copy.method = request.method;
    copy.path = request.target;
    copy.body = request.body;
    for (const auto& [name, value] : request.headers) {
      bool own = name == "Accept-Encoding" || name == "Content-Length" || name.ends_with("_ADDR") ||
                 name.ends_with("_PORT");
      if (!own) copy.headers.emplace(name, value);
    }
    return client.send(copy);
  }

  // The library has decoded what the login pages hand over, where a plus would now mean a space.
  static std::string EncodedAgain(const std::string& location) {
    std::string encoded;
    for (char letter : location) encoded += letter == '+' ? "%2B" : std::string(1, letter);
    return encoded;
  }

  // Promises more than it sends, and hangs up.
  static void BreakOff(httplib::Response& response, std::string part) {
    response.status = 200;
    response.set_content_provider(part.size() + 100, "application/json",
                                  [part](size_t offset, size_t, httplib::DataSink& sink) {
                                    if (offset < part.size()) return sink.write(part.data(), part.size());
                                    return false;
                                  });
  }

  int serverPort_;
  Plan plan_;
  std::mutex mutex_;
  std::map<std::string, int> attempts_;
  std::map<std::string, httplib::Request> held_;
  std::map<Fault, int> faults_;
  std::condition_variable changed_;
  bool closing_ = false;
  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
};
