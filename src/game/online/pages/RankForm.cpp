/*
 * Sends the player's high score when the screen opens, then shows the resulting places and, on
 * request, pages of the ranking. Each request runs on a worker that leaves its answer in recv_;
 * Update waits until th_ is clear, and Connected then takes the outcome and parses the answer.
 * Which parser runs depends on state_, so state_ has to stay as it was when the request began, and
 * Update keeps to that by handling no keys while busy. The places and the list are kept apart, so
 * going back to the top page needs no new request.
 */
#include "game/online/pages/RankForm.h"

#include "framework/io/codecs/Base64.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/store/service/NuvraService.h"
#include "game/store/service/NuvraText.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

// Answers are two lines of values joined by ",", whose parts are joined by "|".
//   registration  "rank|players" for each of the service's periods; the player's best score there
//   list          this page and the next, -1 on the last; "rank|score|Base64 of the name" for each row

namespace {

// These codes have two uses: a list request sends them, and ReadRegistration takes them as the
// position of the period's entry in the answer.
constexpr int MYRANK_WEEK = 1, MYRANK_ALL = 3;
/// What is ranked: the play points.
constexpr const char* RANKED_SCORE = "0";

struct RankPeriod {
  const char* name;
  int code;        // the service's
  int savedRank;   // in the system save; 0 before the first registration
  int otherLabel;  // of the soft key that leads to the other period
};
// Indexed by PERIOD_WEEK and PERIOD_ALL, so the order must match theirs.
constexpr std::array<RankPeriod, 2> RANK_MENU{{
    {"1週間", MYRANK_WEEK, AppData::SYSSAVEL_WEEK_RANK, AppData::SOFT_REKIDAI},
    {"歴代", MYRANK_ALL, AppData::SYSSAVEL_ALL_RANK, AppData::SOFT_WEEK},
}};

constexpr int RANK_BLUE = AppData::Rgb(0, 89, 255);
constexpr int RANK_CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

}  // namespace

RankForm::RankForm() : MyFormBase(AppData::FORMID_RANK) {}

bool RankForm::Init() {
  MyFormBase::Init();
  // Without a score nothing is sent, and the places keep their "---".
  if (apdat_->GetHighScore() > 0) ConnectRegistScore();
  ShowSoftLabels();
  return true;
}

bool RankForm::Update() {
  MyFormBase::Update();
  // The worker may still be writing recv_, so nothing here touches it until th_ is clear.
  if (th_) return true;
  if (IsBusy()) {
    Connected();
  } else {
    // Reached again only after an answer has been dealt with, so an error dialog and the dimming
    // of the first list request both end here.
    dialog_ = nullptr;
    darken_ = false;
    state_ == STATE_TOP ? UpdateStateTop() : UpdateStateRank();
  }
  ShowSoftLabels();
  return true;
}

void RankForm::UpdateStateTop() {
  apdat_->resCom_->seb[RESCOM_SEB_ASSIST_CLAP_L]->Frame();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    darken_ = true;
    // Set before the answer arrives, because Connected chooses ReadList by it.
    state_ = STATE_RANK;
    ConnectRanking(PERIOD_WEEK, 0);
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

void RankForm::UpdateStateRank() {
  if (rankPage_ > 0 && canvas_->CheckKeyPulse(Canvas::KEY_UP)) return ConnectRanking(rankMenuSelect_, rankPage_ - 1);
  // The page after this one is the service's to name, while the page before is simply one less. A
  // switch of period starts again at page 0.
  if (rankPageNext_ != NO_PAGE && canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
    return ConnectRanking(rankMenuSelect_, rankPageNext_);
  }
  if (AppData::IsPushSoftLabel(AppData::SOFT_REKIDAI)) return ConnectRanking(PERIOD_ALL, 0);
  if (AppData::IsPushSoftLabel(AppData::SOFT_WEEK)) return ConnectRanking(PERIOD_WEEK, 0);
  if (!AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) return;
  formMan_->DrawAllForms();
  state_ = STATE_TOP;
}

void RankForm::ShowSoftLabels() {
  if (IsBusy()) return SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  SetSoftLabel(state_ == STATE_RANK ? RANK_MENU.at(rankMenuSelect_).otherLabel : AppData::SOFT_NONE,
               AppData::SOFT_MODORU);
}

int RankForm::GetTouchValue(int type, int index) {
  if (GameView::TypeOf(type) == GameView::VALUE_SELECT) return rankMenuSelect_;
  return GameView::TypeOf(type) == GameView::VALUE_SCROLL ? 0 : MyFormBase::GetTouchValue(type, index);
}

void RankForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
  // The value serves as an index into RANK_MENU, whose at() throws for anything but 0 and 1.
  rankMenuSelect_ = value;
}

// Requests

void RankForm::ConnectRegistScore() {
  // The score is turned into text here, before the worker starts, so the job itself doesn't read
  // the game's data.
  StartRequest(shared_from_this(), [this, score = std::to_string(apdat_->GetHighScore())] {
    recv_ = NuvraService::GetInstance()->ConnectRegistScore(RANKED_SCORE, score, "0", "0");
  });
}

void RankForm::ConnectRanking(int period, int page) {
  rankMenuSelect_ = period;
  StartRequest(shared_from_this(), [this, code = RANK_MENU.at(period).code, page] {
    recv_ = NuvraService::GetInstance()->ConnectRanking(RANKED_SCORE, std::to_string(code), std::to_string(page));
  });
}

void RankForm::Connected() {
  // This also resets the thread state. Without that IsBusy would stay true, and each later Update
  // would land here again instead of reading keys.
  if (!TakeOutcome()) {
    state_ = STATE_TOP;
    Push(ExplainFailure());
    return;
  }
  const bool isRead = service::Attempt("ranking answer", [this] {
    // Emptying recv_ keeps an old answer from being read twice; a missing one is parsed as empty
    // text.
    const Bytes answer = std::exchange(recv_, std::nullopt).value_or(Bytes());
    const Array<std::string> lines = StringUtil::Split(JString::New(answer), "\n");
    state_ == STATE_RANK ? ReadList(lines) : ReadRegistration(lines);
  });
  if (isRead) return;
  // Unlike a failed request, an unreadable answer leaves state_ alone. While dialog_ is set, Draw
  // paints no page of its own.
  dialog_ = SubForm::MakeDialog(LT(GENERAL_ERROR));
  Push(dialog_);
}

void RankForm::ReadRegistration(const Array<std::string>& lines) {
  const Array<std::string> entries = StringUtil::Split(lines[0], ",");
  for (int period = 0; period < PERIODS; ++period) {
    // For "9|80,12|900,7|60,340|52000" the codes 1 and 3 pick place 12 of 900 for the week and 340
    // of 52000 for all time.
    const Array<std::string> parts = StringUtil::Split(entries[RANK_MENU[period].code], "|");
    myRank_[period] = {parts[0], parts[1]};
  }
  const std::int64_t best = JLong::ParseLong(lines[1]);
  apdat_->SetNetHighScore(best);
  // The service may know a better score than this device: with 1200 here and 1500 there, 1500 is
  // taken over and its label changed.
  if (apdat_->GetHighScore() < best) {
    apdat_->SetHighScore(best);
    apdat_->sysSave_->strs[AppData::SYSSAVES_HIGHSCORE_NAME] = LT("[以前のスコア]");
  }
  // A loop of its own, so that the saved ranks are not touched before both places and the best
  // score have been read.
  for (int period = 0; period < PERIODS; ++period) NoteRank(period);
  registered_ = true;
}

void RankForm::NoteRank(int period) {
  Place& place = myRank_[period];
  const std::int64_t rank = JLong::ParseLong(place.rank);
  // The rank is parsed before this exchange, so text that is no number leaves the saved rank as it
  // was.
  const std::int64_t before = std::exchange(apdat_->sysSave_->lngs[RANK_MENU[period].savedRank], rank);
  if (before == 0 || before == rank) return;
  // A lower number is a better rank: from 50 to 42 gives 8, from 42 to 50 gives -8. A saved 0
  // means there is nothing to compare with.
  place.change = before - rank;
  if (place.change > 0) rankUp_ = true;
  Lib::Log("ランク変動 = " + std::to_string(place.change));
}

void RankForm::ReadList(const Array<std::string>& lines) {
  const Array<int> pages = StringUtil::SplitIntegers(lines[0], ",");
  // Rows are gathered apart from rankData_, so a bad row throws while the old list is still whole.
  Array<Row> rows;
  for (const std::string& text : StringUtil::Split(lines[1], ",")) {
    const Array<std::string> parts = StringUtil::Cut(text, "|");
    // "1|5000|QWJj" becomes rank 1, 5000 points and the name "Abc". Base64 contains neither ","
    // nor "|", so a name can't break the format.
    rows.push_back({parts[0], JLong::ParseLong(parts[1]), JString::New(Base64::Decode(parts[2]).value())});
  }
  rankPageNext_ = pages[1];
  rankPage_ = pages[0];
  rankData_ = std::move(rows);
}

// Drawing

void RankForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (dialog_) return;
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  {
    const OriginGuard page(g);
    state_ == STATE_TOP ? DrawStateTop(g) : DrawStateRank(g);
  }
  if (!darken_) return;
  // The page may have left a clip, which would confine the dimming to a part of the view.
  g.ClearClip();
  Lib::FillView(g, Lib::BLACK, 128);
}

void RankForm::DrawStateTop(Graphics& g) const {
  AppData::DrawWindow(g, NuvraText::LT("Netランキング"), 214, 183);
  AppData::DrawBox(g, 9, 26, 196, 149);
  DrawHighScore(g);
  g.DrawString(LT("順位"), 107, 83, Graphics::ANCHOR_CENTER, Graphics::BLACK);
  g.DrawLine(15, 101, 199, 101, 1, RANK_BLUE);
  if (IsBusy()) {
    g.DrawString(LT("通信中"), 107, 137, RANK_CENTRED, Graphics::BLACK);
  } else {
    // The two places stand at 124 and 158.
    for (int period = 0; period < PERIODS; ++period) DrawPlace(g, period, 124 + 34 * period);
  }
  g.SetColor(Graphics::BLACK);
  Lib::DrawButton(g, LT("上位のスコア"), 55, 186, 105);
}

void RankForm::DrawHighScore(Graphics& g) const {
  std::string label = LT(apdat_->sysSave_->strs[AppData::SYSSAVES_HIGHSCORE_NAME]);
  // The mark also shows while the registration is still running, as the service's score is not
  // updated until its answer is read.
  if (apdat_->GetNetHighScore() < apdat_->GetHighScore()) label += (Jp() ? "" : " ") + LT("(未登録)");
  g.DrawString(LF("10, , +1"), label, 107, 33, Graphics::ANCHOR_CENTER, Graphics::BLACK);
  g.DrawRect(13, 49, 188, 26, AppData::Rgb(223, 220, 220));
  g.DrawString(LT("ﾊｲｽｺｱ"), 45, 56, Graphics::ANCHOR_LEFT, AppData::Rgb(60, 100, 200));
  g.DrawString(LT("<0>pt", Comma(apdat_->GetHighScore())), 173, 57, Graphics::ANCHOR_RIGHT, AppData::Rgb(200, 100, 60));
}

void RankForm::DrawPlace(Graphics& g, int period, int y) const {
  const Place& place = myRank_[period];
  g.DrawString(LT(RANK_MENU[period].name), 20, y - 17, Graphics::ANCHOR_LEFT, RANK_BLUE);
  g.DrawString(LT("<0>位/<1>位", place.rank + "\t" + place.players), 129, y - 17, Graphics::ANCHOR_CENTER,
               Graphics::BLACK);
  if (place.change == 0) return;
  const bool isUp = place.change > 0;
  g.DrawString(LT(isUp ? "前回から <0> ｱｯﾌﾟ!" : "前回から <0> ﾀﾞｳﾝ!", std::abs(place.change)), 199, y,
               Graphics::ANCHOR_RIGHT, isUp ? RANK_BLUE : Graphics::MAROON);
}

void RankForm::DrawStateRank(Graphics& g) {
  Lib::SetCenterOrigin(g);
  const std::string title = NuvraText::LT("<0>のﾗﾝｷﾝｸﾞ", NuvraText::LT(RANK_MENU.at(rankMenuSelect_).name));
  const WindowLayout window = DrawWindow(g, 180, 220, title, 8, 8, 8, WNDFLAG_BOX);
  // Leaving here also skips the arrows, so their touch areas are absent while a page is loading.
  if (IsBusy() || rankData_.empty()) {
    const int middle = (window[WNDRET_BOX_TOP] + window[WNDRET_BOX_BOTTOM]) / 2;
    return g.DrawString(LT("通信中"), 120, middle, RANK_CENTRED, Graphics::BLACK);
  }
  DrawPageArrows(g);
  for (int i = 0; i < rankData_.Length(); ++i) DrawRow(g, rankData_[i], 52 + 13 * i);
}

/// Each takes the taps from its place to the edge of the view.
void RankForm::DrawPageArrows(Graphics& g) const {
  constexpr int UP_Y = 36, UP_AREA_END = 66, DOWN_Y = 183;
  // The origin is at the centred window, so the view's own corner has negative coordinates. With
  // the origin 50 down, the upper area starts at -50 and is 66 + 50 = 116 high.
  const int left = -g.GetOriginX(), top = -g.GetOriginY(), width = view_->GetGameWidth();
  if (rankPage_ > 0) {
    Lib::DrawSebLine(g, apdat_->resCom_, 117, UP_Y, RESCOM_SEB_SCROLL_ARW_UPDOWN, 0);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, left, top, width, UP_AREA_END - top, GameView::KEYID_UP);
  }
  if (rankPageNext_ != NO_PAGE) {
    Lib::DrawSebLine(g, apdat_->resCom_, 117, DOWN_Y, RESCOM_SEB_SCROLL_ARW_UPDOWN, 1);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, left, DOWN_Y, width, top + view_->GetGameHeight() - DOWN_Y,
                       GameView::KEYID_DOWN);
  }
}

void RankForm::DrawRow(Graphics& g, const Row& row, int y) const {
  constexpr int LEFT = 50, RIGHT = 190;
  // The match is by score alone, so every row with the player's high score is tinted.
  if (row.score == apdat_->GetHighScore()) g.FillRect(48, y - 1, 148, 13, AppData::Rgb(255, 236, 179));
  const std::string rank = LT("<0>位", row.rank), score = LT("<0>pt", Comma(row.score));
  g.DrawString(rank, LEFT, y, Graphics::ANCHOR_LEFT, Graphics::RED);
  const int nameX = LEFT + g.StringWidth(rank) + (Jp() ? 0 : 3);
  g.SetColor(0, 90, 255);
  // The name gets what the rank and the score leave: with a rank 20 wide and a score 40 wide,
  // Japanese text starts at 70 and has 190 - 40 - 70 = 80.
  g.DrawText(row.name, nameX, y, RIGHT - g.StringWidth(score) - nameX);
  g.DrawString(score, RIGHT, y, Graphics::ANCHOR_RIGHT, Graphics::BLACK);
}
