/*
 * Tells the player about the login streak and its gains, and about meetings, outsourcing and mail
 * from friends, on up to two pages. InitMode copies the day counts and picks the first page;
 * UpdateLoginNotice slides the boxes in, holds the page for a minimum time and then lets a press
 * turn it or close the form. The drawing methods read the same page, frame and offsets, and place
 * the boxes by which of them are present. The gains are displayed here, not granted: the one thing
 * changed in the player is the friendReport_ flag.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Figures.h"

/// What the first login of a day has brought, and what friends did meanwhile.
class SubFormLoginNotice final : public SubForm {
 public:
  explicit SubFormLoginNotice(bool todaysFirstLogin)
      : SubForm(TYPE_LOGIN_NOTICE), isTodaysFirstLogin_(todaysFirstLogin) {}

 private:
  enum class Step { Login, FriendReport };
  static constexpr int LOGIN_FRAMES = 50, FRIEND_REPORT_FRAMES = 30;  // before a page can be left
  static constexpr int SLIDE_FRAMES = 10, SLIDE_WIDTH = 240;
  static constexpr int SPINS_PER_DAY = 1, KNOWLEDGE_PER_DAY = 1;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  // The values index offsets_ and are multiplied by SLIDE_FRAMES for the start times, so they must
  // stay 0, 1 and 2.
  enum Box : int { LARGE_BOX, UPPER_BOX, LOWER_BOX };  // in the order in which they slide in
  /// A piece of a line. A gain is golden and blinks.
  struct Phrase {
    std::string text;
    bool isGain = false;
  };

  void InitMode() override {
    const Player& player = *apdat_->player_;
    loginDays_ = player.loginDays_;
    playDays_ = player.totalPlayDays_;
    platformKnowledge_ = player.avatar_->GetPlatformKnowledge();
    ShowPage(isTodaysFirstLogin_ ? Step::Login : Step::FriendReport);
  }
  void UpdateMode() override { UpdateLoginNotice(); }
  void DrawMode(Graphics& g) override { DrawLoginNotice(g); }

  // The stored count starts at 0 on the first day, so a streak begins with the second; the texts
  // add 1 for the same reason.
  bool HasStreak() const { return loginDays_ > 0; }

  void ShowPage(Step page) {
    processStep_ = page;
    pageFrame_ = 0;
    // Puts the boxes back at the right before the first draw of the page, or they would flash at
    // their final places.
    offsets_.fill(SLIDE_WIDTH);
  }

  void UpdateLoginNotice() {
    for (const Box box : {LARGE_BOX, UPPER_BOX, LOWER_BOX}) {
      // The boxes start 10 frames apart: 0, 10 and 20. The lower one arrives at frame 30, which is
      // why neither page may be left earlier than that.
      offsets_[box] = Graph::Easing(SLIDE_WIDTH, 0, SLIDE_FRAMES, pageFrame_ - SLIDE_FRAMES * box, 80);
    }
    const int frames = processStep_ == Step::Login ? LOGIN_FRAMES : FRIEND_REPORT_FRAMES;
    if (++pageFrame_ <= frames) return;
    // Holding the counter at the limit makes the next update exceed it again, so presses are read
    // from then on without the counter growing.
    pageFrame_ = frames;
    if (!TakeNextPress()) return;

    Player& player = *apdat_->player_;
    // The flag is consumed only when leaving the login page, because the step is tested first. A
    // form opened directly on the friend report leaves it set, and the exchange keeps the report
    // from being shown twice.
    if (processStep_ == Step::Login && std::exchange(player.friendReport_, false)) return ShowPage(Step::FriendReport);
    Pop();
  }

  void DrawLoginNotice(Graphics& g) {
    DrawSpaceBg(g);
    processStep_ == Step::Login ? DrawLoginPage(g) : DrawFriendReport(g, *apdat_->player_);
    const bool hasBoxesInTheMiddle = processStep_ == Step::Login && !HasStreak();
    // With both boxes in the middle, the lower one ends at VIEW_H / 2 + 45, and the mark stands
    // just under it instead of at the foot of the view.
    DrawNextMark(g, VIEW_W / 2 + 120, hasBoxesInTheMiddle ? VIEW_H / 2 + 47 : VIEW_H);
    GameView::AddTouch(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1,
                       TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
  }

  int CenterOf(Box box) const { return VIEW_W / 2 + offsets_[box]; }
  /// The small boxes stand at the foot of the view when the large one has the middle.
  int TopOf(Box box, bool hasLargeBox, bool isOnlySmallBox) const {
    // Boxes are 44 high, so a pair covers VIEW_H - 92 to - 48 and VIEW_H - 46 to - 2, with a gap
    // of 2.
    if (hasLargeBox) return VIEW_H - (box == LOWER_BOX ? 46 : isOnlySmallBox ? 47 : 92);
    return VIEW_H / 2 + (isOnlySmallBox ? -22 : box == LOWER_BOX ? 1 : -45);
  }

  void DrawLoginPage(Graphics& g) const {
    if (HasStreak()) {
      const std::string days = StringUtil::Join("\t", loginDays_ + 1, playDays_ + 1);
      DrawLoginNoticeBox1(g, LT("連続ﾛｸﾞｲﾝ <0>日目!  (通算 <1>日目)", days));
    }
    DrawGainBox(g, UPPER_BOX, {{LT("連続ﾛｸﾞｲﾝﾙｰﾚｯﾄ")}, {LT("+<0>回ｹﾞｯﾄ!", SPINS_PER_DAY), true}});
    DrawGainBox(
        g, LOWER_BOX,
        {{LT("社長のPF知識")}, {LT("+<0>UP", KNOWLEDGE_PER_DAY), true}, {LT("(現在 <0>)", platformKnowledge_)}});
  }

  /// In English the last phrase gets a line of its own.
  void DrawGainBox(Graphics& g, Box box, const Array<Phrase>& phrases) const {
    // Both gain boxes are present on the login page, so neither is ever the only small one.
    const int x = CenterOf(box), y = TopOf(box, HasStreak(), false);
    const std::span<const Phrase> all(phrases);
    DrawLoginNoticeBox2(g, x, y);
    if (!En()) return DrawPhrases(g, all, x, y + 22);
    DrawPhrases(g, all.first(all.size() - 1), x, y + 14);
    DrawPhrases(g, all.last(1), x, y + 28);
  }

  void DrawPhrases(Graphics& g, std::span<const Phrase> phrases, int centerX, int y) const {
    constexpr int GAP = 6, ANCHOR = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    // Starting at minus one gap leaves gaps between phrases but none after the last: widths 40 and
    // 30 give -6 + 46 + 36 = 76.
    int width = -GAP;
    for (const Phrase& phrase : phrases) width += g.StringWidth(phrase.text) + GAP;
    int x = centerX - width / 2;
    for (const auto& [text, isGain] : phrases) {
      if (!isGain) {
        DrawLabel(g, text, x, y, ANCHOR);
      } else if (frame_ % 20 < 10) {
        DrawBorderString(g, text, x, y, AppData::DEF_COLOR_DARK_RED, AppData::DEF_COLOR_WHITE, ANCHOR);
      }
      // Advances in the dark half of the blink too, so the phrases after a hidden gain keep their
      // places.
      x += g.StringWidth(text) + GAP;
    }
  }

  void DrawFriendReport(Graphics& g, const Player& player) const {
    const int meetingPoints = player.GetFriendMeetingBonusPoint();
    const int outsourcingPoints = player.GetFriendOutsourcingBonusPoint();
    const bool hasMail = player.friendMailNum_ >= 1;
    if (meetingPoints > 0) {
      // A box with no points is left out, and the remaining one is told that it stands alone. Mail
      // takes the large box in the middle and sends the small ones to the foot.
      DrawFavourBox(g, CenterOf(UPPER_BOX), TopOf(UPPER_BOX, hasMail, outsourcingPoints < 1),
                    LT("ﾌﾚﾝﾄﾞの会議に <0>回協力!", player.friendMeetingNum_), meetingPoints,
                    Player::GetFriendMeetingBonusPointMax());
    }
    if (outsourcingPoints > 0) {
      DrawFavourBox(g, CenterOf(LOWER_BOX), TopOf(LOWER_BOX, hasMail, meetingPoints < 1),
                    LT("ﾌﾚﾝﾄﾞからの外注依頼  <0>件達成!", player.friendOutsorcingNum_), outsourcingPoints,
                    Player::GetFriendOutsourcingBonusPointMax());
    }
    if (hasMail) DrawLoginNoticeBox1(g, LT("メールが<0>通届いています", player.friendMailNum_));
  }

  static void DrawFavourBox(Graphics& g, int x, int y, const std::string& favour, int points, int maxPoints) {
    DrawLoginNoticeBox2(g, x, y);
    DrawLabel(g, favour, x, y + 12, CENTERED);
    DrawBorderString(g, LT("会議ﾎﾟｲﾝﾄ <0> GET(max <1>)", StringUtil::Join("\t", points, maxPoints)), x, y + 30,
                     AppData::Rgb(38, 92, 12), AppData::DEF_COLOR_WHITE, CENTERED);
  }

  void DrawLoginNoticeBox1(Graphics& g, const std::string& text) const {
    const int x = CenterOf(LARGE_BOX) - 115, y = VIEW_H / 2 - 32;
    Lib::FillGradationRect3(g, x, y, 230, 65, AppData::Rgb(255, 173, 148), AppData::Rgb(255, 247, 245),
                            AppData::Rgb(255, 247, 245), AppData::Rgb(255, 223, 3));
    DrawFacingAvatar(g, *apdat_->player_->avatar_, x + 23, y + 62, false);
    DrawTalkChara(g, x + 209, y + 62, TalkData::TYPE_OPERATOR, 0, 0);
    DrawLabel(g, text, x + 115, y + 32, CENTERED);  // a long one reaches their heads
  }

  static void DrawLoginNoticeBox2(Graphics& g, int centerX, int y) {
    Lib::FillGradationRect3(g, centerX - 102, y, 204, 44, AppData::Rgb(255, 248, 148), AppData::Rgb(255, 254, 245),
                            AppData::Rgb(247, 255, 244), AppData::Rgb(108, 255, 3));
  }

  static void DrawLabel(Graphics& g, const std::string& text, int x, int y, int anchor) {
    DrawBorderString(g, text, x, y, AppData::DEF_COLOR_GRAY5, AppData::DEF_COLOR_WHITE, anchor);
  }

  const bool isTodaysFirstLogin_;
  int loginDays_ = 0, playDays_ = 0, platformKnowledge_ = 0;  // of the day that it tells: the next may begin behind it
  Step processStep_ = Step::Login;
  int pageFrame_ = 0;
  // Distance of the box centres to the right of the middle of the view, from 240 down to 0.
  std::array<int, 3> offsets_{};  // by Box
};

Ref<SubForm> SubFormFactories::CreateLoginNotice(bool todaysFirstLogin) {
  return New<SubFormLoginNotice>(todaysFirstLogin);
}
