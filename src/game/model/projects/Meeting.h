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

  /// An egg on its way from a member to the whiteboard.
  struct Idea {
    static constexpr int STATE_CHARGE = 0, STATE_FLY_TO_AVATAR = 1, STATE_FLY_TO_WAIT = 2, STATE_FLY_TO_WHITE_BOARD = 3,
                         STATE_END = 4;
    int x_ = 0, y_ = 0, x0_ = 0, y0_ = 0;
    int frame_ = 0, point_ = 0, state_ = STATE_CHARGE;
  };
  /// The card of a won idea. It slides through the room, and from there into the tray.
  struct Card {
    int x_ = 0, x0_ = 0;
    int frame_ = 0;  // of the slide into the tray
  };

  // Meeting.cpp: its life, the choice at the start, and what it yields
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

  // MeetingScene.cpp: from the entrance to the last card
  void LaunchIdea(int ideaPoint, int x, int y);
  void UpdateIdea();
  void UpdateAvatar();
  void DisposeIdeaImages();

  // MeetingSave.cpp
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// Finds the chair again by friendId_.
  void DeserializeFinal();

  // MeetingDrawing.cpp
  /// Leaves the origin at the scene, where the effects belong.
  void Draw(Graphics& g);
  void DisposeOffScreen();

  // Settings
  int type_ = TYPE_NORMAL;
  int meetingCount_ = 0;  // meetings in a row, one idea each
  bool isSkipBattle_ = false, isUseMeetingPoint_ = false, isReplay_ = false;
  bool isBackToMain_ = false;    // ends in the office with the development menu
  bool isSkipHopeJoin_ = false;  // a special meeting ends without its rewards

  // The chair and the outcome
  Ref<FriendCompany> friendCompany_;
  int friendId_ = -1;  // as read from the save
  int avatarType_ = 0;
  Array<int> ideaPoints_;  // by meeting
  Array<IdeaData*> ideaDataList_;
  ItemData* item_ = nullptr;
  HelperData* helper_ = nullptr;
  int recruitStaffDataId_ = -1;

  // Where it stands
  int step_ = STEP_START;
  int select_ = 0;
  Array<Ref<Staff>> charaList_;
  Array<Idea> ideaList_;
  bool isGetIdeaComplete_ = false;  // every card has been revealed

 private:
  struct FriendSearch;

  /// The scene is laid out for this width and centred in the view.
  static constexpr int SCENE_W = 240, CENTER_X = SCENE_W / 2;
  // In updates
  static constexpr int ENTRANCE_FRAMES = 30, WHITE_FADE_FRAMES = 15, BLACK_FADE_FRAMES = 10, EGG_CHARGE_FRAMES = 20,
                       EGG_PULSE_FRAMES = 10, TRAY_FRAMES = 10;
  /// Ideas of a higher rank are revealed with stars and a banner.
  static constexpr int PLAIN_RANK_MAX = 2;

  // Meeting.cpp. The steps, and what returns bool here, answer as Update does.
  bool UpdateStep();
  bool UpdateStart();
  bool UpdateSendResult();
  bool UpdateWhiteOut2();
  bool UpdateFadeOut();

  Ref<SubForm> Screen() const { return meetingForm_.lock(); }
  bool Close();
  void TakeChosenChair();
  int CountChoices() const;
  bool IsRecruitBlocked() const;
  bool Start();
  bool StartSpecial();
  void DecideBonus();
  void PrepareOutcome();
  bool Finish();
  bool FinishSpecial();
  bool ReadFriendSearch();
  void ReleaseChair();
  void PayBonus();

  // MeetingScene.cpp
  void UpdateReady();
  void UpdateBattle();
  void UpdateIdeaExplosion();
  void UpdateWhiteFade(int nextStep);
  void UpdateCloseBlind();
  void UpdateGetIdeaReady();
  bool UpdateGetIdea();

  void InviteAttendants();
  /// One iteration of a step, or several while select is held.
  void Iterate(void (Meeting::*iteration)());
  void AnimateAttendants();
  void FlyToAvatar(Idea& egg);
  void FlyToWhiteBoard(Idea& egg, int index);
  IdeaData* CurrentIdea() const { return ideaDataList_[currentIdeaIndex_]; }
  void PrepareCard();
  void DescribeCard();
  void HurryCard();
  void SlideCards();
  void SpinNewCard();
  void AddKnowHow(bool atOnce);
  void ScatterStars();
  void ShowCard();
  void TakeCard();

  // MeetingDrawing.cpp
  static void AdjustOrigin(Graphics& g);
  bool IsRevealing() const;
  int GetBob() const { return -(frame_ / 10 % 2); }
  void CreateOffScreen();
  void DrawBackground(Graphics& g);
  void DrawTitle(Graphics& g) const;
  void DrawRevealTexts(Graphics& g) const;
  void DrawChair(Graphics& g) const;
  void DrawWhiteBoard(Graphics& g, int x, int y) const;
  void DrawIdeaPoint(Graphics& g, int ideaPoint, int eggType, int x, int y) const;
  int GetEggType() const { return type_ == TYPE_SPECIAL ? EGG_TYPE_GOLDEN : EGG_TYPE_WHITE; }
  void DrawBalloons(Graphics& g) const;
  void DrawRoom(Graphics& g) const;
  void DrawEgg(Graphics& g, const Idea& egg) const;
  void DrawBlind(Graphics& g) const;
  void DrawNewCard(Graphics& g, int index, bool isMarked) const;
  void DrawKnownCard(Graphics& g, int index, bool isMarked) const;
  void DrawCardBanners(Graphics& g) const;
  void DrawButtons(Graphics& g) const;
  void DrawStartButtons(Graphics& g) const;
  void DrawFoot(Graphics& g) const;
  void DrawFade(Graphics& g) const;
  void AddViewTouch() const;

  std::weak_ptr<SubForm> meetingForm_;
  Ref<SubForm> form_;  // the friend screen that it waits for
  std::shared_ptr<FriendSearch> friendSearch_;
  bool hasSearchFailed_ = false;
  Ref<Image> imgOffScreen_;  // the background
  int frame_ = 0, stepFrame_ = 0, fadeFrame_ = 0, blindFrame_ = 0;

  // The eggs
  bool isPrepared_ = false;     // the outcome is decided and saved
  Array<int> eggPoints_;        // of the first meeting, by attendant
  int remainingCharasNum_ = 0;  // who have not launched their egg
  int hitIdeasNum_ = 0;         // eggs that have reached the chair, later the whiteboard
  int lingerFrame_ = 0;         // since the last one hit the whiteboard
  int ideaBalloonSize_ = -1, ideaPointEggScaleFrame_ = -1;

  // The reveal
  Array<Card> cards_;
  Array<Ref<Image>> ideaImages_;
  int currentIdeaIndex_ = 0;
  int takenIdeasNum_ = 0;  // that the company has received
  int showTime_ = 0, showTimeCount_ = 0;
  int knowHowAdd_ = 0, knowHowAddDisplay_ = 0;  // still to add; in all
  std::array<std::string, 3> textAry_;
  int typedLength_ = 0;  // characters of textAry_ that show
  int knowHowFrame_ = 0, starFrame_ = 0;
  int cardAngle_ = 0, cardRotationSpeed_ = 0;  // degrees
  bool isNewFindIdea_ = false, isDrawNewMarkAndStars_ = false, isSoundPlayed_ = false;
};
