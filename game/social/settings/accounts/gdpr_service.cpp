/*
 * Sends a player's request for a copy or the deletion of his data and shows the outcome in a
 * message box. Both public senders go through task_SendRequest, which posts the request, waits,
 * and hands the status to OnRequestComplete or OnDeletionComplete. A pending deletion can be
 * confirmed there, which sends it again with force, and the answer takes the same path.
 */
#include "game/social/settings/accounts/gdpr_service.h"

#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/web/web_view_service.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/popups/message_box.h"

namespace game {

SERVICE(11, GdprService);

namespace {

struct PlayerEventState {
  FIELDS(PlayerEventState, email, force)
  std::string email;
  bool force = false;
};

struct RequestResponse {
  FIELDS(RequestResponse, status)
  std::string status;
};

// An empty key gives an empty text without a lookup, which is what Tell("", "") relies on.
std::string Localized(const char* key) { return *key ? LocalizationHelper::Find(key) : ""; }

void Tell(const char* title, const char* text, std::function<void()> onOk = {}) {
  MessageBoxPopup::Tell(Localized(title), Localized(text), "BUTTON_CONTINUE", std::move(onOk));
}

}  // namespace

// They run on the network client: the page may be closed before the answer comes.
void GdprService::Async_SendDeletionRequest() {
  if (Instance()) task_SendRequest(Instance()->networkClient, RequestType::DataDeletion, "");
}

void GdprService::Async_SendDataRequest(const std::string& email) {
  if (Instance()) task_SendRequest(Instance()->networkClient, RequestType::DataRequest, email);
}

void GdprService::OpenPrivacyPolicy() {
  WebViewService::OpenWebView(LocalizationHelper::Find("LINK_PRIVACY"));
}

// The address is taken by value, because the routine goes on after the caller's string may be
// gone.
Routine GdprService::task_SendRequest(RunsOn, RequestType type, std::string email) {
  constexpr long kNotFound = 404, kGone = 410;  // he has no data any more
  if (type == RequestType::Undefined) co_return;
  const bool copy = type == RequestType::DataRequest;
  const std::string body = ToJson(PlayerEventState{email, type == RequestType::DataDeletionForce});
  // The same table is asked again below, where either status counts as a finished deletion.
  RequestEntry::Actions gone = {{kNotFound, [] {}}, {kGone, [] {}}};
  Request request;
  {
    // The braces end the busy state before a dialog is shown.
    BusyScope busy;
    request =
        Network().SendPost(Url(copy ? "/api/gdpr/requestData" : "/api/gdpr/deleteData"), body, {}, gone);
    co_await Completed(request);
  }
  if (gone.contains(request->status)) co_return OnDeletionComplete(STATUS_OK);
  // Any status but OK and PENDING_REQUEST ends in the last branch of either handler, which passes
  // empty texts to the box.
  std::string status = AnswerOf<RequestResponse>(request, NetworkErrorCodes::BadRequest).status;
  copy ? OnRequestComplete(status) : OnDeletionComplete(status);
}

void GdprService::OnRequestComplete(const std::string& status) {
  if (status == STATUS_OK) {
    Tell("POPUP_CONFIRM_EMAIL_SENT_HEADER", "GDPR_DATA_REQUEST_SUCCESS");
    AnalyticsHit::UserDataRequested();
  } else if (status == STATUS_PENDING) {
    Tell("POPUP_CONFIRM_EMAIL_SENT_HEADER", "GDPR_DATA_REQUEST_FAILED");
  } else {
    Tell("", "");
  }
}

void GdprService::OnDeletionComplete(const std::string& status) {
  if (status == STATUS_OK) {
    // Runs from the dialog's button, not at the answer. The old login, name and cached analytics
    // are cleared before the reload, so that the new start doesn't pick them up.
    auto beginAnew = [] {
      ZARService::ClearState();
      AuthenticationService::Cookie().playerName.clear();
      AnalyticsCache::ClearDatas();
      Upstairs<BootCalls>().ReloadGame(true);
    };
    Tell("POPUP_CONFIRM_EMAIL_SENT_HEADER", "DELETE_DATA_CONFIRMATION", beginAnew);
    AnalyticsHit::UserDataDeleted();
  } else if (status == STATUS_PENDING) {
    auto confirm = [] {
      if (Instance()) task_SendRequest(Instance()->networkClient, RequestType::DataDeletionForce, "");
    };
    MessageBoxPopup::AskAgain(LocalizationHelper::Find("GDPR_DATA_DELETION_HEADER"),
                              LocalizationHelper::Find("GDPR_DATA_DELETION_WARNING"),
                              "POPUP_CONFIRM_DELETE_BUTTON", "POPUP_CONFIRM_EMAIL_CANCEL", confirm);
  } else {
    Tell("", "");
  }
}

}  // namespace game
