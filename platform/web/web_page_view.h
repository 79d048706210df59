#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "platform/web/web_page.h"

namespace platform {

// Draws a page with the game's own texts, fields and buttons, and tells where its links and forms want to go.
class WebPageView : public engine::Component, public engine::PointerClickHandler {
 public:
  FIELDS(WebPageView, scroll, title, heading, paragraph, listItem, input, button)
  engine::Ref<engine::ScrollRect> scroll;
  engine::Ref<engine::Object> title, heading, paragraph, listItem, input, button;  // copied for each block

  struct Navigation {
    std::string address;  // as the page has written it
    bool post = false;
    std::string formData;  // "a=1&b=2"
  };
  std::function<void(const Navigation&)> navigate;

  // An input or a button is an object that has its name, if it has one.
  void Show(WebPage page);
  WebPage Filled() const;  // with what has been written into it
  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  void AddBlock(size_t index);
  engine::Object* PrototypeOf(WebPage::Block::Kind kind) const;
  void Submit(size_t sender);

  WebPage page_;
  std::vector<engine::Ref<engine::InputField>> fields_;  // by block
};

}  // namespace platform
