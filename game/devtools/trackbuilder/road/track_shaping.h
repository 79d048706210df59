#pragma once

#include <string>
#include <vector>

#include "game/devtools/trackbuilder/road/track_pieces.h"

namespace game {

// Reworks a piece of road by hand, before it goes into the library. Places are metres from its start; where a
// change is about a key point, the nearest one is meant.
class TrackShaping {
 public:
  static constexpr const char* kChanges =
      "  \"split 20\"          a key point in the middle of the curve there\n"
      "  \"cut 20\"            a key point exactly there, behind the first curve; the road stays as it is\n"
      "  \"delete 20\"         takes a key point away\n"
      "  \"align 20 next\"     turns its handles towards the next key point, or the \"previous\" one\n"
      "  \"reset 20\"          gives it plain handles\n"
      "  \"straighten 20 60\"  lays the key points between on a line\n"
      "  \"insert 20 NAME\"    puts a piece of the library in the key point's place\n";

  // Throws std::invalid_argument that says which change can't be made.
  static TrackRootPrefabs::Prefab Reshape(const TrackRootPrefabs::Prefab& piece,
                                          const std::vector<std::string>& changes);
  static void Change(TrackRootSpline& spline, const std::string& change);
};

}  // namespace game
