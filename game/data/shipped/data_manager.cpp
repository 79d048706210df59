/*
 * Holds the shipped tables in one shared object that is built on the first request and lives until
 * the program ends. Building it reads the CSV tables, which may queue slower work, and then the
 * JSON tables. With a registered component the queued work waits for its next frame; otherwise the
 * constructor finishes it before returning. The getters all go through the same object, so the
 * first of them to be called pays for the loading. Star data is left until it is requested, and
 * texts until a language is set.
 */
#include "game/data/shipped/data_manager.h"

#include "engine/core/read_json.h"
#include "engine/core/resources.h"
#include "game/data/player/notification_types.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/shipped/npc_databases.h"
#include "game/data/shipped/stars_database.h"

namespace game {

COMPONENT(DataManager);

namespace {

// The paths of the CSV and JSON tables have no suffix here: Database::ReadCsv appends .csv, and
// Read below appends .json. The kind of table therefore decides which file is opened.
constexpr const char* BIKE_IMAGE_DB_PATH = "Data/ImageData/BikeImageDatabase";
constexpr const char* BIKE_SKIN_IMAGE_DB_PATH = "Data/ImageData/BikeSkinImageDatabase";
constexpr const char* LOCALE_ICON_DB_PATH = "Data/ImageData/LocaleIconDatabase";
constexpr const char* PERK_IMAGE_DB_PATH = "Data/ImageData/PerkIconDatabase";
constexpr const char* TRACK_IMAGE_DB_PATH = "Data/ImageData/TrackImageDatabase";
constexpr const char* UPGRADE_PART_DEFINITION_DB_PATH = "Data/Definitions/UpgradePartDefinitionDatabase";
constexpr const char* UPGRADE_ICON_DB_PATH = "Data/ImageData/UpradeIconDatabase";
constexpr const char* STORYBADGE_VISUAL_DEFINITION_DB_PATH =
    "Data/Definitions/StoryBadgeVisualDefinitionDatabase";
constexpr const char* TRICK_DB_PATH = "Data/Definitions/TrickDatabase";
constexpr const char* PLAYER_PROFILE_DB_PATH = "Data/Definitions/PlayerProfileDatabase";
constexpr const char* TEAM_PROFILE_DB_PATH = "Data/Definitions/TeamProfileDatabase";
constexpr const char* VICTORY_ANIMATION_DATABASE_PATH = "Data/Definitions/VictoryAnimationVisualDatabase";
constexpr const char* TRAIL_EFFECT_DATABASE_PATH = "Data/Definitions/TrailEffectVisualDatabase";
constexpr const char* LOOTBOX_VISUAL_DEFINITION_DB_PATH = "Data/Definitions/LootboxVisualDatabase";
constexpr const char* PURCHASES_IMAGE_DATABASE_PATH = "Data/Definitions/PurchasesImageDatabase";
constexpr const char* NPC_CHARACTER_DB_PATH = "Data/Definitions/NPCCharacterDatabase";
constexpr const char* NPC_IMAGE_DB_PATH = "Data/ImageData/NPCImageDatabase";
constexpr const char* NPC_VISUAL_DATABASE_PATH = "Data/Definitions/NPCVisualsDatabase";
constexpr const char* NOTIFICATION_DATABASE_PATH = "Data/Definitions/NotificationDatabase";
constexpr const char* STARS_DB_PATH = "Data/Definitions/StarsDatabase";

// Replaces the whole record with the parsed one, so nothing set in it earlier survives.
template <class Record>
void Read(const std::string& path, Record& record) {
  record = ReadJson<Record>(path + ".json");
}

}  // namespace

// Defined here so that the header gets by with forward declarations of several table types. The
// members must stay at their addresses, because the list below points to them and their queued
// tasks may capture them.
struct DataManager::Databases {
  // The game:: prefix is needed wherever DataManager has a getter of the same name, since inside
  // the class the plain name would mean that function.
  game::BikeImageDatabase bikeImageDatabase{BIKE_IMAGE_DB_PATH, "pictures/bikes"};
  // Shares its picture folder with the bikes above; the two tables differ in how they look
  // pictures up.
  game::BikeSkinImageDatabase bikeSkinImageDatabase{BIKE_SKIN_IMAGE_DB_PATH, "pictures/bikes"};
  ImageDatabase localeIconDatabase{LOCALE_ICON_DB_PATH, "pictures/locales"};
  ImageDatabase perkIconDatabase{PERK_IMAGE_DB_PATH, "pictures/perks"};
  ImageDatabase trackImageDatabase{TRACK_IMAGE_DB_PATH, "pictures/levels"};
  game::UpgradePartDefinitionDatabase upgradePartDefinitionDatabase{UPGRADE_PART_DEFINITION_DB_PATH};
  game::NPCCharacterDatabase npcCharacterDatabase{NPC_CHARACTER_DB_PATH};
  game::NPCImageDatabase npcImageDatabase{NPC_IMAGE_DB_PATH};
  // Drives both loading and deferred work. A new CSV table has to be added here too, or it is
  // neither read nor given its turn in ExecuteTasks. It stands after the tables whose addresses it
  // takes, and its order is the loading order.
  std::vector<Database*> databases = {
      &bikeImageDatabase,  &bikeSkinImageDatabase,         &localeIconDatabase,   &perkIconDatabase,
      &trackImageDatabase, &upgradePartDefinitionDatabase, &npcCharacterDatabase, &npcImageDatabase};

  game::UpgradeIconDatabase upgradeIconDatabase;
  StoryBadgeVisualDatabase storyBadgeVisualDefinitionDatabase;
  game::TrickDatabase trickDatabase;
  ProfileDatabase playerProfileDatabase, teamProfileDatabase;
  VictoryAnimationVisualDatabase victoryAnimationDatabase;
  TrailEffectVisualDatabase trailEffectDatabase;
  game::NotificationDatabase notificationDatabase;
  game::LocalizationDatabase localizationDatabase;
  // Stays empty until StarsDatabase() is called, so the constructor does not read it.
  std::optional<game::StarsDatabase> starsDatabase;
  game::LootboxVisualDefinitionDatabase lootboxVisualDefinitionDatabase;
  game::PurchasesImageDatabase purchasesImageDatabase;
  NPCVisualsDatabase npcVisualsDatabase;

  Databases() {
    // Load is called without a text, which makes a table read its own file. Those built on
    // DatabaseOf also queue their LoadAssets here.
    for (Database* database : databases) database->Load();
    Read(UPGRADE_ICON_DB_PATH, upgradeIconDatabase.upgadeIcons);
    Read(STORYBADGE_VISUAL_DEFINITION_DB_PATH, storyBadgeVisualDefinitionDatabase.definitions);
    Read(TRICK_DB_PATH, trickDatabase);
    Read(PLAYER_PROFILE_DB_PATH, playerProfileDatabase);
    Read(TEAM_PROFILE_DB_PATH, teamProfileDatabase);
    Read(VICTORY_ANIMATION_DATABASE_PATH, victoryAnimationDatabase.definitions);
    Read(TRAIL_EFFECT_DATABASE_PATH, trailEffectDatabase.definitions);
    Read(LOOTBOX_VISUAL_DEFINITION_DB_PATH, lootboxVisualDefinitionDatabase.definitions);
    Read(PURCHASES_IMAGE_DATABASE_PATH, purchasesImageDatabase);
    Read(NPC_VISUAL_DATABASE_PATH, npcVisualsDatabase);
    Read(NOTIFICATION_DATABASE_PATH, notificationDatabase);
    // Relies on OnCreated setting the instance before it asks for the tables. Must stay behind the
    // loading above, which fills the queues.
    if (!instance_) ExecuteTasks();  // no frame will come for them
  }

  // Called from every frame of the registered component, so tables with an empty queue are passed
  // over. Work that a task queues on its own table waits for the next call.
  void ExecuteTasks() {
    for (Database* database : databases)
      if (database->TasksInQueue()) database->ExecuteTasks();
  }
};

// The local static is built by the first call, and later calls return the same object. Nothing
// that runs during its construction, deferred tasks included, may call a getter of DataManager:
// that would enter this initialization again, which C++ leaves undefined.
DataManager::Databases& DataManager::Loaded() {
  static Databases databases;
  return databases;
}

// The first component to arrive is registered, and another one created while it is set does
// nothing.
void DataManager::OnCreated() {
  if (instance_) return;
  // Has to come before Loaded(): the constructor looks at it to decide whether the deferred work
  // can wait. In the other order the pictures would be looked up during startup instead of in the
  // frame after. If a getter has already built the tables, Loaded() only returns them and their
  // first tasks are done.
  instance_ = this;
  Loaded();
}

void DataManager::OnFrame() {
  // A component that was not registered leaves the work alone, so the queues are emptied once a
  // frame even if there are two.
  if (instance_ == this) Loaded().ExecuteTasks();
}

// The references handed out by these getters point into the static object and can be kept. Right
// after the component's start a table may still lack what its deferred task fills in, such as the
// sprites of the image tables.
const BikeImageDatabase& DataManager::BikeImageDatabase() { return Loaded().bikeImageDatabase; }
const BikeSkinImageDatabase& DataManager::BikeSkinImageDatabase() { return Loaded().bikeSkinImageDatabase; }
const ImageDatabase& DataManager::LocaleIconDatabase() { return Loaded().localeIconDatabase; }
const ImageDatabase& DataManager::PerkIconDatabase() { return Loaded().perkIconDatabase; }
const ImageDatabase& DataManager::TrackImageDatabase() { return Loaded().trackImageDatabase; }
const UpgradePartDefinitionDatabase& DataManager::UpgradePartDefinitionDatabase() {
  return Loaded().upgradePartDefinitionDatabase;
}
const UpgradeIconDatabase& DataManager::UpgradeIconDatabase() { return Loaded().upgradeIconDatabase; }
const StoryBadgeVisualDatabase& DataManager::StoryBadgeVisualDefinitionDatabase() {
  return Loaded().storyBadgeVisualDefinitionDatabase;
}
const TrickDatabase& DataManager::TrickDatabase() { return Loaded().trickDatabase; }
const ProfileDatabase& DataManager::PlayerProfileDatabase() { return Loaded().playerProfileDatabase; }
const ProfileDatabase& DataManager::TeamProfileDatabase() { return Loaded().teamProfileDatabase; }
const VictoryAnimationVisualDatabase& DataManager::VictoryAnimationDatabase() {
  return Loaded().victoryAnimationDatabase;
}
const TrailEffectVisualDatabase& DataManager::TrailEffectDatabase() { return Loaded().trailEffectDatabase; }
const LootboxVisualDefinitionDatabase& DataManager::LootboxVisualDefinitionDatabase() {
  return Loaded().lootboxVisualDefinitionDatabase;
}
const PurchasesImageDatabase& DataManager::PurchasesImageDatabase() {
  return Loaded().purchasesImageDatabase;
}
const NPCCharacterDatabase& DataManager::NPCCharacterDatabase() { return Loaded().npcCharacterDatabase; }
const NPCImageDatabase& DataManager::NPCImageDatabase() { return Loaded().npcImageDatabase; }
const NPCVisualsDatabase& DataManager::NpcVisualsDatabase() { return Loaded().npcVisualsDatabase; }
const NotificationDatabase& DataManager::NotificationDatabase() { return Loaded().notificationDatabase; }
// Not const like the others, because callers set the language and patch texts through it.
LocalizationDatabase& DataManager::LocalizationDatabase() { return Loaded().localizationDatabase; }

const StarsDatabase& DataManager::StarsDatabase() {
  std::optional<game::StarsDatabase>& stars = Loaded().starsDatabase;
  // The optional is filled before the text is loaded, so the file is read once. If it can't be
  // read, Load gets an empty text and later calls do not try again.
  if (!stars) stars.emplace().Load(Resources::ReadText(STARS_DB_PATH).value_or(""));
  return *stars;
}

}  // namespace game
