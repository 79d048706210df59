/*
 * Loads the scenes and templates of the content folder and looks for references that lead nowhere.
 * CheckSceneFile reports the problems of a file and hands the built objects to CheckScreen, which
 * looks up actions, pictures, texts and styles. CheckAction searches the parents of an object for
 * a component that knows its action. The test gathers the files first, then the names of those
 * used as pieces, and only then checks them.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene_file.h"
#include "engine/ui/image.h"
#include "engine/ui/sprites.h"
#include "engine/ui/text.h"
#include "engine/ui/theme.h"
#include "engine/ui/toggle.h"
#include "game/data/shipped/localization_database.h"
#include "game/ui/ui_button.h"

namespace game {
namespace {

void CheckAction(const Object& object, const std::string& action, const std::string& file) {
  // Starts at the object itself and climbs to the root; the first component that accepts the
  // action ends the search.
  for (const Object* at = &object; at; at = at->Parent())
    for (Component* component : at->Components())
      if (auto* actions = dynamic_cast<ActionTarget*>(component); actions && actions->Act(action, false))
        return;
  // An empty action gets this far and passes, as it equals "". Any other name fails here, because
  // nobody took it.
  EXPECT_EQ(action, "") << "nobody above " << object.Path() << " in " << file << " has it";
}

// What the game looks up only when a player sees or presses it.
void CheckScreen(const Object& root, const std::string& file, const LocalizationDatabase& texts) {
  for (Button* button : root.FindAllInChildren<Button>(true))
    CheckAction(button->object(), button->click, file);
  for (Toggle* toggle : root.FindAllInChildren<Toggle>(true))
    CheckAction(toggle->object(), toggle->change, file);
  for (MeshButton* button : root.FindAllInChildren<MeshButton>(true))
    CheckAction(button->object(), button->clickEvent, file);
  for (Image* image : root.FindAllInChildren<Image>(true))
    EXPECT_TRUE(image->sprite.empty() || Sprites::Info(image->sprite).known)
        << image->object().Path() << " in " << file << " shows " << image->sprite;
  // The picture is named without its ending, so "a/b" is looked up as "a/b.png".
  for (RawImage* image : root.FindAllInChildren<RawImage>(true))
    EXPECT_TRUE(image->picture.empty() || Resources::Find(image->picture + ".png"))
        << image->object().Path() << " in " << file << " shows " << image->picture;
  for (Text* text : root.FindAllInChildren<Text>(true)) {
    // An unknown style shows only as an error in the log. The count is compared with the one just
    // before, as earlier errors must not be blamed on this text.
    int errors = Log::ErrorCount();
    Theme::Text(text->style);
    EXPECT_EQ(Log::ErrorCount(), errors)
        << text->object().Path() << " in " << file << " has the style " << text->style;
    EXPECT_TRUE(text->key.empty() || texts.Contains(text->key))
        << text->object().Path() << " in " << file << " says " << text->key;
  }
}

// Mistyped components, fields, references, templates, actions, pictures, texts and styles, wherever they
// stand.
TEST(Content, EverySceneAndTemplateIsSound) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  LocalizationDatabase texts;
  texts.SetLanguange(SystemLanguage::English);
  std::map<std::string, std::string> files;  // paths and what is in them
  for (const auto& entry : std::filesystem::recursive_directory_iterator(CONTENT_DIR)) {
    if (entry.path().extension() != ".xml" || entry.path().filename() == "scenes.xml") continue;
    std::string path = std::filesystem::relative(entry.path(), CONTENT_DIR).generic_string();
    std::string text = Resources::ReadText(path).value_or("");
    // The space after "<scene" keeps "<scenes" from matching. Files with neither tag are other
    // data and are left out.
    if (text.find("<scene ") != text.npos || text.find("<template") != text.npos) files[path] = text;
  }
  // If the folder were wrong, the loops below would pass without having checked a thing.
  EXPECT_GT(files.size(), 10u);

  // Pieces are whole only where they are used, and are looked at there.
  std::set<std::string> pieces;
  constexpr std::string_view kUse = "template=\"";
  for (const auto& [path, text] : files)
    for (size_t at = text.find(kUse); at != text.npos; at = text.find(kUse, at)) {
      // Steps over the 10 characters of the match to the start of the name, which runs up to the
      // next quote: "ui/box" is kept as "ui/box.xml". It also moves the search on, so the same
      // match isn't found again.
      at += kUse.size();
      pieces.insert(text.substr(at, text.find('"', at) - at) + ".xml");
    }
  for (const auto& [path, text] : files) {
    auto look = [&, &file = path](const Object& root) {
      // The action of a button in a piece may belong to the screen around it, and nobody above
      // would have it here. Problems of the file itself are still reported for pieces.
      if (!pieces.contains(file)) CheckScreen(root, file, texts);
    };
    // ADD_FAILURE doesn't stop the test, so one run lists the problems of all files.
    for (const SceneProblem& problem : CheckSceneFile(path, look))
      ADD_FAILURE() << problem.file << ":" << problem.line << ": " << problem.text;
  }
}

}  // namespace
}  // namespace game
