/*
 * Packs and unpacks whole gzip strings in memory with zlib. Gzip reserves the worst case and
 * finishes in one call, while Gunzip can't know the size beforehand and lets its buffer grow up to
 * a limit.
 */
#include "engine/net/gzip.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

constexpr int kGzipWindow = 15 + 16;  // the largest window, in gzip's framing

Bytef* Place(std::string& bytes, size_t at = 0) { return reinterpret_cast<Bytef*>(bytes.data() + at); }
Bytef* Place(std::string_view bytes) {
  return const_cast<Bytef*>(reinterpret_cast<const Bytef*>(bytes.data()));  // zlib only reads it
}

}  // namespace

bool IsGzip(std::string_view bytes) { return bytes.starts_with("\x1f\x8b"); }

std::string Gzip(std::string_view bytes, int level) {
  z_stream stream{};
  if (deflateInit2(&stream, level, Z_DEFLATED, kGzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::runtime_error("no memory to compress");
  // deflateBound needs the initialised stream, as its answer depends on the settings. With that
  // much room a single Z_FINISH call can write everything.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = Place(bytes);
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = Place(packed);
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, kGzipWindow) != Z_OK) return std::nullopt;
  // One byte more than the limit is allowed, so that a text of just `limit` bytes can be told from
  // a longer one. 100 bytes of input start with 1424 bytes of room.
  std::string text(std::min(bytes.size() * 4 + 1024, limit + 1), '\0');
  stream.next_in = Place(bytes);
  stream.avail_in = static_cast<uInt>(bytes.size());
  int result = Z_OK;
  while (result == Z_OK) {
    if (stream.total_out == text.size()) {
      if (text.size() > limit) break;
      text.resize(std::min(text.size() * 2, limit + 1));
    }
    // Set anew on each round, because resizing may have moved the text.
    stream.next_out = Place(text, stream.total_out);
    stream.avail_out = static_cast<uInt>(text.size() - stream.total_out);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  size_t length = stream.total_out;
  inflateEnd(&stream);
  // Input that is cut short runs out without Z_STREAM_END: inflate makes no progress, returns an
  // error and ends the loop.
  if (result != Z_STREAM_END || length > limit) return std::nullopt;
  text.resize(length);
  return text;
}

}  // namespace engine
