#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/routine.h"

// Texts that need more than a key. Plain ones name theirs in <Text key="..."/>. Letters that the game's font
// lacks come from the theme's other fonts by themselves, chosen by the language, so nothing here swaps fonts.
namespace game {

// Fills the Text or TextObject3D beside it: with the text of a key once the server's corrections are in, or
// with what code gives it.
class LocalizeThis : public engine::Component {
 public:
  enum class Type { Debug, Static, Dynamic, StaticEditable };
  FIELDS(LocalizeThis, textType, textId, outline, ignoreFontOverride)
  Type textType = Type::Static;
  std::string textId;   // without one the text stays as it is
  bool outline = true;  // of the flat letters that stand in for thick ones, which have one too
  bool ignoreFontOverride = false;

  bool IsStatic() const { return textType == Type::Static || textType == Type::StaticEditable; }
  std::string Text() const;
  virtual void SetText(const std::string& text);
  void ForceContentUpdate();
  // Thick letters give way to flat ones in languages that they can't write.
  void UpdateFont();
  void ForceFontUpdate() { UpdateFont(); }  // nothing calls it

  void OnStarted() override;
  void OnEnabled() override;

 protected:
  // What is shown of the key's text.
  virtual std::string Shape(std::string text) const { return text; }

 private:
  engine::Routine task_SetText();
  engine::Routine routine_;
  bool started_ = false, ready_ = false;
};
ENUM_NAMES(LocalizeThis::Type, Debug, Static, Dynamic, StaticEditable)

// For places where lines may break anywhere.
class LocalizeFilterNoBreakTag : public LocalizeThis {
 public:
  FIELDS_OF(LocalizeFilterNoBreakTag, LocalizeThis)
  // Nothing calls it.
  static bool ContainsNoBreakTags(std::string_view text) { return FilterNoBreakTag(text) != text; }
  static std::string FilterNoBreakTag(std::string_view text);
  void SetText(const std::string& text) override { LocalizeThis::SetText(FilterNoBreakTag(text)); }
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

// Words that come from outside, in whatever alphabet: one line, and nothing in them counts as a tag.
class LocalizeWithDynamicFontFallback : public LocalizeThis {
 public:
  FIELDS_OF(LocalizeWithDynamicFontFallback, LocalizeThis)
  void SetText(const std::string& text) override;
  bool NeedsFallback() const;  // for a letter outside the white list; only tests call it
  virtual std::u32string_view CharacterWhiteList() const { return {}; }

 protected:
  virtual std::string AutoFit(
      const std::string& text) const;  // onto one line; layouts follow its width by themselves
};

// Names of players and teams.
class LocalizeName : public LocalizeWithDynamicFontFallback {
 public:
  FIELDS_OF(LocalizeName, LocalizeWithDynamicFontFallback)
  static std::u32string_view LatinCharacters();  // with all quotation marks
  static bool HasOverrideCharacters(std::string_view text);
  std::u32string_view CharacterWhiteList() const override { return LatinCharacters(); }
};

// On the label of a field into which a name is written. What code sets goes through the field, which so keeps
// working.
class LocalizeInputField : public LocalizeName {
 public:
  FIELDS_OF(LocalizeInputField, LocalizeName)
  void SetText(const std::string& text) override;
};

// Prices as a store writes them.
class LocalizeCurrency : public LocalizeWithDynamicFontFallback {
 public:
  FIELDS_OF(LocalizeCurrency, LocalizeWithDynamicFontFallback)
  std::u32string_view CharacterWhiteList() const override;
};

// The size of the Text beside it, by language. Acts with the LocalizeThis of the same object.
class FontSizeOverride : public engine::Component {
 public:
  struct OverrideSetting {
    FIELDS(OverrideSetting, language, overrideSize)
    std::string language;  // its code
    int overrideSize = 0;
  };
  FIELDS(FontSizeOverride, defaultSize, overrides)
  int defaultSize = 16;
  std::vector<OverrideSetting> overrides;

  void OverrideFontSize();
};

}  // namespace game
