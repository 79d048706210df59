#include "tests/journeys/wanderer/checks.h"

#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace journeys {

using namespace engine;

namespace {

bool IsVisible(const Text& text) {
  Rect box = text.rect().OnScreen();
  return text.IsActive() && !text.text.empty() && text.color.a > 0 && Canvas::Of(text.object()) &&
         CanvasGroup::AlphaOf(text.object()) > 0 && box.x < Screen::Size().x && box.y < Screen::Size().y &&
         box.x + box.width > 0 && box.y + box.height > 0;
}

std::string FaultOf(Text& text) {
  if (text.text.find("<NF:") != std::string::npos || text.text.find("<NULL>") != std::string::npos)
    return "is a missing key";
  // Names that people chose may end in dots; our own words may not.
  bool mayBeCut = text.overflow == TextOverflow::Ellipsis && text.key.empty();
  return mayBeCut || text.Fits() ? "" : "doesn't fit its box";
}

}  // namespace

std::string FaultyText() {
  for (Object* root : Scenes::AllRoots())
    for (Text* text : root->FindAllInChildren<Text>())
      if (IsVisible(*text))
        if (std::string fault = FaultOf(*text); !fault.empty())
          return "\"" + text->text + "\" of " + text->object().Path() + " " + fault;
  return "";
}

}  // namespace journeys
