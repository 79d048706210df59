/*
 * Turns PNG and JPEG bytes into RGBA pictures, writes pictures as PNG, and halves them. The first
 * bytes choose the decoder, not a file name. Both decoders read the header first and check the
 * size before they make room for pixels. Input that can't be decoded gives an empty optional;
 * libjpeg's errors get there by a long jump.
 */
#include "engine/render/pictures/picture.h"

// jpeglib.h needs size_t and FILE before it.
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>

#include "engine/core/engine.h"
#include "engine/core/resources.h"

namespace engine {
namespace {

// Larger pictures are damaged files or attacks on memory.
constexpr unsigned kMaximumSide = 8192;

std::optional<Picture> DecodePng(std::span<const uint8_t> file) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return std::nullopt;
  // Set between the two steps, this makes libpng turn grey, palette and 16-bit pictures into four
  // bytes for each pixel.
  png.format = PNG_FORMAT_RGBA;
  if (png.width == 0 || png.height == 0 || png.width > kMaximumSide || png.height > kMaximumSide) {
    // After a successful start libpng holds memory that must be given back. png_image_finish_read
    // does so itself, even when it fails.
    png_image_free(&png);
    return std::nullopt;
  }
  Picture picture{static_cast<int>(png.width), static_cast<int>(png.height), {}};
  picture.pixels.resize(PNG_IMAGE_SIZE(png));
  if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr)) return std::nullopt;
  return picture;
}

// The manager must stay the first member: error_exit gets a pointer to it and casts that back to
// the whole struct.
struct JpegErrors {
  jpeg_error_mgr manager;
  std::jmp_buf back;
};

std::optional<Picture> DecodeJpeg(std::span<const uint8_t> file, bool withPixels) {
  jpeg_decompress_struct jpeg{};
  JpegErrors errors{};
  Picture picture;  // outlives the jump
  jpeg.err = jpeg_std_error(&errors.manager);
  // libjpeg's own handler would end the program, and this one must not return either.
  errors.manager.error_exit = [](j_common_ptr common) {
    std::longjmp(reinterpret_cast<JpegErrors*>(common->err)->back, 1);
  };
  // Drops warnings, which libjpeg would print; they don't stop the decoding as errors do.
  errors.manager.output_message = [](j_common_ptr) {};
  // Zero at first, 1 after a jump. It stands before jpeg_create_decompress, so that its errors
  // land here too. No object made below may need its destructor while a libjpeg call runs, because
  // a jump would skip it.
  if (setjmp(errors.back)) {
    jpeg_destroy_decompress(&jpeg);
    return std::nullopt;
  }
  jpeg_create_decompress(&jpeg);
  jpeg_mem_src(&jpeg, file.data(), static_cast<unsigned long>(file.size()));
  jpeg_read_header(&jpeg, TRUE);
  if (jpeg.image_width > kMaximumSide || jpeg.image_height > kMaximumSide) {
    jpeg_destroy_decompress(&jpeg);
    return std::nullopt;
  }
  if (!withPixels) {
    picture = {static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height), {}};
    jpeg_destroy_decompress(&jpeg);
    return picture;
  }
  // Must stand between reading the header, which sets a default, and the start.
  jpeg.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&jpeg);
  picture.width = static_cast<int>(jpeg.output_width);
  picture.height = static_cast<int>(jpeg.output_height);
  size_t row = static_cast<size_t>(picture.width) * 4;
  picture.pixels.resize(row * static_cast<size_t>(picture.height));
  // jpeg_read_scanlines moves output_scanline on. With a width of 100 a row has 400 bytes, and row
  // 3 starts at byte 1200.
  while (jpeg.output_scanline < jpeg.output_height) {
    JSAMPROW line = picture.pixels.data() + row * jpeg.output_scanline;
    jpeg_read_scanlines(&jpeg, &line, 1);
  }
  jpeg_finish_decompress(&jpeg);
  jpeg_destroy_decompress(&jpeg);
  return picture;
}

// The length test makes the indexing valid; two bytes only choose the decoder, which judges the
// rest.
bool IsPng(std::span<const uint8_t> file) { return file.size() > 8 && file[0] == 0x89 && file[1] == 'P'; }
bool IsJpeg(std::span<const uint8_t> file) { return file.size() > 8 && file[0] == 0xff && file[1] == 0xd8; }

}  // namespace

// Averages blocks of 2 x 2 pixels and weighs colours by alpha. At an odd size above 1 the last
// column or row is left out: 5 becomes 2.
Picture Picture::Halved() const {
  constexpr unsigned kOpaque = 4 * 255;
  // At a width or height of 1 the step is 0, so a pixel stands in for its missing neighbour.
  const size_t row = static_cast<size_t>(width) * 4, right = width > 1 ? 4 : 0, down = height > 1 ? row : 0;
  Picture half{std::max(width / 2, 1), std::max(height / 2, 1), {}};
  half.pixels.resize(size_t{4} * static_cast<size_t>(half.width) * static_cast<size_t>(half.height));
  uint8_t* to = half.pixels.data();
  for (int y = 0; y < half.height; ++y) {
    const uint8_t* from = pixels.data() + 2 * static_cast<size_t>(y) * down;
    for (int x = 0; x < half.width; ++x, from += 2 * right, to += 4) {
      const uint8_t *a = from, *b = from + right, *c = from + down, *d = c + right;
      const unsigned alpha = a[3] + b[3] + c[3] + d[3];
      // Also keeps an alpha of 0 from the division below.
      if (alpha == 0 || alpha == kOpaque) {  // all count alike
        for (int i = 0; i < 4; ++i) to[i] = static_cast<uint8_t>((a[i] + b[i] + c[i] + d[i] + 2u) / 4);
        continue;
      }
      // Half of alpha is added to round. One opaque pixel with red 200 among three clear black
      // ones gives (200 * 255 + 127) / 255 = 200, not 50, and an alpha of 64.
      for (int i = 0; i < 3; ++i)
        to[i] =
            static_cast<uint8_t>((a[i] * a[3] + b[i] * b[3] + c[i] * c[3] + d[i] * d[3] + alpha / 2) / alpha);
      to[3] = static_cast<uint8_t>((alpha + 2) / 4);
    }
  }
  return half;
}

std::optional<Picture> Picture::Decode(std::span<const uint8_t> file) {
  if (IsPng(file)) return DecodePng(file);
  if (IsJpeg(file)) return DecodeJpeg(file, true);
  return std::nullopt;
}

std::optional<Picture> Picture::DecodeSize(std::span<const uint8_t> file) {
  if (IsJpeg(file)) return DecodeJpeg(file, false);
  // 24 bytes are 8 of signature and four fields of 4.
  if (!IsPng(file) || file.size() < 24) return std::nullopt;
  // The header follows the signature: length, "IHDR", width, height.
  auto number = [&file](size_t at) {
    // The highest byte comes first: 0, 0, 4, 0 is 1024.
    return file[at] << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
  };
  Picture picture{number(16), number(20), {}};
  // A first byte of 0x80 or more makes the number negative, so the lower limit matters too.
  bool sound = picture.width > 0 && picture.height > 0 && picture.width <= static_cast<int>(kMaximumSide) &&
               picture.height <= static_cast<int>(kMaximumSide);
  return sound ? std::optional(picture) : std::nullopt;
}

// With only the size, `pixels` is empty and At must not be called.
std::optional<Picture> Picture::DecodeToShow(std::span<const uint8_t> file) {
  return Engine::Exists() && !Engine::Get().headless() ? Decode(file) : DecodeSize(file);
}

std::optional<Picture> Picture::Load(std::string_view path) {
  std::optional<std::vector<uint8_t>> bytes = Resources::ReadBytes(path);
  return bytes ? Decode(*bytes) : std::nullopt;
}

std::vector<uint8_t> Picture::EncodePng() const {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(width);
  png.height = static_cast<png_uint_32>(height);
  png.format = PNG_FORMAT_RGBA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  // The worst case for this size; writing puts the true length into `size`, and the rest is cut
  // off. libpng isn't told how long `pixels` is, so it must hold 4 * width * height bytes.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::vector<uint8_t> file(size);
  if (!png_image_write_to_memory(&png, file.data(), &size, 0, pixels.data(), 0, nullptr)) return {};
  file.resize(size);
  return file;
}

bool Picture::SavePng(const std::filesystem::path& file) const {
  std::vector<uint8_t> bytes = EncodePng();
  // When encoding fails the file isn't touched.
  return !bytes.empty() && WriteFileSafely(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

}  // namespace engine
