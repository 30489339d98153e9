#pragma once

#include <array>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/containers/FastVector.h"

class HelperData;
class Room;
class Staff;

/// What a battle on the screen and a suspended one have in common.
struct DevelopConstants {
  static constexpr int STATE_WIPE = 0, STATE_STAFF_ENTRY = 1, STATE_ENEMY_APPEAR = 2, STATE_ENEMY_WAIT = 3,
                       STATE_ENEMY_ATTACK = 4, STATE_ENEMY_ALL_ATTACK = 5, STATE_ENEMY_DESTROYED = 6,
                       STATE_READY_NEXT_STEP = 7, STATE_STEP_END_WAITING = 8, STATE_TIMEOUT = 9, STATE_STEP_CLEAR = 10,
                       STATE_ALL_CLEAR = 11, STATE_GET_TREASURE_BOX = 12, STATE_IDEA_COMBINATION = 13,
                       STATE_WAITING_FOR_ADD_BONUS_PARAM = 14;
  // The five parameters of a title
  static constexpr int PARAM_FITS = 0, PARAM_IMPACT = 1, PARAM_USABILITY = 2, PARAM_SOCIAL = 3, PARAM_STABILITY = 4,
                       PARAM_END = 5;
};

/// The bugs of a title in development, and how their counter wobbles.
struct BugCounter {
  int now = 0;
  int frame = 0, swing = 0;  // updates since the last change; the strength that is left
};

/// Carries a suspended development battle from the save to the battle screen.
class Develop : public DevelopConstants {
 public:
  /// Not the numbers of step_: the battle screen counts its own from 0.
  static constexpr int STEP_NONE = 0, STEP_GENRE = 1, STEP_CONTENT = 2, STEP_METHOD = 3, STEP_DEBUG = 4, STEP_END = 5;
  /// The least value of a game parameter for each rank.
  static constexpr std::array<int, 7> QUALITY_RANK_TABLE{0, 80, 250, 400, 650, 1000, 3500};

  static int GetRankByParam(int param);

  int step_ = 0, state_ = STATE_WIPE;
  int floor_ = 0;
  Room* room_ = nullptr;
  Array<Ref<Staff>> staffs_;
  Array<int> params_, paramStocks_, oldParams_, paramFrames_, totalClearBonuses_;  // by PARAM_
  int treasuresNum_ = 0;
  FastVector<Array<int>> treasureStock_;
  BugCounter bug_;
  Array<HelperData*> stepHelpers_;
  int debugCount_ = 0;
  bool isIdeaSelected_ = false, isGottenResume_ = false, isGottenMeeting_ = false, isGottenIdeaPiece_ = false;
  bool skip_ = true;  // the first step after the load starts without its introduction
};
