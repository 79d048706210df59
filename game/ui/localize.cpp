/*
 * Fills labels in steps that subclasses replace: a key is looked up, Shape() cuts or colours the
 * result, and SetText() writes it to a Text, a TextObject3D or an input field. Starting and
 * enabling both lead to ForceContentUpdate(), which runs task_SetText() as a routine, and ready_
 * tells whether that has finished. Classes for names and prices add lists of characters, against
 * which NeedsFallback() checks the text.
 */
#include "game/ui/localize.h"

#include "engine/core/object.h"
#include "engine/text/unicode.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "game/backend/data_asset_service.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/text3d/text_object_3d.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(LocalizeThis);
COMPONENT(LocalizeFilterNoBreakTag);
COMPONENT(LocalizeWithAccentTags);
COMPONENT(LocalizeWithLineSelect);
COMPONENT(LocalizeName);
COMPONENT(LocalizeInputField);
COMPONENT(LocalizeCurrency);
COMPONENT(FontSizeOverride);

namespace {

constexpr char32_t kQuotes[] = U"«‹»›„“‟”‘“❝❞❮❯〝〞〟＂‚’‛❛❜";

// Stops at the first character outside the list. An empty text has none, while an empty list, as
// the base CharacterWhiteList() returns, makes every other text true.
bool HasOtherThan(std::u32string_view whitelist, std::string_view text) {
  while (!text.empty())
    if (whitelist.find(engine::NextCharacter(text)) == whitelist.npos) return true;
  return false;
}

}  // namespace

// The 3D letters come first. SetText() strips the no-break tags for them but not for a label
// beside them, so the two can differ.
std::string LocalizeThis::Text() const {
  if (const TextObject3D* letters = object().Find<TextObject3D>()) return letters->Text();
  const engine::Text* label = object().Find<engine::Text>();
  return label ? label->text : "";
}

void LocalizeThis::SetText(const std::string& text) {
  if (engine::Text* label = object().Find<engine::Text>()) label->text = text;
  if (TextObject3D* letters = object().Find<TextObject3D>())
    letters->SetText(LocalizeFilterNoBreakTag::FilterNoBreakTag(text));
}

void LocalizeThis::UpdateFont() {
  TextObject3D* letters = object().Find<TextObject3D>();
  if (!letters || ignoreFontOverride) return;
  const LocalizationDatabase* texts = LocalizationHelper::database;
  const LocalizationDatabase::FontOverride* font = texts ? texts->ActiveFontOverride() : nullptr;
  if (!font || !font->overrideFontFor3DTexts) return letters->SetMeshFontOverride("");
  letters->SetMeshFontOverride(outline ? font->fontMaterial_Mesh_Outline3D : font->fontMaterial_Mesh_3D);
}

void LocalizeThis::OnStarted() {
  started_ = true;
  ForceContentUpdate();
}

// Before the start this leaves the first fill to OnStarted(). Later it only takes up a fill that
// hasn't finished, such as one asked for while the object was inactive.
void LocalizeThis::OnEnabled() {
  if (started_ && !ready_) ForceContentUpdate();
}

void LocalizeThis::ForceContentUpdate() {
  // An older fill that still waits for the server would otherwise write its text after the new
  // one.
  routine_.Stop();
  ready_ = false;
  if (IsActive()) routine_ = task_SetText();
}

engine::Routine LocalizeThis::task_SetText() {
  if (auto* size = object().Find<FontSizeOverride>()) size->OverrideFontSize();
  if (IsStatic()) {
    if (textId.empty()) co_return;  // it looks again when it is next switched on
    // The game's own words at once, so that nothing stands empty while a slow server is asked.
    SetText(Shape(LocalizationHelper::Find(textId)));
    // Words that code sets during this wait are overwritten by the second lookup.
    co_await engine::Until(DataAssetService::AssetsReady);
    SetText(Shape(LocalizationHelper::Find(textId)));
  }
  ready_ = true;
}

// After an erase the search goes on at the same index, where the rest has moved up, so two tags in
// a row both go.
std::string LocalizeFilterNoBreakTag::FilterNoBreakTag(std::string_view text) {
  std::string result(text);
  for (std::string_view tag : {"<nobr>", "</nobr>"})
    for (size_t at = result.find(tag); at != result.npos; at = result.find(tag, at))
      result.erase(at, tag.size());
  return result;
}

std::string LocalizeWithAccentTags::Shape(std::string text) const {
  return TextUtil::ColorAccentTags(text, UIBank::FindColor(accentColorId));
}

std::string LocalizeWithLineSelect::Shape(std::string text) const {
  // For three lines A, B and C of one letter each, end is 1. First takes one character from 0;
  // Second starts at 2, finds the next break at 3 and takes 3 - 1 - 1 = 1 character.
  size_t end = text.find('\n');
  switch (lineSelect) {
    case LineSelect::NoLineBreaks:
      return TextUtil::RemoveLineBreaks(text);
    case LineSelect::First:
      // Without a line break end is npos, and the whole text is the first line.
      return text.substr(0, end);
    case LineSelect::Second:
      if (end == text.npos) return "";
      // If no third line follows, the count comes out far too large, and substr stops at the end
      // of the text.
      return text.substr(end + 1, text.find('\n', end + 1) - end - 1);
  }
  return text;
}

void LocalizeWithDynamicFontFallback::SetText(const std::string& text) {
  if (engine::Text* label = object().Find<engine::Text>()) label->richText = false;
  LocalizeThis::SetText(AutoFit(text));
}

std::string LocalizeWithDynamicFontFallback::AutoFit(const std::string& text) const {
  return TextUtil::RemoveLineBreaks(text);
}

bool LocalizeWithDynamicFontFallback::NeedsFallback() const {
  return HasOtherThan(CharacterWhiteList(), Text());
}

// Without a field above it, the label is written like that of any other name.
void LocalizeInputField::SetText(const std::string& text) {
  InputField* field = object().FindInParents<InputField>();
  field ? field->Set(AutoFit(text), false) : LocalizeName::SetText(text);
}

std::u32string_view LocalizeName::LatinCharacters() {
  static const std::u32string characters = [] {
    std::u32string all;
    // Leaves out 127 to 160, the control characters and the no-break space. So é (233) is in the
    // list and ő (337) isn't.
    for (char32_t code = 33; code <= 254; ++code)
      if (code <= 126 || code >= 161) all += code;
    return all + U' ' + kQuotes;
  }();
  return characters;
}

bool LocalizeName::HasOverrideCharacters(std::string_view text) {
  return HasOtherThan(LatinCharacters(), text);
}

// The string is static because callers get only a view of it. The letters are plain ones: "kr"
// passes, but the ł of "zł" counts as a character outside the list.
std::u32string_view LocalizeCurrency::CharacterWhiteList() const {
  static const std::u32string characters =
      std::u32string(U"0123456789.,$¢€£¥ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz ") + kQuotes;
  return characters;
}

void FontSizeOverride::OverrideFontSize() {
  engine::Text* label = object().Find<engine::Text>();
  if (!label) return;
  auto found =
      std::ranges::find(overrides, Language::Serialize(Settings::Language()), &OverrideSetting::language);
  // Written even without an entry for the language, so that defaultSize replaces the size of an
  // earlier one.
  label->fontSize = float(found == overrides.end() ? defaultSize : found->overrideSize);
}

}  // namespace game
