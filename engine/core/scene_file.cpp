/*
 * Finds scene and template files by name, parses them once and shares the parsed documents. Open
 * stamps each file with scenesRead, the count of scenes read so far, and keeps it in the map
 * behind OpenFiles. ReadAheadFor fills that map early by walking a scene and the templates it
 * uses; ReadScene builds the scene from it and then drops files that have gone unused.
 * CheckSceneFile builds a file only to collect its mistakes.
 */
#include "engine/core/scene_file.h"

#include "engine/core/resources.h"
#include "engine/core/scene_reader_parts.h"
#include "engine/core/world.h"

namespace engine {

namespace {
std::optional<std::vector<std::string>> sceneNames;
int scenesRead = 0;

// Made on the first call, so a Register that runs while other statics are still being set up finds
// a ready table.
std::map<std::string, ObjectAttributes::Apply, std::less<>>& AttributeTable() {
  static std::map<std::string, ObjectAttributes::Apply, std::less<>> table;
  return table;
}

// The first folder that has the file wins, so a scene in scenes/ hides one of the same name in
// generated/scenes/. Empty means neither has it.
std::string ScenePath(std::string_view name) {
  for (const char* folder : {"scenes/", "generated/scenes/"}) {
    std::string path = folder + std::string(name) + ".xml";
    if (Resources::Find(path)) return path;
  }
  return "";
}
}  // namespace

void ObjectAttributes::Register(std::string_view name, Apply apply) {
  AttributeTable()[std::string(name)] = std::move(apply);
}

const ObjectAttributes::Apply* ObjectAttributes::Find(std::string_view name) {
  auto found = AttributeTable().find(name);
  return found == AttributeTable().end() ? nullptr : &found->second;
}

SceneReader::Files& SceneReader::OpenFiles() {
  static auto* files = new Files;
  return *files;
}

void SceneReader::ForgetFiles() {
  OpenFiles().clear();
  sceneNames.reset();
}

std::vector<SceneProblem> CheckSceneFile(std::string_view path,
                                         const std::function<void(const Object& root)>& look) {
  std::vector<SceneProblem> problems;
  Scene& scene = World::Get().ActiveScene();
  // Earlier roots are told apart by pointer, so only what this file added is shown to look and
  // destroyed.
  std::vector<Object*> before = scene.Roots();
  SceneReader(scene, &problems).ReadFile(path);
  std::vector<Object*> after = scene.Roots();
  for (Object* root : after) {
    if (std::ranges::find(before, root) != before.end()) continue;
    if (look) look(*root);
    root->DestroyNow();
  }
  return problems;
}

std::shared_ptr<SceneReader::File> SceneReader::Open(std::string_view path) {
  auto known = OpenFiles().find(path);
  if (known != OpenFiles().end()) {
    known->second->usedIn = scenesRead;
    return known->second;
  }
  auto file = std::make_shared<File>();
  file->path = path;
  file->usedIn = scenesRead;
  std::optional<std::string> text = Resources::ReadText(path);
  if (!text) return nullptr;
  file->Parse(std::move(*text));
  // A file that failed to parse is kept too, with its error, so it isn't parsed again for each
  // use. One that can't be read is not kept.
  OpenFiles()[file->path] = file;
  return file;
}

Reading SceneReader::ReadAheadFor(std::string_view scene) {
  Reading reading;
  if (Engine::Get().headless()) return reading;  // nothing is read ahead
  std::set<std::string> templates;
  if (std::shared_ptr<File> file = Open(ScenePath(scene))) ReadAheadBelow(file->document, templates, reading);
  return reading;
}

// Values with a template's parameter in them are left for later: they are read when their object is made.
void SceneReader::ReadAheadBelow(const pugi::xml_node& node, std::set<std::string>& templates,
                                 Reading& reading) {
  for (pugi::xml_node child : node.children()) {
    for (pugi::xml_attribute attribute : child.attributes())
      if (std::string_view value = attribute.value(); value.find('{') == value.npos)
        reading += ReadAhead::BeginField(child.name(), attribute.name(), value);
    std::string used = child.attribute("template").value();
    // The insert comes before the descent, so a template is walked once and one that uses itself
    // ends here.
    if (std::string_view(child.name()) == "use" && templates.insert(used).second)
      if (std::shared_ptr<File> file = Open(used + ".xml"))
        ReadAheadBelow(file->document, templates, reading);
    ReadAheadBelow(child, templates, reading);
  }
}

bool SceneReader::SceneExists(std::string_view name) { return !name.empty() && !ScenePath(name).empty(); }

const std::vector<std::string>& SceneReader::SceneNames() {
  if (!sceneNames) {
    // Set before reading, so without scenes.xml the empty list is the remembered answer until
    // ForgetFiles.
    sceneNames.emplace();
    if (std::optional<std::string> text = Resources::ReadText("scenes.xml")) {
      pugi::xml_document document;
      document.load_buffer(text->data(), text->size());
      for (pugi::xml_node scene : document.child("scenes").children("scene"))
        sceneNames->push_back(scene.attribute("name").value());
    }
  }
  return *sceneNames;
}

bool SceneReader::ReadScene(std::string_view name) {
  std::string path = ScenePath(name);
  if (path.empty()) return false;
  ReadFile(path);
  OpenFiles().erase(path);  // unlike templates it is needed once, and a level's is large
  // The menu's hundreds of templates are of no use in a race, nor in the next one. A race with its loading
  // screen and its level takes three scenes.
  const int kept = ++scenesRead - 4;
  // When scenesRead goes from 4 to 5, kept is 1: files last used in scene 0 go, those of scenes 1
  // to 4 stay.
  std::erase_if(OpenFiles(), [kept](const auto& open) { return open.second->usedIn < kept; });
  return true;
}

}  // namespace engine
