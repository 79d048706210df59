/*
 * Stores the shader globals in one map by name, where each slot has room for both a vector and a
 * texture; floats and colours travel as vectors.
 */
#include "engine/render/shader_globals.h"

#include <map>
#include <string>

#include "engine/render/shader_globals_store.h"

namespace engine {

GlobalSlot& GlobalSlotOf(std::string_view name) {
  // A map's nodes stay in place when others are added, so references to slots remain valid.
  // std::less<> allows searching by string_view without building a string.
  static std::map<std::string, GlobalSlot, std::less<>> slots;
  auto found = slots.find(name);
  // Reading an unknown name makes a slot too, so one can be held before anybody sets it.
  if (found == slots.end()) found = slots.emplace(std::string(name), GlobalSlot{}).first;
  return found->second;
}

void ShaderGlobals::Set(std::string_view name, Vec4 value) { GlobalSlotOf(name).value = value; }
void ShaderGlobals::Set(std::string_view name, std::shared_ptr<Texture> texture) {
  GlobalSlotOf(name).texture = std::move(texture);
}
Vec4 ShaderGlobals::GetVector(std::string_view name) { return GlobalSlotOf(name).value; }
Color ShaderGlobals::GetColor(std::string_view name) {
  Vec4 value = GetVector(name);
  return {value.x, value.y, value.z, value.w};
}
std::shared_ptr<Texture> ShaderGlobals::GetTexture(std::string_view name) {
  return GlobalSlotOf(name).texture;
}

}  // namespace engine
