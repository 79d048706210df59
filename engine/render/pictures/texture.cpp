/*
 * Turns resource paths and pictures into shared textures. A load first asks a table of weak
 * pointers, then takes the decoded picture from ReadAhead, halves it while it is finer than the
 * window can show, and puts it into a slot of TextureStore. A Texture holds the slot's number and
 * its size, and its destructor gives the slot back.
 */
#include "engine/render/pictures/texture.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderTexture.h>

#include <map>

#include "engine/core/log.h"
#include "engine/core/read_ahead.h"
#include "engine/core/resources.h"
#include "engine/input/screen.h"
#include "engine/render/device.h"
#include "engine/render/pictures/texture_store.h"

namespace engine {
namespace {

// Weak pointers keep no texture alive. After the last owner has gone the entry stays, expired, and
// the next load fills it again.
std::map<std::string, std::weak_ptr<Texture>, std::less<>>& Loaded() {
  static std::map<std::string, std::weak_ptr<Texture>, std::less<>> loaded;
  return loaded;
}

// Texture's constructor is protected, so make_shared needs this type with a public one.
struct MadeTexture : Texture {
  MadeTexture(TextureId id, int width, int height, std::string path = "") : Texture(id, width, height) {
    path_ = std::move(path);
  }
};

// Half the pixels each way have to do as long as there is nearly one for each that the window shows.
bool IsTooFine(const Picture& picture, float widthSeen) {
  constexpr float kNearly = 0.9f;
  // With a window 1000 wide and widthSeen 1 the limit is 900: a picture 2048 wide is too fine,
  // since half is 1024, but one of 1024 stays, since half is 512. A widthSeen of 0 turns this off.
  return widthSeen > 0 && !picture.pixels.empty() && picture.height > 1 &&
         static_cast<float>(picture.width) / 2 >= static_cast<float>(Screen::Width()) * widthSeen * kNearly;
}

std::shared_ptr<Texture> Upload(const Picture& whole, TextureOptions options, std::string path = "") {
  std::optional<Picture> smaller;
  // Headless, the picture keeps its full size. Otherwise the texture's Width and Height tell the
  // halved size.
  while (Device::Get() && IsTooFine(smaller ? *smaller : whole, options.widthSeen))
    smaller = (smaller ? *smaller : whole).Halved();
  const Picture& picture = smaller ? *smaller : whole;
  TextureSlot description{picture.width, picture.height};
  description.smooth = options.smooth;
  description.repeat = options.repeat;
  description.mipmaps = options.mipmaps;
  TextureId id = TextureStore::Add(description, picture);
  return std::make_shared<MadeTexture>(id, picture.width, picture.height, std::move(path));
}

// Materials leave out the suffix that models write.
std::weak_ptr<Texture>& Known(std::string_view path, bool repeat) {
  for (std::string_view suffix : {".png", ".jpg"})
    if (path.ends_with(suffix)) path.remove_suffix(suffix.size());
  // The repeat flag is part of the key because the sampler follows from the slot, so both variants
  // need their own. A missing entry is created empty; references into a map survive later
  // insertions, so LoadShared may fill it after reading.
  return Loaded()[std::string(path) + (repeat ? "|repeat" : "")];
}

// On any thread.
std::shared_ptr<Picture> ReadPicture(const std::string& path) {
  std::optional<std::vector<uint8_t>> file = Resources::ReadBytes(path);
  std::optional<Picture> picture = file ? Picture::DecodeToShow(*file) : std::nullopt;
  return picture ? std::make_shared<Picture>(std::move(*picture)) : nullptr;
}

std::shared_ptr<Texture> LoadShared(std::string_view path, TextureOptions options) {
  std::weak_ptr<Texture>& known = Known(path, options.repeat);
  if (std::shared_ptr<Texture> texture = known.lock()) return texture;
  // Takes the path with its suffix, as BeginReadingForModels does; only the key is shortened. A
  // failure leaves the entry empty, so the next call tries again.
  std::shared_ptr<Picture> picture = ReadAhead::Take(ReadPicture, std::string(path));
  if (!picture) {
    Log::Warning("Texture", "no picture \"" + std::string(path) + "\"");
    return nullptr;
  }
  std::shared_ptr<Texture> texture = Upload(*picture, options, std::string(path));
  known = texture;
  return texture;
}

}  // namespace

std::shared_ptr<Texture> Texture::Load(std::string_view path) { return LoadShared(path, {}); }
std::shared_ptr<Texture> Texture::LoadForModels(std::string_view path) {
  return LoadShared(path, {.repeat = true, .mipmaps = true, .widthSeen = 1});
}

Reading Texture::BeginReadingForModels(std::string_view path) {
  // Asks with repeat, like LoadForModels; a texture still in use needs no reading.
  if (!Known(path, true).expired()) return {};
  return ReadAhead::Begin(ReadPicture, std::string(path));
}

std::shared_ptr<Texture> Texture::Make(const Picture& picture, TextureOptions options) {
  return Upload(picture, options);
}

std::shared_ptr<Texture> Texture::White() {
  // Number 0 is the store's white pixel, which Free leaves alone.
  static std::shared_ptr<Texture> white = std::make_shared<MadeTexture>(0, 1, 1);
  return white;
}

std::shared_ptr<Texture> MakeShadowMap(int size) {
  // Twice as wide as high, for the two halves that DrawShadows fills.
  return std::make_shared<MadeTexture>(TextureStore::AddShadowMap(size), size * 2, size);
}

Texture::~Texture() { TextureStore::Free(id_); }

void Texture::Update(const Picture& picture, int x, int y) {
  Overlay::UpdateTexture(id_, x, y, picture.width, picture.height, picture.pixels.data());
}

std::shared_ptr<RenderTexture> RenderTexture::Make(int width, int height, bool smooth) {
  return std::shared_ptr<RenderTexture>(
      new RenderTexture(TextureStore::AddTarget(width, height, false, smooth), width, height));
}

Picture RenderTexture::Read() const {
  const TextureSlot& slot = TextureStore::At(id_);
  if (!slot.gpu) return {};
  // Widened before multiplying, so that large sizes don't overflow int.
  Picture picture{width_, height_,
                  std::vector<uint8_t>(4 * static_cast<size_t>(width_) * static_cast<size_t>(height_))};
  slot.gpu->getBuffer()->blitToMemory(Ogre::PixelBox(static_cast<uint32_t>(width_),
                                                     static_cast<uint32_t>(height_), 1, Ogre::PF_BYTE_RGBA,
                                                     picture.pixels.data()));
  return picture;
}

std::shared_ptr<CubeMap> CubeMap::Make(int size) {
  return std::shared_ptr<CubeMap>(new CubeMap(TextureStore::AddTarget(size, size, true), size, size));
}

// The face must be 0 to 5; it isn't checked.
Color CubeMap::FaceColor(int face) const { return faces_[face]; }

}  // namespace engine
