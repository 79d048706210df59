#pragma once

namespace game {

// Who comes before whom in every callback of a frame. Components that don't care stand at 0, the interface's
// own far before them (engine/ui), and particles at 100.
struct FrameOrder {
  enum : int {
    Road = -50,       // lies before anything asks for it
    Finger = -50,     // is read before anybody asks for it
    PageStack = -10,  // exists before the pages
    Unsent = -1,      // leaves before the network closes
    Sounds = 1,       // follow what has just been simulated
    Boosts = 55,      // light the trails
    Trails = 60,      // begin where the bike now is
    Cameras = 100,    // look at what stands in its place
    Poses = 100,      // of riders, on bikes that stand in theirs
    Signs = 100,      // turn towards the camera
    Grass = 120,      // grows where the cameras look
    Balance = 150,    // moves the goals of hips and hands
    Limbs = 200,      // reach for those goals
    Ears = 200,       // are where the cameras are
  };
};

}  // namespace game
