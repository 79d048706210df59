/*
 * Checks that pictures survive being written as PNG, that damaged files are refused, and that
 * halving weighs colours by their opacity. Pixels are four bytes each, with alpha last. Decode and
 * DecodeSize report failure through an empty optional.
 */
#include <gtest/gtest.h>

#include "engine/render/pictures/picture.h"

using namespace engine;

namespace {

TEST(PictureFile, PngKeepsEveryPixelAndDamageIsNoticed) {
  Picture picture{3, 2, {}};
  for (int i = 0; i < 24; ++i) picture.pixels.push_back(static_cast<uint8_t>(i * 10));
  std::vector<uint8_t> file = picture.EncodePng();
  std::optional<Picture> back = Picture::Decode(file);
  ASSERT_TRUE(back);
  EXPECT_EQ(back->pixels, picture.pixels);
  EXPECT_EQ(Picture::DecodeSize(file)->width, 3);
  EXPECT_EQ(Picture::DecodeSize(file)->height, 2);

  std::vector<uint8_t> cut(file.begin(), file.begin() + static_cast<ptrdiff_t>(file.size() / 2));
  EXPECT_FALSE(Picture::Decode(cut));
  std::vector<uint8_t> huge = file;
  // Byte 16 is the highest byte of the width in a PNG header. The size must be refused before
  // memory is taken for it.
  huge[16] = 0x7f;  // two thousand million pixels wide
  EXPECT_FALSE(Picture::Decode(huge));
  EXPECT_FALSE(Picture::DecodeSize(huge));
  EXPECT_FALSE(Picture::Decode({}));
  const uint8_t text[] = "this is no picture at all";
  EXPECT_FALSE(Picture::Decode(text));
}

TEST(PictureFile, HalvedSeeThroughPixelsLeaveNoColour) {
  const std::vector<uint8_t> red{200, 0, 0, 255}, hidden{0, 255, 0, 0}, faint{0, 0, 100, 85};
  auto mixed = [](std::vector<std::vector<uint8_t>> four) {
    Picture picture{2, 2, {}};
    for (const auto& pixel : four) picture.pixels.insert(picture.pixels.end(), pixel.begin(), pixel.end());
    return picture.Halved().pixels;
  };
  EXPECT_EQ(mixed({red, red, red, red}), red);
  EXPECT_EQ(mixed({red, hidden, red, hidden}), (std::vector<uint8_t>{200, 0, 0, 128}));
  // Red is 200 * 255 / 340 = 150 and blue 100 * 85 / 340 = 25, where 340 is the sum of the alphas.
  // Alpha itself is a plain average, 340 / 4 = 85.
  EXPECT_EQ(mixed({red, hidden, faint, hidden}), (std::vector<uint8_t>{150, 0, 25, 85}));
  // With no opacity at all there is nothing to divide by, and the colour stays.
  EXPECT_EQ(mixed({hidden, hidden, hidden, hidden}), hidden);

  Picture line{5, 1, std::vector<uint8_t>(20, 7)};
  // An odd width rounds down, but a side of 1 stays 1.
  EXPECT_EQ(line.Halved().width, 2);
  EXPECT_EQ(line.Halved().height, 1);
}

}  // namespace
