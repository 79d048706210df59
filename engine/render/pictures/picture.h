#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

// A picture in memory: RGBA bytes, rows from the top.
struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  const uint8_t* At(int x, int y) const {
    return &pixels[4 * (static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x))];
  }

  // Half as wide and half as high. What is see-through leaves no trace of its colour.
  Picture Halved() const;

  // PNG or JPEG; nothing when the bytes are neither, or damaged.
  static std::optional<Picture> Decode(std::span<const uint8_t> file);
  // Only its size, without pixels.
  static std::optional<Picture> DecodeSize(std::span<const uint8_t> file);
  // For a texture: without a window only the size.
  static std::optional<Picture> DecodeToShow(std::span<const uint8_t> file);
  // By resource path, with or without suffix.
  static std::optional<Picture> Load(std::string_view path);
  std::vector<uint8_t> EncodePng() const;
  bool SavePng(const std::filesystem::path& file) const;
};

}  // namespace engine
