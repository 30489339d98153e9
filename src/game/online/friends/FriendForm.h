#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/Ref.h"
#include "game/screens/MyFormBase.h"
#include "game/subforms/SubFormWorker.h"

class Friend;
class MyFriend;
class ResourceManager;

/// The friend screen. Each of its modes is a form of its own.
class FriendForm : public MyFormBase, private SubFormWorker {
 public:
  static constexpr int FORMID_FRIEND = 901;
  static constexpr int TYPE_INPUT_NAME = 0, TYPE_RENAME = 1, TYPE_FRIEND_LIST = 2, TYPE_SEARCH = 3, TYPE_APPLY = 4,
                       TYPE_APPLY_CONFIRM = 5, TYPE_APPROVE = 6, TYPE_APPROVE2 = 7, TYPE_REFUSE = 8, TYPE_REFUSE2 = 9,
                       TYPE_ERROR_MSG = 10, TYPE_ABOUT_FRIEND = 11, TYPE_PLAY_BONUS1 = 12, TYPE_PLAY_BONUS2 = 13,
                       TYPE_NEW_FRIEND_BONUS1 = 14, TYPE_NEW_FRIEND_BONUS2 = 15;

  /// The result of TYPE_APPLY is 1 when the application was sent.
  explicit FriendForm(int type, Ref<Friend> about = nullptr);
  /// An error report with a smaller text below the main one. May be called from a worker.
  static Ref<FriendForm> MakeErrorMsgForm(std::string_view msg, std::string_view msgSub);
  /// How long ago a time was, given in seconds since 1970; translated.
  static std::string GetBootTime(std::int64_t sec);
  /// The card of the stranger to apply to, for any screen. Answers its area; none without a stranger.
  static std::optional<Area> DrawRandomFriend(Graphics& g, int center, int top);

  std::string GetTypeName() const override { return "FriendForm"; }
  std::string ToString() const override { return "FriendForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  /// Good news has no key that goes back, and never asks whether to quit.
  bool ProcessBackKey() override;

  const int type_;
  Ref<Friend> friend_;      // whom the mode is about; the opener sets it
  bool fromTitle_ = false;  // opened from the title screen

 private:
  using Step = std::function<void()>;
  /// How far a touch area reaches beyond what is drawn: left, right, top, bottom.
  using Reach = std::array<int, 4>;

  struct Mode {
    void (FriendForm::*update)();
    void (FriendForm::*draw)(Graphics&);
    int leftLabel, rightLabel;
  };
  /// The failure of a request is told by the service's text, or by a general one.
  enum class ErrorText { Service, General };

  static constexpr int VALUE_SELECT2 = 1000 << 16;
  static constexpr int CENTER = 120;
  static constexpr int PLAY_BONUS_END_FRAME = 24, PLAY_BONUS2_END_FRAME = 50;
  static constexpr int FRIEND_LIST_MAX = 5;  // rows on a page; the commands follow as one more row

  // What all modes share (FriendForm.cpp)
  static void LoadResource();
  const Mode& GetMode() const;
  void ShowSoftLabels();
  /// `send` runs on a worker; `onSuccess` follows in an update. A failure or a refusal opens an error screen.
  void StartRequest(Step send, Step onSuccess, ErrorText errorText = ErrorText::Service);
  void FinishRequest();
  void OpenMailer(const std::string& subject, const std::string& text);
  bool IsSelectPressed() const;
  static bool IsBackPressed();
  void AddSelectTouch(Graphics& g, const Area& area, int value, const Reach& reach, int flag = 0) const;
  Area DrawCommand(Graphics& g, std::string_view label, int x, int y, bool active, int margin, bool cursor) const;
  /// A command that is active while `select_` is `index`.
  void DrawChoice(Graphics& g, std::string_view label, int x, int y, int index, int margin, const Reach& reach,
                  int flag = 0) const;

  // Nickname and search (FriendFormEntry.cpp)
  void UpdateInputName();
  void UpdateRename();
  void UpdateSearch();
  void AskForNickname();
  void AskForFriendId();
  void FillEntryField(nfw::panel::MainPanel& panel);
  bool CheckNickname();
  void SendNickname(int minutes, Step onSuccess);
  void Search();
  void DrawInputName(Graphics& g);
  void DrawRename(Graphics& g);
  void DrawSearch(Graphics& g);
  void DrawEntryField(Graphics& g, int y, std::string_view hint, const Reach& reach, bool pointer);

  // The list (FriendFormList.cpp)
  void InitFriendList();
  void UpdateFriendList();
  void MoveListCursor();
  void OpenRow(int position);
  void RunListCommand();
  int CountPages() const;
  void DrawFriendList(Graphics& g);
  void DrawRow(Graphics& g, const WindowLayout& window, int row);
  void DrawListFooter(Graphics& g, const WindowLayout& window);

  // Questions and notices (FriendFormQuestions.cpp)
  /// True when the left button was chosen. Back, and the right one unless it has a step, close the screen.
  bool UpdateQuestion(const Step& onRight = {});
  void UpdateApply();
  void UpdateApplyConfirm();
  void UpdateApprove();
  void ShowNextApplicant();
  void UpdateRefuse();
  void UpdateRemove();
  void SendRefusal();
  void UpdateNotice();
  WindowLayout DrawMarkedWindow(Graphics& g, std::string_view title);
  void DrawQuestion(Graphics& g, std::string_view hint, std::string_view left, std::string_view right);
  void DrawAnswers(Graphics& g, const WindowLayout& window, std::string_view hint, std::string_view left,
                   std::string_view right, int shift = 16);
  void DrawApply(Graphics& g);
  void DrawApplyConfirm(Graphics& g);
  void DrawApprove(Graphics& g);
  void DrawRefuse(Graphics& g);
  void DrawRemove(Graphics& g);
  void DrawErrorMsg(Graphics& g);
  void DrawAboutFriend(Graphics& g);

  // Offers and reports of good news (FriendFormBonus.cpp)
  void UpdateApproved();
  void UpdatePlayBonusOffer();
  void UpdatePlayBonusReport();
  void UpdateNewFriendOffer();
  void UpdateNewFriendReport();
  void AdvanceCelebration();
  /// True when the player has seen the report to its end and closes it.
  bool UpdateBonusReport();
  void DrawApproved(Graphics& g);
  void DrawPlayBonusOffer(Graphics& g);
  void DrawPlayBonusReport(Graphics& g);
  void DrawNewFriendOffer(Graphics& g);
  void DrawNewFriendReport(Graphics& g);
  void DrawCelebration(Graphics& g, const WindowLayout& window, int burstX) const;
  void DrawUnrolledText(Graphics& g, const WindowLayout& window, const std::string& text, int x, int width,
                        int anchor) const;
  void DrawBonusReport(Graphics& g, int amount, const std::string& text, int anchor);

  static inline Ref<ResourceManager> resFriend_;

  MyFriend* friendData_ = nullptr;
  int frame_ = 0, loopCounter_ = 0;
  int select_ = 0, page_ = 0;
  int select2_ = 0;      // the list's command; in the search 1 after a touch of the own id
  std::string text_;     // what was typed; the main text of an error
  std::string subText_;  // of an error
  int bonusUnits_ = 0;
  int openedType_ = -1;  // the mode that the approval has pushed and waits for

  Step onSuccess_;  // set until the outcome of the request has been handled
  ErrorText errorText_ = ErrorText::Service;
  bool isRefused_ = false;  // an ordinary answer, not a failure; its text is in networkErr_
};
