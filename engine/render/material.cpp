/*
 * Reads looks and materials from XML once and makes Material objects from them. ReadLooks fills
 * one table, in which an entry may start as a copy of an earlier one, and Look::Find hands out
 * pointers into it. SetLook copies an entry's values, textures and keywords into a material, which
 * then goes its own way through Set and SetKeyword. Two counters tell the renderer what has
 * changed: the shape version calls for new shader variants, the value version for a new lookup of
 * where values come from.
 */
#include "engine/render/material.h"

#include <pugixml.hpp>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/type.h"
#include "engine/render/look.h"
#include "engine/render/pictures/texture.h"

namespace engine {
namespace {

using Looks = std::map<std::string, Look, std::less<>>;

// Attributes that begin with an underscore are the shaders' properties: a colour, numbers, or a picture.
void ReadProperty(Look& look, const pugi::xml_attribute& attribute) {
  std::string_view text = attribute.value();
  Color color;
  Vec4 value;
  // Text that begins with '#' but doesn't parse as a colour ends up in the last branch, as a
  // picture's path.
  if (text.starts_with('#') && ParseText(text, color)) {
    look.values[attribute.name()] = {color.r, color.g, color.b, color.a};
  } else if (!text.empty() && (std::isdigit(text[0]) || text[0] == '-' || text[0] == '.')) {
    float* parts[] = {&value.x, &value.y, &value.z, &value.w};
    const char* at = text.data();
    // Reads up to four numbers. With "0.5 2" x and y are filled, the third read finds nothing,
    // puts 0 into z and ends the loop, and w keeps its default.
    for (float* part : parts) {
      char* end = nullptr;
      *part = std::strtof(at, &end);
      if (end == at) break;
      at = end;
    }
    look.values[attribute.name()] = value;
  } else {
    look.textures[attribute.name()] = text == "white" ? "" : text;
  }
}

// The look may already hold what it took from its base: most attributes replace that, but keywords
// are appended, so "A" in the base and "B" here give "A B". An unknown blend counts as opaque.
void ReadLook(Look& look, const pugi::xml_node& node) {
  for (const pugi::xml_attribute& attribute : node.attributes()) {
    std::string_view name = attribute.name(), text = attribute.value();
    if (name.starts_with('_'))
      ReadProperty(look, attribute);
    else if (name == "name")
      look.name = text;
    else if (name == "shader")
      look.shader = text;
    else if (name == "keywords")
      look.keywords += std::string(look.keywords.empty() ? "" : " ") + std::string(text);
    else if (name == "blend")
      look.blend = text == "alpha"      ? Look::Blend::Alpha
                   : text == "add"      ? Look::Blend::Add
                   : text == "multiply" ? Look::Blend::Multiply
                                        : Look::Blend::Opaque;
    else if (name == "depthTest")
      look.depthTest = attribute.as_bool();
    else if (name == "depthWrite")
      look.depthWrite = attribute.as_bool();
    else if (name == "depthBias")
      look.depthBias = attribute.as_float();
    else if (name == "twoSided")
      look.twoSided = attribute.as_bool();
    else if (name == "sky")
      look.sky = attribute.as_bool();
    else if (name == "last")
      look.last = attribute.as_bool();
    else if (name != "look")
      Log::Error("Material", "\"" + look.name + "\" has an unknown attribute \"" + std::string(name) + "\"");
  }
}

// Looks first; materials are looks with other values.
Looks ReadLooks() {
  Looks looks;
  // The order matters: a base must have been read before the entry that names it, be it in the
  // first file or further up in the same one.
  for (std::string_view file : {"looks.xml", "materials.xml"}) {
    std::optional<std::string> text = Resources::ReadText(file);
    if (!text) continue;
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_string(text->c_str());
    // A broken file is logged, and the entries that were parsed before the error are still read.
    if (!result) Log::Error("Material", std::string(file) + ": " + result.description());
    for (const pugi::xml_node& node : document.first_child()) {
      if (node.type() != pugi::node_element) continue;
      Look look;
      std::string_view base = node.attribute("look").value();
      if (auto found = looks.find(base); found != looks.end())
        look = found->second;
      else if (!base.empty())
        Log::Error("Material", std::string(file) + ": no look \"" + std::string(base) + "\"");
      ReadLook(look, node);
      // A later entry of the same name replaces the earlier one, but copies already taken from
      // that stay as they are.
      looks[look.name] = look;
    }
  }
  // SetLook falls back on this look and uses the result unchecked, so it has to exist even when no
  // file could be read.
  if (!looks.contains("Surface")) {
    looks["Surface"].name = "Surface";
    looks["Surface"].shader = "surface";
    looks["Surface"].values["_SurfaceColor"] = {1, 1, 1, 1};
  }
  return looks;
}

}  // namespace

const Look* Look::Find(std::string_view name) {
  // Filled by the first call and never changed afterwards, so the pointers handed out stay valid.
  static const Looks looks = ReadLooks();
  auto found = looks.find(name);
  return found == looks.end() ? nullptr : &found->second;
}

std::shared_ptr<Material> Material::Load(std::string_view name) {
  static std::map<std::string, std::shared_ptr<Material>, std::less<>> loaded;
  if (auto known = loaded.find(name); known != loaded.end()) return known->second;
  // Asked before Make, which would turn an unknown name into plain surface and leave that in the
  // cache.
  if (!HasLook(name)) return nullptr;
  return loaded[std::string(name)] = Make(name);
}

std::shared_ptr<Material> Material::Make(std::string_view look) {
  auto material = std::make_shared<Material>();
  material->name_ = look;
  material->SetLook(look);
  return material;
}

bool Material::HasLook(std::string_view look) { return Look::Find(look) != nullptr; }

std::shared_ptr<Material> Material::Copy() const {
  auto copy = std::make_shared<Material>(*this);
  // The variants hold pointers into the original's values, so the copy has to build its own.
  // Textures remain shared between the two.
  copy->gpu = nullptr;
  return copy;
}

void Material::SetLook(std::string_view name) {
  const Look* look = Look::Find(name);
  if (!look) {
    Log::Warning("Material", "no look \"" + std::string(name) + "\"");
    look = Look::Find("Surface");
  }
  // Holds the name of the look really used, "Surface" after a fallback, so that the renderer can
  // find it again.
  look_ = look->name;
  // Only fills gaps: a colour set earlier survives a change of look, and so do values left by the
  // previous look.
  for (const auto& [property, value] : look->values) values_.try_emplace(property, value);
  for (const auto& [property, path] : look->textures)
    textures_.try_emplace(property, path.empty() ? Texture::White() : Texture::LoadForModels(path));
  // Splits at spaces and skips empty words: "A  B" gives "A" at 0, nothing at 2 and "B" at 3. The
  // min turns "no more spaces" into the end of the text.
  for (size_t at = 0; at < look->keywords.size();) {
    size_t end = std::min(look->keywords.find(' ', at), look->keywords.size());
    if (end > at) keywords_.insert(look->keywords.substr(at, end - at));
    at = end + 1;
  }
  ++shapeVersion_;
  ++valueVersion_;
}

bool Material::Has(std::string_view property) const {
  return values_.find(property) != values_.end() || textures_.find(property) != textures_.end();
}

void Material::Set(std::string_view property, Vec4 value) {
  if (auto found = values_.find(property); found != values_.end()) {
    found->second = value;  // who draws it looks here each time
    return;
  }
  values_.emplace(std::string(property), value);
  // Until now the renderer took this property from the globals; the new version makes it look
  // again and find this entry.
  ++valueVersion_;
}

void Material::Set(std::string_view property, std::shared_ptr<Texture> texture) {
  auto own = textures_.find(property);
  if (own == textures_.end()) own = textures_.emplace(std::string(property), nullptr).first;
  // Compares only whether there is a texture before and after. Swapping one for another needs no
  // new version, because Update asks for the texture each time.
  if (!own->second != !texture) ++valueVersion_;  // without one of its own it shows the global's
  own->second = std::move(texture);
}

Vec4 Material::GetVector(std::string_view property) const {
  auto found = values_.find(property);
  return found == values_.end() ? Vec4{} : found->second;
}

Color Material::GetColor(std::string_view property) const {
  Vec4 value = GetVector(property);
  return {value.x, value.y, value.z, value.w};
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
  auto found = textures_.find(property);
  return found == textures_.end() ? nullptr : found->second;
}

void Material::SetKeyword(std::string_view keyword, bool on) {
  // Setting what is already set must not raise the version, or every such call would cost new
  // variants.
  if (HasKeyword(keyword) == on) return;
  if (on)
    keywords_.emplace(keyword);
  else
    keywords_.erase(keywords_.find(keyword));
  ++shapeVersion_;
}

bool Material::HasKeyword(std::string_view keyword) const {
  return keywords_.find(keyword) != keywords_.end();
}

}  // namespace engine
