#pragma once

#include <httplib.h>

#include <atomic>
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
    Delay,        // the answer comes after the game has given up
  };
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
    server_.stop();
    thread_.join();
  }

  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
  int Faults() const { return faults_; }

 private:
  void Pass(const httplib::Request& request, httplib::Response& response) {
    int attempt;
    {
      std::lock_guard lock(mutex_);
      attempt = attempts_[request.target + request.get_header_value("Seq")]++;
    }
    Fault fault = plan_(request, attempt);
    if (fault != Fault::None) ++faults_;
    if (fault == Fault::LoseRequest) return BreakOff(response, "");
    httplib::Result answer = Forward(request);
    if (fault == Fault::Duplicate) answer = Forward(request);
    if (!answer || fault == Fault::LoseAnswer) return BreakOff(response, "");
    if (fault == Fault::CutAnswer) return BreakOff(response, answer->body.substr(0, answer->body.size() / 2));
    if (fault == Fault::Delay) std::this_thread::sleep_for(std::chrono::milliseconds(1200));
    response.status = answer->status;
    for (const char* header : {"Server-Time"})
      if (answer->has_header(header)) response.set_header(header, answer->get_header_value(header));
    response.set_content(answer->body, answer->get_header_value("Content-Type"));
  }

  httplib::Result Forward(const httplib::Request& request) {
    httplib::Client client("127.0.0.1", serverPort_);
    client.set_url_encode(false);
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
  std::atomic<int> faults_ = 0;
  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
};
