#pragma once

#include "tests/journeys/pictures/sights.h"

// Ways to a sight that several groups of them share.
namespace journeys {

Phone::Doing Pressing(std::vector<std::string> buttons);
Sight At(int tutorialStep, const std::string& name, Phone::Doing way = Pressing({}));
Phone::Doing Reading(std::string link);
Phone::Doing Revealing(const char* bike, const char* skin);
void SignInPage(Player& player);
void CreateAccountPage(Player& player);
void SignedIn(Player& player);
void ChooseABike(Player& player);
void ToTheStart(Player& player);
// Over the finish line without riding there, `place` others first.
Phone::Doing Finishing(int place, bool rewards, Phone::Doing toTheStart = ToTheStart);
Phone::Doing OnTheMap(std::vector<std::string> buttons);

}  // namespace journeys
