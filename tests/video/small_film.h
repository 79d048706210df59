/*
 * Makes a small Theora film in an Ogg file, so that tests need no ready-made one. The encoder
 * first yields its header packets, which have to precede the pictures, and then the packets of
 * each picture. All of them pass through one Ogg stream, which packs them into pages for the file.
 */
#pragma once

#include <theora/theoraenc.h>

#include <filesystem>
#include <fstream>
#include <vector>

namespace engine {

// A film of 10 pictures a second, without sound. Each is one shade of grey, brighter than the one before.
inline void WriteFilm(const std::filesystem::path& path, int width, int height, int pictures) {
  // Theora's frames consist of whole blocks of 16 pixels: 50 x 90 is stored as 64 x 96. The
  // picture size below tells a player which part to show.
  auto whole = [](int pixels) { return static_cast<uint32_t>((pixels + 15) / 16 * 16); };
  th_info info;
  th_info_init(&info);
  info.frame_width = whole(width);
  info.frame_height = whole(height);
  info.pic_width = static_cast<uint32_t>(width);
  info.pic_height = static_cast<uint32_t>(height);
  info.fps_numerator = 10;
  info.fps_denominator = 1;
  info.pixel_fmt = TH_PF_420;
  info.quality = 48;
  th_enc_ctx* encoder = th_encode_alloc(&info);
  th_comment comment;
  th_comment_init(&comment);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);
  std::ofstream file(path, std::ios::binary);
  auto write = [&] {
    ogg_page page;
    // Flushing ends a page even if it isn't full, so nothing is left waiting in the stream at the
    // end.
    while (ogg_stream_flush(&stream, &page) > 0) {
      file.write(reinterpret_cast<const char*>(page.header), page.header_len);
      file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    }
  };
  ogg_packet packet;
  while (th_encode_flushheader(encoder, &comment, &packet) > 0) {
    ogg_stream_packetin(&stream, &packet);
    write();
  }
  const size_t size = size_t{info.frame_width} * info.frame_height;
  // In 4:2:0 the colour planes have half the width and half the height, thus a quarter of the
  // bytes. 128 means no colour.
  std::vector<uint8_t> colour(size / 4, 128);
  const int across = static_cast<int>(info.frame_width), down = static_cast<int>(info.frame_height);
  for (int i = 0; i < pictures; ++i) {
    // Video levels go from 16 for black to 235 for white. Of 20 pictures, the first has 16, the
    // eleventh 125 and the last 224.
    std::vector<uint8_t> grey(size, static_cast<uint8_t>(16 + 219 * i / pictures));
    th_ycbcr_buffer planes = {{across, down, across, grey.data()},
                              {across / 2, down / 2, across / 2, colour.data()},
                              {across / 2, down / 2, across / 2, colour.data()}};
    th_encode_ycbcr_in(encoder, planes);
    // The flag on the last picture makes the encoder mark the end of the stream.
    while (th_encode_packetout(encoder, i + 1 == pictures, &packet) > 0) {
      ogg_stream_packetin(&stream, &packet);
      write();
    }
  }
  ogg_stream_clear(&stream);
  th_comment_clear(&comment);
  th_info_clear(&info);
  th_encode_free(encoder);
}

}  // namespace engine
