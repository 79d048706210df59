/*
 * Packs a whole text into gzip format in one call of zlib.
 */
#include "server/http/gzip.h"

#include <zlib.h>

#include <new>

namespace server {

std::string Gzip(std::string_view bytes) {
  // 15 is zlib's largest window; adding 16 asks for a gzip header instead of zlib's own.
  constexpr int kWindowWithGzipHeader = 15 + 16, kMemoryLevel = 8;
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, kWindowWithGzipHeader, kMemoryLevel,
                   Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // Room for the worst case, so a single deflate can finish.
  std::string packed(deflateBound(&stream, bytes.size()), 0);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

}  // namespace server
