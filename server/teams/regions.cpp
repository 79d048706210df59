/*
 * Gives a language its region and tells whether two regions lie in the same part of the world,
 * both from fixed tables.
 */
#include <algorithm>
#include <span>

#include "server/teams/team_routes.h"

namespace server {

namespace {

constexpr std::pair<std::string_view, std::string_view> kOfLanguages[] = {
    {"en", "us"}, {"de", "de"}, {"fr", "fr"}, {"es", "es"},      {"it", "it"},     {"pt", "br"},
    {"ru", "ru"}, {"ja", "jp"}, {"ko", "kr"}, {"zh-hans", "cn"}, {"zh-hant", "tw"}};

constexpr std::string_view kAmericas[] = {"us", "ca", "mx", "br"};
constexpr std::string_view kEuropeAndAfrica[] = {"gb", "de", "fr", "es", "it", "pt", "nl",
                                                 "pl", "ru", "se", "fi", "ma", "za"};
constexpr std::string_view kAsiaAndPacific[] = {"jp", "kr", "cn", "tw", "au", "nz"};
constexpr std::span<const std::string_view> kParts[] = {kAmericas, kEuropeAndAfrica, kAsiaAndPacific};

}  // namespace

// The match is exact: "pt" gives "br", but "pt-br" or "EN" finds nothing and falls back to "us".
std::string RegionOf(std::string_view language) {
  for (const auto& [spoken, region] : kOfLanguages)
    if (spoken == language) return std::string(region);
  return "us";
}

// In the same part of the world: few countries have teams enough for a leaderboard of their own.
bool AreNeighbours(std::string_view region, std::string_view other) {
  // Both must stand in one list: "br" and "ca" are neighbours, "br" and "pt" are not. A region in
  // none of the lists has no neighbours, not even itself.
  return std::ranges::any_of(kParts, [&](std::span<const std::string_view> part) {
    return std::ranges::count(part, region) > 0 && std::ranges::count(part, other) > 0;
  });
}

}  // namespace server
