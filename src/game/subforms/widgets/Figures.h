#pragma once

#include "base/Array.h"
#include "base/Ref.h"

class Graphics;
class ResourceManager;
class Room;
class Staff;

/// The people of a scene. They are copies and belong to the screen.
using Figures = Array<Ref<Staff>>;

/// Adds a copy of a random member of `room`, standing at x, y with that sprite, and returns it. A floor without staff,
/// or none, adds nobody and gives null.
Ref<Staff> AddRandomFigure(Figures& figures, Room* room, int x, int y, int sebId);
/// The two who face each other on the small celebration stage.
Figures MakeFigurePair(Room* room);
/// Places them alternately right and left of the stage's middle, facing it: the first two `gap` away from it, each
/// further pair `step` more.
void LineUpFigures(const Figures& figures, int gap, int step, int y);
/// Starts these animations, alternately the one and the other.
void ChangeFigureSprites(const Figures& figures, int evenSebId, int oddSebId);
/// One frame of their animations.
void AdvanceFigures(const Figures& figures);
void DrawFigures(Graphics& g, const Figures& figures, int offsetX = 0, int offsetY = 0);

/// The StaffData id of a passer-by or spectator, drawn by the rows' `extraRate_`.
int ChooseExtraStaffId();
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
