#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip.h"

namespace engine {

// What an animator does, read from an XML file; shared by all animators that use the file.
//
//   <animator clips="Streamable/Rider/Clips">
//     <float name="Stance"/> <bool name="Airborne"/> <int name="TrickId"/> <trigger name="Jump"/>
//     <layer name="Base">
//       <state name="Ride" blend="Stance"> <clip name="Stand" at="0"/> <clip name="Sit" at="1"/> </state>
//       <state name="Air" clip="Air" speed="1.5" sets="InAir"/>   <!-- a bool that is on meanwhile -->
//       <go from="Ride" to="Air" when="Airborne, Stance > 0.2" time="0.2"/>
//       <go from="*" to="Ride" when="Jump"/>                      <!-- from any state -->
//       <go from="Land" to="Ride" after="1"/>                     <!-- once the clip has played -->
//     </layer>
//     <layer name="noise" weight="0.5" additive="true" under="Hips/Spine"> ... </layer>
//     <clip name="Appear" length="0.3"> <track path="Panel" property="scale" curve="0 0, 0.3 1"/>
//       <event at="0.3" name="AnimEvent_AppearFinished"/> </clip>
//   </animator>
//
// The first state of a layer is where it begins. A transition that waits for nothing goes after="1".
struct AnimatorGraph {
  struct Parameter {
    enum class Kind { Float, Int, Bool, Trigger } kind;
    std::string name;
    float value = 0;
  };
  struct Condition {
    int parameter = 0;
    enum class Test { On, Off, Greater, Less, Equal, NotEqual } test = Test::On;
    float value = 0;
  };
  struct Transition {
    int to = 0;
    float duration = 0;
    float after = -1;  // share of the clip that must have played; below 0: at once
    std::vector<Condition> conditions;
  };
  struct BlendPoint {
    std::string clip;
    float at = 0;
  };
  struct State {
    std::string name;
    std::vector<BlendPoint> clips;  // ascending `at`
    int blendParameter = -1;
    float speed = 1;
    int speedParameter = -1;
    int timeParameter = -1;  // the parameter is the played share: for scrubbing through a clip
    int sets = -1;
    std::vector<Transition> transitions;  // those from any state come first
  };
  struct Layer {
    std::string name;
    float weight = 1;
    bool additive = false;
    std::string under;  // only objects below this path
    std::vector<State> states;
  };

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  AnimationClips::Set clips;

  int FindParameter(std::string_view name) const;  // -1 when there is none
  int FindLayer(std::string_view name) const;
  static int FindState(const Layer& layer, std::string_view name);

  // Null when the file is missing or wrong, which is logged with its line.
  static std::shared_ptr<const AnimatorGraph> Load(std::string_view path);
};

}  // namespace engine
