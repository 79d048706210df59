/*
 * Looks up colours, sprites and textures by id in the lists of the one UIBank instance. Without an
 * instance, or with an unknown or empty id, a lookup answers with a default instead of failing.
 * Textures are made on demand and shared while somebody holds them.
 */
#include "game/ui/ui_bank.h"

#include <map>

#include "engine/render/pictures/texture.h"
#include "engine/ui/sprites.h"

namespace game {

COMPONENT(UIBank);

namespace {
// The first entry with the id wins, so a later duplicate is not reached. The pointer leads into
// the list itself and must not outlive a change to it.
template <class Entry>
const Entry* Find(const std::vector<Entry>& entries, std::string_view id) {
  for (const Entry& entry : entries)
    if (!id.empty() && entry.id == id) return &entry;
  return nullptr;
}
}  // namespace

engine::Color UIBank::FindColor(std::string_view id) {
  const MappedColor* found = instance_ ? Find(instance_->colors, id) : nullptr;
  return found ? found->color : engine::Color{0, 0, 0, 0};
}

std::string UIBank::FindSprite(std::string_view id) {
  const MappedSprite* found = instance_ ? Find(instance_->sprites, id) : nullptr;
  return found ? found->sprite : "";
}

std::shared_ptr<engine::Texture> UIBank::FindTexture(std::string_view id) {
  const MappedTexture* found = instance_ ? Find(instance_->textures, id) : nullptr;
  if (!found) return engine::Texture::White();
  static std::map<std::string, std::weak_ptr<engine::Texture>> drawn;  // rows of a list ask again and again
  // Only weak pointers are kept, so a texture goes when its last user lets go and is made again at
  // the next request.
  std::shared_ptr<engine::Texture> texture = drawn[found->texture].lock();
  if (texture) return texture;
  constexpr int kIconPixels = 256;
  std::optional<engine::Picture> icon = engine::Sprites::DrawAlone(found->texture, kIconPixels, kIconPixels);
  texture = icon ? engine::Texture::Make(*icon) : engine::Texture::Load(found->texture);
  drawn[found->texture] = texture;
  return texture ? texture : engine::Texture::White();
}

}  // namespace game
