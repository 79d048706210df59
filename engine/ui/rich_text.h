#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// A letter with what the tags around it said.
struct RichCharacter {
  char32_t code = 0;
  Color color;
  bool colored = false, bold = false, italic = false, underline = false;
  bool breakAfter = false;   // a line may end here
  bool clauseAfter = false;  // and would do so best: letters without spaces, and a comma or the like
  int link = -1;
};

struct RichText {
  std::vector<RichCharacter> characters;
  std::vector<std::string> links;
};

// Without `tags` all of the text is letters.
RichText ParseRichText(std::string_view text, bool upper, bool tags = true);
std::string PlainTextOf(const RichText& text);

}  // namespace engine
