#pragma once

#include <cstdint>

#include "base/Array.h"

class FriendCompany;
class ItemData;

struct OutsourcingReward {
  int type;            // an ItemData::REWARD_*
  std::int64_t value;  // an amount, or the row of an idea, helper, platform content or item
};

/// What the company's work sells: by its leader's strength, up to a share of the player's best title.
std::int64_t GetOutsourcingDownloads(const FriendCompany& company);
/// The amount, chance or rank that so many downloads give for this kind of reward.
std::int64_t GetRewardValue(int rewardType, std::int64_t downloads);
/// Follows the piece's reward script. Never empty.
Array<OutsourcingReward> ChooseOutsourcingRewards(const ItemData& ideaPiece, const FriendCompany& company,
                                                  std::int64_t downloads);
/// A helper may start an event, whose screens are pushed.
void GrantOutsourcingReward(const OutsourcingReward& reward);
