/*
 * Turns table rows into picture names, which stay empty when no picture is found. Rows are parsed
 * first and hold only names; LoadAssets, run later as a deferred task, checks the files and fills
 * in the sprites. Bike skins skip that step and are checked on each request.
 */
#include "game/data/shipped/image_database.h"

#include "engine/core/resources.h"
#include "game/data/bikes/bike_skins.h"

namespace game {

namespace {

std::string PictureIn(std::string_view folder, const std::string& name) {
  constexpr std::string_view RESOURCES_FOLDER_PREFIX = "Resources/";  // another name of the content folder
  if (folder.starts_with(RESOURCES_FOLDER_PREFIX)) folder.remove_prefix(RESOURCES_FOLDER_PREFIX.size());
  std::string path = std::string(folder) + "/" + name;
  // The .png suffix serves only the check; the name returned goes without it.
  return engine::Resources::Find(path + ".png") ? path : "";
}

}  // namespace

ImageEntry ImageEntry::Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults) {
  ImageEntry entry;
  entry.id = ReadKey(COLUMN_ID, csvLine, defaults);
  entry.assetFile = ReadKey(COLUMN_ASSET_FILE, csvLine, defaults);
  entry.spriteName = ReadKey(COLUMN_SPRITE_NAME, csvLine, defaults);
  return entry;
}

// Also gives "" for a known id as long as LoadAssets has not run.
std::string ImageDatabase::FindSprite(std::string_view id) const {
  const ImageEntry* entry = Find(id);
  return entry ? entry->sprite : "";
}

void ImageDatabase::LoadAssets() {
  for (ImageEntry& entry : entries) entry.sprite = LookUp(entry);
}

std::string ImageDatabase::LookUp(const ImageEntry& entry) const {
  // Icons are named within their sheet, so no file is looked for.
  if (entry.assetFile == ImageEntry::ICON_SHEET) return entry.spriteName;
  std::string ofSheet = PictureIn(imagesPath_, entry.assetFile + "/" + entry.spriteName);
  // For the asset "a/b" and sprite "b", "a/b/b" is tried first, then "a/b" itself. The added
  // slashes make whole names match, so "ab" is not taken for "b".
  bool alone = entry.spriteName.empty() || ("/" + entry.assetFile).ends_with("/" + entry.spriteName);
  return ofSheet.empty() && alone ? PictureIn(imagesPath_, entry.assetFile) : ofSheet;
}

std::string BikeSkinImageDatabase::FindSkinSprite(const BikeSkinData* skin) const {
  const ImageEntry* entry = skin ? Find(skin->id) : nullptr;
  return entry ? LookUp(*entry) : "";
}

BikeImageEntry BikeImageEntry::Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults) {
  BikeImageEntry entry;
  entry.id = ReadKey(COLUMN_ID, csvLine, defaults);
  entry.assetFile = ReadKey(COLUMN_ASSET_FILE, csvLine, defaults);
  // Column 2 holds the reward picture here, not a sprite name as in ImageEntry, so spriteName
  // stays empty.
  entry.RewardSpriteName = ReadKey(COLUMN_REWARD_SPRITE_NAME, csvLine, defaults);
  entry.SpecialSpriteName = ReadKey(COLUMN_SPECIAL_SPRITE_NAME, csvLine, defaults);
  return entry;
}

void BikeImageDatabase::LoadAssets() {
  for (BikeImageEntry& entry : entries) {
    entry.sprite = PictureIn(imagesPath_, entry.assetFile);
    entry.RewardSprite = PictureIn(imagesPath_, entry.RewardSpriteName);
    entry.SpecialSprite = PictureIn(imagesPath_, entry.SpecialSpriteName);
  }
}

// The member pointer chooses which of the three pictures to return, so the public finders share
// one lookup.
std::string BikeImageDatabase::Find(std::string_view id, std::string BikeImageEntry::*sprite) const {
  const BikeImageEntry* entry = Find(id);
  return entry ? entry->*sprite : "";
}

}  // namespace game
