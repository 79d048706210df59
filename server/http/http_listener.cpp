#include "server/http/http_listener.h"

#include <sys/resource.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <chrono>
#include <list>
#include <map>
#include <optional>
#include <thread>

#include "engine/net/gzip.h"

namespace server {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::system::error_code;
using Clock = std::chrono::steady_clock;
using namespace std::chrono_literals;

namespace {

constexpr size_t kMostConnections = 1000;  // a game keeps four; a process may open 1024 files
constexpr size_t kLargestHead = 8 << 10;   // bytes of target and headers
constexpr size_t kMostKept = 100 << 20;    // bytes of all requests and answers under way
constexpr size_t kLargestPart = 64 << 10;  // bytes of an answer that are sent at once
constexpr int kSendBuffer = 64 << 10;      // bytes that the system lends to a connection
constexpr size_t kWorthPacking = 1400;     // bytes: less fits into one packet anyway
constexpr size_t kMostErrands = 20;        // in a queue: whoever comes next would wait for seconds
constexpr int kNiceness = 10;              // of the threads for errands
constexpr auto kPatience = 60s;            // from one answer to the end of the next
constexpr auto kQuiet = 1s;
constexpr auto kBeat = 10ms;  // of a side door in use

class Connection;

struct ErrandQueue {
  // It runs when nobody is being served; this system counts niceness by thread.
  ErrandQueue() {
    asio::post(worker, [] { setpriority(PRIO_PROCESS, 0, kNiceness); });
  }
  asio::thread_pool worker{1};
  size_t length = 0;  // with the one under way
};

// What the connections of a listener share.
struct Traffic {
  HttpHandler& handler;
  ErrandQueue &errands, &newAccounts;
  std::list<Connection*> connections;           // the one that was answered longest ago first
  std::map<int64_t, Connection*> uploads;       // by account
  size_t kept = 0;                              // bytes of requests and answers under way
  std::optional<Clock::time_point> lastAnswer;  // none once the handler has been told of the quiet
};

// Reads a request, answers it, and reads the next. It lives as long as one of its operations is under way.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(tcp::socket socket, Traffic& traffic) : socket_(std::move(socket)), traffic_(traffic) {
    place_ = traffic.connections.insert(traffic.connections.end(), this);
    error_code ignored;
    socket_.set_option(tcp::no_delay(true), ignored);
  }
  ~Connection() { Close(); }

  Clock::time_point lastAnswer() const { return lastAnswer_; }

  void ReadHead() {
    parser_.emplace();
    parser_->header_limit(kLargestHead);
    parser_->body_limit(UINT64_MAX);  // the handler is asked once the head is known
    http::async_read_header(socket_, buffer_, *parser_,
                            [self = shared_from_this()](error_code error, size_t) { self->OnHead(error); });
  }

  void Close() {
    if (!socket_.is_open()) return;
    error_code ignored;
    socket_.close(ignored);
    traffic_.connections.erase(place_);
    traffic_.kept -= std::exchange(kept_, 0);
    EndUpload();
  }

 private:
  // How much of a request or answer this connection holds in memory. When all together hold too much, the one
  // that holds most makes room: whoever wants to fill the memory moves too, and an honest rider sends little.
  void Keep(size_t bytes) {
    if (!socket_.is_open()) return;
    traffic_.kept += bytes - std::exchange(kept_, bytes);
    while (traffic_.kept > kMostKept) std::ranges::max(traffic_.connections, {}, &Connection::kept_)->Close();
  }

  void OnHead(error_code error) {
    if (!socket_.is_open() || error == http::error::end_of_stream) return;
    if (error) return Refuse(error == http::error::header_limit ? 431 : 400);
    const auto& head = parser_->get();
    // With these headers the size of the body isn't known before it has been read.
    if (head.count(http::field::transfer_encoding) || head.count(http::field::content_encoding))
      return Refuse(400);
    request_ = {.method = head.method_string(),
                .target = head.target(),
                .host = head[http::field::host],
                .authorization = head[http::field::authorization],
                .sequence = head["Seq"],
                .mac = head["Mac"],
                .language = head["ZAR-Language"],
                .fromHere = fromHere_};
    if (request_.language.empty()) request_.language = head[http::field::accept_language];
    if (parser_->is_done()) return Answer();
    const HttpHandler::Allowance allowance = traffic_.handler.MayUpload(request_);
    if (parser_->content_length().value_or(0) > allowance.bytes) return Refuse(413);
    if (allowance.account != 0) BeginUpload(allowance.account);
    if (head.count(http::field::expect)) return Send("HTTP/1.1 100 Continue\r\n\r\n", &Connection::ReadBody);
    ReadBody();
  }

  void BeginUpload(int64_t account) {
    if (auto other = traffic_.uploads.find(account); other != traffic_.uploads.end()) other->second->Close();
    traffic_.uploads[account] = this;
  }
  void EndUpload() {
    std::erase_if(traffic_.uploads, [this](const auto& upload) { return upload.second == this; });
  }

  void ReadBody() {
    buffer_.reserve(kLargestHead);  // its size is that of one read
    http::async_read_some(socket_, buffer_, *parser_,
                          [self = shared_from_this()](error_code error, size_t bytes) {
                            if (error || !self->socket_.is_open()) return;
                            if (self->parser_->is_done()) return self->Answer();
                            self->Keep(self->kept_ + bytes);
                            self->ReadBody();
                          });
  }

  void Answer() {
    EndUpload();
    Keep(0);
    request_.body = std::move(parser_->get().body());
    Respond();
  }

  void Respond() {
    std::optional<HttpResponse> answer = traffic_.handler.Respond(request_);
    if (!answer) return RunErrand();
    const HttpRequest served = std::move(request_);  // an idle connection keeps no body; assigning would
    HttpResponse& response = *answer;
    const auto& message = parser_->get();
    traffic_.lastAnswer = lastAnswer_ = Clock::now();
    traffic_.connections.splice(traffic_.connections.end(), traffic_.connections, place_);

    std::string headers =
        "Server-Time: " + std::to_string(response.serverTime) + "\r\nContent-Type: " + response.type + "\r\n";
    if (!response.location.empty()) headers += "Location: " + response.location + "\r\n";
    if (response.body.size() >= kWorthPacking && response.type == "application/json" &&
        message[http::field::accept_encoding].find("gzip") != std::string::npos) {
      response.body = engine::Gzip(response.body, 1);  // players wait for the answer
      headers += "Content-Encoding: gzip\r\n";
    }
    bool again = message.keep_alive();
    Send(Head(response.status, response.body.size(), again, headers) + response.body,
         again ? &Connection::ReadHead : &Connection::HangUp);
  }

  // Slow work, such as hashing a password, runs beside the other requests.
  void RunErrand() {
    ErrandQueue& queue = request_.errands.forNewAccount ? traffic_.newAccounts : traffic_.errands;
    if (queue.length >= kMostErrands) return Refuse(503);
    ++queue.length;
    asio::post(queue.worker, [self = shared_from_this(), &queue]() mutable {
      self->request_.errands.Run();
      auto thread = self->socket_.get_executor();
      asio::post(thread, [self = std::move(self), &queue] {
        --queue.length;
        if (self->socket_.is_open()) self->Respond();
      });
    });
  }

  void Refuse(int status) { Send(Head(status, 0, false, ""), &Connection::HangUp); }

  // Whoever calls one of this machine's addresses from that same address sits at it.
  bool IsFromHere() const {
    error_code error;
    const auto caller = socket_.remote_endpoint(error).address();
    return !error && caller == socket_.local_endpoint(error).address() && !error;
  }

  static std::string Head(int status, size_t length, bool again, const std::string& headers) {
    std::string reason = http::obsolete_reason(http::int_to_status(status));
    return "HTTP/1.1 " + std::to_string(status) + " " + reason + "\r\n" + headers +
           (status == 204 ? "" : "Content-Length: " + std::to_string(length) + "\r\n") +
           (again ? "\r\n" : "Connection: close\r\n\r\n");
  }

  void Send(std::string bytes, void (Connection::*next)()) {
    outgoing_ = std::move(bytes);
    auto part = [this](error_code error, size_t) {
      Keep(outgoing_.size());
      return error ? 0 : kLargestPart;
    };
    asio::async_write(socket_, asio::buffer(outgoing_), part,
                      [self = shared_from_this(), next](error_code error, size_t) {
                        std::string().swap(self->outgoing_);
                        self->Keep(0);
                        if (!error) (self.get()->*next)();
                      });
  }

  // Closing with unread bytes would reset the connection, and the other side would never see the answer.
  void HangUp() {
    error_code ignored;
    socket_.shutdown(tcp::socket::shutdown_send, ignored);
    Discard();
  }

  void Discard() {
    buffer_.clear();
    socket_.async_read_some(buffer_.prepare(kLargestHead),
                            [self = shared_from_this()](error_code error, size_t) {
                              if (!error) self->Discard();
                            });
  }

  tcp::socket socket_;
  const bool fromHere_ = IsFromHere();
  Traffic& traffic_;
  std::list<Connection*>::iterator place_;
  Clock::time_point lastAnswer_ = Clock::now();
  boost::beast::flat_buffer buffer_{2 * kLargestHead};
  std::optional<http::request_parser<http::string_body>> parser_;
  HttpRequest request_;
  std::string outgoing_;
  size_t kept_ = 0;  // bytes
};

}  // namespace

class HttpListener::Implementation {
 public:
  Implementation(const std::string& address, int port, HttpHandler& handler, SideDoor& sideDoor)
      : traffic_{handler, errands_, newAccounts_},
        sideDoor_(sideDoor),
        sideSocket_(events_, sideDoor.Socket()) {
    error_code error;
    tcp::endpoint endpoint(asio::ip::make_address(address, error), static_cast<uint16_t>(port));
    if (!error) acceptor_.open(endpoint.protocol(), error);
    if (!error) acceptor_.set_option(tcp::acceptor::reuse_address(true), error);  // right after a restart
    if (!error) acceptor_.set_option(tcp::acceptor::send_buffer_size(kSendBuffer), error);  // of each line
    if (!error) acceptor_.bind(endpoint, error);
    if (!error) acceptor_.listen(tcp::acceptor::max_listen_connections, error);
    if (error)
      throw std::runtime_error("can't listen on " + address + ", port " + std::to_string(port) + ": " +
                               error.message());
    port_ = acceptor_.local_endpoint().port();
    Accept();
    Tidy();
    WaitAtSideDoor();
    LookNowAndThen();
    thread_ = std::thread([this] { events_.run(); });
  }

  ~Implementation() {
    events_.stop();
    thread_.join();
    sideSocket_.release();  // it is the door's
  }

  int port() const { return port_; }

 private:
  // When there is no room, the connection that has been idle longest makes some: its game opens another.
  void Accept() {
    acceptor_.async_accept([this](error_code error, tcp::socket socket) {
      bool full = error == asio::error::no_descriptors || traffic_.connections.size() >= kMostConnections;
      if (full && !traffic_.connections.empty()) traffic_.connections.front()->Close();
      if (!error) std::make_shared<Connection>(std::move(socket), traffic_)->ReadHead();
      Accept();
    });
  }

  void Tidy() {
    while (!traffic_.connections.empty() &&
           Clock::now() - traffic_.connections.front()->lastAnswer() > kPatience)
      traffic_.connections.front()->Close();
    if (traffic_.lastAnswer && Clock::now() - *traffic_.lastAnswer >= kQuiet) {
      traffic_.lastAnswer.reset();
      traffic_.handler.OnQuiet();
    }
    timer_.expires_after(kQuiet);
    timer_.async_wait([this](error_code) { Tidy(); });
  }

  void WaitAtSideDoor() {
    sideSocket_.async_wait(asio::posix::stream_descriptor::wait_read, [this](error_code error) {
      if (error) return;
      sideDoor_.Look();
      WaitAtSideDoor();
    });
  }

  void LookNowAndThen() {
    if (sideDoor_.InUse()) sideDoor_.Look();
    sideTimer_.expires_after(sideDoor_.InUse() ? Clock::duration(kBeat) : Clock::duration(kQuiet));
    sideTimer_.async_wait([this](error_code) { LookNowAndThen(); });
  }

  Traffic traffic_;  // outlives the events, which own the connections
  asio::io_context events_{1};
  ErrandQueue errands_, newAccounts_;
  tcp::acceptor acceptor_{events_};
  asio::steady_timer timer_{events_};
  SideDoor& sideDoor_;
  asio::posix::stream_descriptor sideSocket_;
  asio::steady_timer sideTimer_{events_};
  std::thread thread_;
  int port_ = 0;
};

HttpListener::HttpListener(const std::string& address, int port, HttpHandler& handler, SideDoor& sideDoor)
    : implementation_(std::make_unique<Implementation>(address, port, handler, sideDoor)) {}
HttpListener::~HttpListener() = default;
int HttpListener::port() const { return implementation_->port(); }

}  // namespace server
