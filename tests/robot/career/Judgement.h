#pragma once

#include <cstdint>

#include "base/Array.h"
#include "base/Ref.h"

class AppData;
class DataManager;
class FurnitureData;
class GameRecord;
class IdeaData;
class Player;
class Proposal;
class Room;
class Staff;

/// How the player sizes things up. All of it only reads the model.
namespace career {

AppData& World();
DataManager& Tables();
Player& Firm();

/// The floor that makes the titles: the one with the most desks.
Room& TeamFloor();
Array<Ref<Staff>> Team();

/// A member's usual blow: the skill values, weighted by the job.
int Strength(const Staff& member);
/// How much the member deserves a place in the team. Furniture doesn't count, and talent counts double.
int Promise(const Staff& member);
/// The only one that the entered award judges; null when it judges all.
const IdeaData* JudgedGenre();
/// The hit points of the hardest card with this idea that the team should beat in time.
int TeamReach(const IdeaData& idea);

/// Of the idea's card in a battle for this plan.
int CardHp(const Proposal& plan, const IdeaData& idea);
/// The plain blow of that card.
int CardBlow(const Proposal& plan, IdeaData& idea);

/// What a title earns in half an hour while it runs; 0 for null.
int RunningIncome(const Ref<GameRecord>& title);
/// Of the three slots for running games.
int WeakestSlot();
/// A title as good as the last one would earn clearly more there.
bool HasStaleSlot();
/// What a piece on the team's floor adds to the team, in hundredths of strength; 0 for null. A desk serves only
/// `owner`.
int FurnitureWorth(const FurnitureData* piece, const Staff* owner);

}  // namespace career
