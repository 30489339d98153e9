/*
 * Lets the player set year, month and day, by stepping with left and right or by typing into a
 * panel, and then asks for confirmation. The first three rows index the date, the field table and
 * the ranges; the fourth is the button that asks. Stepped and typed values are both brought into
 * the row's range before they are kept. Only a yes closes the screen, stores the date and shows
 * the answer.
 */
#include <charconv>

#include "framework/app/dialogs/Dialog.h"
#include "framework/runtime/time/JCalendar.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/store/service/InputPanel.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/ProfileQuestion.h"
#include "game/subforms/widgets/Confirm.h"
#include "resources/ResCom.h"

/// Asks for the president's birthday. Every month has 31 days here.
class SubFormBirthdayInput final : public ProfileQuestion {
 public:
  SubFormBirthdayInput() : ProfileQuestion(TYPE_BIRTHDAY_INPUT, Avatar::PROFILE_TYPE_BIRTHDAY) {}

 private:
  // ROW_DECIDE is also the number of value rows and the size of the arrays, so a new value row has
  // to come before it.
  enum Row { ROW_YEAR, ROW_MONTH, ROW_DAY, ROW_DECIDE, ROWS_NUM };
  struct Field {
    std::string_view caption, panelLabel;
    int digits;
  };
  struct Range {
    int min, max;
  };
  static constexpr std::array<Field, ROW_DECIDE> FIELDS{
      {{"<0>年", "生まれた年(西暦)", 4}, {"<0>月", "生まれた月", 2}, {"<0>日", "生まれた日にち", 2}}};
  static constexpr int YOUNGEST = 5, OLDEST = 105;

  int ThisYear() const { return AppData::GetCalendar(apdat_->player_->GetCurrentTime()).Get(JCalendar::YEAR); }

  Range RangeOf(int row) const {
    // Follows the calendar of the game, not that of the device: in game year 2020 the years run
    // from 1915 to 2015.
    if (row == ROW_YEAR) return {ThisYear() - OLDEST, ThisYear() - YOUNGEST};
    return {1, row == ROW_MONTH ? 12 : 31};
  }

  // Tabs separate the arguments, which fill <0>, <1> and <2> in this order. The question and the
  // final answer share this text.
  std::string DateArguments() const {
    return std::to_string(date_[ROW_YEAR]) + "\t" + std::to_string(date_[ROW_MONTH]) + "\t" +
           std::to_string(date_[ROW_DAY]);
  }

  void InitMode() override {
    const int age = Lib::Random(20, 40);
    date_ = {ThisYear() - age, 1, 1};
  }

  void UpdateMode() override {
    AnimateWindow();
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Frame();
    // Handled before the keys, so that an accepted date can't be changed in the same update.
    if (TakeYes()) return AcceptDate();
    StepRows(ROWS_NUM);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
      StepValue(1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      StepValue(-1);
    }
    if (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6)) select_ = ROW_DECIDE;
    if (TakeConfirmPress(*canvas_)) select_ == ROW_DECIDE ? ConfirmDate() : OpenPanel(select_);
  }

  void StepValue(int step) {
    if (select_ == ROW_DECIDE) return;
    const auto [min, max] = RangeOf(select_);
    int& value = date_.at(select_);
    // The year stops at its ends, while month and day go round: a step right from month 12 leads
    // to 1.
    value = select_ == ROW_YEAR ? std::clamp(value + step, min, max) : Lib::Wrap(value + step, min, max);
  }

  void OpenPanel(int row) {
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    const Field& field = FIELDS.at(row);
    try {
      // The row is captured by value, so the text goes to the field it was asked for whatever is
      // selected by then.
      AskForText(*New<InputPanel>(LT(field.panelLabel), "", field.digits, InputPanel::NUMBER, std::nullopt),
                 [this, row](const std::string& text) { OnBirthdayPartEntered(row, text); });
    } catch (const Exception& failure) {
      Log::Info("birthday panel", failure);
      // If the panel fails, the player can still go on: the date as it stands is put up for
      // confirmation.
      ConfirmDate();
    }
  }

  void OnBirthdayPartEntered(int row, std::string_view text) {
    int value = 0;
    const char* const last = text.data() + text.size();
    const auto [end, error] = std::from_chars(text.data(), last, value);
    // std::from_chars accepts 12a as 12 and stops at the letter, so the end has to be tested too.
    // Empty text and numbers too large for an int give an error. In each case the old value stays.
    if (error != std::errc() || end != last) {
      Dialog message(Dialog::DIALOG_INFO, "ﾒｯｾｰｼﾞ");
      message.SetText("数字を入力してください。");
      message.Show();
      return;
    }
    const auto [min, max] = RangeOf(row);
    // A number out of range is moved to the nearest end without a message: day 45 becomes 31 and
    // month 0 becomes 1.
    date_[row] = std::clamp(value, min, max);
  }

  void ConfirmDate() { Ask(LT("<0>年<1>月<2>日\nこれでよろしいですか？", DateArguments())); }

  void AcceptDate() {
    UpParamByAnswerQuestion(profileType_);
    Pop();
    President().SetBirthday(date_[ROW_YEAR], date_[ROW_MONTH], date_[ROW_DAY]);
    ShowAnswer(Avatar::PROFILE_TYPE_BIRTHDAY, DateArguments());
  }

  std::string CaptionOf(int row) const {
    const bool isEnglishDay = En() && row == ROW_DAY;  // the English of "<0>日" is a number of days
    return LT(isEnglishDay ? "<0>日目" : FIELDS[row].caption, date_[row]);
  }

  static int RowY(int row) { return 15 + 31 * row; }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 198, 159, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    for (int row = 0; row < ROW_DECIDE; ++row) {
      const int top = RowY(row), value = GameView::VALUE_SELECT | row;
      DrawPlate(g, top, CaptionOf(row));
      GameView::AddTouch(g, GameView::ID_LIST, 59, top, 80, PLATE_H, value);
      // The side areas cover 19 to 59 and 139 to 179 and join the middle one without overlap, so a
      // touch belongs to one area only.
      for (const int x : {19, 139}) GameView::AddTouch(g, GameView::ID_OVER, x, top, 40, PLATE_H, value);
      if (row == select_) DrawPlateArrows(g, top);
    }
    DrawPlate(g, RowY(ROW_DECIDE), LT("誕生日の決定!"));
    AddPlateTouch(g, RowY(ROW_DECIDE), ROW_DECIDE, TouchOption::FLAG_THROUGH);
    DrawPlateCursor(g, RowY(select_));
    DrawFooter(g, LT("変更できないから注意してね"), 142);
  }

  std::array<int, ROW_DECIDE> date_{};  // by row
};

Ref<SubForm> NewSubFormBirthdayInput() { return New<SubFormBirthdayInput>(); }
