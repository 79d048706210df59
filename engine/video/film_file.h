#pragma once

#include <filesystem>
#include <memory>

#include "engine/render/pictures/picture.h"

namespace engine {

// The pictures of an Ogg Theora file, one after another. The first damage ends it, like the last picture.
class FilmFile {
 public:
  static constexpr int kLargestSide = 2048;  // pixels; a file that claims more isn't believed

  explicit FilmFile(const std::filesystem::path& path);
  ~FilmFile();

  explicit operator bool() const { return width_ > 0; }  // false: no such film, and nothing else works
  int Width() const { return width_; }
  int Height() const { return height_; }
  double PictureSeconds() const { return pictureSeconds_; }  // each is shown as long as all others

  // Goes to the next picture. Who only wants to know that there is one saves the decoding.
  bool Next(bool decode = true);
  void Paint(Picture& picture);  // the one that Next has decoded

 private:
  struct Decoder;
  bool ReadHeaders();

  std::unique_ptr<Decoder> decoder_;
  int width_ = 0, height_ = 0;
  double pictureSeconds_ = 0;
};

}  // namespace engine
