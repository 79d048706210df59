#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/core/scene_reader.h"

// What the parts of the scene reader share. Included by them only.
namespace engine {

struct SceneReader::File {
  std::string path;
  std::string text;  // belongs to the document, which writes into it
  pugi::xml_document document;
  std::vector<ptrdiff_t> lineEnds;
  int usedIn = 0;  // the number of a scene
  std::string error;
  int errorLine = 0;

  void Parse(std::string content) {
    text = std::move(content);
    for (size_t at = text.find('\n'); at != text.npos; at = text.find('\n', at + 1))
      lineEnds.push_back(static_cast<ptrdiff_t>(at));
    pugi::xml_parse_result result = document.load_buffer_inplace(text.data(), text.size());
    if (result) return;
    error = result.description();
    errorLine = Line(result.offset);
  }

  int Line(ptrdiff_t offset) const {
    if (offset < 0) return 0;
    return 1 + static_cast<int>(std::ranges::lower_bound(lineEnds, offset) - lineEnds.begin());
  }
};

struct SceneReader::Parameters {
  std::map<std::string, std::string, std::less<>> values;
};

// Where an element stands: its file, the values of the template's parameters, and what the template's user
// put in.
struct SceneReader::Place {
  std::shared_ptr<File> file;
  const Parameters* parameters = nullptr;
  const pugi::xml_node* use = nullptr;  // the <use> that brought this template
  const Place* caller = nullptr;
  bool* slotFilled = nullptr;
  std::shared_ptr<const User> users;  // the same <use> and those around it, for complaints
};

struct SceneReader::User {
  std::shared_ptr<File> file;
  ptrdiff_t offset;
  std::shared_ptr<const User> outer;
};

// References are resolved when all objects exist.
struct SceneReader::Binding {
  const Type* type;
  void* value;
  std::string path;
  Ref<Object> from;
  std::shared_ptr<File> file;
  ptrdiff_t offset;
  std::string_view field;
  std::shared_ptr<const User> users;
  std::vector<const void*> lists;  // that the value stands in
};

}  // namespace engine
