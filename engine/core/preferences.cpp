/*
 * Keeps settings as one JSON object in memory, tied to the engine's data folder. Getters and
 * setters reach it through Current, which loads the file when the folder differs from the one
 * held. Setters and Delete just note that something changed, and Save writes the file if so.
 */
#include "engine/core/preferences.h"

#include <boost/json.hpp>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {

namespace json = boost::json;

namespace {

constexpr const char* kFile = "preferences.json";

struct Store {
  std::filesystem::path folder;
  json::object values;
  bool changed = false;
};

// Belongs to the data folder of the running engine; read at the first use.
Store& Current() {
  static Store store;
  static const std::filesystem::path nowhere;
  const std::filesystem::path& folder = Engine::Exists() ? Engine::Get().options().data : nowhere;
  // Without a data folder this doesn't hold, so the store starts empty at each call and what is
  // set then is not kept.
  if (store.folder.native() == folder.native() && !folder.empty()) return store;
  store = {folder, {}, false};
  std::optional<std::string> text = folder.empty() ? std::nullopt : ReadFile(folder / kFile);
  // A missing file is no error: the store stays empty and the getters give their fallbacks.
  if (!text) return store;
  json::error_code error;
  json::value parsed = json::parse(*text, error);
  if (!error && parsed.is_object()) {
    store.values = parsed.as_object();
  } else {
    Log::Error("Preferences", "the saved settings can't be read; starting with new ones");
  }
  return store;
}

const json::value* Find(std::string_view key) {
  return Current().values.if_contains({key.data(), key.size()});
}

void Set(std::string_view key, json::value value) {
  // A new key gets a null here, which differs from the numbers and strings passed in, so it counts
  // as a change.
  json::value& place = Current().values[json::string_view(key.data(), key.size())];
  if (place == value) return;
  place = std::move(value);
  Current().changed = true;
}

}  // namespace

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

int Preferences::GetInt(std::string_view key, int fallback) {
  const json::value* value = Find(key);
  // Accepts whole numbers alone: after SetFloat with 1.5, GetInt gives the fallback, while
  // GetFloat also reads what SetInt stored.
  return value && value->is_int64() ? static_cast<int>(value->get_int64()) : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback) {
  const json::value* value = Find(key);
  return value && value->is_number() ? static_cast<float>(value->to_number<double>()) : fallback;
}

std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
  const json::value* value = Find(key);
  return std::string(value && value->is_string() ? std::string_view(value->get_string()) : fallback);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) {
  Set(key, json::string(value.data(), value.size()));
}

void Preferences::Delete(std::string_view key) {
  // Or-ed in, so that deleting an unknown key doesn't wipe out the mark of an earlier change.
  Current().changed |= Current().values.erase(json::string_view(key.data(), key.size())) > 0;
}

void Preferences::Save() {
  Store& store = Current();
  if (!store.changed || store.folder.empty()) return;
  if (WriteFileSafely(store.folder / kFile, json::serialize(store.values))) {
    // Cleared after success alone, so the next Save tries again when writing failed.
    store.changed = false;
  } else {
    Log::Error("Preferences", "settings could not be saved in the data folder");
  }
}

}  // namespace engine
