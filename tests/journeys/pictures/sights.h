#pragma once

#include <string>
#include <vector>

#include "tests/journeys/kit/phone.h"

namespace journeys {

// A page in a state worth seeing, and the way there from the start of the game.
struct Sight {
  std::string name;
  Phone::Doing way;
  Phone::Owner owner = Phone::Owner::Seasoned;
  bool developer = false;  // he works on the game
  int tutorialStep = 0;    // where a beginner stands
};

std::vector<Sight> AllSights();

// By where they are met.
std::vector<Sight> EventSights();   // timed and hosted ones, in the menu and on the map
std::vector<Sight> SeasonSights();  // with achievements and the daily challenge
std::vector<Sight> GarageSights();  // bikes, clothes, mentors, boxes and the shop
std::vector<Sight> SocialSights();  // profile, settings, accounts
std::vector<Sight> RaceSights();    // from the map to the rewards
std::vector<Sight> TeamSights();    // with names as long as they get
std::vector<Sight> ChatSights();
std::vector<Sight> DeveloperSights();
std::vector<Sight> FeatureSights();  // teams and shop in the tutorial, later introductions, the map's lessons
std::vector<Sight> TutorialSights();  // a new player's first half hour

}  // namespace journeys
