/*
 * Turns XHTML into a flat list of blocks that can be drawn from top to bottom. Parse checks the
 * size, lets pugixml build the tree and gives its body to a Reader, which walks it recursively.
 * Words gather in text_ until a block element or a control closes them into page_.blocks, while
 * style_ carries what the enclosing elements ask for. Links and forms go into lists of their own
 * and are referred to by index.
 */
#include "platform/web/web_page.h"

#include <algorithm>
#include <pugixml.hpp>

namespace platform {

namespace {

using Kind = WebPage::Block::Kind;

constexpr size_t kLargestPage = 256 << 10;  // bytes
constexpr size_t kMostBlocks = 1000;
constexpr int kDeepest = 64;  // elements inside each other
constexpr std::string_view kLinkColor = "#35c3f3";

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, name) > 0;
}

// Good for one page, since Read moves the result out.
class Reader {
 public:
  std::optional<WebPage> Read(pugi::xml_node body) {
    ReadChildren(body);
    EndBlock();
    // Hidden inputs alone draw nothing, so such a page is refused like one without a body.
    bool shows =
        std::ranges::any_of(page_.blocks, [](const auto& block) { return block.kind != Kind::Hidden; });
    if (!shows || tooDeep_ || page_.blocks.size() > kMostBlocks) return std::nullopt;
    return std::move(page_);
  }

 private:
  // What the elements around a word make of it.
  struct Style {
    Kind kind = Kind::Paragraph;
    bool bold = false, italic = false;
    int link = -1, form = -1, depth = 0;
  };

  void ReadChildren(pugi::xml_node parent) {
    for (pugi::xml_node node : parent.children()) {
      if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata) AddWords(node.value());
      if (node.type() != pugi::node_element) continue;
      // Each child element changes style_ and has it put back afterwards, so bold, link, form and
      // depth end with their element. The 65th level below the body sets tooDeep_, which stops all
      // further descent and makes Read refuse the page.
      Style around = style_;
      if (++style_.depth > kDeepest) tooDeep_ = true;
      if (!tooDeep_) ReadElement(node);
      style_ = around;
    }
  }

  void ReadElement(pugi::xml_node element) {
    std::string_view name = element.name();
    if (IsOneOf(name, {"script", "style"})) return;
    if (name == "input") return ReadInput(element);
    // text() gives the button's own first text, not words inside nested elements.
    if (name == "button") return AddControl(Kind::Button, element, element.text().get());
    if (name == "br") {
      if (!text_.empty()) text_ += '\n';
      blank_ = false;
      return;
    }
    if (!IsOneOf(name, {"a", "b", "strong", "i", "em", "span", "small", "code", "u"}))
      return ReadBlock(element);
    style_.bold |= name == "b" || name == "strong";
    style_.italic |= name == "i" || name == "em";
    if (name == "a" && element.attribute("href")) {
      style_.link = static_cast<int>(page_.links.size());
      page_.links.emplace_back(element.attribute("href").value());
    }
    ReadChildren(element);
  }

  void ReadBlock(pugi::xml_node element) {
    std::string_view name = element.name();
    // The outer kind is still in style_ here, so words before the element keep it. The EndBlock at
    // the end has to run before ReadChildren restores the style. A p inside an li sets no kind and
    // stays a ListItem.
    EndBlock();
    if (name == "h1") style_.kind = Kind::Title;
    if (name == "h2" || name == "h3") style_.kind = Kind::Heading;
    if (name == "li") style_.kind = Kind::ListItem;
    if (name == "form") {
      style_.form = static_cast<int>(page_.forms.size());
      page_.forms.push_back({element.attribute("action").value(),
                             IsOneOf(element.attribute("method").value(), {"post", "POST"})});
    }
    ReadChildren(element);
    EndBlock();
  }

  void ReadInput(pugi::xml_node input) {
    std::string_view type = input.attribute("type").value();
    if (type == "submit") return AddControl(Kind::Button, input, input.attribute("value").value());
    Kind kind = type == "password" ? Kind::Password : type == "hidden" ? Kind::Hidden : Kind::Input;
    AddControl(kind, input, input.attribute("placeholder").value());
  }

  void AddControl(Kind kind, pugi::xml_node element, std::string_view caption) {
    EndBlock();
    AddWords(caption);
    page_.blocks.push_back({kind, std::exchange(text_, ""), element.attribute("name").value(),
                            element.attribute("value").value(), style_.form});
  }

  // White space shrinks to one blank between words.
  void AddWords(std::string_view raw) {
    std::string words;
    for (char letter : raw) {
      if (std::string_view(" \t\r\n").find(letter) != std::string_view::npos) {
        blank_ = true;
        continue;
      }
      bool lineBegins = words.empty() && (text_.empty() || text_.back() == '\n');
      // A blank is written just before the next word, so none is left at the start of a line or
      // the end of a block. While words is empty it goes to text_, outside the tags, so the blank
      // before a link isn't underlined with it.
      if (std::exchange(blank_, false) && !lineBegins) (words.empty() ? text_ : words) += ' ';
      words += letter;
      if (letter == '<') words += "</u>";  // does nothing, but what follows can't be read as a tag any more
    }
    if (words.empty()) return;
    if (style_.bold) words = "<b>" + words + "</b>";
    if (style_.italic) words = "<i>" + words + "</i>";
    if (style_.link >= 0)
      words = "<link=\"" + std::to_string(style_.link) + "\"><color=" + std::string(kLinkColor) + "><u>" +
              words + "</u></color></link>";
    text_ += words;
  }

  void EndBlock() {
    if (!text_.empty()) page_.blocks.push_back({style_.kind, std::exchange(text_, "")});
  }

  WebPage page_;
  Style style_;
  std::string text_;  // of the block so far
  bool blank_ = false, tooDeep_ = false;
};

}  // namespace

std::optional<WebPage> WebPage::Parse(std::string_view xhtml) {
  pugi::xml_document document;
  // Without parse_ws_pcdata, pugixml drops text that is only white space, and the words of two
  // neighbouring inline elements would run together.
  if (xhtml.size() > kLargestPage ||
      !document.load_buffer(xhtml.data(), xhtml.size(), pugi::parse_default | pugi::parse_ws_pcdata))
    return std::nullopt;
  return Reader().Read(document.child("html").child("body"));
}

}  // namespace platform
