/*
 * Gathers the device's output as interleaved stereo floats and measures it or writes it to disk.
 * The constructor hands the device the address of the sample vector, so the recorder has to stay
 * in place while it lives. Level and Peak turn seconds into a range of indices through IndexAt and
 * answer in decibels.
 */
#include "engine/audio/audio_recorder.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>

#include "engine/audio/audio_device.h"

namespace engine {

namespace {
// The floor of 1e-6 keeps the logarithm finite: 20 * log10(1e-6) = -120, the value for silence.
float Decibels(double amplitude) { return static_cast<float>(20 * std::log10(std::max(amplitude, 1e-6))); }
}  // namespace

AudioRecorder::AudioRecorder() { AudioDevice::Get().RecordInto(&samples_); }

AudioRecorder::~AudioRecorder() {
  if (AudioDevice::Exists()) AudioDevice::Get().RecordInto(nullptr);
}

// Counts whole left-right pairs, so the index falls on a left sample: 0.5 s gives 2 * 22050 =
// 44100. Times outside the recording are clamped to its ends.
size_t AudioRecorder::IndexAt(float seconds) const {
  return std::min(2 * static_cast<size_t>(std::max(seconds, 0.0f) * kRate), samples_.size());
}

float AudioRecorder::Level(float from, float to, Side side) const {
  double sum = 0, count = 0;
  size_t step = side == Side::Both ? 1 : 2, end = IndexAt(to);
  for (size_t i = IndexAt(from) + (side == Side::Right); i < end; i += step, ++count)
    sum += samples_[i] * samples_[i];
  // An empty range divides by 1 instead of 0 and so reads as silence.
  return Decibels(std::sqrt(sum / std::max(count, 1.0)));
}

float AudioRecorder::Peak(float from, float to) const {
  float peak = 0;
  for (size_t i = IndexAt(from), end = IndexAt(to); i < end; ++i)
    peak = std::max(peak, std::abs(samples_[i]));
  return Decibels(peak);
}

bool AudioRecorder::SaveWave(const std::filesystem::path& file) const {
  constexpr uint16_t kFloatSamples = 3, kChannels = 2, kFrameBytes = kChannels * sizeof(float), kBits = 32;
  auto bytes = static_cast<uint32_t>(samples_.size() * sizeof(float));
  std::ofstream out(file, std::ios::binary);
  auto put = [&](auto... numbers) { (out.write(reinterpret_cast<char*>(&numbers), sizeof numbers), ...); };
  out << "RIFF";
  // The size leaves out the first 8 bytes: 4 for "WAVE", 24 for the format chunk and 8 for the
  // data header make 36.
  put(bytes + 36);
  out << "WAVEfmt ";
  put(uint32_t{16}, kFloatSamples, kChannels, uint32_t{kRate}, uint32_t{kRate * kFrameBytes}, kFrameBytes,
      kBits);
  out << "data";
  put(bytes);
  out.write(reinterpret_cast<const char*>(samples_.data()), bytes);
  return out.flush().good();
}

}  // namespace engine
