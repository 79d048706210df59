#pragma once

#include <string>
#include <string_view>

#include "game/data/shipped/database.h"

// Which picture belongs to a bike, a level, a perk. A sprite is the name by which an Image shows it, and ""
// when there is none; the picture itself is loaded when it is first seen.
namespace game {

struct BikeSkinData;

struct ImageEntry : DataEntry {
  static constexpr int COLUMN_ASSET_FILE = 1, COLUMN_SPRITE_NAME = 2;
  // As `assetFile`: the sheet of the interface's icons, in which `spriteName` names one. Any other sheet is a
  // folder of pictures, since the interface packs its atlas itself; a lone picture is a sheet whose one
  // sprite has its name.
  static constexpr std::string_view ICON_SHEET = "icons";

  std::string assetFile, spriteName;
  std::string sprite;

  static ImageEntry Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults);
};

class ImageDatabase : public DatabaseOf<ImageEntry> {
 public:
  ImageDatabase(std::string csvFile, std::string imagesPath)
      : DatabaseOf(std::move(csvFile)), imagesPath_(std::move(imagesPath)) {}

  std::string FindSprite(std::string_view id) const;

 protected:
  void LoadAssets() override;
  std::string LookUp(const ImageEntry& entry) const;

 private:
  std::string imagesPath_;  // the folder of its pictures
};

// There are many paint jobs and few are ever seen, so each is looked up when it is asked for.
class BikeSkinImageDatabase : public ImageDatabase {
 public:
  using ImageDatabase::ImageDatabase;
  std::string FindSkinSprite(const BikeSkinData* skin) const;

 private:
  void LoadAssets() override {}
};

// Each bike has three pictures: its portrait, one as a reward, and one for special occasions.
struct BikeImageEntry : ImageEntry {
  static constexpr int COLUMN_REWARD_SPRITE_NAME = 2, COLUMN_SPECIAL_SPRITE_NAME = 3;

  std::string RewardSpriteName, RewardSprite;
  std::string SpecialSpriteName, SpecialSprite;

  static BikeImageEntry Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults);
};

class BikeImageDatabase : public DatabaseOf<BikeImageEntry> {
 public:
  BikeImageDatabase(std::string csvFile, std::string imagesPath)
      : DatabaseOf(std::move(csvFile)), imagesPath_(std::move(imagesPath)) {}

  std::string FindSprite(std::string_view id) const { return Find(id, &BikeImageEntry::sprite); }
  std::string FindRewardSprite(std::string_view id) const { return Find(id, &BikeImageEntry::RewardSprite); }
  std::string FindSpecialSprite(std::string_view id) const {
    return Find(id, &BikeImageEntry::SpecialSprite);
  }
  using DatabaseOf::Find;

 private:
  void LoadAssets() override;
  std::string Find(std::string_view id, std::string BikeImageEntry::*sprite) const;

  std::string imagesPath_;
};

}  // namespace game
