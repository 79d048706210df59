#include "engine/net/http.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <map>
#include <string>
#include <thread>

#include "engine/core/engine.h"

using namespace engine;

namespace {

// A server on a free port that tells what it was sent.
class Http : public testing::Test {
 protected:
  Http() {
    auto echo = [](const httplib::Request& request, httplib::Response& response) {
      std::string text = request.method + " " + request.target + "\n";
      const std::map<std::string, std::string> headers(request.headers.begin(), request.headers.end());
      for (const auto& [name, value] : headers)
        if (name != "REMOTE_ADDR" && name != "REMOTE_PORT" && name != "LOCAL_ADDR" && name != "LOCAL_PORT")
          text += name + "=" + value + "\n";
      response.set_header("Server-Time", "123");
      response.set_content(text + "\n" + request.body, "text/plain");
    };
    server.Get("/echo.*", echo);
    server.Post("/echo.*", echo);
    server.Get("/slow", [](const httplib::Request&, httplib::Response&) {
      std::this_thread::sleep_for(std::chrono::milliseconds(400));
    });
    server.Get("/held", [this](const httplib::Request&, httplib::Response&) { released.wait(false); });
    server.Get("/gone", [](const httplib::Request&, httplib::Response& response) {
      response.status = 410;
      response.set_content("over", "text/plain");
    });
    server.Get("/moved",
               [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/echo"); });
    server.set_keep_alive_max_count(1);
    server.Post("/last", [this](const httplib::Request&, httplib::Response&) {
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
      lastWordHeard = true;
    });
    port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();  // it couldn't be stopped before
  }
  ~Http() override {
    server.stop();
    thread.join();
  }

  std::string Url(std::string path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

  HttpResponse Answer(HttpRequest request) {
    auto call = HttpCall::Send(std::move(request));
    for (int frame = 0; frame < 1000 && !call->done(); ++frame) engine->Frame(1.0f / 60);
    EXPECT_TRUE(call->done());
    return call->response();
  }

  std::atomic<bool> lastWordHeard = false, released = false;
  httplib::Server server;
  int port = 0;
  std::thread thread;
  std::unique_ptr<Engine> engine =
      std::make_unique<Engine>(EngineOptions{.headless = true, .content = CONTENT_DIR});
};

}  // namespace

TEST_F(Http, SendsExactlyWhatItWasGiven) {
  HttpResponse response = Answer({.url = Url("/echo/../echo?a=%7Eb&c=1,2"),
                                  .method = "POST",
                                  .headers = {{"Seq", "7"}, {"Content-Type", "application/json"}},
                                  .body = std::string("{\0}", 3)});
  EXPECT_EQ(response.status, 200);
  EXPECT_EQ(response.error, "");
  EXPECT_EQ(response.Header("server-time"), "123");
  EXPECT_EQ(response.body,
            "POST /echo/../echo?a=%7Eb&c=1,2\nContent-Length=3\nContent-Type=application/json\nHost=" +
                Url("").substr(7) + "\nSeq=7\n\n" + std::string("{\0}", 3));
}

TEST_F(Http, TellsAStatusFromNoAnswer) {
  HttpResponse gone = Answer({.url = Url("/gone")});
  EXPECT_EQ(gone.status, 410);
  EXPECT_EQ(gone.body, "over");
  EXPECT_EQ(gone.error, "410 Gone");

  HttpResponse slow = Answer({.url = Url("/slow"), .timeout = 0.1f});
  EXPECT_EQ(slow.status, 0);
  EXPECT_NE(slow.error, "");

  for (std::string url : {std::string("http://127.0.0.1:1/"), std::string("file:///etc/hostname"),
                          std::string("nonsense:"), std::string()}) {
    HttpResponse response = Answer({.url = url});
    EXPECT_EQ(response.status, 0) << url;
    EXPECT_EQ(response.body, "") << url;
    EXPECT_NE(response.error, "") << url;
  }
}

TEST_F(Http, RefusesHeadersWithLineBreaks) {
  HttpResponse response = Answer({.url = Url("/echo"), .headers = {{"Name", "a\r\nOther: b"}}});
  EXPECT_EQ(response.status, 0);
}

TEST_F(Http, FollowsOnlyAsManyRedirectsAsAllowed) {
  EXPECT_EQ(Answer({.url = Url("/moved")}).status, 302);
  EXPECT_EQ(Answer({.url = Url("/moved"), .redirects = 3}).status, 200);
}

TEST_F(Http, NeverHoldsUpAFrameAndMayBeAbandoned) {
  std::vector<std::shared_ptr<const HttpCall>> calls;
  for (int i = 0; i < 20; ++i) calls.push_back(HttpCall::Send({.url = Url(i % 2 ? "/held" : "/echo")}));
  engine->Frame(0.001f);
  EXPECT_FALSE(calls[1]->done()) << "the frame has waited for it to fail";
  released = true;
  released.notify_all();
  calls.resize(1);
  for (int frame = 0; frame < 1000 && !calls[0]->done(); ++frame) engine->Frame(1.0f / 60);
  EXPECT_EQ(calls[0]->response().status, 200);
}

TEST_F(Http, WhatWasSentLastStillArrivesWhenTheGameEnds) {
  HttpCall::Send({.url = Url("/slow")});
  HttpCall::Send({.url = Url("/last"), .method = "POST", .body = "{}"});
  engine.reset();
  EXPECT_TRUE(lastWordHeard);
}
