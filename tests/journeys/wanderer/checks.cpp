#include "tests/journeys/wanderer/checks.h"

#include <algorithm>
#include <regex>

#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "engine/ui/ui.h"
#include "game/ui/text3d/text_object_3d.h"

namespace journeys {

using namespace engine;

namespace {

// Nobody draws it, so its texts have not been laid out either.
bool CameraIsOff(const Object& object) {
  Canvas* canvas = Canvas::Of(object);
  return canvas && canvas->Root().camera && !canvas->Root().camera->IsActive();
}

bool IsVisible(const Text& text) {
  Rect box = text.rect().OnScreen();
  return text.IsActive() && !text.text.empty() && text.color.a > 0 && Canvas::Of(text.object()) &&
         !CameraIsOff(text.object()) && CanvasGroup::AlphaOf(text.object()) > 0 && box.x < Screen::Size().x &&
         box.y < Screen::Size().y && box.x + box.width > 0 && box.y + box.height > 0;
}

bool HasMarkOfMissingKey(const std::string& text) {
  static const std::regex mark("<(NF:|NULL>|DB_NOT_READY>)", std::regex::icase);
  return std::regex_search(text, mark);
}

std::string FaultOf(Text& text) {
  static const std::regex bareKey(R"(\b[A-Z][A-Z0-9]+_[A-Z0-9_]+\b)"), gap(R"(\{\d(:\w+)?\})");
  if (HasMarkOfMissingKey(text.text)) return "is a missing key";
  const InputField* field = text.object().FindInParents<InputField>();
  if (text.richText && !field) {  // people may write what they like
    std::string shown = text.PlainText();
    if (std::regex_search(shown, bareKey)) return "shows a key in place of its words";
    if (std::regex_search(shown, gap)) return "has a gap that nobody filled";
  }
  // Names that people chose may end in dots, and a line that they write follows the caret; our own words may
  // not.
  bool mayBeCut = (text.overflow == TextOverflow::Ellipsis || field) && text.key.empty();
  return mayBeCut || text.Fits() ? "" : "doesn't fit its box";
}

bool IsDeafCover(Object& object) {
  Rect box = UiRect::Of(object).OnScreen();
  bool covers = box.width >= 0.9f * Screen::Size().x && box.height >= 0.9f * Screen::Size().y;
  return covers && !object.FindInParents<PointerClickHandler>();
}

}  // namespace

std::vector<std::string> FaultyTexts() {
  std::vector<std::string> faulty;
  for (Object* root : Scenes::AllRoots()) {
    for (Text* text : root->FindAllInChildren<Text>())
      if (IsVisible(*text))
        if (std::string fault = FaultOf(*text); !fault.empty())
          faulty.push_back("\"" + text->text + "\" of " + text->object().Path() + " " + fault);
    for (auto* letters : root->FindAllInChildren<game::TextObject3D>())
      if (letters->IsActive() && HasMarkOfMissingKey(letters->Text()))
        faulty.push_back("\"" + letters->Text() + "\" of " + letters->object().Path() + " is a missing key");
  }
  return faulty;
}

std::string DeafCover() {
  for (Object* root : Scenes::AllRoots()) {
    for (Selectable* button : root->FindAllInChildren<Selectable>()) {
      if (!button->IsActive() || !button->IsInteractable()) continue;
      std::vector<Object*> hits = Ui::Raycast(UiRect::Of(button->object()).OnScreen().Center());
      auto own = std::ranges::find_if(hits, [&](Object* hit) { return hit->IsBelow(button->object()); });
      if (own != hits.end() && own != hits.begin() && IsDeafCover(*hits[0])) return hits[0]->Path();
    }
  }
  return "";
}

}  // namespace journeys
