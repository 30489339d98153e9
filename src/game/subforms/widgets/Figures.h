#pragma once

#include "base/Array.h"
#include "base/Ref.h"

class Graphics;
class ResourceManager;
class Room;
class Staff;

/// The people of a scene. They are copies and belong to the screen.
using Figures = Array<Ref<Staff>>;

/// Adds a copy of a random member of `room`, standing at x, y with that sprite, and returns it. When all members are
/// there, a passer-by joins them. A floor without staff, or none, adds nobody and gives null.
Ref<Staff> AddRandomFigure(Figures& figures, Room* room, int x, int y, int sebId);
/// The same with the members of all floors.
Ref<Staff> AddRandomFigure(Figures& figures, int x, int y, int sebId);
/// Somebody from the street, who is neither among the figures nor one of the company's staff.
Ref<Staff> MakePasserBy(const Figures& figures);
/// The two who face each other on the small celebration stage. `absent` is shown elsewhere on the screen.
Figures MakeFigurePair(Room* room, const Ref<Staff>& absent = nullptr);
/// Places them alternately right and left of the stage's middle, facing it: the first two `gap` away from it, each
/// further pair `step` more.
void LineUpFigures(const Figures& figures, int gap, int step, int y);
/// Starts these animations, alternately the one and the other.
void ChangeFigureSprites(const Figures& figures, int evenSebId, int oddSebId);
/// One frame of their animations.
void AdvanceFigures(const Figures& figures);
void DrawFigures(Graphics& g, const Figures& figures, int offsetX = 0, int offsetY = 0);

/// The StaffData ids of so many different passers-by.
Array<int> ChooseCrowd(int size);
/// Four extras who walk to the right, the hindmost first.
Figures GetExtrasVector();

/// The company's leader from behind, with that member's desk if there is one. The feet are at x, y.
void DrawLeaderAtDesk(Graphics& g, int x, int y, int sebId, int frame);

/// One of the talk window's own speakers (TalkData::TYPE_...); `flip` 1 faces right.
void DrawTalkChara(Graphics& g, int x, int y, int characterType, int frame, int flip);
/// A strip of office, 240 x 42, with the operator and `staffs`.
void DrawOfficeBox(Graphics& g, int x, int y, int operatorX, const Figures& staffs);
/// The small celebration stage, 220 x 80, from the picture set 1. Leaves the origin at its corner: in the middle of
/// the view, `offsetX` further right.
void DrawGetBoxFrame(Graphics& g, ResourceManager& resEvents, const Figures& figures, int offsetX);
