#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/localize.h"
#include "game/ui/ui_extensions.h"

using namespace engine;

namespace game {

TEST(Localize, LinesAccentsAndNames) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  LocalizationDatabase texts;
  texts.PatchLocalizations({{"TWO", "one\\ntwo"}, {"ONE", "single"}, {"ACCENT", "a <a>b</a>"}});
  LocalizationHelper::database = &texts;
  using Line = LocalizeWithLineSelect::LineSelect;
  struct Case {
    const char* key;
    Line line;
    const char* shown;
  } cases[] = {{"TWO", Line::First, "one"},
               {"TWO", Line::Second, "two"},
               {"ONE", Line::Second, ""},
               {"", Line::First, "as placed"}};
  for (const Case& each : cases) {
    Object& object = Object::Make("Text");
    Text& text = object.Add<Text>();
    text.text = "as placed";
    LocalizeWithLineSelect& localize = object.Add<LocalizeWithLineSelect>();
    localize.textId = each.key;
    localize.lineSelect = each.line;
    engine.Frame(0.02f);
    EXPECT_EQ(text.text, each.shown);
  }
  Object& accent = Object::Make("Accent");
  accent.Add<Text>();
  accent.Add<LocalizeWithAccentTags>().textId = "ACCENT";
  engine.Frame(0.02f);
  EXPECT_EQ(accent.Find<Text>()->text.find("<a>"), std::string::npos);
  EXPECT_NE(accent.Find<Text>()->text.find("<color="), std::string::npos);
  LocalizationHelper::database = nullptr;

  EXPECT_FALSE(LocalizeName::HasOverrideCharacters("Zoë „Rocket“ 7"));
  for (const char* name : {"Иван", "明", "Łukasz", "a\tb"})
    EXPECT_TRUE(LocalizeName::HasOverrideCharacters(name)) << name;
}

TEST(Localize, AKeyThatComesLaterIsLookedUpAndAFieldKeepsItsText) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& field = Object::Instantiate("ui/field", &Object::Make("Screen").Add<Canvas>().object());
  InputField& input = *field.Find<InputField>();
  auto& name = input.label->object().Add<LocalizeInputField>();
  Object& hint = Object::Make("Hint");
  hint.Add<Text>().text = "as placed";
  auto& localize = hint.Add<LocalizeThis>();
  engine.Frame(0.02f);
  name.SetText("Иван\n");
  EXPECT_EQ(input.text, "Иван");
  EXPECT_TRUE(name.NeedsFallback());

  hint.SetActive(false);
  localize.textId = "LATE";
  hint.SetActive(true);
  EXPECT_EQ(localize.Text(), LocalizationHelper::Find("LATE"));
}

TEST(Localize, DynamicTextsAreTheCodesAndSizesTheLanguages) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Settings::SetLanguage(SystemLanguage::German);
  Object& object = Object::Make("Price");
  Text& text = object.Add<Text>();
  object.Add<FontSizeOverride>().overrides = {{"ja", 30}, {"de", 12}};
  auto& price = object.Add<LocalizeCurrency>();
  price.textType = LocalizeThis::Type::Dynamic;
  price.textId = "UNUSED";
  price.SetText("4,99\n€");
  engine.Frame(0.02f);
  EXPECT_EQ(text.text, "4,99€");
  EXPECT_EQ(text.fontSize, 12);
  EXPECT_FALSE(price.NeedsFallback());
  price.SetText("<i>₩900");
  EXPECT_TRUE(price.NeedsFallback());
  EXPECT_EQ(text.PlainText(), "<i>₩900");
  EXPECT_EQ(price.Text(), "<i>₩900");
  EXPECT_EQ(LocalizeFilterNoBreakTag::FilterNoBreakTag("<nobr>Big air</nobr>!"), "Big air!");
}

TEST(UiExtensions, FocusOnAChildOfAScrollView) {
  Engine engine({.headless = true, .width = 480, .height = 854, .content = CONTENT_DIR});
  Object& canvas = Object::Make("Canvas");
  canvas.Add<engine::Canvas>();
  auto make = [](const char* name, Object& parent, Vec2 size, float y) -> UiRect& {
    UiRect& rect = Object::Make(name, &parent).Add<UiRect>();
    rect.anchorMin = rect.anchorMax = rect.pivot = {0.5f, 1};
    rect.size = size;
    rect.position = {0, y};
    return rect;
  };
  UiRect& view = make("View", canvas, {200, 300}, -100);
  UiRect& content = make("Content", view.object(), {200, 2000}, 0);
  UiRect& child = make("Child", content.object(), {200, 50}, -1000);
  UiRect& last = make("Last", content.object(), {200, 50}, -1950);
  ScrollRect& scroll = view.object().Add<ScrollRect>();
  scroll.content = content;
  engine.Frame(0.02f);
  ScrollRectExtension::Ext_FocusToChild(scroll, child);
  engine.Frame(0.02f);
  EXPECT_NEAR(child.OnScreen().Center().y, view.OnScreen().Center().y, 1);
  ScrollRectExtension::Ext_FocusToChild(scroll, last);
  engine.Frame(0.02f);
  EXPECT_NEAR(last.OnScreen().y, view.OnScreen().y, 1) << "the content ends here";

  Slider& slider = Object::Make("Slider", &canvas).Add<Slider>();
  slider.fill = make("Fill", slider.object(), {10, 10}, 0);
  slider.value = 0.01f;
  SliderExtensions::Ext_ClampNormalizedValue(slider, 0.05f);
  EXPECT_FLOAT_EQ(slider.value, 0.05f);
  slider.value = 0;
  SliderExtensions::Ext_ClampNormalizedValue(slider, 0.05f);
  EXPECT_FALSE(slider.fill->object().IsActive());
  EXPECT_EQ(slider.value, 0);
}

}  // namespace game
