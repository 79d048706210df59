/*
 * Carries requests from the queue to their end. The Send methods fill an entry, and QueueRequest
 * numbers and signs it and puts it into pending_. Once a frame UpdateRequestQueue sends what may
 * go, and a routine per attempt waits for the answer and hands it to FinishAttempt. From there an
 * entry completes, goes back to pending_ for another attempt, or ends in HandleError. POSTs also
 * stand in posts_ from queueing until they complete or are dropped, which keeps them in order
 * across retries.
 */
#include "game/backend/requests/network_manager.h"

#include <algorithm>
#include <charconv>

#include "engine/core/build_settings.h"
#include "engine/core/object.h"
#include "engine/core/preferences.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "engine/net/gzip.h"
#include "engine/net/http.h"
#include "engine/text/unicode.h"
#include "game/backend/requests/network_client.h"
#include "game/backend/requests/network_error_codes.h"
#include "game/backend/requests/unsent.h"
#include "game/foundation/build_info.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/log.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

using State = RequestEntry::RequestState;

COMPONENT(NetworkManager);

namespace {

// The server means it: asking again wouldn't change the answer.
constexpr long kNeverRetried[] = {400, 401, 403, 405, 406, 409, 410, 444, 503, 507, 555, 566};

// None when the body is marked as packed but damaged.
std::optional<std::string> Unpack(const HttpResponse& response) {
  // A body that is marked as gzip but doesn't look like it is passed on as it stands.
  if (response.Header("Content-Encoding") != "gzip" || !IsGzip(response.body)) return response.body;
  return Gunzip(response.body);
}

// None for what is no number, or no time that a calendar knows.
std::optional<int64_t> ReadTime(std::string_view text) {
  constexpr int64_t kYear10000 = 253'402'300'800;
  // The -1 also catches what from_chars rejects: for an empty text or a number too large for 64
  // bits it leaves the value alone, and the check for negatives refuses it. A text like "12x"
  // fails because the end isn't reached.
  int64_t seconds = -1;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
  if (end != text.data() + text.size() || seconds < 0 || seconds >= kYear10000) return std::nullopt;
  return seconds;
}

// Whatever stands between game and server may answer with a whole web page: the popup needs room for its
// button.
std::string Shortened(std::string text) {
  constexpr size_t kLongest = 200;  // bytes
  if (text.size() <= kLongest) return text;
  return text.substr(0, CharacterStart(text, kLongest)) + "…";
}

Request NewEntry(std::string method, std::string url, RequestEntry::Handler handler) {
  auto entry = std::make_shared<RequestEntry>();
  entry->method = std::move(method);
  entry->url = std::move(url);
  entry->handler = std::move(handler);
  return entry;
}

}  // namespace

const std::string& NetworkManager::HmacKey() {
  static const std::string key = FromHex(BuildSettings::Get("signingKey")).value_or("");
  return key;
}

void NetworkManager::OnCreated() {
  // A second manager removes its own object and leaves the first one's queue alone.
  if (instance_) {
    object().Destroy();
    return;
  }
  instance_ = this;
}

// What the player did last still goes out, in its order, and so does what others queue when they hear of the
// end.
void NetworkManager::OnAppQuit() {
  // Set before anything is sent, so that QueueRequest sends new POSTs directly from now on instead
  // of leaving them to a frame that won't come.
  leaving_ = true;
  for (const Request& entry : std::exchange(posts_, {})) {
    if (entry->state == State::HandlingError) break;  // the rest may build on it
    // A POST that is waiting for its retry goes out at once, without the pause. One already on its
    // way isn't sent twice.
    if (!InFlight(entry) && !entry->Ended()) SendWhileLeaving(entry);
  }
  pending_.clear();
}

void NetworkManager::SendWhileLeaving(const Request& entry) {
  HttpRequest request = MakeNewRequest(*entry);
  // Each call names the POST before it, starting with the last one sent in normal play, to keep
  // the order without frames. No routine waits for these answers, so no handler runs for them.
  request.after = lastPost_;
  lastPost_ = HttpCall::Send(std::move(request));
}

void NetworkManager::Initialize() {
  // Comes first: a routine still waiting for an answer would otherwise go on to finish an entry
  // that is dropped below. The sequence number isn't reset, so numbers go on rising after a
  // reload.
  StopRoutines();
  for (std::vector<Request>* list : {&pending_, &inFlight_}) {
    for (const Request& entry : std::exchange(*list, {})) {
      entry->Dispose();
      entry->ReleaseCallbacks();
    }
  }
  posts_.clear();
  LoadVariables();
  initialized_ = true;
  Upstairs<UiCalls>().ShowConnectionLost(false);
}

void NetworkManager::LoadVariables() {
  // The present value is the fallback, so a setting that was never stored keeps its default.
  NetworkTimeout = Preferences::GetInt(KEY_NETWORK_TIMEOUT, NetworkTimeout);
  RetryCount = Preferences::GetInt(KEY_NETWORK_RETRY, RetryCount);
}

void NetworkManager::SetVariables(int timeout, int retryCount) {
  NetworkTimeout = timeout;
  RetryCount = retryCount;
  Preferences::SetInt(KEY_NETWORK_TIMEOUT, timeout);
  Preferences::SetInt(KEY_NETWORK_RETRY, retryCount);
  Preferences::Save();
}

Request NetworkManager::SendPost(std::string url, std::string json, RequestEntry::Handler handler,
                                 RequestEntry::Actions errorHandling, RequestEntry::Actions successHandling,
                                 std::string customAuthorizationToken) {
  Request entry = NewEntry(HTTP_METHOD_POST, std::move(url), std::move(handler));
  // Filled in before QueueRequest signs the payload, so that the signature covers the text that is
  // sent.
  entry->payload = json.empty() ? "{}" : std::move(json);
  entry->errorHandling = std::move(errorHandling);
  entry->successHandling = std::move(successHandling);
  entry->customAuthorizationToken = std::move(customAuthorizationToken);
  return QueueRequest(std::move(entry));
}

Request NetworkManager::SendPostBytes(std::string url, std::string bytes, RequestEntry::Handler handler,
                                      RequestEntry::Actions errorHandling,
                                      RequestEntry::Actions successHandling,
                                      std::string customAuthorizationToken) {
  Request entry = NewEntry(HTTP_METHOD_POST, std::move(url), std::move(handler));
  // MakeNewRequest prefers the bytes; this text is the body only when there are none.
  entry->payload = "{}";
  entry->binaryPayload = std::move(bytes);
  entry->errorHandling = std::move(errorHandling);
  entry->successHandling = std::move(successHandling);
  entry->customAuthorizationToken = std::move(customAuthorizationToken);
  return QueueRequest(std::move(entry));
}

Request NetworkManager::SendGet(std::string url, RequestEntry::Handler handler,
                                RequestEntry::Actions errorHandling, RequestEntry::Actions successHandling,
                                std::string customAuthorizationToken) {
  Request entry = NewEntry(HTTP_METHOD_GET, std::move(url), std::move(handler));
  entry->errorHandling = std::move(errorHandling);
  entry->successHandling = std::move(successHandling);
  entry->customAuthorizationToken = std::move(customAuthorizationToken);
  return QueueRequest(std::move(entry));
}

Request NetworkManager::SendGetUrl(std::string url, std::string hash, bool useAuthentication,
                                   RequestEntry::Handler handler) {
  Request entry = NewEntry(HTTP_METHOD_GET, std::move(url), std::move(handler));
  entry->dataVerificationHash = std::move(hash);
  entry->useAuthentication = useAuthentication;
  return QueueRequest(std::move(entry));
}

Request NetworkManager::SendGetUrlWithoutAuthentication(std::string url, std::string hash,
                                                        RequestEntry::Handler handler) {
  return SendGetUrl(std::move(url), std::move(hash), false, std::move(handler));
}

Request NetworkManager::SendGetUrlWithCustomHeaders(std::string url,
                                                    std::vector<std::pair<std::string, std::string>> headers,
                                                    RequestEntry::Handler handler) {
  Request entry = NewEntry(HTTP_METHOD_GET, std::move(url), std::move(handler));
  entry->customHeaders = std::move(headers);
  entry->useAuthentication = false;
  return QueueRequest(std::move(entry));
}

Request NetworkManager::SendPostUrlWithCustomHeaders(std::string url,
                                                     std::vector<std::pair<std::string, std::string>> headers,
                                                     std::string payload, RequestEntry::Handler handler) {
  Request entry = NewEntry(HTTP_METHOD_POST, std::move(url), std::move(handler));
  entry->payload = std::move(payload);
  entry->customHeaders = std::move(headers);
  entry->useAuthentication = false;
  return QueueRequest(std::move(entry));
}

Request NetworkManager::QueueRequest(Request entry) {
  bool isPost = entry->method == HTTP_METHOD_POST;
  if (isPost) {
    // Comes before the numbering below: a POST that this call queues here gets a lower number and
    // an earlier place in posts_.
    Unsent::Send();
    Unsent::lastPost_ = entry;
  }
  entry->sequenceNumber = ++sessionSequenceNumber_;
  // The signature covers the number, so it must follow the line above. Both are made once, and
  // each retry carries the same number and signature.
  entry->CalculateHMAC(HmacKey());
  entry->state = State::Pending;
  if (leaving_) {
    // A GET queued while leaving stays Pending and is not sent.
    if (isPost) SendWhileLeaving(entry);
    return entry;
  }
  pending_.push_back(entry);
  if (isPost) posts_.push_back(entry);
  return entry;
}

void NetworkManager::OnLateFrame() {
  if (initialized_) UpdateRequestQueue();
}

void NetworkManager::UpdateRequestQueue() {
  // Those behind a failed POST may build on it. They will never be sent, so nobody shall wait for them.
  auto failed = std::ranges::find(posts_, State::HandlingError, &RequestEntry::state);
  // The range starts with the failed POST itself and is empty when none has failed. Entries on
  // their way are spared here, since the server may already have them.
  for (const Request& entry : std::ranges::subrange(failed, posts_.end()))
    if (!InFlight(entry)) entry->Dispose();
  // A dropped POST must not hold up the others, nor be overtaken while the server may still be booking it.
  std::erase_if(posts_, [this](const Request& entry) {
    return entry->state == State::ReadyToDispose && !InFlight(entry);
  });
  for (size_t i = 0; i < pending_.size(); ++i)  // sending may fail at once and change the list
    if (CanSendRequest(*pending_[i])) SendRequest(pending_[i]);
  ClearReady();
}

bool NetworkManager::InFlight(const Request& entry) const {
  return std::ranges::find(inFlight_, entry) != inFlight_.end();
}

// An active entry leaves pending_ because inFlight_ and its routine hold it now; a failed attempt
// that may be repeated puts it back.
void NetworkManager::ClearReady() {
  std::erase_if(pending_, [](const Request& entry) {
    if (entry->Ended()) entry->ReleaseCallbacks();
    return entry->state == State::Active || entry->Ended();
  });
  // The sign depends on pending_ alone, so it can vanish while a retried request is still on its
  // way.
  if (pending_.empty()) Upstairs<UiCalls>().ShowConnectionLost(false);
}

bool NetworkManager::CanSendRequest(const RequestEntry& entry) const {
  if (entry.state != State::Pending && entry.state != State::Retrying) return false;
  if (std::ssize(inFlight_) >= MAX_SIMULTANEOUS_CONNECTIONS) return false;
  if (entry.method == HTTP_METHOD_GET) return true;
  // A POST waits for all before it, unless they say the very same: among those the order can't matter.
  for (const Request& post : posts_) {
    // Only older POSTs count. With A, A, B queued, both A may travel together, while B waits until
    // both have left posts_. An A that waits for its retry holds B up as well.
    if (post.get() == &entry) break;
    if (!post->Equals(entry)) return false;
  }
  return true;
}

// Takes the entry by value, because the caller passes an element of pending_, and that list may
// change while this runs.
void NetworkManager::SendRequest(Request entry) {
  std::shared_ptr<const HttpCall> call;
  try {
    call = HttpCall::Send(MakeNewRequest(*entry));
  } catch (const std::exception& exception) {
    // An exception here means that no attempt began, so there is no retry and the entry never
    // enters inFlight_.
    return HandleError(entry, NetworkErrorCodes::BadRequest, exception.what());
  }
  if (entry->method == HTTP_METHOD_POST) lastPost_ = call;
  // List and state are set before the routine starts. If the call were done at once, FinishAttempt
  // would otherwise look for an entry that isn't listed yet, and its slot would stay taken.
  inFlight_.push_back(entry);
  entry->state = State::Active;
  task_SendHttpRequest(std::move(entry), std::move(call));
}

HttpRequest NetworkManager::MakeNewRequest(const RequestEntry& entry) {
  HttpRequest request;
  request.url = entry.url;
  request.method = entry.method;
  // A stored timeout of 0 or less becomes one second.
  request.timeout = static_cast<float>(std::max(NetworkTimeout, 1));
  if (entry.method == HTTP_METHOD_POST) {
    request.body = entry.binaryPayload.empty() ? entry.payload : entry.binaryPayload;
    if (request.body.empty()) request.body = "{}";
  }
  AddRequestHeaders(entry, request);
  return request;
}

void NetworkManager::AddRequestHeaders(const RequestEntry& entry, HttpRequest& request) {
  if (!entry.customHeaders.empty()) {
    // These replace the whole set below, so number, signature and token stay behind too.
    request.headers = entry.customHeaders;
    return;
  }
  if (userAgent_.empty())
    userAgent_ = std::string(PlatformHelper::Name()) + " " + BuildInfo::Version() + " " +
                 BuildInfo::buildNumber + " gzip";
  std::string token = entry.customAuthorizationToken;
  // The session's token is added only for addresses under the game server. The slash matters:
  // without it, a longer host name that begins with the same text would match as well. A custom
  // token goes wherever its request goes.
  if (token.empty() && entry.url.starts_with(NetworkClient::SERVER_ADDRESS + "/")) token = AccessToken;

  request.headers = {{"Seq", std::to_string(entry.sequenceNumber)},
                     {"Client-Version", BuildInfo::Version()},
                     {"Content-Type", "application/json"},
                     {"Accept-Encoding", "gzip"},
                     {"User-Agent", userAgent_}};
  if (entry.useAuthentication && !token.empty())
    request.headers.emplace_back("authorization", "Bearer " + token);
  if (!entry.hmac.empty()) request.headers.emplace_back("Mac", entry.hmac);
}

// Entry and call are taken by value, because the routine lives on after its caller has returned
// and references would dangle.
Routine NetworkManager::task_SendHttpRequest(Request entry, std::shared_ptr<const HttpCall> call) {
  std::function<bool()> answered = [call] { return call->done(); };
  co_await Until(answered);
  FinishAttempt(entry, call->response());
}

void NetworkManager::FinishAttempt(const Request& entry, const HttpResponse& response) {
  // Frees one of the four slots before the sender's code runs, whatever the outcome.
  std::erase(inFlight_, entry);
  if (entry->Ended()) return entry->ReleaseCallbacks();  // its sender has dropped it
  entry->status = response.status;
  if (response.status != 0) Unsent::lineLost_ = false;
  // A refusal tells the time too: what the game believed to be on has ended.
  std::optional<int64_t> seconds = ReadTime(response.Header(SERVER_TIME));
  // Done before the outcome is handled, so that handlers and actions already see the new time.
  if (seconds && TimeStampHandler) TimeStampHandler->SetTimeStamp(*seconds);
  std::optional<std::string> unpacked = Unpack(response);
  if (response.status < 200 || response.status > 299) {
    task_HandleWebRequestError(entry, response.status, response.error, unpacked.value_or(""),
                               response.status != 0);
    return;
  }
  bool intact =
      unpacked && (entry->dataVerificationHash.empty() || VerifyData(*unpacked, entry->dataVerificationHash));
  if (!intact) {
    task_HandleWebRequestError(entry, NetworkErrorCodes::DataVerificationFailed, "", unpacked.value_or(""),
                               true);
    return;
  }

  // The lambda may hold references because RequestComplete runs it before returning. The action
  // for the exact status comes first, then the handler; the body is kept in answer only if there
  // is no handler.
  RequestComplete(entry, [&] {
    auto action = entry->successHandling.find(response.status);
    if (action != entry->successHandling.end() && action->second) action->second();

    if (entry->handler) {
      entry->handler(*unpacked);
    } else {
      entry->answer = *std::move(unpacked);
    }
  });
}

bool NetworkManager::VerifyData(std::string_view bytes, std::string_view verificationHash) {
  return Sha256Hex(bytes) == verificationHash;
}

Routine NetworkManager::task_HandleWebRequestError(Request entry, long errorCode, std::string errorMsg,
                                                   std::string body, bool answered) {
  // The sender's own action takes precedence over retries and popup, even for codes that would be
  // tried again. An entry with an empty function is enough to swallow the error.
  auto action = entry->errorHandling.find(errorCode);
  if (action != entry->errorHandling.end()) {
    RequestComplete(entry, action->second);
    co_return;
  }
  if (!body.empty()) errorMsg += ": " + Shortened(std::move(body));
  if (std::ranges::find(kNeverRetried, errorCode) != std::end(kNeverRetried)) {
    HandleError(entry, errorCode, errorMsg);
    co_return;
  }

  ++entry->errorCount;
  entry->state = State::WaitingRetry;
  // RetryCount counts attempts, the first included: with 3, the first and second failures lead to
  // another try and the third is final. With 1 or 0 there is a single attempt.
  if (entry->errorCount < RetryCount) {
    Upstairs<UiCalls>().ShowConnectionLost(true);
    AnalyticsHit::NetworkRequestRetry(entry->url, entry->errorCount);
    Log::log(entry->url.substr(0, entry->url.find('?')) + " is sent again after error " +
                 std::to_string(errorCode),
             Log::LogType::Network);
    // An entry whose attempt failed before ClearReady ran is still listed, and must not be listed
    // twice.
    if (std::ranges::find(pending_, entry) == pending_.end()) pending_.push_back(entry);
    try {
      // Only silence calls for this; a server that answered with an error is awake, and just the
      // pause below applies.
      if (!answered) co_await Upstairs<BootCalls>().WakeServer(*this);
    } catch (const Abandoned&) {
      entry->state = State::HandlingError;  // the popup says why, better than this could
      co_return;
    }
    co_await RealSeconds(ERROR_RETRY_COOLDOWN);
    if (entry->state == State::WaitingRetry)
      entry->state = State::Retrying;  // its sender may have dropped it
    co_return;
  }
  if (!answered) {
    // Stays set until FinishAttempt sees an answer with a status, be it an error.
    Unsent::lineLost_ = true;
    errorCode = NetworkErrorCodes::NoConnection;
    errorMsg = LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET");
  }
  HandleError(entry, errorCode, errorMsg);
}

void NetworkManager::RequestComplete(const Request& entry, const std::function<void()>& work) {
  answerUnusable_ = false;
  try {
    if (work) work();
  } catch (const Abandoned&) {
    // Abandoned ends the request as Failed without the popup, just as NoteUnusableAnswer does.
    // Other standard exceptions go to HandleError.
    answerUnusable_ = true;
  } catch (const std::exception& exception) {
    Log::Error("NetworkManager", "handling an answer failed: " + std::string(exception.what()));
    return HandleError(entry, NetworkErrorCodes::BadRequest,
                       LocalizationHelper::Find("API_MESSAGE_RELOAD_REQUIRED"));
  }
  // Lets the next POST have its turn. The path through HandleError leaves the entry in posts_,
  // where UpdateRequestQueue finds it and drops those behind it.
  std::erase(posts_, entry);
  entry->state = answerUnusable_ ? State::Failed : State::Completed;
  // Only now, after work has returned: work may be a function stored in the entry's own
  // errorHandling.
  entry->ReleaseCallbacks();
}

void NetworkManager::HandleError(const Request& entry, long errorCode, const std::string& errorMsg) {
  // The state is set even without an ErrorHandler, so a failed POST stops those behind it whether
  // or not a popup appears.
  entry->state = State::HandlingError;
  entry->ReleaseCallbacks();
  if (ErrorHandler) ErrorHandler->HandleNetworkError(errorCode, errorMsg, *entry);
}

}  // namespace game
