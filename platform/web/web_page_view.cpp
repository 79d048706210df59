/*
 * Builds the objects for a page and turns touches on them into navigations. Show copies a
 * prototype for each block that can be seen and remembers the input fields in fields_, which
 * shares its indices with page_.blocks. Clicked links and submitted forms both end in navigate,
 * which has to be set by then.
 */
#include "platform/web/web_page_view.h"

#include "engine/net/encoding.h"
#include "engine/ui/ui.h"

namespace platform {

COMPONENT(WebPageView);

using namespace engine;
using Kind = WebPage::Block::Kind;

void WebPageView::Show(WebPage page) {
  page_ = std::move(page);
  fields_.assign(page_.blocks.size(), nullptr);
  scroll->content->object().DestroyChildren();
  for (size_t i = 0; i < page_.blocks.size(); ++i) AddBlock(i);
  Ui::Layout(object());
  scroll->StopMovement();
  scroll->SetVerticalPosition(1);
}

// AddBlock puts the values saved here back into the fields, so a page can be shown again with its
// entries.
WebPage WebPageView::Filled() const {
  WebPage filled = page_;
  for (size_t i = 0; i < fields_.size(); ++i)
    if (fields_[i]) filled.blocks[i].value = fields_[i]->text;
  return filled;
}

Object* WebPageView::PrototypeOf(Kind kind) const {
  switch (kind) {
    case Kind::Title:
      return title.Get();
    case Kind::Heading:
      return heading.Get();
    case Kind::Paragraph:
      return paragraph.Get();
    case Kind::ListItem:
      return listItem.Get();
    case Kind::Input:
    case Kind::Password:
      return input.Get();
    case Kind::Button:
      return button.Get();
    case Kind::Hidden:
      break;
  }
  return nullptr;
}

void WebPageView::AddBlock(size_t index) {
  const WebPage::Block& block = page_.blocks[index];
  Object* prototype = PrototypeOf(block.kind);
  // A hidden block gets no object and leaves a null in fields_, so Submit sends the value that the
  // page gave it.
  if (!prototype) return;
  Object& shown = Object::Copy(*prototype, &scroll->content->object());
  if (!block.name.empty()) shown.name = block.name;
  Object* words = &shown;
  if (InputField* field = shown.Find<InputField>()) {
    fields_[index] = field;
    field->hidden = block.kind == Kind::Password;
    field->Set(block.value, false);
    field->submitted.Add(*this, [this, index](const std::string&) { Submit(index); });
    words = field->placeholder.Get();
  }
  if (Button* pressed = shown.Find<Button>()) pressed->clicked.Add(*this, [this, index] { Submit(index); });
  words->FindInChildren<Text>(true)->text = block.text;
}

void WebPageView::OnPointerClick(PointerEvent& event) {
  for (Text* text : scroll->content->object().FindAllInChildren<Text>())
    if (std::string link = text->LinkAt(event.position); !link.empty())
      return navigate({page_.links.at(std::stoul(link))});
}

void WebPageView::Submit(size_t sender) {
  int formIndex = page_.blocks[sender].form;
  // Controls outside a form have nothing to send.
  if (formIndex < 0) return;
  std::string data;
  for (size_t i = 0; i < page_.blocks.size(); ++i) {
    const WebPage::Block& block = page_.blocks[i];
    // Of a form's buttons just the pressed one counts: with a field a holding 1, a hidden b=2 and
    // the buttons c and d, pressing c sends a, b and c in page order. Submitting from a field
    // sends no button.
    if (block.form != formIndex || block.name.empty() || (block.kind == Kind::Button && i != sender))
      continue;
    if (!data.empty()) data += '&';
    data += UrlEncode(block.name) + "=" + UrlEncode(fields_[i] ? fields_[i]->text : block.value);
  }
  const WebPage::Form& form = page_.forms[formIndex];
  navigate({form.action, form.post, data});
}

}  // namespace platform
