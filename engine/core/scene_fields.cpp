/*
 * Fills components from XML by way of their type descriptions, then connects the references
 * between objects. ReadComponent finds or makes the component, ReadRecord matches attributes and
 * child elements to fields, calling itself for nested records, and ReadField turns one text into a
 * value. References are only noted in bindings_, with the address to fill, and Bind looks them up
 * later, when the objects they name can exist. Those addresses are raw, so a list gets its size
 * before its entries are read, and lists_ tracks the enclosing lists so that Resize can drop
 * outdated bindings.
 */
#include "engine/core/scene_reader_parts.h"
#include "engine/core/world.h"

// Components and their fields in scene files.
namespace engine {

void SceneReader::ReadComponent(const pugi::xml_node& node, const Place& place, Object& object) {
  const ComponentType* type = ComponentType::Find(node.name());
  if (!type) return Report(place, node, "there is no component <" + std::string(node.name()) + ">");
  Component* component = nullptr;
  // A template's user changes the component that is there already.
  for (Component* existing : object.components_)
    if (existing->type_ == type) component = existing;
  if (!component) {
    component = type->make();
    if (!component)
      return Report(place, node, std::string(type->name) + " is only a base for other components");
    component->type_ = type;
    component->object_ = &object;
    object.components_.push_back(component);
  }
  if (pugi::xml_attribute enabled = node.attribute("enabled")) {
    // A type with its own field called enabled gets the value through ReadRecord instead.
    // Otherwise any text but "false" switches the component on.
    if (!type->fields().Find("enabled")) component->enabled_ = Fill(place, enabled.value()) != "false";
  }
  ReadRecord(node, place, object, type->fields(), type->self(component));
}

void SceneReader::ReadRecord(const pugi::xml_node& node, const Place& place, Object& object, const Type& type,
                             void* record) {
  auto missing = [&](const char* name) {
    std::string names;
    for (const Field& field : type.fields()) names += (names.empty() ? "" : ", ") + std::string(field.name);
    Report(
        place, node,
        std::string(type.name) + " has no field '" + name + "'" + (names.empty() ? "" : "; it has " + names));
  };
  for (pugi::xml_attribute attribute : node.attributes()) {
    const Field* field = type.Find(attribute.name());
    if (!field) {
      // ReadComponent reads enabled itself, so it isn't reported when the type has no such field.
      if (std::string_view(attribute.name()) != "enabled") missing(attribute.name());
      continue;
    }
    ReadField(node, place, object, field->type(), static_cast<char*>(record) + field->offset,
              Fill(place, attribute.value()), field->name);
  }
  // A list's entries are child elements of the same name: it gets its full size first, so that entries stay
  // put.
  std::map<std::string_view, size_t> filled;
  // Children come after the attributes, so where both name a field, the element is applied last.
  for (pugi::xml_node child : node.children()) {
    if (child.type() == pugi::node_pcdata) {
      if (const Field* field = type.Find("text"))
        ReadField(node, place, object, field->type(), static_cast<char*>(record) + field->offset,
                  Fill(place, child.value()), field->name);
      continue;
    }
    if (child.type() != pugi::node_element) continue;
    const Field* field = type.Find(child.name());
    if (!field) {
      missing(child.name());
      continue;
    }
    const Type* fieldType = &field->type();
    void* value = static_cast<char*>(record) + field->offset;
    if (fieldType->kind == Type::Kind::List) {
      size_t& next = filled[field->name];
      // With three Item children, the first finds next at 0 and sizes the list to 3; the others
      // see 1 and 2 and leave the size alone. They fill entries 0, 1 and 2.
      if (next == 0) {
        auto entries = node.children(child.name());
        Resize(*fieldType, value, static_cast<size_t>(std::distance(entries.begin(), entries.end())));
      }
      lists_.push_back(value);
      value = fieldType->at(value, next++);
      fieldType = &fieldType->element();
    } else if (fieldType->kind == Type::Kind::Map) {
      value = fieldType->insert(value, Fill(place, child.attribute("key").value()));
      if (!value) {
        Report(place, child, "key=\"" + std::string(child.attribute("key").value()) + "\" does not fit");
        continue;
      }
      fieldType = &fieldType->element();
    }
    if (fieldType->kind == Type::Kind::Optional) {
      // Handled like a list of one entry: naming the optional gives it a value, which is then read
      // by its own type. This also covers optionals inside lists and maps.
      fieldType->resize(value, 1);
      value = fieldType->at(value, 0);
      fieldType = &fieldType->element();
    }
    if (fieldType->kind == Type::Kind::Record) {
      ReadRecord(child, place, object, *fieldType, value);
    } else {
      ReadField(child, place, object, *fieldType, value, Fill(place, child.attribute("value").value()),
                field->name);
    }
    // Only the list branch pushes, so the map branch's continue can't leave the stack uneven.
    if (field->type().kind == Type::Kind::List) lists_.pop_back();
  }
}

// A template's user may give a list anew: what the old entries refer to is forgotten with them.
void SceneReader::Resize(const Type& type, void* list, size_t size) {
  // These bindings point into storage that the resize may free or move, and Bind would write
  // there.
  std::erase_if(bindings_,
                [list](const Binding& binding) { return std::ranges::count(binding.lists, list) > 0; });
  type.resize(list, size);
}

void SceneReader::ReadField(const pugi::xml_node& node, const Place& place, Object& object, const Type& type,
                            void* value, const std::string& text, std::string_view fieldName) {
  auto bind = [&](const Type& reference, void* where, std::string path) {
    // Only the offset is kept; Bind works out the line if it has something to report. The copy of
    // lists_ lets a later Resize of an enclosing list find this binding.
    bindings_.push_back({&reference, where, std::move(path), Ref<Object>(object), place.file,
                         node.offset_debug(), fieldName, place.users, lists_});
  };
  if (type.kind == Type::Kind::Reference) return bind(type, value, text);
  if (type.kind == Type::Kind::List && type.element().kind == Type::Kind::Reference) {
    std::vector<std::string> paths;
    for (size_t begin = 0; begin < text.size();) {
      size_t end = std::min(text.find(',', begin), text.size());
      // In "A, B" the first round takes A from 0 up to 1; then begin is 2, first and last are both
      // 3, and B comes out without its blank. An empty entry, as in "A,,B", has first no smaller
      // than end and is dropped.
      size_t first = text.find_first_not_of(' ', begin), last = text.find_last_not_of(' ', end - 1);
      if (first < end) paths.push_back(text.substr(first, last - first + 1));
      begin = end + 1;
    }
    Resize(type, value, paths.size());
    lists_.push_back(value);
    for (size_t i = 0; i < paths.size(); ++i) bind(type.element(), type.at(value, i), paths[i]);
    lists_.pop_back();
    return;
  }
  if (!SetFromText(type, value, text)) {
    std::string names;
    const Type& entry = type.kind == Type::Kind::List ? type.element() : type;
    if (entry.kind == Type::Kind::Enum && entry.enumNames)
      for (const EnumName& name : entry.enumNames())
        names += (names.empty() ? "; it takes " : ", ") + std::string(name.name);
    Report(place, node, std::string(fieldName) + "=\"" + text + "\" is no " + std::string(type.name) + names);
  }
}

void SceneReader::Bind() {
  // While depth_ is above 0 the bindings stay queued; the call at 0 settles them all.
  if (depth_ > 0) return;
  for (Binding& binding : bindings_) {
    if (binding.path.empty()) continue;
    Object* from = binding.from.Get();
    Object* found = nullptr;
    // From the component's object outwards, like names in nested scopes.
    for (Object* at = from; at && !found; at = at->Parent()) found = at->Child(binding.path);
    for (Object* root : scene_.Roots()) {
      if (found) break;
      if (binding.path == root->name) found = root;
      // With a root called Menu, "Menu/Ok" is cut after 5 characters and Ok is sought below that
      // root; a miss goes on to the next root.
      if (binding.path.starts_with(root->name + "/"))
        found = root->Child(binding.path.substr(root->name.size() + 1));
    }
    // At last anywhere: "Ok/Label" is the Label of an Ok, however deep it stands. First near the component,
    // then in the whole file.
    size_t slash = binding.path.find('/');
    auto searchBelow = [&](Object* at) {
      found = at->Descendant(binding.path.substr(0, slash));
      // A missing child sets found back to null, so the loops below try the next place.
      if (found && slash != std::string::npos) found = found->Child(binding.path.substr(slash + 1));
    };
    for (Object* at = from; at && !found; at = at->Parent()) searchBelow(at);
    for (size_t i = 0; i < scene_.Roots().size() && !found; ++i) searchBelow(scene_.Roots()[i]);
    std::string problem;
    if (!found) {
      problem = "there is no such object";
    } else if (!binding.type->bind(binding.value, found)) {
      // The first object found by its path decides: no further place is tried for one that has the
      // component.
      problem = "that object lacks the component";
    } else {
      continue;
    }
    Report(*binding.file, binding.file->Line(binding.offset),
           std::string(binding.field) + "=\"" + binding.path + "\": " + problem, binding.users.get());
  }
  bindings_.clear();
}

}  // namespace engine
