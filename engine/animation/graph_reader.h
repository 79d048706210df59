/*
 * Declares the reader behind AnimatorGraph::Load and AnimationClips::Load: the constructor reads
 * and parses the file, and the caller checks Good() before using ReadGraph, which calls ReadClips
 * itself, or ReadClips alone.
 */
#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/animation/animator_graph.h"
#include "engine/core/resources.h"

namespace engine {

// Reads animation XML; mistakes are logged with file and line. Inside the room only.
class GraphReader {
 public:
  explicit GraphReader(std::string_view path);
  bool Good() const { return good_; }
  AnimationClips::Set ReadClips();
  void ReadGraph(AnimatorGraph& graph);

 private:
  void Report(const pugi::xml_node& node, const std::string& text);
  float Number(const pugi::xml_node& node, const char* attribute, float fallback);
  int Parameter(const AnimatorGraph& graph, const pugi::xml_node& node, const char* attribute);
  void ReadLayer(const pugi::xml_node& node, AnimatorGraph& graph);
  void ReadTransition(const pugi::xml_node& node, const AnimatorGraph& graph, AnimatorGraph::Layer& layer,
                      bool anyState);
  bool ReadCondition(std::string_view text, const AnimatorGraph& graph, AnimatorGraph::Condition& condition);

  // The text is kept after parsing so that Report can turn a node's offset into a line number.
  std::string path_, text_;
  pugi::xml_document document_;
  bool good_ = false;
};

}  // namespace engine
