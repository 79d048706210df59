#pragma once

#include <string>
#include <string_view>

#include "engine/core/component.h"

// Texts that need more than a key. Plain ones name theirs in <Text key="..."/>, and letters that the game's
// font lacks come from other fonts by themselves.
namespace game {

// Fills the Text beside it when the scene begins, and again for another language.
class LocalizeThis : public engine::Component {
 public:
  FIELDS(LocalizeThis, textId)
  std::string textId;  // without one the text stays as it is

  void OnStarted() override { ForceContentUpdate(); }
  void ForceContentUpdate();

 protected:
  virtual std::string Shape(std::string text) const { return text; }
};

// "<a>"..."</a>" in the text stands out in a colour of the UI bank.
class LocalizeWithAccentTags : public LocalizeThis {
 public:
  FIELDS_OF(LocalizeWithAccentTags, LocalizeThis, accentColorId)
  std::string accentColorId;

 protected:
  std::string Shape(std::string text) const override;
};

// One line of a text of several.
class LocalizeWithLineSelect : public LocalizeThis {
 public:
  enum class LineSelect { First, Second, NoLineBreaks };
  FIELDS_OF(LocalizeWithLineSelect, LocalizeThis, lineSelect)
  LineSelect lineSelect = LineSelect::First;

 protected:
  std::string Shape(std::string text) const override;
};
ENUM_NAMES(LocalizeWithLineSelect::LineSelect, First, Second, NoLineBreaks)

struct LocalizeName {
  // A letter that the name font can't write: neither Latin nor a quotation mark.
  static bool HasOverrideCharacters(std::string_view text);
};

}  // namespace game
