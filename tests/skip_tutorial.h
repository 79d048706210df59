#pragma once

// What a new player's game asks of the server when he skips the tutorial: one bike, and every move.
inline constexpr const char* kClaimFirstBike = "/api/bikes/claim?coupon=FTUE&bikeId=BIKE_TIER_1_KTM_125XC";
inline constexpr const char* kSkipTutorial[] = {kClaimFirstBike, "/api/tutorial/ftue?stepCompleted=11000",
                                                "/api/gameFlags?condition=FTUE_SKIP"};
