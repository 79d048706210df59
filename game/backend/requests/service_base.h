#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/json.h"
#include "game/backend/progress_tracking.h"
#include "game/backend/requests/network_client.h"
#include "game/backend/requests/network_error_codes.h"
#include "game/data/text.h"

namespace game {

// The first parameter of a routine that uses it for nothing but to live and die with it.
using RunsOn = Component&;

// One subject of the backend: player, ghosts, shop. The network client makes and keeps one object of each
// service; everybody else talks to its static functions.
//
// An operation that takes time is a routine that runs on the component given first, and dies with it.
class ServiceBase {
 public:
  explicit ServiceBase(NetworkClient& client) : networkClient(client) {}
  virtual ~ServiceBase() = default;
  engine::Component& RoutineHost() const { return networkClient; }

  // An answer came but couldn't be used: shows the popup that reloads the game.
  static void HandleNetworkException(long code, std::string_view exception, const std::string& url = {});

 protected:
  // The answer of a request that has succeeded. One that can't be read is reported, and the routine
  // abandoned.
  template <class T>
  static T AnswerOf(const Request& request, long code) {
    T answer;
    if (!ReadAnswer(request->answer, answer, code, request->url)) throw Abandoned();
    return answer;
  }
  // For handlers. False after reporting what is wrong with it; their request has failed then. What the answer
  // tells of season and achievements is taken over here.
  template <class T>
  static bool ReadAnswer(std::string_view text, T& answer, long code, const std::string& url = {}) {
    std::string error = "null is no answer";
    if (IsJsonNull(text) || !engine::FromJson(text, answer, &error)) {
      HandleNetworkException(code, error, url);
      return false;
    }
    ProgressTracking::Take(answer);
    return true;
  }
  // The usual operation. `take` gets the answer before the request completes, also when the routine that
  // asked is gone by then, so what the server has booked always reaches the record. An answer that can't be
  // read, and whatever `take` throws, is reported with `code`; `co_await Completed(request)` goes on after
  // that too.
  template <class T, class Take>
  static Request Get(const std::string& url, long code, Take take, RequestEntry::Actions refusals = {}) {
    return Network().SendGet(url, Reading<T>(url, code, std::move(take)), std::move(refusals));
  }
  template <class T, class Take>
  static Request Post(const std::string& url, long code, Take take, std::string body = {},
                      RequestEntry::Actions refusals = {}) {
    return Network().SendPost(url, std::move(body), Reading<T>(url, code, std::move(take)),
                              std::move(refusals));
  }
  // Throws without a network manager in the scene: the caller ends, the game goes on.
  static NetworkManager& Network();
  // Server address, path and query: Url("/api/bikes/unlock", {{"bikeId", id}}). Values are percent-encoded.
  using Query = std::vector<std::pair<std::string_view, std::string>>;
  static std::string Url(std::string_view path, const Query& query = {});

  static std::string QueryValue(bool value) { return value ? "True" : "False"; }

  NetworkClient& networkClient;

 private:
  template <class T, class Take>
  static RequestEntry::Handler Reading(std::string url, long code, Take take) {
    return [url = std::move(url), code, take = std::move(take)](const std::string& text) mutable {
      T answer;
      if (!ReadAnswer(text, answer, code, url)) return;
      try {
        take(answer);
      } catch (const std::exception& error) {
        HandleNetworkException(code, error.what(), url);
      }
    };
  }
};

// Keeps the one instance that the static functions of T work on.
template <class T>
class Service : public ServiceBase {
 public:
  static T* Instance() { return static_cast<T*>(instance_); }

 protected:
  explicit Service(NetworkClient& client) : ServiceBase(client) {
    if (!instance_) instance_ = this;
  }
  ~Service() override {
    if (instance_ == this) instance_ = nullptr;
  }

 private:
  static inline Service* instance_ = nullptr;
};

// One line in the service's .cpp. Order among all services; the low ones are made first.
#define SERVICE(order, Class)                                                                    \
  [[maybe_unused]] static const bool registered##Class = ::game::NetworkClient::RegisterService( \
      order, [](::game::NetworkClient& client) -> std::unique_ptr<::game::ServiceBase> {         \
        return std::make_unique<Class>(client);                                                  \
      })

}  // namespace game
