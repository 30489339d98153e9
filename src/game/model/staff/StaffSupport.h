#pragma once

#include <array>

#include "game/data/World.h"
#include "game/model/staff/Phrases.h"
#include "game/model/staff/Staff.h"

class ObjChip;

/// What the sources of Staff share.
namespace staffing {

using Phrase = Phrases::FUKIDASHI;
using world::Trace;

/// The weight in percent of the first five parameters, by job group or by a platform content's kind of difficulty.
inline constexpr std::array<std::array<int, 5>, 5> ATTACK_POWER_PARAM_RATIO_TABLE{{
    {250, 100, 100, 25, 25},
    {125, 225, 25, 25, 100},
    {75, 50, 300, 50, 25},
    {50, 50, 10, 380, 10},
    {105, 125, 10, 10, 250},
}};

/// One draw, which succeeds `times` in 101.
inline bool Chance(int times) { return GameWorld::Random(101) < times; }

bool HasSkill(const Staff& staff, int type);
/// The value of that SkillData::EFFECT_ when the member's skill is of this type.
int SkillEffect(const Staff& staff, int type, int effect, int otherwise = 100);
/// For a caller that knows the maximum already: finding it walks the whole floor.
int HpRatio(int hp, int maxHp);

// Sprites
int SpriteFrames(int sebId);
void StartSprite(Staff& staff, int sebId, int frame, int interval);
/// Wraps round, and takes no reserved sprite.
void AdvanceSprite(Staff& staff, int frames = 1);
/// One of four sprites that begin at `firstSebId`, turned towards the piece at objIndex_.
void FaceGoal(Staff& staff, int firstSebId);
/// Standing, in the direction of the last step.
void FaceAhead(Staff& staff);
void ShowTyping(Staff& staff, bool typing);

// On the floor
/// The tile at objIndex_, or null.
ObjChip* GoalTile(const Staff& staff);
/// The tile that the member stands on. It can lie outside the map.
Vector2D TileUnder(const Staff& staff);
/// Throws for a floor without one.
ObjChip& DoorOf(Room& room);
/// The talk partner, or null.
Staff* PartnerOf(const Staff& staff);
void CountTick(Staff& staff);
/// With its ticks counted anew.
void EnterState(Staff& staff, int state);
/// The route is searched in the next tick.
void StartWalk(Staff& staff, int moveMode, Vector2D goal);
void QueueAtDoor(Staff& staff);
/// Until the door lets the member in.
void WaitBehindDoor(Staff& staff);
/// The way out of any trouble: drops the route and all flags but the leader's mark, and waits behind the door.
void StartOver(Staff& staff);

}  // namespace staffing
