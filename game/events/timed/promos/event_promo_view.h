/*
 * Declares the promo page and its text lines, filled in two steps by BeginDownload and SetContent.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/ui/text.h"
#include "game/events/timed/event_web_images.h"

namespace game {

// A line of a promotion: what there is to do.
class EventPromoInfoItem : public engine::Component {
 public:
  FIELDS(EventPromoInfoItem, background, label)
  Ref<Graphic> background;
  Ref<Text> label;
  void SetContent(const std::string& labelText, bool useBackground, engine::Color color);
};

// Announces an event with all its pictures.
class EventPromoView : public engine::Component,
                       public engine::ActionTarget,
                       public IEventWebImageCollection {
 public:
  FIELDS(EventPromoView, logos, decal, footer, sideImage, header, codeEntryPromoText, buttonText,
         instructionsArea, infoItemPrototype)
  ACTIONS(OnClick_Dismiss)
  std::vector<Ref<WebImage>> logos;
  Ref<WebImage> decal, footer, sideImage;
  Ref<Text> header, codeEntryPromoText, buttonText;
  // Each item of the promo becomes a row in instructionsArea, made from infoItemPrototype.
  Ref<Object> instructionsArea, infoItemPrototype;

  void BeginDownload(const EventData& eventData) override;
  bool AllDownloaded() const override;
  // Reads the event kept by BeginDownload, so call that first; dismissAction runs at most once.
  void SetContent(std::function<void()> dismissAction);
  void OnClick_Dismiss();

 private:
  EventData event_;
  // Empty until SetContent, and again from the moment a dismissal begins.
  std::function<void()> dismiss_;
};

}  // namespace game
