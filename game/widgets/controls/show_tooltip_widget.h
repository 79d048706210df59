/*
 * Offers a button that opens a tooltip from a sprite and a text key, and a second one with both
 * fixed. Both end in the static Explain, which needs no widget.
 */
#pragma once

#include <string>

#include "engine/ui/selectable.h"
#include "game/data/data_constants.h"

namespace game {

class ITooltipWidget {
 public:
  virtual void OnClick_ShowTooltip() = 0;
  virtual void ShowTooltip(const std::string& tooltipTextKey) = 0;
  virtual void SetText(const std::string& tooltipTextKey) = 0;

 protected:
  // Protected, so that outside code can't delete a widget through this interface.
  virtual ~ITooltipWidget() = default;
};

// A button that explains something in a bubble.
class ShowTooltipWidget : public engine::Component, public ITooltipWidget, public engine::ActionTarget {
 public:
  FIELDS(ShowTooltipWidget, tooltipSprite, tooltipText)
  ACTIONS(OnClick_ShowTooltip)
  std::string tooltipSprite;
  std::string tooltipText;  // a key

  void OnClick_ShowTooltip() override { ShowTooltip(tooltipText); }
  // Shows the given key without storing it.
  void ShowTooltip(const std::string& tooltipTextKey) override { Explain(tooltipSprite, tooltipTextKey); }
  // Takes effect at the next click; a bubble already open keeps its text.
  void SetText(const std::string& tooltipTextKey) override { tooltipText = tooltipTextKey; }
  static void Explain(const std::string& sprite, const std::string& textKey);
};

// Says what store tokens are good for.
class StoreTokenView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(StoreTokenView)
  ACTIONS(OnClick)
  static constexpr const char* SPRITE_KEY = KEY_CURRENCY_STORE_TOKENS;
  static constexpr const char* TOOLTIP_LOCALIZATION_KEY = "TOOLTIP_TOKEN_STORE_CURRENCY";
  void OnClick();
};

}  // namespace game
