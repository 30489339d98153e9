/*
 * Edits an offset in milliseconds and, on confirm, adds it to the player's clock. The update picks
 * a field with left and right and changes offset_ by that field's unit with up and down;
 * SetTouchValue can set the same field_. Drawing shows the current time, the offset and, in grey,
 * the time that would result. Confirming shifts the clock if the time could be fetched, requests
 * friend data and mail, and closes the dialog; SOFT1 zeroes the offset and leaves it open. Without
 * Config::DEBUG the update pops the form and nothing is drawn.
 */
#include "framework/runtime/Config.h"
#include "game/model/company/Player.h"
#include "game/online/mail/MailManager.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Confirm.h"

/// Lets a developer shift the game clock. In a player's build it closes at once.
class SubFormTimeDialog final : public SubForm {
 public:
  SubFormTimeDialog() : SubForm(TYPE_TIME_DIALOG) {}

  // DrawOffset registers its fields under VALUE_1, so that kind reads and writes field_; other
  // kinds go on to SubForm.
  int GetTouchValue(int type, int index) override {
    return GameView::TypeOf(type) == GameView::VALUE_1 ? field_ : SubForm::GetTouchValue(type, index);
  }

  void SetTouchValue(int type, int value) override {
    if (GameView::TypeOf(type) != GameView::VALUE_1) return SubForm::SetTouchValue(type, value);
    field_ = value;
  }

 private:
  // Milliseconds need 64 bits here: a 32-bit offset would overflow before it reached 25 days.
  static constexpr std::int64_t MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
  // x and width bound both the cursor and the touch area, while arrowsX places the up and down
  // arrows.
  struct Field {
    std::int64_t unit;
    int x, width, arrowsX;
  };
  static constexpr int FIELDS_NUM = 3;
  static constexpr std::array<Field, FIELDS_NUM> FIELDS{
      {{DAY, 124, 23, 136}, {HOUR, 159, 16, 167}, {MINUTE, 178, 15, 185}}};
  static constexpr int LINE_Y = 57, LINE_H = 12;

  void InitMode() override { InitTimeDialog(); }
  void UpdateMode() override { UpdateTimeDialog(); }
  void DrawMode(Graphics& g) override { DrawTimeDialog(g); }

  void InitTimeDialog() { offset_ = field_ = 0; }

  void UpdateTimeDialog() {
    if (!Config::DEBUG) return static_cast<void>(Pop());
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) field_ = (field_ + 1) % FIELDS_NUM;
    // Adding FIELDS_NUM first keeps the operand from going below zero: from 0 it gives (0 + 3 - 1)
    // % 3 = 2, where -1 % 3 would be -1 and make FIELDS.at throw.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) field_ = (field_ + FIELDS_NUM - 1) % FIELDS_NUM;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) offset_ += FIELDS.at(field_).unit;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) offset_ -= FIELDS.at(field_).unit;

    if (TakeConfirmPress(*canvas_)) {
      // When the time could not be fetched the offset is dropped, yet friends and mail are still
      // requested.
      if (!apdat_->isFailedToGetTime_) ShiftClock();
      FetchFriendsAndMail();
      Pop();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT1)) {
      offset_ = 0;
      ShiftClock();
    }
  }

  void ShiftClock() const {
    apdat_->player_->AddAdjustTime(offset_);
    apdat_->player_->UpdateCurrentTime();
  }

  void FetchFriendsAndMail() {
    Player& player = *apdat_->player_;
    player.friendMailNum_ = player.friendMeetingNum_ = player.friendOutsorcingNum_ = 0;
    Push(SubForm2::CreateFriendData(SubForm2::FRIEND_DATA_MODE_RECV_FRIEND | SubForm2::FRIEND_DATA_MODE_RECV_SEND));
    MailManager::GetInstance()->Receive(Mail::TYPE_NOTICE);
    MailManager::GetInstance()->Receive(Mail::TYPE_INSTALL);
  }

  void DrawTimeDialog(Graphics& g) const {
    if (!Config::DEBUG) return;
    const std::int64_t now = apdat_->player_->GetCurrentTime();
    AppData::DrawWindow(g, LT("時刻調整"), 212, 153);
    AppData::DrawBox(g, 7, 22, 201, 111);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("現在"), 20, LINE_Y);
    DrawTime(g, now, LINE_Y);
    DrawOffset(g);
    g.SetColor(AppData::DEF_COLOR_GRAY4);
    DrawTime(g, now + offset_, 71);
    g.DrawString(LT("※このｳｨﾝﾄﾞｳはﾃﾞﾊﾞｯｸﾞのみです。"), 106, 110, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLUE);
    DrawMeetingButton(g, LT("決定"), 106, 134, 60, 0, false);
  }

  void DrawTime(Graphics& g, std::int64_t time, int y) const {
    const JCalendar date = AppData::GetCalendar(time);
    const int month = date.Get(JCalendar::MONTH) + 1, day = date.Get(JCalendar::DAY_OF_MONTH);
    g.DrawString(std::to_string(month) + "/" + std::to_string(day), 51, y);
    g.DrawString(date.Get(JCalendar::HOUR_OF_DAY), 101, y, Graphics::ANCHOR_RIGHT);
    // The colon blinks: drawn for ten frames, left out for the next ten.
    if (frame_ / 10 % 2 == 0) g.DrawString(":", 101, y);
    g.DrawString(AppData::FillZeroNumString(date.Get(JCalendar::MINUTE), 2), 106, y);
  }

  void DrawOffset(Graphics& g) const {
    const Field& chosen = FIELDS.at(field_);
    // Filled before the text, which it would otherwise cover.
    g.FillRect(chosen.x, LINE_Y, chosen.width, LINE_H, AppData::DEF_CURSOR_COLOR);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString("+", 126, LINE_Y);
    g.DrawString(LT("<0>日", offset_ / DAY), 158, LINE_Y, Graphics::ANCHOR_RIGHT);
    // The remainder strips the larger units. An offset of 93,780,000 leaves 180,000 after % HOUR,
    // so 3 minutes, padded to 03; % DAY / HOUR gives 2, and the row reads 1 day and 2:03.
    const std::string minutes = AppData::FillZeroNumString(offset_ % HOUR / MINUTE, 2);
    g.DrawString(std::to_string(offset_ % DAY / HOUR) + ":" + minutes, 192, LINE_Y, Graphics::ANCHOR_RIGHT);
    for (int i = 0; i < FIELDS_NUM; ++i) {
      // The index, 0 to 2, travels in the low bits beside VALUE_1; TypeOf has to strip it for the
      // checks in GetTouchValue and SetTouchValue to match.
      GameView::AddTouch(g, GameView::ID_OVER, FIELDS[i].x, LINE_Y, FIELDS[i].width, LINE_H, GameView::VALUE_1 | i,
                         TouchOption::Create().Margin(0, 0, 40, 40));
    }
    DrawArrowUD(g, chosen.arrowsX, LINE_Y, frame_);
  }

  int field_ = 0;
  std::int64_t offset_ = 0;  // milliseconds
};

Ref<SubForm> NewSubFormTimeDialog() { return New<SubFormTimeDialog>(); }
