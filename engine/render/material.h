#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

class Texture;
struct MaterialGpu;

// How a surface looks: a named look (a small set of shaders, see content/looks.xml) with its properties, and
// keywords that switch parts of the shaders on. What a material doesn't set itself comes from ShaderGlobals.
class Material {
 public:
  // One of content/materials.xml by name, or one of content/looks.xml with its plain values. Shared by all
  // who ask.
  static std::shared_ptr<Material> Load(std::string_view name);
  // A new one of that look; unknown looks are logged and show as plain surface.
  static std::shared_ptr<Material> Make(std::string_view look);
  static bool HasLook(std::string_view look);
  std::shared_ptr<Material> Copy() const;

  const std::string& name() const { return name_; }
  const std::string& look() const { return look_; }
  void SetLook(std::string_view look);

  // The look or somebody has given it a value.
  bool Has(std::string_view property) const;
  void Set(std::string_view property, float value) { Set(property, Vec4{value, 0, 0, 0}); }
  void Set(std::string_view property, Vec4 value);
  void Set(std::string_view property, Color value) {
    Set(property, Vec4{value.r, value.g, value.b, value.a});
  }
  void Set(std::string_view property, std::shared_ptr<Texture> texture);
  float GetFloat(std::string_view property) const { return GetVector(property).x; }
  Vec4 GetVector(std::string_view property) const;
  Color GetColor(std::string_view property) const;
  std::shared_ptr<Texture> GetTexture(std::string_view property) const;

  void SetKeyword(std::string_view keyword, bool on);
  bool HasKeyword(std::string_view keyword) const;

  // Only the renderer reads these.
  const std::map<std::string, Vec4, std::less<>>& Values() const { return values_; }
  const std::set<std::string, std::less<>>& Keywords() const { return keywords_; }
  uint32_t ValueVersion() const { return valueVersion_; }
  uint32_t ShapeVersion() const { return shapeVersion_; }  // look or keywords
  mutable std::shared_ptr<MaterialGpu> gpu;

 private:
  std::string name_, look_;
  std::map<std::string, Vec4, std::less<>> values_;
  std::map<std::string, std::shared_ptr<Texture>, std::less<>> textures_;
  std::set<std::string, std::less<>> keywords_;
  uint32_t valueVersion_ = 1, shapeVersion_ = 1;
};

}  // namespace engine
