#pragma once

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

// Pools of ready-made objects, listed in a scene file. An object is free again as soon as its user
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
    if (!instance_) engine::Log::Error("ListConfig", "No config added to the scene!");
    return instance_;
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
    std::vector<engine::Ref<engine::Object>>* objects = config ? config->pool_.Find(id) : nullptr;
    const Item* item = config ? getSpecs(id) : nullptr;
    if (!objects || !item) {
      engine::Log::Warning("ListConfig", "No objects were pooled for this id.");
      return nullptr;
    }
    constexpr int more = 5;
    for (int attempt = 0; attempt < 2; ++attempt) {
      for (const engine::Ref<engine::Object>& object : *objects) {
        if (!object || object->activeSelf()) continue;
        for (IResetable* resetable : object->FindAll<IResetable>()) resetable->reset();
        object->SetActive(true);
        return object.Get();
      }
      if (config->preventPoolIncrease) break;
      config->Grow(*item, more, nullptr);
      engine::Log::Info("ListConfig", "Increased pool size of " + item->name + " to " +
                                          std::to_string(objects->size()) +
                                          ". Consider increasing default pool size for this type.");
    }
    return nullptr;
  }

  static void clearPools() {
    ListConfig* config = getInstance();
    if (!config) return;
    for (auto& [id, objects] : config->pool_)
      for (const engine::Ref<engine::Object>& object : objects)
        if (object) object->Destroy();
    config->pool_.clear();
  }

  static const Item* getSpecs(const Key& id) {
    if (instance_)
      for (const Item& item : instance_->specs)
        if (item.id == id) return &item;
    return nullptr;
  }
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
  void OnDestroyed() override {
    if (instance_ == this) instance_ = nullptr;
  }

 private:
  void Grow(const Item& item, int count, engine::Object* parent) {
    for (int i = 0; i < count && !item.resourcePath.empty(); ++i) {
      engine::Object& copy = engine::Object::Instantiate(item.resourcePath, parent);
      copy.SetActive(false);
      pool_[item.id].push_back(copy);
    }
  }

  static inline ListConfig* instance_ = nullptr;
  engine::OrderedMap<Key, std::vector<engine::Ref<engine::Object>>> pool_;
  engine::Ref<engine::Object> container_;
};

}  // namespace game
