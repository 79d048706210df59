/*
 * Follows a film from its file to the player: FilmFile decodes one picture after another, FilmReel
 * finds the picture for a given time, and VideoPlayer runs a clip within the engine's frames. The
 * films are written on the spot by WriteFilm. Their grey rises from picture to picture, so the
 * brightness tells which one is shown. Twenty pictures at ten a second last two seconds.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"
#include "engine/video/film_file.h"
#include "engine/video/film_reel.h"
#include "engine/video/video_player.h"
#include "tests/video/small_film.h"

namespace engine {
namespace {

constexpr int kPictures = 20;

// The result is 0 for a file that can't be opened, since Next is then false from the start.
int CountPictures(const std::filesystem::path& path) {
  FilmFile film(path);
  Picture picture;
  int count = 0;
  for (; film.Next(); ++count) film.Paint(picture);
  return count;
}

TEST(Film, ShowsItsPicturesInOrderAndOnlyWhatBelongsToThem) {
  TemporaryFolder folder;
  // Neither side is a multiple of 16, so the file stores more than the picture, and the surplus
  // must not appear.
  WriteFilm(folder.path() / "a.ogv", 50, 90, kPictures);
  FilmFile film(folder.path() / "a.ogv");
  ASSERT_TRUE(film);
  EXPECT_EQ(film.Width(), 50);
  EXPECT_EQ(film.Height(), 90);
  EXPECT_DOUBLE_EQ(film.PictureSeconds(), 0.1);
  Picture picture;
  for (int i = 0; i < kPictures; ++i) {
    ASSERT_TRUE(film.Next());
    film.Paint(picture);
    ASSERT_EQ(picture.pixels.size(), size_t{4 * 50 * 90});
    for (int channel = 0; channel < 3; ++channel)
      EXPECT_NEAR(picture.At(49, 89)[channel], 255 * i / kPictures, 4) << "picture " << i;
  }
  EXPECT_FALSE(film.Next());
}

TEST(Film, EndsAtTheFirstDamage) {
  TemporaryFolder folder;
  const std::filesystem::path whole = folder.path() / "whole.ogv", broken = folder.path() / "broken.ogv";
  WriteFilm(whole, 64, 64, kPictures);
  ASSERT_EQ(CountPictures(whole), kPictures);
  const std::string bytes = *ReadFile(whole);

  EXPECT_EQ(CountPictures(folder.path() / "missing.ogv"), 0);
  EXPECT_EQ(CountPictures(folder.path()), 0);
  // Wherever it is cut off or changed.
  for (size_t place = 0; place < bytes.size(); place += 97) {
    // At least the last byte is missing here, and at place 0 the file is empty.
    WriteFileSafely(broken, bytes.substr(0, place));
    EXPECT_LT(CountPictures(broken), kPictures) << "cut off at " << place;
    std::string changed = bytes;
    // The exclusive or with 0x55 flips four bits, so the byte differs whatever it was. Ogg pages
    // carry a checksum, which lets a reader notice even a change that could still be decoded.
    changed[place] = static_cast<char>(changed[place] ^ 0x55);
    WriteFileSafely(broken, changed);
    EXPECT_LT(CountPictures(broken), kPictures) << "changed at " << place;
  }
  // One block of 16 more than the largest side allowed.
  WriteFilm(broken, FilmFile::kLargestSide + 16, 16, 1);
  EXPECT_EQ(CountPictures(broken), 0) << "larger than anybody needs";
}

TEST(Film, ThePictureOfTheMomentIsShownAndLateOnesAreLeftOut) {
  TemporaryFolder folder;
  WriteFilm(folder.path() / "a.ogv", 64, 64, kPictures);
  FilmReel reel(folder.path() / "a.ogv", false);
  Picture picture;
  // Take is false while it has no new picture to give, so this waits for the decoder and then
  // returns the red value.
  auto brightnessAt = [&](double seconds) {
    while (!reel.Take(seconds, picture)) std::this_thread::yield();
    return static_cast<int>(picture.At(0, 0)[0]);
  };
  EXPECT_NEAR(brightnessAt(0), 0, 4);
  EXPECT_FALSE(reel.Take(0.05, picture)) << "the first is shown for a tenth of a second";
  // Some that were ready may come before the one that is due.
  while (brightnessAt(1.55) < 255 * 15 / kPictures - 4) continue;
  // At 1.55 seconds picture 15 is due, with a brightness of 255 * 15 / 20 = 191. Neighbours differ
  // by almost 13, so a tolerance of 4 can't mistake one for another.
  EXPECT_NEAR(picture.At(0, 0)[0], 255 * 15 / kPictures, 4);
  while (!reel.Ended(2.01)) reel.Take(2.01, picture);
}

class FilmPlayer : public testing::Test {
 protected:
  // The engine reads its content from this folder, so the folder has to exist before it and be
  // removed after it.
  TemporaryFolder folder;
  Engine engine{{.headless = true, .content = folder.path()}};
  VideoPlayer& player = Object::Make("Film").Add<VideoPlayer>();
  int ended = 0;

  void SetUp() override {
    WriteFilm(folder.path() / "film.ogv", 64, 64, kPictures);
    player.ended.Add([this] { ++ended; });
  }
  void Run(float seconds) {
    // Rounded, because 0.02f isn't exact and cutting off could lose a frame: 1.9 seconds are 95
    // frames.
    for (long frames = std::lround(seconds / 0.02f); frames > 0; --frames) engine.Frame(0.02f);
  }
};

TEST_F(FilmPlayer, TakesAsLongAsTheFilm) {
  player.clip = "film";
  player.Play();
  Run(1.9f);
  EXPECT_TRUE(player.IsPlaying());
  EXPECT_EQ(player.Screen()->Width(), 64);
  engine.SetPaused(true);
  // Longer than the tenth of a second that is left, so the film would end here if the pause didn't
  // hold it.
  Run(3);
  engine.SetPaused(false);
  EXPECT_EQ(ended, 0) << "it waits for whoever left the game";
  Run(0.2f);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(ended, 1);
}

TEST_F(FilmPlayer, AFilmThatCannotBePlayedIsOverAtOnce) {
  WriteFileSafely(folder.path() / "damaged.ogv", "OggS and nothing more");
  for (const char* clip : {"missing", "damaged"}) {
    ended = 0;
    player.clip = clip;
    player.Play();
    // One frame has to be enough, and the end may be told only once, for a file that isn't there
    // as for one that merely begins like an Ogg file.
    Run(0.02f);
    EXPECT_EQ(ended, 1) << clip;
    EXPECT_FALSE(player.IsPlaying()) << clip;
  }
}

}  // namespace
}  // namespace engine
