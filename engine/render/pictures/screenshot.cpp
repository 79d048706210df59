#include "engine/render/pictures/screenshot.h"

#include "engine/render/device.h"
#include "engine/render/pictures/picture_maker.h"

namespace engine {

Picture Screenshot::Take() {
  Device* device = Device::Get();
  if (!device) return {};
  // What the window shows can't be read back everywhere, so the frame is drawn once more and read before it
  // is shown.
  PictureMaker::Get().DrawFrame();
  auto width = device->window().getWidth(), height = device->window().getHeight();
  Picture picture{static_cast<int>(width), static_cast<int>(height),
                  std::vector<uint8_t>(size_t{4} * width * height)};
  Ogre::PixelBox pixels(width, height, 1, Ogre::PF_BYTE_RGBA, picture.pixels.data());
  device->window().copyContentsToMemory(Ogre::Box(0, 0, width, height), pixels, Ogre::RenderTarget::FB_BACK);
  for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
  return picture;
}

bool Screenshot::Save(const std::filesystem::path& file) {
  Picture picture = Take();
  return picture.width > 0 && picture.SavePng(file);
}

}  // namespace engine
