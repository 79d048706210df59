/*
 * Turns animation XML into the graphs and clips that animators play. Load keeps one result per
 * path; on the first request a GraphReader parses the file and ReadGraph fills the graph in a
 * fixed order: clips, then parameters, then layers, because states and transitions refer to the
 * earlier parts by name. Within a layer the states likewise come before the transitions. Mistakes
 * in single elements are logged through Report while the rest is still read; a file that doesn't
 * parse gives no graph at all.
 */
#include "engine/animation/animator_graph.h"

#include <algorithm>

#include "engine/animation/graph_reader.h"
#include "engine/core/log.h"
#include "engine/core/type.h"

namespace engine {

int AnimatorGraph::FindParameter(std::string_view name) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return static_cast<int>(i);
  return -1;
}

int AnimatorGraph::FindLayer(std::string_view name) const {
  for (size_t i = 0; i < layers.size(); ++i)
    if (layers[i].name == name) return static_cast<int>(i);
  return -1;
}

// Transitions store this index, so a layer's states must not be reordered or removed once its
// transitions are read.
int AnimatorGraph::FindState(const Layer& layer, std::string_view name) {
  for (size_t i = 0; i < layer.states.size(); ++i)
    if (layer.states[i].name == name) return static_cast<int>(i);
  return -1;
}

// A failed load is remembered too: the null entry is found next time, so the error is logged once
// and the file is not tried again while the program runs.
std::shared_ptr<const AnimatorGraph> AnimatorGraph::Load(std::string_view path) {
  static auto* known = new std::map<std::string, std::shared_ptr<const AnimatorGraph>, std::less<>>;
  auto found = known->find(path);
  if (found != known->end()) return found->second;
  std::shared_ptr<AnimatorGraph> graph;
  if (GraphReader reader(path); reader.Good()) {
    graph = std::make_shared<AnimatorGraph>();
    reader.ReadGraph(*graph);
  }
  return known->emplace(path, std::move(graph)).first->second;
}

GraphReader::GraphReader(std::string_view path) : path_(path) {
  std::optional<std::string> text = Resources::ReadText(path);
  if (!text) {
    Log::Error("Animation", "there is no file '" + path_ + "'");
    return;
  }
  text_ = std::move(*text);
  pugi::xml_parse_result result = document_.load_buffer(text_.data(), text_.size());
  good_ = result;
  if (!good_) Log::Error("Animation", path_ + ": " + result.description());
}

void GraphReader::Report(const pugi::xml_node& node, const std::string& text) {
  auto end =
      text_.begin() + std::clamp<ptrdiff_t>(node.offset_debug(), 0, static_cast<ptrdiff_t>(text_.size()));
  Log::Error("Animation",
             path_ + ":" + std::to_string(1 + std::count(text_.begin(), end, '\n')) + ": " + text);
}

// A missing attribute gives the fallback silently; an unreadable one is logged first.
float GraphReader::Number(const pugi::xml_node& node, const char* attribute, float fallback) {
  pugi::xml_attribute found = node.attribute(attribute);
  if (!found) return fallback;
  float value;
  if (SetFromText(TypeOf<float>(), &value, found.value())) return value;
  Report(node, std::string(attribute) + "=\"" + found.value() + "\" is no number");
  return fallback;
}

AnimationClips::Set GraphReader::ReadClips() {
  AnimationClips::Set clips;
  for (pugi::xml_node node : document_.document_element().children("clip")) {
    auto clip = std::make_shared<AnimationClip>();
    clip->name = node.attribute("name").value();
    clip->length = Number(node, "length", 0);
    clip->loops = node.attribute("loops").as_bool();
    for (pugi::xml_node child : node.children("track")) {
      AnimationTrack track;
      track.kind = AnimationTrack::Kind::Number;
      track.path = child.attribute("path").as_string(".");
      track.property = child.attribute("property").value();
      // A track with a bad or empty curve is left out, but the clip and its other tracks stay.
      if (!ParseText(child.attribute("curve").value(), track.curve) || track.curve.Empty()) {
        Report(child, "curve=\"" + std::string(child.attribute("curve").value()) + "\" is no curve");
        continue;
      }
      // The written length is only a lower bound. With length 0.3, a curve lasting 0.5 and a last
      // event at 0.6, the clip ends up 0.6 long.
      clip->length = std::max(clip->length, track.curve.Duration());
      clip->tracks.push_back(std::move(track));
    }
    for (pugi::xml_node child : node.children("event"))
      clip->events.push_back(
          {Number(child, "at", 0), child.attribute("name").value(), child.attribute("value").value()});
    // Must come before the next step, which takes the last event for the latest. Events at the
    // same time keep their file order.
    std::stable_sort(clip->events.begin(), clip->events.end(),
                     [](const AnimationEvent& a, const AnimationEvent& b) { return a.time < b.time; });
    if (!clip->events.empty()) clip->length = std::max(clip->length, clip->events.back().time);
    clips.push_back(std::move(clip));
  }
  return clips;
}

// An absent or empty attribute and an unknown name both give -1, but only the unknown name is
// logged.
int GraphReader::Parameter(const AnimatorGraph& graph, const pugi::xml_node& node, const char* attribute) {
  std::string_view name = node.attribute(attribute).value();
  if (name.empty()) return -1;
  int parameter = graph.FindParameter(name);
  if (parameter < 0) Report(node, "there is no parameter '" + std::string(name) + "'");
  return parameter;
}

void GraphReader::ReadGraph(AnimatorGraph& graph) {
  pugi::xml_node root = document_.document_element();
  graph.clips = ReadClips();
  if (std::string_view file = root.attribute("clips").value(); !file.empty()) {
    const AnimationClips::Set& more = AnimationClips::Load(file);
    // The graph's own clips stay in front, and AnimationClips::Find takes the first match, so they
    // win over clips of the same name in the shared file.
    graph.clips.insert(graph.clips.end(), more.begin(), more.end());
  }
  using Kind = AnimatorGraph::Parameter::Kind;
  static constexpr std::pair<std::string_view, Kind> kinds[] = {
      {"float", Kind::Float}, {"int", Kind::Int}, {"bool", Kind::Bool}, {"trigger", Kind::Trigger}};
  for (pugi::xml_node node : root.children())
    for (auto [element, kind] : kinds)
      if (element == node.name()) {
        // "true" and "false" are handled here because Number reads floats; a missing value goes on
        // to Number and becomes 0.
        float value = std::string_view(node.attribute("value").value()) == "true" ? 1 : 0;
        if (!value && std::string_view(node.attribute("value").value()) != "false")
          value = Number(node, "value", 0);
        graph.parameters.push_back({kind, node.attribute("name").value(), value});
      }
  for (pugi::xml_node node : root.children("layer")) ReadLayer(node, graph);
}

void GraphReader::ReadLayer(const pugi::xml_node& node, AnimatorGraph& graph) {
  AnimatorGraph::Layer layer;
  layer.name = node.attribute("name").value();
  layer.weight = Number(node, "weight", 1);
  layer.additive = node.attribute("additive").as_bool();
  layer.under = node.attribute("under").value();
  for (pugi::xml_node child : node.children("state")) {
    AnimatorGraph::State state;
    state.name = child.attribute("name").value();
    state.speed = Number(child, "speed", 1);
    state.speedParameter = Parameter(graph, child, "speedBy");
    state.timeParameter = Parameter(graph, child, "timeBy");
    state.blendParameter = Parameter(graph, child, "blend");
    state.sets = Parameter(graph, child, "sets");
    if (pugi::xml_attribute clip = child.attribute("clip")) state.clips.push_back({clip.value(), 0});
    for (pugi::xml_node point : child.children("clip"))
      state.clips.push_back({point.attribute("name").value(), Number(point, "at", 0)});
    std::stable_sort(state.clips.begin(), state.clips.end(),
                     [](const auto& a, const auto& b) { return a.at < b.at; });
    for (const AnimatorGraph::BlendPoint& point : state.clips)
      if (!AnimationClips::Find(graph.clips, point.clip))
        Report(child, "there is no clip '" + point.clip + "'");
    layer.states.push_back(std::move(state));
  }
  // Two passes put the transitions from any state in front of each state's own, wherever they
  // stand in the file. Both need the states above, since FindState looks them up.
  for (pugi::xml_node child : node.children("go"))
    if (std::string_view(child.attribute("from").value()) == "*") ReadTransition(child, graph, layer, true);
  for (pugi::xml_node child : node.children("go"))
    if (std::string_view(child.attribute("from").value()) != "*") ReadTransition(child, graph, layer, false);
  // Leaving it out means that each layer in the graph has a state to begin in; the layers after it
  // move up by one index.
  if (layer.states.empty()) return Report(node, "layer '" + layer.name + "' has no states");
  graph.layers.push_back(std::move(layer));
}

void GraphReader::ReadTransition(const pugi::xml_node& node, const AnimatorGraph& graph,
                                 AnimatorGraph::Layer& layer, bool anyState) {
  AnimatorGraph::Transition transition;
  transition.to = AnimatorGraph::FindState(layer, node.attribute("to").value());
  if (transition.to < 0)
    return Report(node, "there is no state '" + std::string(node.attribute("to").value()) + "'");
  transition.duration = Number(node, "time", 0);
  transition.after = Number(node, "after", -1);
  std::string_view conditions = node.attribute("when").value();
  while (!conditions.empty()) {
    // "Airborne, Stance > 0.2" has its comma at 8, so the first part is "Airborne" and 9
    // characters are removed. The rest has no comma: min turns npos into its size, and this pass
    // empties the string.
    size_t comma = std::min(conditions.find(','), conditions.size());
    AnimatorGraph::Condition condition;
    // One unreadable condition drops the whole transition, which would otherwise go with fewer
    // conditions than written.
    if (!ReadCondition(conditions.substr(0, comma), graph, condition))
      return Report(node, "condition '" + std::string(conditions.substr(0, comma)) + "' can't be read");
    transition.conditions.push_back(condition);
    conditions.remove_prefix(std::min(comma + 1, conditions.size()));
  }
  // With nothing to wait for, the transition would go at once, so it waits until the clip has
  // played once. With conditions, a missing "after" stays -1 and they alone decide.
  if (transition.conditions.empty() && transition.after < 0) transition.after = 1;
  if (anyState) {
    // Each state gets its own copy, the target included, so a state can have a transition to
    // itself.
    for (AnimatorGraph::State& state : layer.states) state.transitions.push_back(transition);
    return;
  }
  int from = AnimatorGraph::FindState(layer, node.attribute("from").value());
  if (from < 0)
    return Report(node, "there is no state '" + std::string(node.attribute("from").value()) + "'");
  layer.states[static_cast<size_t>(from)].transitions.push_back(transition);
}

bool GraphReader::ReadCondition(std::string_view text, const AnimatorGraph& graph,
                                AnimatorGraph::Condition& condition) {
  using Test = AnimatorGraph::Condition::Test;
  auto trim = [](std::string_view part) {
    while (part.starts_with(' ')) part.remove_prefix(1);
    while (part.ends_with(' ')) part.remove_suffix(1);
    return part;
  };
  static constexpr std::pair<std::string_view, Test> tests[] = {
      {"!=", Test::NotEqual}, {"==", Test::Equal}, {">", Test::Greater}, {"<", Test::Less}};
  std::string_view name = trim(text);
  // "!Airborne" asks for the parameter to be off. A name with neither "!" nor a sign keeps the
  // default, Test::On.
  if (name.starts_with('!')) {
    name.remove_prefix(1);
    condition.test = Test::Off;
  } else {
    // The first sign in table order that occurs splits the text: "Stance > 0.2" gives
    // Test::Greater, the value 0.2 and the name "Stance".
    for (auto [sign, test] : tests) {
      size_t at = name.find(sign);
      if (at == std::string_view::npos) continue;
      condition.test = test;
      if (!SetFromText(TypeOf<float>(), &condition.value, name.substr(at + sign.size()))) return false;
      name = trim(name.substr(0, at));
      break;
    }
  }
  condition.parameter = graph.FindParameter(name);
  return condition.parameter >= 0;
}

}  // namespace engine
