/*
 * Keeps the textures in a table of slots, where a TextureId is the index. Add, AddTarget and
 * AddShadowMap take a number from NewSlot, which prefers freed ones, and then create the OGRE
 * texture; Free returns the number. Slot 0 is a white pixel that stands in for numbers not in use.
 * Samplers are shared by slots with equal settings and made on first use. The overlay's functions
 * work on the same table.
 */
#include "engine/render/pictures/texture_store.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreTextureManager.h>

#include <array>
#include <vector>

#include "engine/render/device.h"

namespace engine {
namespace {

// Never destroyed: what static variables hold gives its slots back after everything else has ended.
std::vector<TextureSlot>& slots = *new std::vector<TextureSlot>;
std::vector<TextureId>& freeSlots = *new std::vector<TextureId>;
// One for each combination of the four flags that SamplerOf turns into an index.
std::array<Ogre::SamplerPtr, 16> samplers;

// OGRE wants unique names within a group, so the counter goes on even when a slot's number is used
// again.
std::string NextName() {
  static int number = 0;
  return "texture " + std::to_string(++number);
}

// May grow the table and so move the slots: take references to them only after this call.
TextureId NewSlot(const TextureSlot& description) {
  if (slots.empty()) {
    static const uint8_t white[4] = {255, 255, 255, 255};
    slots.emplace_back();  // number 0 must exist before anyone else
    slots[0] = {1, 1};
    slots[0].used = true;
    if (Device::Get()) {
      slots[0].gpu = Ogre::TextureManager::getSingleton().createManual(
          NextName(), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, 1, 1, 0, Ogre::PF_BYTE_RGBA);
      // The cast is needed because PixelBox takes a pointer to writable memory; this direction
      // only reads it.
      slots[0].gpu->getBuffer()->blitFromMemory(
          Ogre::PixelBox(1, 1, 1, Ogre::PF_BYTE_RGBA, const_cast<uint8_t*>(white)));
    }
  }
  // The index of a slot added at the end, replaced below when a freed one is waiting.
  TextureId id = static_cast<TextureId>(slots.size());
  if (freeSlots.empty()) {
    slots.emplace_back();
  } else {
    id = freeSlots.back();
    freeSlots.pop_back();
  }
  slots[id] = description;
  // Set after the copy, which overwrites the whole slot, this flag included.
  slots[id].used = true;
  return id;
}

void Write(TextureSlot& slot, int x, int y, int width, int height, const uint8_t* pixels) {
  if (!slot.gpu || !pixels) return;
  Ogre::PixelBox source(static_cast<uint32_t>(width), static_cast<uint32_t>(height), 1, Ogre::PF_BYTE_RGBA,
                        const_cast<uint8_t*>(pixels));
  // Box excludes its right and lower edge: x 10 with width 4 covers columns 10 to 13.
  slot.gpu->getBuffer()->blitFromMemory(
      source, Ogre::Box(static_cast<uint32_t>(x), static_cast<uint32_t>(y), static_cast<uint32_t>(x + width),
                        static_cast<uint32_t>(y + height)));
}

// The software renderer's own way takes several frames' time for one paint job.
void WriteMipmaps(TextureSlot& slot, const Picture& picture) {
  Picture level;
  // Level 0 is the picture itself, written before. Each further level is halved from the one
  // before: 256x256 gives eight, down to 1x1.
  for (uint32_t number = 1; number <= slot.gpu->getNumMipmaps(); ++number) {
    level = (number == 1 ? picture : level).Halved();
    slot.gpu->getBuffer(0, number)->blitFromMemory(Ogre::PixelBox(static_cast<uint32_t>(level.width),
                                                                  static_cast<uint32_t>(level.height), 1,
                                                                  Ogre::PF_BYTE_RGBA, level.pixels.data()));
  }
}

}  // namespace

// Headless or with an empty size the slot gets a number and its description, but no texture on the
// card.
TextureId TextureStore::Add(const TextureSlot& description, const Picture& picture) {
  TextureId id = NewSlot(description);
  TextureSlot& slot = slots[id];
  if (Device::Get() && slot.width > 0 && slot.height > 0) {
    slot.gpu = Ogre::TextureManager::getSingleton().createManual(
        NextName(), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, static_cast<uint32_t>(slot.width),
        static_cast<uint32_t>(slot.height), slot.mipmaps ? Ogre::MIP_UNLIMITED : 0, Ogre::PF_BYTE_RGBA,
        Ogre::TU_STATIC_WRITE_ONLY);
    Write(slot, 0, 0, slot.width, slot.height, picture.pixels.data());
    if (slot.mipmaps && !picture.pixels.empty()) WriteMipmaps(slot, picture);
  }
  return id;
}

TextureId TextureStore::AddTarget(int width, int height, bool cube, bool smooth) {
  // OGRE can't create a texture without pixels, so a width of 0 becomes 1.
  TextureSlot description{std::max(width, 1), std::max(height, 1)};
  description.cube = cube;
  description.smooth = smooth;
  TextureId id = NewSlot(description);
  if (Device::Get()) {
    slots[id].gpu = Ogre::TextureManager::getSingleton().createManual(
        NextName(), Ogre::RGN_DEFAULT, cube ? Ogre::TEX_TYPE_CUBE_MAP : Ogre::TEX_TYPE_2D,
        static_cast<uint32_t>(description.width), static_cast<uint32_t>(description.height), 0,
        Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
  }
  return id;
}

// Asks for no Device, unlike the other two, so OGRE's texture manager must exist.
TextureId TextureStore::AddShadowMap(int size) {
  TextureSlot description{size * 2, size};
  // Makes SamplerOf choose a sampler that compares depths.
  description.depth = true;
  TextureId id = NewSlot(description);
  auto side = static_cast<uint32_t>(size);
  slots[id].gpu = Ogre::TextureManager::getSingleton().createManual(NextName(), Ogre::RGN_DEFAULT,
                                                                    Ogre::TEX_TYPE_2D, side * 2, side, 0,
                                                                    Ogre::PF_DEPTH16, Ogre::TU_RENDERTARGET);
  return id;
}

void TextureStore::Free(TextureId id) {
  // Freeing a number twice would list it twice, and two later textures would share one slot.
  if (id == 0 || id >= slots.size() || !slots[id].used) return;
  // The manager holds a pointer of its own, so dropping the slot's alone would not free the
  // texture.
  if (slots[id].gpu) Ogre::TextureManager::getSingleton().remove(slots[id].gpu);
  slots[id] = {};
  freeSlots.push_back(id);
}

const TextureSlot& TextureStore::At(TextureId id) {
  if (slots.empty()) {
    // NewSlot creates the white slot 0 and then hands out 1. That one goes straight back to the
    // list, so the first real texture still gets it.
    freeSlots.push_back(NewSlot({}));
    slots[1] = {};
  }
  // The reference holds until the table grows.
  return slots[id < slots.size() && slots[id].used ? id : 0];
}

Ogre::SamplerPtr TextureStore::SamplerOf(const TextureSlot& slot) {
  // Smooth, repeating and with mipmaps gives 1 + 2 + 4 = 7; the highest is 15.
  size_t index =
      (slot.smooth ? 1u : 0u) + (slot.repeat ? 2u : 0u) + (slot.mipmaps ? 4u : 0u) + (slot.depth ? 8u : 0u);
  if (!samplers[index]) {
    Ogre::SamplerPtr sampler = Ogre::TextureManager::getSingleton().createSampler();
    Ogre::FilterOptions filter = slot.smooth ? Ogre::FO_LINEAR : Ogre::FO_POINT;
    sampler->setFiltering(filter, filter, slot.mipmaps ? Ogre::FO_LINEAR : Ogre::FO_NONE);
    // A road seen along its length needs more than one look across it. Without a graphics card that costs
    // five times as much, and one look at a finer picture than fits has to do.
    if (slot.mipmaps && Device::Get()->DrawsOnProcessor()) {
      // Picks one level finer than the size on screen asks for, and the line below takes just the
      // nearest level instead of blending two.
      sampler->setMipmapBias(-1);
      sampler->setFiltering(Ogre::FT_MIP, Ogre::FO_POINT);
    } else if (slot.mipmaps) {
      // Replaces the filters set above, so here the smooth flag no longer matters.
      sampler->setFiltering(Ogre::TFO_ANISOTROPIC);
      sampler->setAnisotropy(8);
    }
    sampler->setAddressingMode(slot.repeat ? Ogre::TAM_WRAP : Ogre::TAM_CLAMP);
    if (slot.depth) {
      sampler->setCompareEnabled(true);
      // A lookup passes where the compared depth is at most the stored one, that is, where nothing
      // lies nearer to the light.
      sampler->setCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
    samplers[index] = sampler;
  }
  return samplers[index];
}

// Includes the white slot once it exists.
int TextureStore::Count() {
  int count = 0;
  for (const TextureSlot& slot : slots) count += slot.used ? 1 : 0;
  return count;
}

void TextureStore::Close() {
  // The slots stay in use, only their pointers go. Textures that static variables still hold can
  // then be freed later without reaching for OGRE's manager.
  for (TextureSlot& slot : slots) slot.gpu.reset();
  samplers.fill(nullptr);
}

// --- the overlay's own textures are ordinary ones
TextureId Overlay::MakeTexture(int width, int height) { return TextureStore::Add({width, height}); }

void Overlay::UpdateTexture(TextureId texture, int x, int y, int width, int height, const uint8_t* pixels) {
  // Number 0 is refused because every unknown number shows that white pixel.
  if (texture == 0 || texture >= slots.size() || !slots[texture].used) return;
  Write(slots[texture], x, y, width, height, pixels);
}

void Overlay::FreeTexture(TextureId texture) { TextureStore::Free(texture); }

}  // namespace engine
