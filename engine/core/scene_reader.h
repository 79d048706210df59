#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/read_ahead.h"
#include "engine/core/scene_file.h"

namespace pugi {
class xml_node;
}

namespace engine {

// Builds objects from scene and template files. The result sleeps until its activity is refreshed. Mistakes
// are logged with file and line, or collected; what is wrong is left out and the rest is built.
class SceneReader {
 public:
  explicit SceneReader(Scene& scene, std::vector<SceneProblem>* problems = nullptr);
  ~SceneReader();

  bool ReadScene(std::string_view name);
  Object* ReadTemplate(std::string_view name, Object* parent);
  void ReadFile(std::string_view path);  // a scene or a template, whichever it is

  // Begins to read the files that the scene and its templates name.
  static Reading ReadAheadFor(std::string_view scene);
  static bool SceneExists(std::string_view name);
  static const std::vector<std::string>& SceneNames();
  static void ForgetFiles();  // so that edited ones are read again

 private:
  struct File;
  struct Parameters;
  struct Place;
  struct User;
  struct Binding;

  using Files = std::map<std::string, std::shared_ptr<File>, std::less<>>;
  static Files& OpenFiles();
  static std::shared_ptr<File> Open(std::string_view path);
  static void ReadAheadBelow(const pugi::xml_node& node, std::set<std::string>& templates, Reading& reading);
  void Report(const Place& place, const pugi::xml_node& node, const std::string& text);
  void Report(const File& file, int line, std::string text, const User* user = nullptr);
  std::string Fill(const Place& place, const char* value) const;

  void ReadChildren(const pugi::xml_node& node, const Place& place, Object* parent);
  Object* ReadObject(const pugi::xml_node& node, const Place& place, Object* parent);
  Object* ReadUse(const pugi::xml_node& node, const Place& place, Object* parent);
  Object* ReadTemplateNode(std::string_view name, const pugi::xml_node* use, const Place* caller,
                           Object* parent);
  void ReadAttribute(Object& object, const pugi::xml_node& node, const Place& place, std::string_view name,
                     const std::string& value);
  void ReadContent(const pugi::xml_node& node, const Place& place, Object& object, bool slotTakesObjects);
  void ReadComponent(const pugi::xml_node& node, const Place& place, Object& object);
  void ReadField(const pugi::xml_node& node, const Place& place, Object& object, const Type& type,
                 void* value, const std::string& text, std::string_view fieldName);
  void ReadRecord(const pugi::xml_node& node, const Place& place, Object& object, const Type& type,
                  void* record);
  void Resize(const Type& type, void* list, size_t size);
  void Bind();

  Scene& scene_;
  std::vector<SceneProblem>* problems_;
  std::vector<Binding> bindings_;
  std::vector<const void*> lists_;  // whose entries are being read, outermost first
  int depth_ = 0;
};

}  // namespace engine
