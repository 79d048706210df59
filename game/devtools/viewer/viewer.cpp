// Opens a scene or template of the content folder in a window, for work on its look:
//   scene-viewer Demo
//   scene-viewer ui/button --size 1080x2340 --language ja --seconds 2 --picture button.png
#include <cstdio>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "game/backend/game_answers.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page.h"
#include "game/ui/ui_answers.h"

using namespace game;

int main(int count, char** arguments) {
  EngineOptions options{.width = 540, .height = 960};
  std::string name = count > 1 ? arguments[1] : "", picture, language = "en";
  float seconds = 0;
  bool understood = !name.empty();
  // Options come in pairs. A missing value reads as empty, which --size, --seconds and --picture
  // refuse. The first pair that isn't understood ends the loop, before the engine is made.
  for (int i = 2; i < count && understood; i += 2) {
    std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (option == "--size") {
      // sscanf counts what it filled in: "1080x2340" gives 2, while "1080" gives 1 and is refused.
      understood = std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) == 2;
    } else if (option == "--language") {
      language = value;
    } else if (option == "--seconds") {
      understood = std::sscanf(value.c_str(), "%f", &seconds) == 1;
    } else {
      understood = option == "--picture" && !value.empty();
      picture = value;
    }
  }
  if (!understood) {
    std::fprintf(stderr,
                 "scene-viewer: NAME [--size WxH] [--language CODE] [--seconds N] [--picture FILE]\n");
    return 2;
  }
  options.title = name;
  Engine engine(options);
  GameAnswers records;  // they find their texts, colours and pictures
  Connected<UiCalls, UiAnswers> ui;
  LocalizationDatabase texts;
  texts.SetLanguange(Language::Deserialize(language));
  // The helper borrows this local, which lives until main returns.
  LocalizationHelper::database = &texts;
  Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
  Fonts::SetLanguage(language);
  ReadShippedTables();

  // A name without a scene file is taken for a template, which gets a canvas to stand on.
  if (Resources::Find("scenes/" + name + ".xml")) {
    Scenes::Load(name);
  } else {
    Object& screen = Object::Make("Screen");
    screen.Add<Canvas>();
    Object::Instantiate(name, &screen);
    engine.Frame(0.01f);  // in which a page hides itself until it is called
    // This must follow that frame, or the page would hide its contents again.
    if (Page* page = screen.FindInChildren<Page>())
      for (const Ref<Object>& content : page->contentPages)
        if (content) content->SetActive(true);
  }
  // A time that was given is used as it is. A picture without one gets half a second before it is
  // taken; with neither, 0 is passed on.
  engine.Run(seconds > 0 || picture.empty() ? seconds : 0.5f);
  // The condition is the whole `||`: without a picture nothing is saved and the result is 0, while
  // a picture that can't be saved gives 1.
  return picture.empty() || Screenshot::Save(picture) ? 0 : 1;
}
