/*
 * Changes roles within the current team, orders and finds members, and decides who may manage
 * whom. A role change goes through GiveRole, which also rebuilds the stored permissions when the
 * member is the player. The current team, its permissions and the clock come from the current
 * DataContext, so Promote and Demote act on that shared state and not just on the member.
 */
#include "game/data/teams/team_members.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/teams/teams.h"
#include "game/data/text.h"

namespace game {

namespace {

constexpr std::string_view kLeader = TeamMember::TEAM_ROLE_LEADER,
                           kCoLeader = TeamMember::TEAM_ROLE_CO_LEADER,
                           kMember = TeamMember::TEAM_ROLE_MEMBER;

bool HasRole(const TeamMember& member, std::string_view role) { return EqualIgnoringCase(member.role, role); }

bool HasOneOf(const TeamMember& member, const std::vector<std::string>& roles) {
  return std::ranges::any_of(roles, [&member](const std::string& role) { return HasRole(member, role); });
}

// Permissions are replaced only for the player's own entry, and only if there is a track to hold
// them; other members just get the new role.
void GiveRole(TeamMember& member, std::string_view role) {
  member.role = role;
  TeamsTrack* teams = DataContext::Current().teams;
  if (member.isPlayer && teams) teams->permissions = MemberPermissions::ForRole(role);
}

TeamMember* CurrentLeader() {
  TeamsTrack* teams = DataContext::Current().teams;
  return teams && teams->team ? FindBy(teams->team->members, &TeamMember::role, kLeader) : nullptr;
}

}  // namespace

int TeamMember::MinutesSinceLastAction() const {
  // A negative time counts as 0. Whole minutes are kept, so 3599 seconds give 59 and the member is
  // still online, while 3600 give 60 and he isn't.
  return Sum(0, (DataContext::Current().Now() - std::max<int64_t>(lastSeenAt, 0)) / 60);
}

void TeamMember::Promote() {
  if (HasRole(*this, kMember)) return GiveRole(*this, kCoLeader);
  // Looked up before any role changes, since a search after GiveRole could find this member
  // instead. Without a leader to change places with, a co-leader stays what he is.
  TeamMember* leader = CurrentLeader();
  if (!HasRole(*this, kCoLeader) || !leader) return;
  leader->Demote();
  GiveRole(*this, kLeader);
}

// Stepping down as leader names no successor; Promote takes care of that when it swaps two
// members. A plain member stays as he is.
void TeamMember::Demote() {
  if (HasRole(*this, kLeader)) return GiveRole(*this, kCoLeader);
  if (HasRole(*this, kCoLeader)) GiveRole(*this, kMember);
}

// Negative puts a first. A co-leader with 500 trophies against a member with 9000 gives 0 - 1 =
// -1, so role outweighs trophies; within a role, 300 against 200 gives -100. The negation is done
// in 64 bits so that it can't overflow.
int TeamMember::MemberComparer::Compare(const TeamMember& a, const TeamMember& b) {
  auto rank = [](const TeamMember& member) { return member.role == kLeader ? 2 : member.role == kCoLeader; };
  return rank(a) != rank(b) ? rank(b) - rank(a) : Sum(b.trophies, -int64_t{a.trophies});
}

TeamMember* TeamContent::FindMember(int memberId) { return FindBy(members, &TeamMember::id, memberId); }

const TeamMember* TeamContent::FindMember(int memberId) const {
  return FindBy(members, &TeamMember::id, memberId);
}

const TeamMember* TeamContent::FindMemberWithPublicId(std::string_view publicId) const {
  return FindBy(members, &TeamMember::publicId, publicId);
}

const TeamMember* TeamContent::FindPlayer() const { return FindBy(members, &TeamMember::isPlayer, true); }

bool TeamContent::IsPlayer(int memberId) const {
  const TeamMember* member = FindMember(memberId);
  return member && member->isPlayer;
}

// The pointers lead into members and are invalid once that vector is reallocated or its elements
// move.
std::vector<const TeamMember*> TeamContent::ActiveMembers() const {
  std::vector<const TeamMember*> active;
  for (const TeamMember& member : members)
    if (member.active) active.push_back(&member);
  return active;
}

int TeamContent::OnlineMemberCount() const {
  return static_cast<int>(std::ranges::count_if(ActiveMembers(), &TeamMember::IsOnline));
}

// The player can't kick himself, even if his own role is in the list; null gives false.
bool MemberPermissions::CanKick(const TeamMember* member) const {
  return member && !member->isPlayer && HasOneOf(*member, canKick);
}

bool MemberPermissions::CanPromote(const TeamMember* member) const {
  return member && !HasRole(*member, kLeader) && HasOneOf(*member, canPromote);
}

bool MemberPermissions::CanDemote(const TeamMember* member) const {
  return member && !HasRole(*member, kMember) && HasOneOf(*member, canDemote);
}

bool MemberPermissions::CanManageMember(const TeamMember* member) const {
  return CanKick(member) || CanPromote(member) || CanDemote(member);
}

// A leader manages members and co-leaders, a co-leader only members, and any other role nobody.
// Editing is allowed to whoever has somebody below him.
MemberPermissions MemberPermissions::ForRole(std::string_view role) {
  std::vector<std::string> below;
  if (role == kLeader || role == kCoLeader) below.emplace_back(kMember);
  if (role == kLeader) below.emplace_back(kCoLeader);
  return {!below.empty(), below, below, below};
}

const Tier* TeamInfo::Tier() const { return TeamsData::FindTier(tier); }

}  // namespace game
