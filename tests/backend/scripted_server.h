#pragma once

#include <httplib.h>

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A server on a free port of this machine that answers as a test tells it and remembers what it was asked.
class ScriptedServer {
 public:
  struct Seen {
    std::string method, target, body;
    std::map<std::string, std::string> headers;
    int open = 0;  // requests being answered at that moment, this one included
  };
  using Answer = std::function<void(const Seen& request, httplib::Response& response)>;

  ScriptedServer() {
    auto take = [this](const httplib::Request& request, httplib::Response& response) {
      Seen seen{request.method, request.target, request.body, {}, ++open_};
      for (const auto& [name, value] : request.headers) seen.headers[name] = value;
      Answer answer;
      {
        std::lock_guard lock(mutex_);
        seen_.push_back(seen);
        answer = answers_[request.path];
      }
      if (request.path.starts_with("/held")) released_.wait(false);
      response.status = 200;
      if (answer) answer(seen, response);
      --open_;
    };
    server_.Get(".*", take);
    server_.Post(".*", take);
    server_.set_keep_alive_max_count(1);
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();  // it couldn't be stopped before
  }
  ~ScriptedServer() {
    Release();
    server_.stop();
    thread_.join();
  }

  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }

  void On(const std::string& path, Answer answer) {
    std::lock_guard lock(mutex_);
    answers_[path] = std::move(answer);
  }
  void On(const std::string& path, int status, const std::string& body) {
    On(path, [=](const Seen&, httplib::Response& response) {
      response.status = status;
      response.set_content(body, "application/json");
    });
  }
  // Requests whose path begins with "/held" get no answer until then.
  void Release() {
    released_ = true;
    released_.notify_all();
  }
  size_t CountSeen() {
    std::lock_guard lock(mutex_);
    return seen_.size();
  }
  std::vector<Seen> TakeSeen() {
    std::lock_guard lock(mutex_);
    return std::exchange(seen_, {});
  }

 private:
  httplib::Server server_;
  int port_ = 0;
  std::atomic<int> open_ = 0;
  std::atomic<bool> released_ = false;
  std::mutex mutex_;
  std::map<std::string, Answer> answers_;
  std::vector<Seen> seen_;
  std::thread thread_;
};
