/*
 * Reads the pictures of an Ogg Theora file and converts them to RGBA bytes. File bytes become
 * pages, pages of the picture stream become packets, and libtheora decodes those. The constructor
 * reads the headers and sets the width last, so a film that fails on the way tests false. After
 * that, Next moves on by one packet and Paint converts what was decoded last.
 */
#include "engine/video/film_file.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <array>
#include <fstream>

namespace engine {

namespace {

// Whole numbers are faster: colours are reckoned in 4096ths.
constexpr int kShift = 12;
// Adding 0.5 rounds correctly for positive factors only, so the formulas in Paint subtract instead
// of using negative ones. 1.596 becomes 6537.
constexpr int Fixed(double factor) { return static_cast<int>(factor * (1 << kShift) + 0.5); }

uint8_t ToByte(int value) { return static_cast<uint8_t>(std::clamp(value >> kShift, 0, 255)); }

}  // namespace

// Owns the state of libogg and libtheora. `stream` is initialized only while `streaming` is true,
// and `setup` and `context` stay null until the headers supply them.
struct FilmFile::Decoder {
  explicit Decoder(const std::filesystem::path& path) : file(path, std::ios::binary) {
    ogg_sync_init(&sync);
    th_info_init(&info);
    th_comment_init(&comment);
  }
  ~Decoder() {
    if (context) th_decode_free(context);
    if (setup) th_setup_free(setup);
    th_comment_clear(&comment);
    th_info_clear(&info);
    if (streaming) ogg_stream_clear(&stream);
    ogg_sync_clear(&sync);
  }

  bool NextPage(ogg_page& page) {
    for (;;) {
      int found = ogg_sync_pageout(&sync, &page);
      // Zero means that libogg needs more bytes; a negative result ends the reading.
      if (found != 0) return found > 0;  // bytes that belong to no page are damage
      constexpr long kPiece = 64 * 1024;
      char* buffer = ogg_sync_buffer(&sync, kPiece);
      if (!buffer || !file) return false;
      file.read(buffer, kPiece);
      // A short last read puts the file in a failed state, but its bytes are still handed on; the
      // round after that stops at the check above.
      if (file.gcount() == 0) return false;
      ogg_sync_wrote(&sync, static_cast<long>(file.gcount()));
    }
  }

  // Of the pictures; the sound's packets are left to who plays it.
  bool NextPacket(ogg_packet& packet) {
    for (;;) {
      int found = ogg_stream_packetout(&stream, &packet);
      if (found != 0) return found > 0;
      ogg_page page;
      if (!NextPage(page)) return false;
      // Pages of other streams are dropped here and the loop goes on.
      if (ogg_page_serialno(&page) == stream.serialno && ogg_stream_pagein(&stream, &page) != 0) return false;
    }
  }

  // Each stream begins with a page of its own, before all others.
  bool FindPictures(ogg_packet& first) {
    ogg_page page;
    while (NextPage(page) && ogg_page_bos(&page)) {
      if (ogg_stream_init(&stream, ogg_page_serialno(&page)) != 0) return false;
      streaming = true;
      // A stream counts as the pictures' when libtheora accepts its first packet as a header.
      // Others are cleared, so that `stream` can be initialized again.
      if (ogg_stream_pagein(&stream, &page) == 0 && ogg_stream_packetout(&stream, &first) > 0 &&
          th_decode_headerin(&info, &comment, &setup, &first) > 0)
        return true;
      ogg_stream_clear(&stream);
      streaming = false;
    }
    return false;
  }

  std::ifstream file;
  ogg_sync_state sync;
  ogg_stream_state stream;
  bool streaming = false;
  th_info info;
  th_comment comment;
  th_setup_info* setup = nullptr;
  th_dec_ctx* context = nullptr;
  ogg_packet waiting;  // the first picture's, which ends the headers
  bool isWaiting = false;
};

FilmFile::FilmFile(const std::filesystem::path& path) : decoder_(std::make_unique<Decoder>(path)) {
  if (!decoder_->file || !ReadHeaders()) return;
  const th_info& info = decoder_->info;
  // The rate check in ReadHeaders has ruled out a numerator of zero. 30000/1001 gives about 0.0334
  // seconds.
  pictureSeconds_ = static_cast<double>(info.fps_denominator) / info.fps_numerator;
  width_ = static_cast<int>(info.pic_width);
  height_ = static_cast<int>(info.pic_height);
}

// Stands here because unique_ptr needs the complete Decoder to delete it.
FilmFile::~FilmFile() = default;

bool FilmFile::ReadHeaders() {
  Decoder& decoder = *decoder_;
  if (!decoder.FindPictures(decoder.waiting)) return false;
  // Headers give a positive result. Zero marks the first packet of picture data, which has already
  // been taken from the stream and is kept for Next.
  for (int more = 1; more > 0;) {
    if (!decoder.NextPacket(decoder.waiting)) return false;
    more = th_decode_headerin(&decoder.info, &decoder.comment, &decoder.setup, &decoder.waiting);
    if (more < 0) return false;
  }
  decoder.isWaiting = true;
  // The decoder would take memory for whatever size and rate the file claims.
  const th_info& info = decoder.info;
  constexpr uint32_t kFastest = 120, kSlowest = 1;  // pictures a second
  // The denominator is tested before anything divides by it. The division drops the fraction:
  // 30000/1001 counts as 29, and less than one picture a second counts as 0 and is refused.
  if (info.frame_width > kLargestSide || info.frame_height > kLargestSide || info.pic_width == 0 ||
      info.pic_height == 0 || info.fps_denominator == 0 ||
      info.fps_numerator / info.fps_denominator > kFastest ||
      info.fps_numerator / info.fps_denominator < kSlowest)
    return false;
  decoder.context = th_decode_alloc(&info, decoder.setup);
  return decoder.context != nullptr;
}

bool FilmFile::Next(bool decode) {
  if (!*this) return false;
  ogg_packet packet = decoder_->waiting;
  // The first call uses the packet kept from the headers, later ones read on.
  if (!std::exchange(decoder_->isWaiting, false) && !decoder_->NextPacket(packet)) return false;
  // Theora builds most pictures on earlier ones, so after a skipped one the following may come out
  // wrong until the next key picture. A repeated picture gives a positive result and counts as
  // success.
  return !decode || th_decode_packetin(decoder_->context, &packet, nullptr) >= 0;
}

void FilmFile::Paint(Picture& picture) {
  th_ycbcr_buffer planes;
  picture.width = width_;
  picture.height = height_;
  picture.pixels.resize(4 * static_cast<size_t>(width_) * static_cast<size_t>(height_));
  // On failure the picture has its size but nothing is painted into it.
  if (th_decode_ycbcr_out(decoder_->context, planes) != 0) return;
  const th_info& info = decoder_->info;
  const int left = static_cast<int>(info.pic_x), top = static_cast<int>(info.pic_y);
  // Colours may be half as fine as brightness, across or both ways.
  const int across = info.pixel_fmt == TH_PF_444 ? 0 : 1, down = info.pixel_fmt == TH_PF_420 ? 1 : 0;
  uint8_t* to = picture.pixels.data();
  for (int y = top; y < top + height_; ++y) {
    const uint8_t* light = planes[0].data + static_cast<ptrdiff_t>(y) * planes[0].stride;
    // Coordinates count from the whole frame, not the visible part, so halving them finds the
    // right colour sample even at an odd offset: in 4:2:0, x 5 and y 3 use sample 2, 1.
    const uint8_t* blue = planes[1].data + static_cast<ptrdiff_t>(y >> down) * planes[1].stride;
    const uint8_t* red = planes[2].data + static_cast<ptrdiff_t>(y >> down) * planes[2].stride;
    for (int x = left; x < left + width_; ++x, to += 4) {
      // Brightness runs from 16 to 235 and is stretched to 0 to 255; the added half makes the
      // later shift round. Colours are neutral at 128.
      int white = (light[x] - 16) * Fixed(255.0 / 219) + (1 << (kShift - 1));
      int b = blue[x >> across] - 128, r = red[x >> across] - 128;
      to[0] = ToByte(white + r * Fixed(1.596));
      to[1] = ToByte(white - r * Fixed(0.813) - b * Fixed(0.391));
      to[2] = ToByte(white + b * Fixed(2.018));
      to[3] = 255;
    }
  }
}

}  // namespace engine
