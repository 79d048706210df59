#pragma once

#include <utility>
#include <vector>

namespace engine {

// A map that keeps the order in which keys came, as the game's tables need ("the first entry counts"). Made
// for small maps: a look-up walks the entries.
template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<K, V>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) : entries_(entries) {}

  template <class Key>
  V* Find(const Key& key) {
    for (Entry& entry : entries_)
      if (entry.first == key) return &entry.second;
    return nullptr;
  }
  template <class Key>
  const V* Find(const Key& key) const {
    return const_cast<OrderedMap*>(this)->Find(key);
  }
  template <class Key>
  bool Contains(const Key& key) const {
    return Find(key) != nullptr;
  }
  // The value of `key`, or `fallback`.
  template <class Key>
  V Get(const Key& key, V fallback = V{}) const {
    const V* value = Find(key);
    return value ? *value : fallback;
  }
  V& operator[](const K& key) {
    if (V* value = Find(key)) return *value;
    entries_.emplace_back(key, V{});
    return entries_.back().second;
  }
  template <class Key>
  bool Erase(const Key& key) {
    for (auto at = entries_.begin(); at != entries_.end(); ++at) {
      if (!(at->first == key)) continue;
      entries_.erase(at);
      return true;
    }
    return false;
  }

  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() { entries_.clear(); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  bool operator==(const OrderedMap&) const = default;

 private:
  std::vector<Entry> entries_;
};

}  // namespace engine
