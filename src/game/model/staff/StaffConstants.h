/*
 * Fixes the numbers that staff code shares: limits, parameter indexes, the bits of flag_, and the
 * values for states, move modes and steps. Flags are single bits, so several can hold at once and
 * can be set or cleared together with a mask, while a state or mode has one value at a time. The
 * label arrays are indexed by those values, so a number and its text must keep the same position.
 */
#pragma once

#include <array>
#include <string_view>

/// The states, flags and limits of a staff member.
struct StaffConstants {
  static constexpr int LEVEL_MAX = 999, PARAM_MAX = 9999;
  static constexpr int EVOLUTION_ITEMS_NUM = 3;
  static constexpr int AURA_GAUGE_MAX = 1000;

  /// PARAM_HP is the maximum of hit points.
  static constexpr int PARAM_IDEA = 0, PARAM_PROGRAM = 1, PARAM_GRAPHIC = 2, PARAM_SOUND = 3, PARAM_NETWORK = 4,
                       PARAM_HP = 5, PARAM_END = 6;
  /// Job groups.
  static constexpr int ATTRIBUTE_PLANNER = 0, ATTRIBUTE_PROGRAMMER = 1, ATTRIBUTE_DESIGNER = 2, ATTRIBUTE_SOUND = 3,
                       ATTRIBUTE_NETWORK = 4;
  static constexpr int PROFILE_TYPE_OCCUPATION = 0, PROFILE_TYPE_FAVORITE = 1, PROFILE_TYPE_HOBBY = 2;

  // Bits of flag_
  static constexpr int FLAG_SITTING = 1 << 1;
  static constexpr int FLAG_RESERVED_TALK = 1 << 2;  // one of a talking pair
  static constexpr int FLAG_INVITED_TALK = 1 << 3;   // the one who was asked
  static constexpr int FLAG_TYPING = 1 << 4;
  static constexpr int FLAG_SLEEPING = 1 << 5;  // in a battle: stunned
  // Planning, FLAG_PLATFORM_DEVELOP and FLAG_REINFORCE exclude each other: Staff::OnStartTeamWork
  // clears all three before the kind that starts sets its own.
  static constexpr int FLAG_PLANNING = 1 << 6;
  static constexpr int FLAG_FADE_IN = 1 << 7;
  static constexpr int FLAG_FADE_OUT = 1 << 8;
  // Joins FLAG_PLANNING at the hand-in instead of replacing it, and is cleared when the next plan
  // begins.
  static constexpr int FLAG_PLANNING_COMPLETED = 1 << 9;
  static constexpr int FLAG_SLIDING = 1 << 10;
  static constexpr int FLAG_PLATFORM_DEVELOP = 1 << 11;
  static constexpr int FLAG_NEW = 1 << 12;
  static constexpr int FLAG_DELETE_NEW = 1 << 13;
  static constexpr int FLAG_NEW_FUKIDASHI = 1 << 14;  // has not yet greeted at the door
  static constexpr int FLAG_WAITING_ROOM = 1 << 15;
  static constexpr int FLAG_LEADER = 1 << 16;
  static constexpr int FLAG_REINFORCE = 1 << 17;
  // Outranks FLAG_FESTIVAL wherever a plan is drawn or proposed, and keeps a new plan from being
  // drawn as a festival one.
  static constexpr int FLAG_SPECIAL_CHALLENGE = 1 << 18;
  static constexpr int FLAG_FESTIVAL = 1 << 19;

  static constexpr int STATE_NORMAL = 0, STATE_MEETING = 1, STATE_MOVE = 2, STATE_SIT_DOWN = 3, STATE_WORK = 4,
                       STATE_USE_EQUIPMENT = 5, STATE_TALK = 6, STATE_INVITE_TO_TALK = 7, STATE_FLY_AWAY = 8,
                       STATE_WAIT = 9, STATE_WANDER = 10, STATE_WAIT_BACK_OF_DOOR = 11, STATE_DEVELOP = 12,
                       STATE_STAY_HOME = 13;
  // A new state needs its label here at the same index. With too few labels the last entries would
  // be empty texts; with too many the array does not compile.
  static constexpr std::array<std::string_view, 14> STATE_STR{"通常",     "会議",     "移動", "座る",     "仕事",
                                                              "施設",     "会話",     "誘う", "吹っ飛ぶ", "待機中",
                                                              "うろつく", "ドア待機", "開発", "家にいる"};

  static constexpr int MOVE_MODE_STAY = 0, MOVE_MODE_GOTO_EQUIPMENT = 1, MOVE_MODE_WANDER = 2, MOVE_MODE_GOTO_DESK = 3,
                       MOVE_MODE_INTO_EQUIPMENT = 4, MOVE_MODE_OUTOF_EQUIPMENT = 5, MOVE_MODE_SIT_DOWN = 6,
                       MOVE_MODE_TO_STAFF = 7, MOVE_MODE_TO_STAND_TALKING = 8, MOVE_MODE_TO_BACK_OF_CHAIR = 9,
                       MOVE_MODE_GO_TO_DOOR = 10, MOVE_MODE_GO_HOME = 11;
  static constexpr std::array<std::string_view, 12> MOVE_MODE_STR{"待機",     "施設へ",       "うろつく",  "机へ",
                                                                  "設備内へ", "設備外へ",     "椅子座る",  "仲間の所へ",
                                                                  "立ち話へ", "椅子の後ろへ", "ﾄﾞｱの前へ", "家へ帰る"};

  // Values of processStep_ during STATE_MEETING; Staff::UpdateMeeting chooses the movement by
  // them.
  static constexpr int MEETING_STEP_ENTERING = 0, MEETING_STEP_WAIT = 1, MEETING_STEP_RUSH = 2, MEETING_STEP_BOUND = 3,
                       MEETING_STEP_JUMP = 4, MEETING_STEP_FLY_AWAY = 5;

  static constexpr int DEVELOP_STATE_ENTRY = 0, DEVELOP_STATE_EIEIO = 1, DEVELOP_STATE_SIT_DOWN = 2,
                       DEVELOP_STATE_CHARGE = 3, DEVELOP_STATE_ATTACK = 4, DEVELOP_STATE_WAIT = 5,
                       DEVELOP_STATE_DAMAGE = 6, DEVELOP_STATE_DOWN = 7, DEVELOP_STATE_LEAVE_CHAIR = 8,
                       DEVELOP_STATE_BANZAI = 9, DEVELOP_STATE_ENEMY_ATTACK_WAIT = 10;
  static constexpr std::array<std::string_view, 11> DEVELOP_STATE_STR{
      "入場",           "気合入れる", "着席",     "チャージ中", "攻撃中",          "待機中",
      "攻撃を喰らった", "やられた",   "席を立つ", "バンザイ",   "敵の攻撃中の待機"};
  // The type is also the row of the aura picture, so reordering these values would change which
  // aura is seen.
  static constexpr int AURA_TYPE_SPEED_UP = 0, AURA_TYPE_NO_DAMAGE = 1, AURA_TYPE_POWER_UP = 2, AURA_TYPE_END = 3;

  /// The standing sprites, by direction.
  static constexpr std::array<int, 4> WAIT_SEB_ARRAY{10, 11, 12, 13};
};
