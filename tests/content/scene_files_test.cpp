#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene_file.h"

namespace engine {
namespace {

// Mistyped components, fields, references and templates, wherever they stand.
TEST(Content, EverySceneAndTemplateIsSound) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  int files = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(CONTENT_DIR)) {
    if (entry.path().extension() != ".xml" || entry.path().filename() == "scenes.xml") continue;
    std::string path = std::filesystem::relative(entry.path(), CONTENT_DIR).generic_string();
    std::string text = Resources::ReadText(path).value_or("");
    if (text.find("<scene ") == text.npos && text.find("<template") == text.npos) continue;
    ++files;
    for (const SceneProblem& problem : CheckSceneFile(path))
      ADD_FAILURE() << problem.file << ":" << problem.line << ": " << problem.text;
  }
  EXPECT_GT(files, 10);
}

}  // namespace
}  // namespace engine
