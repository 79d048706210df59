/*
 * Turns the shapes of a level into bytes and back. Save and Load run the same Transfer function,
 * once with a Writer and once with a Reader, so the order of its calls is the file format. Numbers
 * are stored as they lie in memory. A change to the fields or their order therefore needs a new
 * magic number, or files written before would be misread.
 */
#include "game/race/track/level_file.h"

#include <cstring>

namespace game {
namespace {

constexpr uint32_t kRidden = 0x3152565au;  // "ZVR1"
constexpr uint32_t kSeen = 0x3353565au;    // "ZVS3"

// Writes or reads the same fields in the same order, so that both sides can't differ.
class Writer {
 public:
  std::string bytes;
  bool ok = true;

  // The file holds the details for every grade; only a Reader leaves some out.
  void Choose(const SeenShapes::Reach&) {}

  template <class T>
  void Number(const T& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  // A count and then the raw elements, for strings too: "Road" takes 4 + 4 bytes. The elements
  // must be plain values without pointers.
  template <class T>
  void Flat(const T& list) {
    Number(static_cast<uint32_t>(list.size()));
    bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(*list.data()));
  }
  // For entries that hold lists themselves and so can't be copied as raw bytes.
  template <class T, class Each>
  void List(const std::vector<T>& list, Each each) {
    Number(static_cast<uint32_t>(list.size()));
    for (const T& entry : list) each(entry);
  }
};

class Reader {
 public:
  std::string_view bytes;
  std::optional<size_t> grade;
  bool ok = true;
  bool skips = false;  // passes over lists instead of keeping them

  // Without a grade nothing is skipped. A grade must be a valid index into the reach.
  void Choose(const SeenShapes::Reach& reach) { skips = grade && reach[*grade] == 0; }

  template <class T>
  void Number(T& value) {
    Take(&value, sizeof value);
  }
  template <class T>
  void Flat(T& list) {
    size_t size = Count(sizeof(*list.data()));
    // The file has no table of positions, so a skipped list still has its count read, and its
    // bytes are dropped to get to the next field.
    if (skips) return bytes.remove_prefix(size * sizeof(*list.data()));
    list.resize(size);
    Take(list.data(), size * sizeof(*list.data()));
  }
  template <class T, class Each>
  void List(std::vector<T>& list, Each each) {
    // Each entry takes at least one byte in the file, which is enough to bound a damaged count.
    list.resize(Count(1));
    for (T& entry : list) each(entry);
  }

 private:
  // A count that the remaining bytes can't hold is a damaged file, not a reason to ask for the memory.
  size_t Count(size_t entrySize) {
    uint32_t count = 0;
    Number(count);
    // Dividing can't overflow as a product could: 100 bytes hold at most 8 entries of 12 bytes.
    if (count > bytes.size() / entrySize) ok = false;
    return ok ? count : 0;
  }
  void Take(void* to, size_t size) {
    // Once something has failed, nothing more is read and counts come out as 0. So Transfer can
    // run to its end without checks, and Load asks just once.
    if (!ok || size > bytes.size()) {
      ok = false;
      return;
    }
    if (size > 0) std::memcpy(to, bytes.data(), size);
    bytes.remove_prefix(size);
  }
};

// The constraint picks the overload by a field that only one kind of shapes has, so it fits const
// shapes for writing and others for reading.
template <class Stream, class Shapes>
void Transfer(Stream& stream, Shapes& shapes) requires requires {
  shapes.strip;
}
{
  for (auto* triangles : {&shapes.strip, &shapes.obstacles, &shapes.ground}) {
    stream.Flat(triangles->vertices);
    stream.Flat(triangles->indices);
  }
}

template <class Stream, class Shapes>
void Transfer(Stream& stream, Shapes& shapes) requires requires {
  shapes.blocks;
}
{
  auto transferSurface = [&](auto& surface) {
    stream.Flat(surface.material);
    stream.Flat(surface.positions);
    stream.Flat(surface.normals);
    stream.Flat(surface.uv);
    stream.Flat(surface.colors);
    stream.Flat(surface.indices);
  };
  stream.List(shapes.blocks, [&](auto& block) {
    stream.Flat(block.name);
    stream.Flat(block.layer);
    stream.List(block.details, [&](auto& detail) {
      stream.Number(detail.reach);
      // Must come after the reach, which it depends on, and before the surfaces, which it may
      // skip.
      stream.Choose(detail.reach);
      stream.List(detail.surfaces, transferSurface);
      // Ends the skipping, or the names and shapes that follow would be lost too.
      stream.Choose(SeenShapes::kAlways);
    });
  });
  stream.List(shapes.shapes, [&](auto& shape) {
    stream.Flat(shape.name);
    transferSurface(shape.surface);
  });
  stream.Flat(shapes.shade.vertices);
  stream.Flat(shapes.shade.indices);
}

template <class Shapes>
std::string Save(const Shapes& shapes, uint32_t magic) {
  Writer writer;
  writer.Number(magic);
  Transfer(writer, shapes);
  return std::move(writer.bytes);
}

template <class Shapes>
std::optional<Shapes> Load(std::string_view bytes, uint32_t expected, std::optional<size_t> grade = {}) {
  Reader reader{bytes, grade};
  uint32_t magic = 0;
  reader.Number(magic);
  Shapes shapes;
  // Bytes of another kind are never interpreted. Empty input leaves the magic at 0 and ends the
  // same way, with no result.
  if (magic == expected) Transfer(reader, shapes);
  if (magic != expected || !reader.ok) return std::nullopt;
  return shapes;
}

}  // namespace

std::string RiddenShapes::Write() const { return Save(*this, kRidden); }
std::optional<RiddenShapes> RiddenShapes::Read(std::string_view bytes) {
  return Load<RiddenShapes>(bytes, kRidden);
}
std::string SeenShapes::Write() const { return Save(*this, kSeen); }
std::optional<SeenShapes> SeenShapes::Read(std::string_view bytes, std::optional<size_t> grade) {
  return Load<SeenShapes>(bytes, kSeen, grade);
}

}  // namespace game
