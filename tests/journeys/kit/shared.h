#pragma once

#include <sys/mman.h>

#include <new>
#include <type_traits>

namespace journeys {

// A plain value that the test and all the games that it starts can read and change, though each game is a
// process of its own: `Shared<int> cash;`, then `*cash = 310` in one game and `*cash` in the next.
template <class T>
class Shared {
  static_assert(std::is_trivially_destructible_v<T>, "what it points to would stay in one process");

 public:
  Shared() {
    void* place = mmap(nullptr, sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (place == MAP_FAILED) throw std::bad_alloc();
    value_ = new (place) T();
  }
  ~Shared() { munmap(value_, sizeof(T)); }
  Shared(const Shared&) = delete;
  Shared& operator=(const Shared&) = delete;

  T& operator*() const { return *value_; }
  T* operator->() const { return value_; }

 private:
  T* value_;
};

}  // namespace journeys
