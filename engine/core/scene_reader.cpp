/*
 * Builds objects by walking down parsed XML. ReadFile and ReadTemplate start the walk, and
 * ReadObject, ReadUse and ReadContent lead to each other for what is nested. A Place travels
 * along: it says which file a node is from, which parameter values Fill puts into its text, and
 * which use element brought it. An object's attributes are applied before its content, and Bind
 * runs once the whole tree stands. Mistakes go through Report and the walk goes on.
 */
#include "engine/core/scene_reader.h"

#include "engine/core/layers.h"
#include "engine/core/scene_reader_parts.h"
#include "engine/core/world.h"

namespace engine {

namespace {
// Upper case marks a component, lower case the format's own words. An empty name starts with the
// terminating zero and gives false.
bool IsComponentElement(const pugi::xml_node& node) { return node.name()[0] >= 'A' && node.name()[0] <= 'Z'; }
}  // namespace

SceneReader::SceneReader(Scene& scene, std::vector<SceneProblem>* problems)
    : scene_(scene), problems_(problems) {}

// Defined here and not in the header, since destroying bindings_ needs the full Binding type.
SceneReader::~SceneReader() = default;

void SceneReader::Report(const Place& place, const pugi::xml_node& node, const std::string& text) {
  Report(*place.file, place.file->Line(node.offset_debug()), text, place.users.get());
}

// A template is rarely to blame for what it was given, so the places that use it are named too.
void SceneReader::Report(const File& file, int line, std::string text, const User* user) {
  // Goes from the innermost use outwards and closes the bracket after the last, as in " (used in
  // a.xml:12, b.xml:3)".
  for (const char* lead = " (used in "; user; user = user->outer.get(), lead = ", ") {
    text += lead + user->file->path + ":" + std::to_string(user->file->Line(user->offset));
    if (!user->outer) text += ")";
  }
  SceneProblem problem{file.path, line, std::move(text)};
  if (problems_) {
    problems_->push_back(problem);
  } else {
    Log::Error("Scene", problem.file + ":" + std::to_string(problem.line) + ": " + problem.text);
  }
}

// Replaces {name} by the parameter's value. An unknown name stays as written: with size=2, "{size}
// {other}" becomes "2 {other}". The search goes on behind the inserted value, so braces in it are
// not filled again and can't cause an endless loop.
std::string SceneReader::Fill(const Place& place, const char* value) const {
  std::string text = value;
  if (!place.parameters) return text;
  for (size_t open = text.find('{'); open != std::string::npos; open = text.find('{', open)) {
    size_t close = text.find('}', open);
    if (close == std::string::npos) break;
    auto found = place.parameters->values.find(std::string_view(text).substr(open + 1, close - open - 1));
    if (found == place.parameters->values.end()) {
      ++open;
      continue;
    }
    text.replace(open, close - open + 1, found->second);
    open += found->second.size();
  }
  return text;
}

void SceneReader::ReadFile(std::string_view path) {
  std::shared_ptr<File> file = Open(path);
  Place place{file};
  if (!file) {
    place.file = std::make_shared<File>();
    place.file->path = path;
    Report(place, {}, "there is no such file");
    return;
  }
  if (!file->error.empty()) return Report(*file, file->errorLine, file->error);
  pugi::xml_node root = file->document.document_element();
  if (std::string_view(root.name()) == "template") {
    // ReadTemplateNode adds .xml itself, so the ending is cut off: "ui/button.xml" is passed on as
    // "ui/button". ReadTemplate also calls Bind, which the scene branch must do for itself.
    std::string name(path.substr(0, path.rfind('.')));
    ReadTemplate(name, nullptr);
  } else if (std::string_view(root.name()) == "scene") {
    ReadChildren(root, place, nullptr);
    Bind();
  } else {
    Report(place, root,
           "a scene file begins with <scene>, a template with <template>, not <" + std::string(root.name()) +
               ">");
  }
}

void SceneReader::ReadChildren(const pugi::xml_node& node, const Place& place, Object* parent) {
  for (pugi::xml_node child : node.children()) {
    std::string_view kind = child.name();
    if (kind == "object") {
      ReadObject(child, place, parent);
    } else if (kind == "use") {
      ReadUse(child, place, parent);
    } else if (child.type() == pugi::node_element) {
      Report(place, child, "<" + std::string(kind) + "> can't stand here; expected <object> or <use>");
    }
  }
}

Object* SceneReader::ReadTemplate(std::string_view name, Object* parent) {
  Object* object = ReadTemplateNode(name, nullptr, nullptr, parent);
  Bind();
  return object;
}

Object* SceneReader::ReadObject(const pugi::xml_node& node, const Place& place, Object* parent) {
  auto* object = new Object(scene_, "Object");
  object->parent_ = parent;
  object->Siblings().push_back(object);
  for (pugi::xml_attribute attribute : node.attributes())
    ReadAttribute(*object, node, place, attribute.name(), Fill(place, attribute.value()));
  ReadContent(node, place, *object, false);
  return object;
}

Object* SceneReader::ReadUse(const pugi::xml_node& node, const Place& place, Object* parent) {
  // Filled first, so a template may choose another one by parameter.
  std::string name = Fill(place, node.attribute("template").value());
  if (name.empty()) {
    Report(place, node, "<use> needs template=\"...\"");
    return nullptr;
  }
  return ReadTemplateNode(name, &node, &place, parent);
}

Object* SceneReader::ReadTemplateNode(std::string_view name, const pugi::xml_node* use, const Place* caller,
                                      Object* parent) {
  std::shared_ptr<File> file = Open(std::string(name) + ".xml");
  auto complain = [&](const std::string& text) {
    if (caller) {
      Report(*caller, *use, text);
    } else {
      Place nowhere{file ? file : std::make_shared<File>()};
      if (!file) nowhere.file->path = std::string(name) + ".xml";
      Report(nowhere, {}, text);
    }
    return nullptr;
  };
  if (!file) return complain("there is no template '" + std::string(name) + "'");
  if (!file->error.empty())
    return complain(file->path + ":" + std::to_string(file->errorLine) + ": " + file->error);
  // depth_ counts the templates being built around this one. A template that uses itself would
  // never end, so the 42nd level is refused, even in a chain where none repeats.
  if (depth_ > 40) return complain("template '" + std::string(name) + "' uses itself");
  pugi::xml_node root = file->document.child("template");
  pugi::xml_node body = root.first_child();
  while (body && body.type() != pugi::node_element) body = body.next_sibling();
  if (!body) return complain("template '" + std::string(name) + "' is empty");

  // The template's own attributes declare its parameters and their defaults. A use can change only
  // those declared; its values are filled from the caller first, so size="{s}" with the caller's
  // s=3 arrives as 3. The name attribute is no parameter, which leaves it free to name the object.
  Parameters parameters;
  for (pugi::xml_attribute attribute : root.attributes())
    if (std::string_view(attribute.name()) != "name") parameters.values[attribute.name()] = attribute.value();
  if (use)
    for (pugi::xml_attribute attribute : use->attributes()) {
      auto found = parameters.values.find(std::string_view(attribute.name()));
      if (found != parameters.values.end()) found->second = Fill(*caller, attribute.value());
    }

  ++depth_;
  bool slotFilled = false;
  // Points at locals of this call and its callers, so it must not be kept after the return. users
  // is shared instead, because a Binding can hold on to it.
  Place place{file, &parameters, use, caller, &slotFilled, {}};
  if (use) place.users = std::make_shared<User>(User{caller->file, use->offset_debug(), caller->users});
  Object* object =
      std::string_view(body.name()) == "use" ? ReadUse(body, place, parent) : ReadObject(body, place, parent);
  --depth_;
  if (!object || !use) return object;

  // Comes after the body, so the use has the last word over what the template set. Parameters were
  // spent above and are skipped.
  for (pugi::xml_attribute attribute : use->attributes()) {
    std::string_view attributeName = attribute.name();
    if (attributeName == "template" || parameters.values.contains(attributeName)) continue;
    ReadAttribute(*object, *use, *caller, attributeName, Fill(*caller, attribute.value()));
  }
  // If a slot took the given objects they are passed over here, and components and the like are
  // still read. Without a slot they become children of the template's object.
  ReadContent(*use, *caller, *object, slotFilled);
  return object;
}

void SceneReader::ReadAttribute(Object& object, const pugi::xml_node& node, const Place& place,
                                std::string_view name, const std::string& value) {
  auto wrong = [&](const char* expected) {
    Report(place, node, std::string(name) + "=\"" + value + "\" is no " + expected);
  };
  if (name == "name") {
    object.name = value;
  } else if (name == "tag") {
    object.tag = value;
  } else if (name == "layer") {
    int layer = Layers::Find(value);
    if (layer < 0) return wrong("layer");
    object.layer_ = layer;
  } else if (name == "active") {
    if (value != "true" && value != "false") return wrong("true or false");
    object.activeSelf_ = value == "true";
  } else if (name == "position") {
    if (!ParseText(value, object.localPosition_)) wrong("position \"x y z\"");
  } else if (name == "rotation") {
    if (!ParseText(value, object.localRotation_)) wrong("rotation \"x y z\" in degrees");
  } else if (name == "scale") {
    // One number scales all axes: "2" gives 2 2 2. SetFromText refuses "1 2 3" because it wants
    // the whole text to be one number, which leads on to the form with three.
    float all;
    if (SetFromText(TypeOf<float>(), &all, value)) {
      object.localScale_ = {all, all, all};
    } else if (!ParseText(value, object.localScale_)) {
      wrong("scale \"x y z\"");
    }
  } else if (const ObjectAttributes::Apply* apply = ObjectAttributes::Find(name)) {
    // Reached only when no built-in name fits, so a registered attribute can't replace one of
    // those.
    std::string problem = (*apply)(object, value);
    if (!problem.empty()) Report(place, node, std::string(name) + "=\"" + value + "\": " + problem);
  } else {
    Report(place, node, "objects have no attribute '" + std::string(name) + "'");
  }
}

void SceneReader::ReadContent(const pugi::xml_node& node, const Place& place, Object& object,
                              bool slotTakesObjects) {
  for (pugi::xml_node child : node.children()) {
    if (child.type() != pugi::node_element) continue;
    std::string_view kind = child.name();
    if (kind == "object" || kind == "use") {
      if (slotTakesObjects) continue;
      kind == "object" ? ReadObject(child, place, &object) : ReadUse(child, place, &object);
    } else if (kind == "slot") {
      if (!place.slotFilled) {
        Report(place, child, "<slot/> stands only in templates");
        continue;
      }
      *place.slotFilled = true;
      // Built without a use, the template has been given nothing, and its slot stays empty.
      if (!place.use) continue;
      // The given objects are read with the caller's Place, so their parameters and complaints
      // belong to the file they are written in.
      for (pugi::xml_node given : place.use->children()) {
        std::string_view givenKind = given.name();
        if (givenKind == "object") ReadObject(given, *place.caller, &object);
        if (givenKind == "use") ReadUse(given, *place.caller, &object);
      }
    } else if (kind == "at") {
      std::string path = Fill(place, child.attribute("path").value());
      // Content is read in file order, so only objects built before this element can be found.
      // Under a use that includes the whole template.
      Object* inner = object.Child(path);
      if (!inner) inner = object.Descendant(path);
      if (!inner) {
        Report(place, child, "there is no '" + path + "' in '" + object.name + "'");
        continue;
      }
      for (pugi::xml_attribute attribute : child.attributes())
        if (std::string_view(attribute.name()) != "path")
          ReadAttribute(*inner, child, place, attribute.name(), Fill(place, attribute.value()));
      ReadContent(child, place, *inner, false);
    } else if (IsComponentElement(child)) {
      ReadComponent(child, place, object);
    } else {
      Report(place, child, "unknown element <" + std::string(kind) + ">");
    }
  }
}

}  // namespace engine
