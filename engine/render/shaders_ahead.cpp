/*
 * Links the listed pairs of shaders on creation, lets 90 frames pass, then puts the compiler away
 * once and returns the freed memory. When the component goes, the compiler is fetched back, but
 * only if it was put away. Without a device none of this happens.
 */
#include "engine/render/shaders_ahead.h"

#include <sstream>

#include "engine/core/log.h"
#include "engine/core/memory.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/render/device.h"

namespace engine {

COMPONENT(ShadersAhead);

namespace {

// "particle.vert PUFF UNCUT"
Ogre::GpuProgramPtr Compile(const std::string& program) {
  std::istringstream words(program);
  std::string file, keywords;
  words >> file;
  // The rest of the line is taken as keywords, and >> has already skipped the blank that follows
  // the comma in the list.
  std::getline(words, keywords);
  return Device::Get()->Program(file, keywords + " " + std::string(Device::DetailKeyword()));
}

}  // namespace

void ShadersAhead::OnCreated() {
  createdIn_ = Time::frame;
  if (!Device::Get()) return;
  std::optional<std::string> text = Resources::ReadText(list);
  // Only the linking is skipped then; OnFrame still puts the compiler away later.
  if (!text) return Log::Error("Render", "no list of shaders \"" + list + "\"");
  std::istringstream lines(*text);
  for (std::string line; std::getline(lines, line);)
    if (size_t comma = line.find(','); comma != line.npos)
      Device::Get()->Link(Compile(line.substr(0, comma)), Compile(line.substr(comma + 1)));
}

// The first pictures still bring some that only this place needs.
void ShadersAhead::OnFrame() {
  constexpr int kSettled = 90;  // frames
  if (isAway_ || !Device::Get() || Time::frame - createdIn_ < kSettled) return;
  isAway_ = true;
  Device::Get()->PutCompilerAway();
  ReturnFreedMemory();
}

void ShadersAhead::OnDestroyed() {
  if (isAway_ && Device::Get()) Device::Get()->FetchCompiler();
}

}  // namespace engine
