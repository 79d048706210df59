// Halves the time of compiling. cmake/cached loads it into the compiler: g++ takes its memory in small pieces and
// writes all over the precompiled header that it has mapped; on a virtual machine those page faults cost more than
// the compiling. This gives it the same memory in large pages.
#include <sys/mman.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cstdint>

namespace {

constexpr size_t kLargePage = 2 << 20;
constexpr size_t kRoom = size_t{8} << 30;  // addresses only
constexpr size_t kLargeFile = 16 << 20;
constexpr int kWritable = PROT_READ | PROT_WRITE;

char* Map(void* address, size_t size, int protection, int flags, int file, off_t offset) {
  return reinterpret_cast<char*>(syscall(SYS_mmap, address, size, protection, flags, file, offset));
}

char* MapLarge(void* address, size_t size, int flags) {
  char* place = Map(address, size, kWritable, flags | MAP_ANONYMOUS, -1, 0);
  if (place != MAP_FAILED) madvise(place, size, MADV_HUGEPAGE);
  return place;
}

// Null when there is no room. The compiler has one thread.
char* TakePiece(size_t size) {
  static char* room = nullptr;
  static size_t used = 0;
  if (!room) {
    room = MapLarge(nullptr, kRoom, MAP_PRIVATE | MAP_NORESERVE);
    used = -reinterpret_cast<uintptr_t>(room) % kLargePage;
  }
  const size_t page = size_t(getpagesize());  // 4 KB, or up to 64 KB on ARM
  size = (size + page - 1) / page * page;
  if (room == MAP_FAILED || size > kRoom - used) return nullptr;
  used += size;
  return room + used - size;
}

char* ReadWhole(void* address, size_t size, int flags, int file, off_t offset) {
  char* place = MapLarge(address, size, flags);
  if (place == MAP_FAILED) return place;
  for (size_t done = 0; done < size;) {
    ssize_t count = pread(file, place + done, size - done, offset + done);
    if (count < 0) return Map(place, size, kWritable, flags | MAP_FIXED, file, offset);
    if (count == 0) break;
    done += count;
  }
  return place;
}

}  // namespace

extern "C" void* mmap(void* address, size_t size, int protection, int flags, int file,
                      off_t offset) noexcept {
  if (protection == kWritable && flags == (MAP_PRIVATE | MAP_ANONYMOUS) && !address)
    if (char* piece = TakePiece(size)) return piece;
  if (protection == kWritable && (flags & MAP_PRIVATE) && file >= 0 && size >= kLargeFile)
    return ReadWhole(address, size, flags, file, offset);
  return Map(address, size, protection, flags, file, offset);
}

extern "C" void* mmap64(void* address, size_t size, int protection, int flags, int file,
                        off_t offset) noexcept {
  return mmap(address, size, protection, flags, file, offset);
}
