#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// A page of XHTML as a column of blocks. Understood are h1 to h3, p, li, a, b, strong, i, em, br, form, input
// and button; of other elements only the words count, and scripts and styles not at all.
struct WebPage {
  struct Block {
    enum class Kind { Title, Heading, Paragraph, ListItem, Input, Password, Hidden, Button };
    Kind kind = Kind::Paragraph;
    std::string text;         // with the tags of engine::Text, a link by its number; an input's placeholder
    std::string name, value;  // what an input or a button adds to its form
    int form = -1;
  };
  struct Form {
    std::string action;
    bool post = false;
  };

  std::vector<Block> blocks;
  std::vector<std::string> links;
  std::vector<Form> forms;

  // None for what is no XHTML, shows nothing, or is too large to be meant for a phone.
  static std::optional<WebPage> Parse(std::string_view xhtml);
};

}  // namespace platform
