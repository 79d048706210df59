#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/scroll_rect.h"
#include "game/garage/bikes/bike_perks_widget.h"
#include "game/garage/bikes/paint/skin_purchase_widget.h"

namespace game {

class SkinSelectorPanel;

// One paint job in the row: a touch puts it on the bike, to keep or to try.
class SkinSelectorItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(SkinSelectorItem, picture, label, selectedText, lockSymbol, button, buttonFace, selectedObject,
         buttonColorDefault, buttonColorSelected, buttonColorPreview, textColorSelected, textColorAvailable,
         textColorLocked)
  ACTIONS(OnClick)
  Ref<Image> picture, buttonFace;
  Ref<Text> label, selectedText;
  Ref<Object> lockSymbol, selectedObject;
  Ref<Button> button;
  engine::Color buttonColorDefault, buttonColorSelected, buttonColorPreview;
  engine::Color textColorSelected, textColorAvailable, textColorLocked;

  void SetContent(const BikeSkinData& skin, SkinSelectorPanel& panel);
  void Refresh();
  void OnClick();

 private:
  void ShowState(bool chosen, const char* caption, engine::Color face, engine::Color text);

  const BikeSkinData* skinData_ = nullptr;
  Ref<SkinSelectorPanel> selectorPanel_;
};

// Who shows the bike that the paint jobs are for.
class IBikeSkinListener {
 public:
  // The bike wears another paint job now; with `isPreview` only to look at.
  virtual void OnBikeSkinChanged(bool isPreview) = 0;

 protected:
  virtual ~IBikeSkinListener() = default;
};

// All paint jobs of a bike in a row, what the chosen one costs, and its perks.
class SkinSelectorPanel : public engine::Component {
 public:
  FIELDS(SkinSelectorPanel, buttonsContainer, scrollRect, purchaseWidget, perksWidget, buttonPrototype, input)
  Ref<Object> buttonsContainer;
  Ref<ScrollRect> scrollRect;
  Ref<SkinPurchaseWidget> purchaseWidget;
  Ref<BikePerksWidget> perksWidget;
  Ref<SkinSelectorItem> buttonPrototype;
  Ref<CanvasGroup> input;  // of the panel

  void SetContent(const BikeData* bike, IBikeSkinListener& upgradeView);
  void OnSkinSelected(const BikeSkinData& skin);
  void OnSkinPurchased(const BikeSkinData& skin);

 private:
  void SetSkin(const BikeSkinData& skin);
  void Refresh(const BikeSkinData& skin);
  engine::Routine task_CheckScrollRect();

  const BikeData* bikeData_ = nullptr;
  IBikeSkinListener* upgradeView_ = nullptr;  // the panel is a part of it
};

}  // namespace game
