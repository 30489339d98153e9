#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class Avatar;
class FriendCompany;
class Graphics;
class HelperData;
class IdeaData;
class Image;
class ItemData;
class SaveReader;
class SaveWriter;
class Staff;
class SubForm;

/// The scene in which staff come up with ideas. Its outcome is saved before it is shown, so an interrupted meeting is
/// replayed after a load.
class Meeting : public std::enable_shared_from_this<Meeting> {
 public:
  static constexpr int TYPE_NORMAL = 0, TYPE_SPECIAL = 1;
  static constexpr int STEP_START = 0, STEP_READY = 1, STEP_BATTLE = 2, STEP_IDEA_EXPLOSION = 3, STEP_WHITE_OUT = 4,
                       STEP_WHITE_IN = 5, STEP_CLOSE_BLIND = 6, STEP_GET_IDEA_READY = 7, STEP_GET_IDEA = 8,
                       STEP_WHITE_OUT2 = 9, STEP_FADE_OUT = 10, STEP_SEND_RESULT = 11;
  /// Attending staff, by type.
  static constexpr std::array<int, 2> CHARA_NUMS{6, 12};
  static constexpr int MEETING_COUNT_MAX = 10;
  static constexpr int EGG_TYPE_WHITE = 1, EGG_TYPE_GOLDEN = 2;
  static constexpr int TITLE_Y = 30, ROOM_BACK_Y = 66;
  static constexpr std::array<int, 4> MEETING_BUTTON_MARGIN{10, 10, 10, 10};
  /// Positions in workInts_.
  static constexpr int CURRENT_IDEA_INDEX = 0, FRAME_ADDITION_RATE = 1, SHOW_TIME = 2, SHOW_TIME_COUNT = 3,
                       AVATAR_OFFSET_Y = 4, KNOW_HOW_ADD = 5, KNOW_HOW_ADD_DISPLAY = 6, WORK_INT_END = 7;

  /// An egg on its way from a member to the whiteboard.
  struct Idea {
    static constexpr int STATE_CHARGE = 0, STATE_FLY_TO_AVATAR = 1, STATE_FLY_TO_WAIT = 2, STATE_FLY_TO_WHITE_BOARD = 3,
                         STATE_END = 4;
    int x_ = 0, y_ = 0, x0_ = 0, y0_ = 0;
    int frame_ = 0, point_ = 0, state_ = STATE_CHARGE;
  };
  /// The card of a won idea.
  struct Card {
    static constexpr int CARD_STATE_SLIDE1 = 0, CARD_STATE_WAIT = 1, CARD_STATE_SLIDE2 = 2, CARD_STATE_SLIDE3 = 3,
                         CARD_STATE_END = 4;
    int x_ = 0, y_ = 0, x0_ = 0, y0_ = 0;
    int frame_ = 0, state_ = CARD_STATE_SLIDE1;
  };

  // Meeting.cpp
  static Ref<Meeting> CreateMeeting(int type, bool isSkipBattle, bool isUseMeetingPoint, bool isBackToMain,
                                    bool isSkipHopeJoin, const Ref<SubForm>& meetingForm);
  /// For Deserialize.
  static Ref<Meeting> CreateMeeting(bool isReplay, bool isSkipBattle);
  void SetMeetingForm(const Ref<SubForm>& form) { meetingForm_ = form; }
  void Init();
  /// True when it opened or closed a screen.
  bool Update();
  void Dispose();

  /// The chair: a friend's president or the company's own.
  Ref<Avatar> GetAvatar() const;
  /// How many meetings in a row the company can afford.
  int GetMeetingTimes() const;
  void DecideGetsIdeas();
  void LaunchIdea(int ideaPoint, int x, int y);
  void UpdateIdea();
  void UpdateAvatar();
  void DisposeIdeaImages();

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// Finds the chair again by friendId_.
  void DeserializeFinal();

  // MeetingDrawing.cpp
  void Draw(Graphics& g);
  void AdjustOrigin(Graphics& g);
  void DrawWhiteBoard(Graphics& g, int x, int y);
  void DrawIdeaPoint(Graphics& g, int ideaPoint, int eggType, int x, int y);
  void DrawButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool finger);
  void DrawButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool fingerR, bool fingerL,
                  int fingerOffsetX, std::array<int, 4> margin = MEETING_BUTTON_MARGIN);
  static void DrawFinger(Graphics& g, int x, int y, int flip, int frame);
  void CreateOffScreen();
  void DisposeOffScreen();

  // Settings
  int type_ = TYPE_NORMAL;
  int meetingCount_ = 0;  // meetings in a row, one idea each
  bool isSkipBattle_ = false, isUseMeetingPoint_ = false, isReplay_ = false;
  bool isBackToMain_ = false;    // ends in the office with the development menu
  bool isSkipHopeJoin_ = false;  // a special meeting ends without its rewards
  std::weak_ptr<SubForm> meetingForm_;
  Ref<SubForm> form_;  // the friend screen that it waits for

  // The chair and the outcome
  Ref<FriendCompany> friendCompany_;
  int friendId_ = -1;  // as read from the save
  int avatarType_ = 0;
  Array<int> ideaPoints_;  // by meeting
  Array<IdeaData*> ideaDataList_;
  ItemData* item_ = nullptr;
  HelperData* helper_ = nullptr;
  int recruitStaffDataId_ = -1;

  // The scene
  int step_ = STEP_START, processStep_ = 0;
  int select_ = 0;
  int frame_ = 0, frame2_ = 0, frame3_ = 0, frame4_ = 0;
  int fadeFrame_ = 0, blindFrame_ = 0;
  Array<Ref<Staff>> charaList_;
  int remainingCharasNum_ = 0;  // who have not launched their egg
  Array<Idea> ideaList_;
  int hitIdeasNum_ = 0;
  int ideaBalloonSize_ = -1, ideaPointEggScaleFrame_ = -1;
  Ref<Image> imgOffScreen_;  // the background

  // The reveal
  Array<Card> cards_;
  Array<Ref<Image>> ideaImages_;
  std::array<std::string, 3> textAry_;
  std::array<int, WORK_INT_END> workInts_{};
  int cardAngle_ = 0, cardRotationSpeed_ = 0;  // degrees
  bool isNewFindIdea_ = false, isDrawNewMarkAndStars_ = false, isSoundPlayed_ = false, isGetIdeaComplete_ = false;
};
