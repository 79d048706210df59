/*
 * Declares small components for trying out logins, an image download and a web view. They don't
 * depend on each other, and each has one action for its button. Logins and the download run as
 * private routines that the click starts and doesn't wait for.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "game/backend/web/web_view_service.h"
#include "game/telemetry/hits/hit.h"

// For developers: a button for each login and for the web, and a dialog with what came of it.
namespace game {

// Enough for the Ref below; the source file includes the whole class.
class WebImage;

class DebugAppleSignIn : public Component, public ActionTarget {
 public:
  FIELDS(DebugAppleSignIn)
  ACTIONS(OnClick)
  void OnClick() { task_Login(); }

 private:
  Routine task_Login();
};

class DebugFacebook : public Component, public ActionTarget {
 public:
  FIELDS(DebugFacebook, buttonFaceLogin, buttonFaceLogout)
  ACTIONS(OnClick)
  Ref<Object> buttonFaceLogin, buttonFaceLogout;

  void OnStarted() override;
  void OnClick();
  // True shows the button for logging out, false the one for logging in.
  void SetFace(bool loggedIn);

 private:
  Routine task_Login();
};

class DebugZAR : public Component, public ActionTarget {
 public:
  FIELDS(DebugZAR, loginSource)
  ACTIONS(OnClick_Login)
  AnalyticsHit::LoginSource loginSource = AnalyticsHit::LoginSource::Debug;

  void OnClick_Login() { task_Login(); }

 private:
  Routine task_Login();
};

class DebugDownloadWebImage : public Component, public ActionTarget {
 public:
  FIELDS(DebugDownloadWebImage, webImage, imageUrl)
  ACTIONS(OnClick_BeginDownload)
  Ref<WebImage> webImage;
  // Completed by WebViewService::FullAddress before the download.
  std::string imageUrl;

  void OnClick_BeginDownload() { task_Download(); }

 private:
  Routine task_Download();
};

class DebugWebView : public Component, public ActionTarget {
 public:
  FIELDS(DebugWebView, interceptedMessage)
  ACTIONS(OnClick_OpenDebugView)
  bool interceptedMessage = false;

  void OnClick_OpenDebugView();
  // Speaks up only if no message came since the view was opened.
  void OnWebViewClosed();
  void OnWebViewMessage(const WebViewService::WebViewMessage& message);
};

}  // namespace game
