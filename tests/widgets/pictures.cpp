// Saves a picture of each page of the showcase: widget-pictures FOLDER [WIDTHxHEIGHT [LANGUAGE [long]]]
// "long" makes all words three times as long and all numbers very large, and lists the texts that leave their
// place.
#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/render/pictures/screenshot.h"
#include "engine/ui/font.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/test_driver.h"
#include "engine/ui/text.h"
#include "game/backend/game_answers.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/ui_answers.h"
#include "game/widgets/lists/swipe_drawer.h"
#include "tests/english_texts.h"

using namespace game;

namespace {

// A text of digits and spaces becomes seven nines, while anything else is repeated with spaces
// between, so "1.5", which has a dot, becomes "1.5 1.5 1.5". An empty text isn't a number either
// and ends up as two spaces.
void Lengthen(Text& text) {
  bool number = !text.text.empty() && text.text.find_first_not_of("0123456789 ") == std::string::npos;
  text.text = number ? "9999999" : text.text + " " + text.text + " " + text.text;
}

// Runs before each long picture, so the set has to outlive the call: without it a text that stays
// on the screen would be three times as long after the first picture and nine times after the
// second.
void LengthenAll() {
  static std::set<Text*> done;
  for (Object* root : Scenes::AllRoots())
    for (Text* text : root->FindAllInChildren<Text>())
      if (done.insert(text).second) Lengthen(*text);
}

// Texts with another overflow mode than Overflow are passed over, even when they don't fit.
void ListMisfits() {
  for (Object* root : Scenes::AllRoots())
    for (Text* text : root->FindAllInChildren<Text>())
      if (text->overflow == TextOverflow::Overflow && !text->Fits())
        std::printf("%s: %s\n", text->object().Path().c_str(), text->PlainText().c_str());
}

}  // namespace

int main(int count, char** arguments) {
  EngineOptions options{.width = 540, .height = 960};
  std::filesystem::path folder = count > 1 ? arguments[1] : ".";
  // What sscanf can't read keeps its default: "720x" sets the width and leaves the height at 960.
  if (count > 2) std::sscanf(arguments[2], "%dx%d", &options.width, &options.height);
  std::string language = count > 3 ? arguments[3] : "en";
  bool isLong = count > 4 && std::string(arguments[4]) == "long";
  Engine engine(options);
  GameAnswers answers;
  Connected<UiCalls, UiAnswers> ui;
  EnglishTexts texts;
  texts.SetLanguange(Language::Deserialize(language));
  Fonts::SetLanguage(language);

  auto save = [&](const std::string& name) {
    // Seven frames of 0.1 seconds give whatever the last touch set moving 0.7 seconds to come to
    // rest.
    for (int frame = 0; frame < 7; ++frame) engine.Frame(0.1f);
    if (isLong) {
      // Lengthening waits until the page has had time to fill in its texts, and the two frames
      // after it let the layout take up the new lengths before they are checked and saved.
      LengthenAll();
      engine.Frame(0.1f);
      engine.Frame(0.1f);
      std::printf("--- %s\n", name.c_str());
      ListMisfits();
    }
    // Gives names such as "Basics-540-en-long.png". The height isn't part of them, so runs that
    // differ in height alone need separate folders.
    std::string kind = std::to_string(options.width) + "-" + language + (isLong ? "-long" : "");
    Screenshot::Save(folder / (name + "-" + kind + ".png"));
  };
  // Calls the click handlers of the named object directly, with no finger position involved, then
  // runs one frame so that the effect shows.
  auto touch = [&](const std::string& name) {
    PointerEvent event;
    // A list of its own, so that the loop doesn't walk one that a handler may be changing.
    std::vector<Component*> components = TestDriver::Get(name).Components();
    for (Component* component : components)
      if (auto* handler = dynamic_cast<PointerClickHandler*>(component)) handler->OnPointerClick(event);
    engine.Frame(0.1f);
  };
  Scenes::Load("Showcase");
  engine.Frame(0.1f);
  for (const char* page : {"Basics", "Cast", "World", "Garage"}) {
    touch(std::string(page) + "Tab");
    save(page);
  }
  TestDriver::Get<SwipeDrawer>("Drawer").SetUpPosition();
  save("Drawer");
  touch("RidersTab");
  save("Riders");
  touch("Nobody");
  save("Nobody");
  auto saveEnd = [&](const std::string& scroll, const std::string& name) {
    TestDriver::Get<ScrollRect>(scroll).SetVerticalPosition(0);
    save(name);
  };
  touch("CastTab");
  saveEnd("CastList", "CastEnd");
  touch("BasicsTab");
  saveEnd("Pages/Basics", "BasicsEnd");
  for (const char* above : {"Popup", "Busy", "Loading", "Error"}) {
    touch("Show" + std::string(above));
    save(above);
    // With the 0.7 seconds spent in save, each of these has been up for more than 3 seconds when
    // CloseAll is called.
    for (int frame = 0; frame < 25; ++frame) engine.Frame(0.1f);
    PopupHost::CloseAll();
  }
  touch("NetworkError/Reload");
  touch("CastTab");
  touch("MENTOR_KELUNE");
  // Two seconds pass before the dialogue is saved, and Continue is touched after that. The touches
  // from here to the end build on the state the earlier ones left, so their order matters.
  for (int frame = 0; frame < 20; ++frame) engine.Frame(0.1f);
  save("Dialogue");
  touch("Continue");
  save("Highlight");
  touch("ShopTab");
  save("Shop");
  saveEnd("Pages/Shop", "ShopEnd");
  touch("Earn");
  save("Gains");
  return 0;
}
