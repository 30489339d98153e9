/*
 * Plays the good news of the friend screen: an offer on a band that slides in, then a report with
 * a jumping figure, where the coins are paid. Both are driven by `frame_`, which the updates count
 * and the drawings turn into positions, pictures and visible rows of text. Accepting an offer
 * pushes its report forms and closes the offer; turning it down sets a flag in `MyFriend` and
 * closes it. A report pays when the player closes it, and then reserves an auto save. The approval
 * notice shares the figure and the unrolling text, but pays nothing.
 */
#include "game/model/company/Player.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/FriendPanels.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/Counter.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResFriend.h"

// Good news: the band that offers a bonus, and the reports with the jumping figure.

namespace {

// The burst shows for frames 30 to 45.
constexpr int BURST_FRAME = 30, BURST_FRAMES = 16;
constexpr int SECRETARY = 0;
constexpr const char* NEW_FRIEND_TALKS[] = {
    "おめでとうございます!<br>新しい<co=60,100,200>フレンド</co>が登録されボーナスが入りました!",
    "一緒にプレイしていれば…今後もいいことがたくさんある気がしますね!",
    "ちなみに<co=255,0,0>アプリは削除しないで</co>下さいね。削除するとフレンドが全部消えて戻せなくなってしまいます。",
};

/// A band opens across the view; its title and then a panel with the offer slide in. Made for one drawing, during
/// which x counts from the view's left edge.
class BonusBand {
 public:
  // Only the horizontal origin moves, to the view's left edge; the vertical one stays. `y_` is the
  // band's middle line relative to that origin: 120 for an origin at 0, 100 for one at 40. The
  // canvas and the pictures are held by reference, so the band must not outlive the drawing call.
  BonusBand(Graphics& g, const Ref<ResourceManager>& pictures, int frame)
      : g_(g), pictures_(pictures), frame_(frame), origin_(g, 0, g.GetOriginY()), y_((240 - g.GetOriginY()) / 2) {}

  /// False while the panel isn't there yet.
  bool Draw(const std::string& title, const std::string& gain, int coins) const {
    DrawBand();
    if (frame_ >= TITLE_FRAME) DrawTitle(title);
    // The caller learns from this that there is no panel yet on which to put its own texts.
    if (frame_ < PANEL_FRAME) return false;
    DrawPanel();
    const int x = PanelX();
    g_.DrawString2(MyFormBase::LF(FriendPanels::SMALL_TEXT), gain, x + PANEL_W / 2, y_ - 11, Graphics::ANCHOR_CENTER,
                   FriendPanels::COLOR_WHITE);
    pictures_->DrawSeb(g_, x + 59, y_ + 2, RESFRIEND_SEB_TICKET, frame_);
    AppData::DrawNumImage(g_, pictures_, RESFRIEND_SEB_NUM_TICKET, "", coins, "", x + 87, y_ + 5, 0,
                          Graphics::ANCHOR_CENTER);
    pictures_->DrawSeb(g_, x + 98, y_ + 4, RESFRIEND_SEB_GET, 0);
    return true;
  }

  int PanelX() const { return SlideIn(PANEL_W, PANEL_FRAME); }
  int CenterY() const { return y_; }

 private:
  static constexpr int SLIDE_FRAMES = 8, TITLE_FRAME = 8, PANEL_FRAME = 16, CLAP_FRAME = 24;
  static constexpr int TITLE_W = 153, PANEL_W = 204;

  // The piece starts just outside the left edge, at minus its width, and comes to rest in the
  // middle. The panel starts at frame 16 and takes 8 frames, so it has arrived at frame 24, when
  // the figures begin to clap and `PLAY_BONUS_END_FRAME` lets the player choose.
  int SlideIn(int width, int firstFrame) const {
    return Graph::Easing(-width, (GameForm::VIEW_W - width) / 2, SLIDE_FRAMES, frame_ - firstFrame, 80);
  }

  void DrawBand() const {
    // The band opens from its middle line to both sides. Its height grows by 13 a frame: 65 in
    // frame 5, then 66, its limit, from frame 6 on. Holding the count at 24 keeps the products
    // small however long the offer stays open.
    const int grown = std::min(frame_, CLAP_FRAME);
    const int w = std::min(GameForm::VIEW_W, grown * ((GameForm::VIEW_W - 60) / 4)), h = std::min(grown * 13, 66);
    const RenderModeGuard translucent(g_, Graphics::OP_ADD, 192, 63);
    FriendPanels::DrawBonusObi(g_, 0, y_ - h / 2, w, h, AppData::Rgb(241, 178, 50), AppData::Rgb(234, 215, 12),
                               AppData::Rgb(246, 222, 12));
  }

  void DrawTitle(const std::string& title) const {
    const int x = SlideIn(TITLE_W, TITLE_FRAME);
    FriendPanels::FillFramed(g_, x, y_ - 39, TITLE_W, 19,
                             {AppData::Rgb(255, 210, 25), AppData::Rgb(255, 224, 72), AppData::Rgb(255, 250, 226)});
    g_.DrawString(MyFormBase::LF(FriendPanels::SMALL_TEXT), title, x + TITLE_W / 2, y_ - 36, Graphics::ANCHOR_CENTER,
                  FriendPanels::COLOR_BLACK);
  }

  void DrawPanel() const {
    const int x = PanelX();
    FriendPanels::FillFramed(g_, x, y_ - 16, PANEL_W, 54, {AppData::Rgb(7, 56, 158), AppData::Rgb(206, 217, 152)});
    FriendPanels::DrawGradation(g_, x + 2, y_ - 14, 200, 50, {114, 142, 176}, {80, 86, 155});
    // The figures are placed at `y_` + 41, below the panel's inner edge at `y_` + 36, so the clip
    // cuts off what hangs over.
    const ClipGuard inside(g_, x + 2, y_ - 14, 200, 50);
    const bool claps = frame_ >= CLAP_FRAME;
    // The clapping has its own pictures and begins with its first one, so its count starts again
    // from 0.
    const int frame = claps ? frame_ - CLAP_FRAME : frame_;
    pictures_->DrawSeb(g_, x + 16, y_ + 41, claps ? RESFRIEND_SEB_CLAP_ASSIST01R : RESFRIEND_SEB_TALK_ASSIST01R, frame);
    pictures_->DrawSeb(g_, x + 190, y_ + 41, claps ? RESFRIEND_SEB_CLAP_ASSIST00D : RESFRIEND_SEB_TALK_ASSIST00D,
                       frame);
  }

  Graphics& g_;
  const Ref<ResourceManager>& pictures_;
  const int frame_;
  // Keeps the moved origin until the band is destroyed. What a caller draws while its band exists,
  // such as the choices, is therefore also measured from the view's left edge.
  const AbsoluteOriginGuard origin_;
  const int y_;
};

void DimView(Graphics& g) {
  const Ref<Property>& save = AppData::GetInstance()->save_;
  // Without a save there is no quality setting to ask, so the view stays undimmed, as it does at
  // low quality.
  if (!save || save->ints[AppData::SAVEI_QUALITY] == AppData::DRAWQUALITY_LOW) return;
  Lib::FillView(g, Lib::BLACK, 48);
}

int NameTextAnchor() { return MyFormBase::Jp() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER; }

}  // namespace

void FriendForm::AdvanceCelebration() {
  CountUp(frame_);
  // The test is for equality, so the chime sounds in the one frame in which the burst appears. A
  // press that moves a report on to frame 50 before that passes over it.
  if (frame_ == BURST_FRAME) apdat_->PlayChime();
}

void FriendForm::UpdateApproved() {
  AdvanceCelebration();
  // Keys count only from frame 24 on, so a press left over from the question before can't close
  // the notice at once.
  if (frame_ >= PLAY_BONUS_END_FRAME) UpdateNotice();
}

void FriendForm::UpdatePlayBonusOffer() {
  CountUp(frame_);
  formMan_->DrawAllForms();
  if (frame_ < PLAY_BONUS_END_FRAME) return;
  // There are two choices, 0 to take the bonus and 1 to leave it for later; either key swaps them.
  if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) select_ = 1 - select_;

  const bool chosen = IsSelectPressed();
  if (chosen && select_ == 0) {
    const Ref<FriendForm> report = New<FriendForm>(TYPE_PLAY_BONUS2);
    // The amount is copied into the report before the minutes are set to 0 below. The report shows
    // and pays this copy and doesn't ask for the bonus again.
    report->bonusUnits_ = friendData_->GetPlayBonus();
    Push(report);
    friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 0;
    Pop();
  } else if (chosen || IsBackPressed()) {
    // Choosing "later" and going back do the same: the minutes stay as they are, and the flag
    // notes that the offer has been seen.
    friendData_->alreadyCheckPlayTimeBonus_ = true;
    Pop();
  }
}

void FriendForm::UpdateNewFriendOffer() {
  CountUp(frame_);
  formMan_->DrawAllForms();
  if (frame_ < PLAY_BONUS_END_FRAME) return;

  if (IsSelectPressed()) {
    // The talks come first, and the reports wait below them with `frame_` at 0. Two new friends
    // make three talks and two reports, one for each friend.
    for (const char* const talk : NEW_FRIEND_TALKS) Push(SubForm::MakeTalkForm(SECRETARY, LT(talk), std::nullopt));
    for (const Ref<Friend>& newFriend : friendData_->GetNewFriendList()) {
      Push(New<FriendForm>(TYPE_NEW_FRIEND_BONUS2, newFriend));
    }
    Pop();
  } else if (IsBackPressed()) {
    friendData_->alreadyCheckNewFriendBonus_ = true;
    Pop();
  }
}

bool FriendForm::UpdateBonusReport() {
  AdvanceCelebration();
  // Taken before the jump below, so that the press which skips the animation doesn't also close
  // the report. A press at frame 20 sets the count to 50 and answers false; a press after that
  // answers true.
  const bool hasEnded = frame_ >= PLAY_BONUS2_END_FRAME;
  if (!TakeNextPress(hasEnded)) return false;
  frame_ = std::max(frame_, PLAY_BONUS2_END_FRAME);
  return hasEnded;
}

void FriendForm::UpdatePlayBonusReport() {
  if (AppData::IsDrawingPriority()) formMan_->DrawAllForms();
  if (!UpdateBonusReport()) return;
  // The coins are paid on closing, and the save is reserved after that so that it can include
  // them.
  friendData_->PlayBonus(bonusUnits_);
  apdat_->ReserveAutoSave();
  Pop();
}

void FriendForm::UpdateNewFriendReport() {
  // A false answer means that the coins don't fit. The question is asked in each update, ahead of
  // the counting, because a report closed earlier may have filled the purse meanwhile. While it
  // fails, `frame_` isn't advanced, so a report that hasn't started yet stays invisible.
  if (!apdat_->player_->CheckCoinOverflow(friendData_->PLAY_NEW_FRIEND_BONUS)) {
    // The claim waits for the next start. Of several reports only the first says so.
    const bool alreadyTold = std::exchange(friendData_->alreadyCheckNewFriendBonus_, true);
    if (!alreadyTold) Push(LT("コインがいっぱいで\n受け取れません。"));
    Pop();
  } else if (UpdateBonusReport()) {
    friendData_->PayNewFriendBonus(friend_);
    apdat_->ReserveAutoSave();
    Pop();
  }
}

void FriendForm::DrawPlayBonusOffer(Graphics& g) {
  DimView(g);
  const int minutes = friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF], units = friendData_->GetPlayBonus();
  const std::string gain = LT("ﾌﾚﾝﾄﾞから <co=254,233,1><0></co>時間<co=254,233,1><1></co>分 取得",
                              std::to_string(minutes / 60) + "\t" + std::to_string(minutes % 60));
  const BonusBand band(g, resFriend_, frame_);
  if (!band.Draw(LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ(<0>分毎)", friendData_->PLAY_BONUS_INTERVAL_MINUTE), gain, units)) return;

  const int x = band.PanelX(), y = band.CenterY();
  g.SetColor(FriendPanels::COLOR_WHITE);
  if (units >= friendData_->PLAY_BONUS_MAX) g.DrawString(LF(FriendPanels::SMALL_TEXT), LT("(最大)"), x + 133, y + 5);
  // The choices appear in the same frame in which `UpdatePlayBonusOffer` begins to take keys.
  if (frame_ < PLAY_BONUS_END_FRAME) return;
  DrawChoice(g, "受け取る", x + 67, y + 21, 0, 1, {20, 10, 15, 15});
  DrawChoice(g, "また次回", x + 139, y + 21, 1, 1, {10, 20, 15, 15});
}

void FriendForm::DrawNewFriendOffer(Graphics& g) {
  const int count = friendData_->GetNewFriendList().Length();
  const BonusBand band(g, resFriend_, frame_);
  // The answer isn't needed here: the choice below waits for frame 24, and the panel is there from
  // frame 16.
  band.Draw(LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ"), LT("フレンドが<co=254,233,1><0>人</co>増えました!", count),
            count * friendData_->PLAY_NEW_FRIEND_BONUS);
  if (frame_ < PLAY_BONUS_END_FRAME) return;
  g.SetColor(FriendPanels::COLOR_WHITE);
  DrawChoice(g, "受け取る", band.PanelX() + 102, band.CenterY() + 21, 0, 1, {20, 10, 15, 15});
}

void FriendForm::DrawApproved(Graphics& g) {
  const WindowLayout window = DrawWindow(g, 212, 132, LT("フレンドの承認"), 5, 6, 21, WNDFLAG_BOX);
  DrawCelebration(g, window, 46);
  g.DrawString(LT("フレンド増加"), window[WNDRET_BOX_LEFT] + 124, window[WNDRET_BOX_TOP] + 19, Graphics::ANCHOR_LEFT,
               FriendPanels::COLOR_AQUA);
  // The name is read without a test, so this mode must be opened with a friend.
  DrawUnrolledText(g, window, LT("<co=0070FF><0>さん</co><br>を承認しました。", friend_->name_.Get()), 102, 100,
                   NameTextAnchor());
  DrawNextMark(g, window[WNDRET_RIGHT] - 8, window[WNDRET_BOTTOM] - 8, RESCOM_SEB_PUSH);
  g.DrawString(LT("ｹﾞｰﾑを進めるとﾎﾞｰﾅｽがあるかも"), CENTER, window[WNDRET_BOX_BOTTOM] + 4, Graphics::ANCHOR_CENTER,
               FriendPanels::COLOR_BLACK);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

void FriendForm::DrawPlayBonusReport(Graphics& g) {
  DimView(g);
  // The copy in the form is shown, since the minutes behind the offer have already been set to 0.
  DrawBonusReport(g, bonusUnits_, LT("<co=0070FF>コイン<0>枚</co><br>入手できました。", bonusUnits_),
                  Graphics::ANCHOR_CENTER);
}

void FriendForm::DrawNewFriendReport(Graphics& g) {
  if (frame_ == 0) return;  // it waits below the talks, and its coins may yet be refused
  DrawBonusReport(g, friendData_->PLAY_NEW_FRIEND_BONUS,
                  LT("<co=0,128,255><0></co>さんが<br>ﾌﾚﾝﾄﾞになりました!", friend_->name_.Get()), NameTextAnchor());
}

void FriendForm::DrawBonusReport(Graphics& g, int amount, const std::string& text, int anchor) {
  const WindowLayout window = DrawWindow(g, 214, 118, LT("報告"), 6, 4, 7, WNDFLAG_BOX);
  const int left = window[WNDRET_BOX_LEFT], top = window[WNDRET_BOX_TOP];
  DrawCelebration(g, window, 22);
  resFriend_->DrawSeb(g, left + 14, top + 15, RESFRIEND_SEB_TICKET, frame_);
  AppData::DrawNumImage(g, resFriend_, RESFRIEND_SEB_NUM_TICKET, "", amount, "", left + 42, top + 18, 0,
                        Graphics::ANCHOR_CENTER);
  resFriend_->DrawSeb(g, left + 53, top + 18, RESFRIEND_SEB_GET, 0);
  g.DrawString(LF(FriendPanels::SMALL_TEXT), LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽGET"), left + 120, top + 19, Graphics::ANCHOR_LEFT,
               FriendPanels::COLOR_AQUA);
  DrawUnrolledText(g, window, text, 88, 120, anchor);
  DrawNextMark(g, window[WNDRET_RIGHT] - 17, window[WNDRET_BOTTOM] - 14, RESCOM_SEB_PUSH);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

void FriendForm::DrawCelebration(Graphics& g, const WindowLayout& window, int burstX) const {
  const int left = window[WNDRET_BOX_LEFT], top = window[WNDRET_BOX_TOP];
  const int sinceBurst = frame_ - BURST_FRAME;
  resFriend_->DrawSeb(g, left + 4, top + 6, RESFRIEND_SEB_FOUNDATION, 0);
  // The figure holds its first picture until the burst and then follows `frame_` itself, so it
  // goes on at 30 and not at 0.
  resFriend_->DrawSeb(g, left + 46, top + 70, RESFRIEND_SEB_JUMP_ASSIST01, sinceBurst < 0 ? 0 : frame_);
  if (sinceBurst >= 0 && sinceBurst < BURST_FRAMES) {
    // Each picture of the burst stays for 4 frames: 0 to 15 frames after the start give pictures 0
    // to 3.
    resFriend_->DrawSeb(g, left + burstX, top + 23, RESFRIEND_SEB_EFFECT00, sinceBurst / 4);
  }
  resFriend_->DrawSeb(g, left + 94, top + 13, RESFRIEND_SEB_EXCLAMATION_MARK00, 0);
}

// One more row of pixels shows in each frame.
void FriendForm::DrawUnrolledText(Graphics& g, const WindowLayout& window, const std::string& text, int x, int width,
                                  int anchor) const {
  const int y = window[WNDRET_BOX_TOP] + 41;
  // The height is limited so that the clip ends at the lower edge of the 240 square. With the box
  // top at 60, `y` is 101 and no more than 139 rows can open.
  const ClipGuard unrolled(g, 0, y, 2 * CENTER, std::min(2 * CENTER - y, frame_));
  TextLayout::Draw(g, text, window[WNDRET_BOX_LEFT] + x, y, width, 30, FriendPanels::COLOR_BLACK, 4, anchor);
}
