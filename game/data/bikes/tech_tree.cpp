/*
 * Works out what the current player can do with the bikes of a tech tree. The tree comes from the
 * tables and the progress from the player's record; both are read through DataContext::Current on
 * each call, so results follow the calling thread's context and nothing is cached. StateOf joins
 * the checks for one node, and CanUnlockNow adds the price. Without a player, only root nodes
 * count as unlocked.
 */
#include "game/data/bikes/tech_tree.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"

namespace game {

// Looks only at this node's own list. An empty id never matches, even if the list has an empty
// entry.
bool TechTreeNode::ConnectsTo(const TechTreeNode& other) const {
  return !other.id.empty() && Contains(connectedNodes, other.id);
}

std::pair<std::string, int> TechTreeNode::PurchasePrice() const {
  return purchasePrice.empty() ? std::pair<std::string, int>{} : *purchasePrice.begin();
}

const TechTreeTrack* TechTreeData::Track() const {
  const PlayerData* player = DataContext::Current().player;
  return player ? player->techTrees.Find(id) : nullptr;
}

int TechTreeData::TechPoints() const {
  const TechTreeTrack* track = Track();
  return track ? track->techPoints : 0;
}

std::string TechTreeData::LocalizedName() const { return LocalizeOr(name, ""); }

engine::Color TechTreeData::Color() const {
  return color.empty() ? engine::Color{1, 1, 1, 1} : BankColor(color);
}
std::string TechTreeData::TechPointsSprite() const { return BankSprite(icon); }
std::string TechTreeData::ManufacturerSprite() const { return BankSprite(ManufacturerSpriteId()); }

std::string TechTreeData::ManufacturerSpriteId() const {
  return id == KEY_TECHPOINTS_KTM_1         ? "LOGO_KTM"
         : id == KEY_TECHPOINTS_UNBRANDED_2 ? "LOGO_VVL"
                                            : "LOGO_UNDEFINED";
}

const BikeData* TechTreeData::HighestPurchasedBike() const {
  const BikeData* highest = nullptr;
  for (const TechTreeNode& node : nodeData) {
    const BikeData* bike = IsNodePurchased(node) ? BikeData::Find(node.unlockBikeId) : nullptr;
    // With >= the later node wins among bikes of the same tier: owned tiers 2, 3, 3 in list order
    // give the third. Purchased nodes whose bike isn't found are passed over.
    if (bike && (!highest || bike->tier >= highest->tier)) highest = bike;
  }
  return highest;
}

const TechTreeNode* TechTreeData::FindNode(std::string_view nodeId) const {
  return FindById(nodeData, nodeId);
}

const TechTreeNode* TechTreeData::FindNodeByUnlock(const BikeData* bike) const {
  return bike ? FindBy(nodeData, &TechTreeNode::unlockBikeId, bike->id) : nullptr;
}

bool TechTreeData::IsNodePurchased(const TechTreeNode& node) const {
  const PlayerData* player = DataContext::Current().player;
  return player && player->bikes.Contains(node.unlockBikeId);
}

bool TechTreeData::IsNodeUnlocked(const TechTreeNode* node) const {
  if (!node) return false;
  const TechTreeTrack* track = Track();
  // One of the three is enough. An owned bike unlocks its node even if the track has no entry for
  // it.
  return Contains(rootNodes, node->id) || IsNodePurchased(*node) ||
         (track && Contains(track->unlockedNodes, node->id));
}

bool TechTreeData::CanUnlock(const TechTreeNode& node) const {
  // A link counts from either side, so it's enough that one of the two nodes lists the other. Only
  // direct neighbours matter: in a chain A-B-C with just A unlocked, B can be unlocked and C
  // can't.
  for (const TechTreeNode& other : nodeData)
    if (IsNodeUnlocked(&other) && (other.ConnectsTo(node) || node.ConnectsTo(other))) return true;
  return false;
}

TechTreeData::NodeState TechTreeData::StateOf(const TechTreeNode& node) const {
  // Goes first and hides the other states, even for a bike that is already owned.
  if (node.comingSoon) return NodeState::ComingSoon;
  if (!IsNodeUnlocked(&node)) return CanUnlock(node) ? NodeState::Unlockable : NodeState::Locked;
  const PlayerData* player = DataContext::Current().player;
  // Asks IsBikeAvailable, not IsNodePurchased, so an unlocked node stays Purchasable until that
  // says yes.
  bool owned = player && player->IsBikeAvailable(BikeData::Find(node.unlockBikeId));
  return owned ? NodeState::Purchased : NodeState::Purchasable;
}

bool TechTreeData::CanUnlockNow(const TechTreeNode& node) const {
  // Points equal to the price are enough; the check itself spends nothing.
  return StateOf(node) == NodeState::Unlockable && TechPoints() >= node.unlockPrice;
}

std::vector<const TechTreeNode*> TechTreeData::FindConnections(const TechTreeNode* node) const {
  std::vector<const TechTreeNode*> connections;
  if (node)
    for (const std::string& nodeId : node->connectedNodes) connections.push_back(FindNode(nodeId));
  return connections;
}

const TechTreeData* TechTreeData::Find(std::string_view techTreeId) {
  return FindById(*DataContext::Current().tables->techTrees, techTreeId);
}

std::vector<const TechTreeData*> TechTreeData::VisibleTechTrees() {
  std::vector<const TechTreeData*> visible;
  // The pointers lead into the tables and mustn't outlive them.
  for (const TechTreeData& tree : *DataContext::Current().tables->techTrees)
    if (!tree.hidden) visible.push_back(&tree);
  return visible;
}

}  // namespace game
