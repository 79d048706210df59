/*
 * Finds and reads clip files, each once: Load picks the importer registered for the file's suffix,
 * or else reads the file as animation XML, and keeps the result, even an empty one, for good.
 */
#include "engine/animation/clip.h"

#include <map>

#include "engine/animation/graph_reader.h"
#include "engine/core/log.h"

namespace engine {

namespace {
// Built on first use, so importers can register during static initialization in whatever order it
// runs.
std::map<std::string, AnimationClips::Importer, std::less<>>& Importers() {
  static std::map<std::string, AnimationClips::Importer, std::less<>> importers;
  return importers;
}
}  // namespace

void AnimationClips::RegisterImporter(std::string_view suffix, Importer importer) {
  Importers()[std::string(suffix)] = std::move(importer);
}

const AnimationClips::Set& AnimationClips::Load(std::string_view path) {
  static auto* known = new std::map<std::string, Set, std::less<>>;
  auto found = known->find(path);
  if (found != known->end()) return found->second;
  std::optional<std::filesystem::path> file = Resources::Find(path);
  Set clips;
  if (!file) {
    Log::Error("Animation", "there is no clip file '" + std::string(path) + "'");
  } else if (auto importer = Importers().find(file->extension().string()); importer != Importers().end()) {
    clips = importer->second(path);
  } else if (GraphReader reader(path); reader.Good()) {
    clips = reader.ReadClips();
  }
  // Entries are never erased and map nodes don't move, so the returned reference stays valid.
  return known->emplace(path, std::move(clips)).first->second;
}

std::shared_ptr<const AnimationClip> AnimationClips::Find(const Set& clips, std::string_view name) {
  for (const auto& clip : clips)
    if (clip->name == name) return clip;
  return nullptr;
}

}  // namespace engine
