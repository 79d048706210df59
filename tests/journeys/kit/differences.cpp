/*
 * Flattens chosen fields of two records of the same type into one map from path to text, then
 * lists the paths whose texts differ. Collect walks a value by its type and runs once for each
 * side. Both runs fill the same map, so a path that one side lacks stays empty there and shows up
 * as a difference.
 */
#include "tests/journeys/kit/differences.h"

#include <map>
#include <stdexcept>

namespace journeys {

using namespace engine;

namespace {

using Values = std::map<std::string, std::pair<std::string, std::string>>;  // by path: here and there

void Collect(const Type& type, void* value, const std::string& path, bool here, Values& values) {
  // Text is appended, not replaced, so a value that stands twice in a plain list gives
  // "listedlisted" and differs from one that stands there once.
  auto note = [&](const std::string& at, std::string text) {
    if (text == "0" || text == "false") return;
    (here ? values[at].first : values[at].second) += text;
  };
  switch (type.kind) {
    case Type::Kind::Record:
      for (const Field& field : type.fields())
        Collect(field.type(), static_cast<char*>(value) + field.offset, path + "." + std::string(field.name),
                here, values);
      return;
    case Type::Kind::Map:
      for (size_t i = 0; i < type.count(value); ++i) {
        std::string entry = path + "." + type.keyAt(value, i);
        // Without this mark a bike whose other values are all zero would look the same as no bike.
        if (path == "bikes") note(entry, "owned");  // whatever else is known of it
        Collect(type.element(), type.at(value, i), entry, here, values);
      }
      return;
    case Type::Kind::List:
    case Type::Kind::Optional:
      // Plain list values are filed under their own text, records under their index: [3, 5] and
      // [5, 3] agree, while two unlike records that swap places differ.
      for (size_t i = 0; i < type.count(value); ++i) {
        if (type.kind == Type::Kind::List && type.element().kind != Type::Kind::Record)
          note(path + "[" + TextOf(type.element(), type.at(value, i)) + "]", "listed");
        else
          Collect(type.element(), type.at(value, i), path + "[" + std::to_string(i) + "]", here, values);
      }
      return;
    default:
      note(path, TextOf(type, value));
  }
}

}  // namespace

std::string Differences(const Type& type, std::span<const std::string_view> fields, void* here, void* there) {
  Values values;
  for (std::string_view name : fields) {
    const Field* field = type.Find(name);
    // A misspelt name would otherwise compare nothing and pass as agreement.
    if (!field) throw std::runtime_error("there is no field " + std::string(name));
    Collect(field->type(), static_cast<char*>(here) + field->offset, std::string(name), true, values);
    Collect(field->type(), static_cast<char*>(there) + field->offset, std::string(name), false, values);
  }
  std::string lines;
  auto shown = [](const std::string& text) { return text.empty() ? "nothing" : text; };
  for (const auto& [path, both] : values)
    if (both.first != both.second)
      lines += path + ": " + shown(both.first) + " here, " + shown(both.second) + " there\n";
  return lines;
}

}  // namespace journeys
