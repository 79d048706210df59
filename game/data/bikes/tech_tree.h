#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"

namespace game {

struct TechTreeTrack;

// A bike in a tech tree: unlocked with the tree's tech points, then bought.
struct TechTreeNode {
  FIELDS(TechTreeNode, id, unlockBikeId, unlockPrice, purchasePrice, visualSlotId, connectedNodes, comingSoon)
  std::string id;
  std::string unlockBikeId;
  int unlockPrice = 0;  // tech points
  PriceMap purchasePrice;
  std::string visualSlotId;
  std::vector<std::string> connectedNodes;
  bool comingSoon = false;

  bool ConnectsTo(const TechTreeNode& other) const;
  std::pair<std::string, int> PurchasePrice() const;  // the first entry; ("", 0) without one
};

// Bikes joined to a graph. Its states follow from the current player's record.
struct TechTreeData {
  FIELDS(TechTreeData, id, name, icon, color, rootNodes, nodeData, hidden)
  std::string id;  // "KTM_1"; also the key of its tech points
  std::string name, icon, color;
  std::vector<std::string> rootNodes;  // unlocked from the start
  std::vector<TechTreeNode> nodeData;
  bool hidden = false;

  const TechTreeTrack* Track() const;
  int TechPoints() const;
  std::string LocalizedName() const;
  engine::Color Color() const;  // white without one
  std::string TechPointsSprite() const;
  const std::string& Texture() const { return icon; }  // its id in the bank
  std::string ManufacturerSpriteId() const;
  std::string ManufacturerSprite() const;
  const BikeData* HighestPurchasedBike() const;

  const TechTreeNode* FindNode(std::string_view nodeId) const;
  const TechTreeNode* FindNodeByUnlock(const BikeData* bike) const;
  bool IsNodePurchased(const TechTreeNode& node) const;
  bool IsNodeUnlocked(const TechTreeNode* node) const;
  bool CanUnlock(const TechTreeNode& node) const;
  enum class NodeState { Undefined, Locked, Unlockable, Purchasable, Purchased, ComingSoon };
  NodeState StateOf(const TechTreeNode& node) const;
  bool CanUnlockNow(const TechTreeNode& node) const;  // unlockable, and the tech points are there
  // Only tests call it.
  std::vector<const TechTreeNode*> FindConnections(
      const TechTreeNode* node) const;  // null entries for unknown ids

  static const TechTreeData* Find(std::string_view techTreeId);
  static std::vector<const TechTreeData*> VisibleTechTrees();
};

struct TechTreesResponse {
  FIELDS(TechTreesResponse, techTrees)
  std::vector<TechTreeData> techTrees;
};

}  // namespace game
