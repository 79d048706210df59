#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/render/overlay.h"
#include "engine/render/pictures/picture.h"

namespace engine {

class Reading;

struct TextureOptions {
  bool smooth = true;    // between pixels
  bool repeat = false;   // outside 0..1
  bool mipmaps = false;  // for surfaces that are seen from far away
  // How much of the window's width it covers at most: no finer picture than that is kept. 0: all of it.
  float widthSeen = 0;
};

// A picture on the graphics card, or just its size in headless mode. Freed with the last pointer to it.
class Texture {
 public:
  // By resource path ("ui/logo"); everyone who asks for a path shares one texture while it is in use. Null
  // and a line in the log when there is no such picture. Textures of models repeat and have mipmaps.
  static std::shared_ptr<Texture> Load(std::string_view path);
  static std::shared_ptr<Texture> LoadForModels(std::string_view path);
  // Decodes it on another thread, so that LoadForModels has little left to do.
  static Reading BeginReadingForModels(std::string_view path);
  static std::shared_ptr<Texture> Make(const Picture& picture, TextureOptions options = {});
  static std::shared_ptr<Texture> White();

  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  TextureId Id() const { return id_; }
  const std::string& Path() const { return path_; }
  void Update(const Picture& picture, int x = 0, int y = 0);

 protected:
  Texture(TextureId id, int width, int height) : id_(id), width_(width), height_(height) {}
  TextureId id_ = 0;
  int width_ = 0, height_ = 0;
  std::string path_;
};

// A picture that cameras draw into, and that pages and materials can show.
class RenderTexture : public Texture {
 public:
  static std::shared_ptr<RenderTexture> Make(int width, int height, bool smooth = true);
  // What it shows now. Slow: waits for the graphics card. Empty in headless mode.
  Picture Read() const;

 private:
  RenderTexture(TextureId id, int width, int height) : Texture(id, width, height) {}
};

// The surroundings of a point, for reflections. Camera::RenderCubeMap pictures them.
class CubeMap : public Texture {
 public:
  static std::shared_ptr<CubeMap> Make(int size);
  // The average colour of a face: +x, -x, +y, -y, +z, -z.
  Color FaceColor(int face) const;

 private:
  friend class Camera;
  CubeMap(TextureId id, int width, int height) : Texture(id, width, height) {}
  Color faces_[6];
};

}  // namespace engine
