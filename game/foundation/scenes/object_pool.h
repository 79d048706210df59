#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/ordered_map.h"
#include "engine/core/scene.h"

namespace game {

// Made ready for its next use before a pool hands its object out.
class IResetable {
 public:
  virtual ~IResetable() = default;
  virtual void reset() = 0;
};

// What a pool holds: copies of one template under a key.
template <class Key>
struct IListItem {
  FIELDS(IListItem, name, id, resourcePath, poolSize)
  std::string name;
  Key id{};
  std::string resourcePath;  // the template
  int poolSize = 0;          // copies made at first
};

// Pools of ready-made objects, listed in a scene file. No scene lists any: messages and cars keep the few
// objects that they need themselves. An object is free again as soon as its user
// deactivates it. Derive it for each kind of key; one of a kind lives, over all scenes.
template <class Key>
class ListConfig : public engine::Component {
 public:
  using Item = IListItem<Key>;
  FIELDS(ListConfig, specs, defaultId, preventPoolIncrease)
  std::vector<Item> specs;
  Key defaultId{};  // of names that nobody has
  bool preventPoolIncrease = false;

  static ListConfig* getInstance() {
    if (!instance_) engine::Log::Error(kTag, "No config added to the scene!");
    return instance_.Get();
  }

  // All items, or those with the given ids.
  static void createPools(const std::vector<Key>* ids = nullptr) {
    ListConfig* config = getInstance();
    if (!config) return;
    config->pool_.clear();
    config->container_ = &engine::Object::Make("PoolContainer_" + std::string(config->type().name));
    for (const Item& item : config->specs) {
      if (ids && std::find(ids->begin(), ids->end(), item.id) == ids->end()) continue;
      if (item.poolSize > 0) config->Grow(item, item.poolSize, config->container_.Get());
    }
  }

  // The next free copy, active and reset; null when there is none for the id.
  static engine::Object* getFromPool(const Key& id) {
    ListConfig* config = getInstance();
    if (!config || !config->pool_.Contains(id)) {
      engine::Log::Warning(kTag,
                           "Failed to get " + NameOf(id) + " from pool. No objects were pooled for this id.");
      return nullptr;
    }
    if (engine::Object* free = config->Take(id)) return free;
    if (config->preventPoolIncrease) {
      engine::Log::Warning(kTag, "Pool was empty, increasing pool prevented.");
      return nullptr;
    }
    config->increasePool(id);
    return config->Take(id);
  }

  void increasePool(const Key& id) {
    constexpr int kMore = 5;
    const Item* item = getSpecs(id);
    if (!item) return;
    Grow(*item, kMore, nullptr);
    engine::Log::Info(kTag, "Increased " + NameOf(id) + " pool size to " + std::to_string(pool_[id].size()) +
                                ". Consider increasing default pool size for this type.");
  }

  static void clearPools() {
    ListConfig* config = getInstance();
    if (!config) return;
    if (config->pool_.empty())
      engine::Log::Warning(kTag, "Clearing pool that was already null, intentional?");
    for (auto& [id, objects] : config->pool_)
      for (const Ref<Object>& object : objects)
        if (object) object->Destroy();
    config->pool_.clear();
  }

  static std::span<const Item> getSpecsList() {
    const ListConfig* config = getInstance();
    return config ? std::span<const Item>(config->specs) : std::span<const Item>();
  }
  static int getIndex(const Key& id) {  // -1 when there is none
    std::span<const Item> items = getSpecsList();
    auto found = std::ranges::find(items, id, &Item::id);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
  }
  static const Item* getSpecs(const Key& id) {
    int index = getIndex(id);
    if (index < 0) engine::Log::Error(kTag, "No specs found for " + NameOf(id));
    return index < 0 ? nullptr : &getSpecsList()[static_cast<size_t>(index)];
  }
  void sortSpecsArray() { std::ranges::stable_sort(specs, {}, &Item::name); }
  static Key getIdByName(std::string_view name) {
    ListConfig* config = getInstance();
    if (!config) return Key{};
    for (const Item& item : config->specs)
      if (item.name == name) return item.id;
    return config->defaultId;
  }

  void OnCreated() override {
    if (instance_) return object().Destroy();
    instance_ = this;
    engine::Scenes::Keep(object());
  }

 private:
  static constexpr std::string_view kTag = "ListConfig";
  static std::string NameOf(const Key& id) { return engine::TextOf(engine::TypeOf<Key>(), &id); }

  engine::Object* Take(const Key& id) {
    for (const Ref<Object>& object : pool_[id]) {
      if (!object || object->activeSelf()) continue;
      for (IResetable* resetable : object->template FindAll<IResetable>()) resetable->reset();
      object->SetActive(true);
      return object.Get();
    }
    return nullptr;
  }

  void Grow(const Item& item, int count, engine::Object* parent) {
    for (int i = 0; i < count && !item.resourcePath.empty(); ++i) {
      engine::Object& copy = engine::Object::Instantiate(item.resourcePath, parent);
      copy.SetActive(false);
      pool_[item.id].push_back(copy);
    }
  }

  static inline Ref<ListConfig> instance_;
  engine::OrderedMap<Key, std::vector<Ref<Object>>> pool_;
  Ref<Object> container_;
};

}  // namespace game
