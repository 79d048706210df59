#pragma once

namespace game {

// What covers what. Pages count up from the first as they are stacked, and so do the dialogs among them.
struct CanvasOrder {
  static constexpr int Welcome = 45;  // terms and sign-in of the first start, which open dialogs
  static constexpr int Pages = 50;
  static constexpr int Header = 100;
  static constexpr int Popups = 200;
  static constexpr int Tooltip = 300;
  static constexpr int Tutorial = 380;
  static constexpr int Highlight = 390;
  static constexpr int MentorDialog = 400;
  static constexpr int Consent = 450;
  static constexpr int Fader = 500;
  static constexpr int Loading = 600;
  static constexpr int WebView = 650;
  static constexpr int Busy = 700;
  static constexpr int Video = 750;
  static constexpr int NetworkError = 800;
};

}  // namespace game
