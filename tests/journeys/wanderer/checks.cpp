/*
 * Looks through all loaded scenes for faults that a player would notice: texts that are broken or
 * cut, and buttons that something covers. FaultyTexts and DeafCover judge the moment in which they
 * are called, so the screen should be at rest. They change nothing, and an empty result means that
 * nothing was found.
 */
#include "tests/journeys/wanderer/checks.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/text/unicode.h"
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

// Touching the edge is not enough: a box that begins exactly at the screen's width, or ends at 0,
// is outside.
bool IsVisible(const Text& text) {
  Rect box = text.rect().OnScreen();
  return text.IsActive() && !text.text.empty() && text.color.a > 0 && Canvas::Of(text.object()) &&
         !CameraIsOff(text.object()) && CanvasGroup::AlphaOf(text.object()) > 0 && box.x < Screen::Size().x &&
         box.y < Screen::Size().y && box.x + box.width > 0 && box.y + box.height > 0;
}

// Compares in capitals, so a mark counts in whatever case it was written.
bool HasMarkOfMissingKey(const std::string& text) {
  const std::string upper = ToUpperCase(text);
  return std::ranges::any_of(std::array{"<NF:", "<NULL>", "<DB_NOT_READY>"},
                             [&upper](const char* mark) { return upper.find(mark) != upper.npos; });
}

// A word like "MENU_TAB_RACE".
bool HasBareKey(const std::string& text) {
  auto isPart = [](char c) { return c == '_' || std::isalnum(static_cast<unsigned char>(c)); };
  for (auto word = text.begin(); word != text.end();) {
    auto end = std::find_if_not(word, text.end(), isPart);
    const std::string_view letters(word, end);
    const size_t joint = letters.find('_');
    // In "MENU_TAB_RACE" the first joint is at 4, which makes it a key. "A_B" has its joint at 1
    // and "RACE_" has nothing behind it, so neither counts, and nor does a word with a small
    // letter.
    if (joint != letters.npos && joint > 1 && joint + 1 < letters.size() &&
        std::isupper(static_cast<unsigned char>(letters[0])) &&
        std::ranges::none_of(letters, [](unsigned char c) { return std::islower(c); }))
      return true;
    word = std::find_if(end, text.end(), isPart);
  }
  return false;
}

// "{0}" or "{1:D2}".
bool HasGap(std::string_view text) {
  for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
    if (at + 2 < text.size() && std::isdigit(static_cast<unsigned char>(text[at + 1])) &&
        (text[at + 2] == '}' || text[at + 2] == ':'))
      return true;
  return false;
}

// Reports the first fault it meets. The mark of a missing key is looked for even in input fields,
// while keys, gaps and markup are let pass there.
std::string FaultOf(Text& text) {
  if (HasMarkOfMissingKey(text.text)) return "is a missing key";
  const InputField* field = text.object().FindInParents<InputField>();
  if (text.richText && !field) {  // people may write what they like
    std::string shown = text.PlainText();
    if (HasBareKey(shown)) return "shows a key in place of its words";
    if (HasGap(shown)) return "has a gap that nobody filled";
    if (shown.find("<a>") != shown.npos) return "shows its markup";
  }
  // Names that people chose may end in dots, and a line that they write follows the caret; our own words may
  // not.
  bool mayBeCut = (text.overflow == TextOverflow::Ellipsis || field) && text.key.empty();
  return mayBeCut || text.Fits() ? "" : "doesn't fit its box";
}

// Nine tenths of both sides are enough: on a screen of 1000 by 500 that is 900 by 450. A cover
// that answers clicks, itself or through a parent, is no fault, as it may be there to be tapped.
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
    // Letters in 3D are checked for missing keys alone, not for gaps or for fitting a box.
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
      // Probes the middle of the button only, so a cover that leaves the middle free isn't
      // noticed.
      std::vector<Object*> hits = Ui::Raycast(UiRect::Of(button->object()).OnScreen().Center());
      auto own = std::ranges::find_if(hits, [&](Object* hit) { return hit->IsBelow(button->object()); });
      // The button must be among the hits but not the first of them. One that isn't hit at all,
      // for instance outside the screen, is passed over; that check also ensures that hits[0]
      // exists.
      if (own != hits.end() && own != hits.begin() && IsDeafCover(*hits[0])) return hits[0]->Path();
    }
  }
  return "";
}

}  // namespace journeys
