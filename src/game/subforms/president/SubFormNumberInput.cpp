/*
 * Lets the player enter an age with number keys, arrows or an on-screen keypad, and turns the
 * confirmed answer into an entry in the president's history plus some experience. Typed and
 * stepped ages go through SetAge, which keeps them in range, and both ways of finishing open a
 * yes/no question first. UpdateMode picks up the yes on a later frame and hands over to AcceptAge,
 * which starts the payout on the home form, queues a closing talk and removes this form.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/SubFormPresidentHome.h"
#include "resources/ResCom.h"

/// Asks at what age an event of the president's life happened.
class SubFormNumberInput final : public PresidentSubForm {
 public:
  SubFormNumberInput(int historyId, int answerId)
      : PresidentSubForm(TYPE_NUMBER_INPUT), historyId_(historyId), answerId_(answerId) {}

 private:
  // Rows that `select_` moves through. The keypad takes two of them, 2 and 3, so ROWS_NUM is 4.
  enum Row { ROW_AGE, ROW_DECIDE, ROW_KEYPAD, ROWS_NUM = ROW_KEYPAD + 2 };
  static constexpr int KEY_DELETE = -1, KEY_NO_AGE = -2;
  static constexpr int COLUMNS = 6, KEY_PITCH = 30, KEYPAD_X = 11, KEYPAD_Y = 76;
  // Stored row by row: index 8 is row 1, column 2. Input and drawing both compute their positions
  // from this order.
  static constexpr std::array<int, 2 * COLUMNS> KEYS{1, 2, 3, 4, 5, KEY_DELETE, 6, 7, 8, 9, 0, KEY_NO_AGE};
  static constexpr std::array<int, ROW_KEYPAD> PLATE_TOPS{15, 46};
  static constexpr int HIGHEST_AGE = 99, NO_AGE = -1, DIALOG_NO_AGE = 99;

  const HistoryData& Question() const { return *dataMan_->historyData_[historyId_]; }

  void InitMode() override {
    age_ = 0;
    StartEvent(Question().ageInputTalk_);
  }

  void UpdateMode() override {
    AnimateWindow();
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Frame();
    // Noted before TakeYes is called, so that the choice of age doesn't depend on what that call
    // leaves in dialog_.
    const bool givesNoAge = dialog_ && dialog_->dialogId_ == DIALOG_NO_AGE;
    if (TakeYes()) return AcceptAge(givesNoAge ? NO_AGE : age_);

    for (int digit = 0; digit <= 9; ++digit) {
      if (!canvas_->CheckKeyPulse(Canvas::KEY_0 << digit)) continue;
      select_ = ROW_DECIDE;  // the select key then accepts what was typed
      return PressKey(digit);
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_B_BACK)) return PressKey(KEY_DELETE);
    StepRows(ROWS_NUM);
    // Negative while one of the upper rows is selected. It serves as an index on the keypad rows
    // only.
    cursorPos_.y = select_ - ROW_KEYPAD;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
      StepSideways(1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      StepSideways(-1);
    }
    if (select_ == ROW_AGE || !canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    select_ == ROW_DECIDE ? ConfirmAge() : PressKey(KEYS.at(cursorPos_.y * COLUMNS + cursorPos_.x));
  }

  // On the upper rows left and right change the age by one. On the keypad they move the cursor and
  // wrap: left from column 0 gives (0 + 6 - 1) % 6 = 5.
  void StepSideways(int step) {
    if (select_ < ROW_KEYPAD) return SetAge(age_ + step);
    cursorPos_.x = (cursorPos_.x + COLUMNS + step) % COLUMNS;
  }

  // Out-of-range ages are pulled to the nearest limit: for a president of 45, typing 4 and then 8
  // gives 45, not 48.
  void SetAge(int age) { age_ = std::clamp(age, 0, std::min(President().GetAge(), HIGHEST_AGE)); }

  // Delete divides by ten, so 34 becomes 3 and 3 becomes 0. A digit is appended while the age is
  // below 10; with two digits there is no room, so the digit is dropped and the question is asked
  // instead.
  void PressKey(int key) {
    if (key == KEY_DELETE) return SetAge(age_ / 10);
    if (key == KEY_NO_AGE) return Ask(LT("<0>歳\nこれでよろしいですか？", "?"), DIALOG_NO_AGE, AppData::NO);
    age_ < 10 ? SetAge(age_ * 10 + key) : ConfirmAge();
  }

  // The id -1 differs from DIALOG_NO_AGE, which is how UpdateMode knows that a yes means the typed
  // age.
  void ConfirmAge() { Ask(LT("<0>歳\nこれでよろしいですか？", age_), -1, AppData::NO); }

  // `age` is NO_AGE if the player gave none. The stock is filled before the home starts to pay it
  // out, and the -1 passed there says that no activity's parameters are due.
  void AcceptAge(int age) {
    Avatar& president = President();
    president.AddHistory(age, historyId_, answerId_);
    president.AddExpStock(Balance::HISTORY_EXP);
    if (const Ref<SubFormPresidentHome> home = FindSubForm<SubFormPresidentHome>()) {
      home->StartExpGain(SubFormPresidentHome::GetLevelGains(president, Balance::HISTORY_EXP), -1);
    }
    // A free answer takes the last talk, so the list must not be empty.
    const Array<int>& talks = Question().talkList_;
    Push(
        CreateAvatarAfterAnswerTalk(talks[answerId_ == HistoryData::FREE_ANSWER ? talks.Length() - 1 : answerId_], ""));
    Pop();
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 198, 159, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    for (const int row : {ROW_AGE, ROW_DECIDE}) {
      DrawPlate(g, PLATE_TOPS[row], row == ROW_AGE ? LT("あれは…  <0>歳 の時", age_) : LT("決定"));
      AddPlateTouch(g, PLATE_TOPS[row], row, TouchOption::FLAG_THROUGH);
    }
    if (select_ == ROW_AGE) DrawPlateArrows(g, PLATE_TOPS[ROW_AGE]);
    for (int i = 0; i < std::ssize(KEYS); ++i) DrawKey(g, KEYS[i], i % COLUMNS, i / COLUMNS);

    if (select_ < ROW_KEYPAD) {
      DrawPlateCursor(g, PLATE_TOPS[select_]);
    } else {
      // The frame starts 2 pixels outside the key: column 2 of the second keypad row gives x 69
      // and y 104.
      DrawCursorRect(g, KEYPAD_X - 2 + KEY_PITCH * cursorPos_.x, KEYPAD_Y - 2 + KEY_PITCH * (select_ - ROW_KEYPAD), 29,
                     29, drawsFinger_);
    }
    DrawFooter(g, LT("数字を入力してね"), 142);
  }

  void DrawKey(Graphics& g, int key, int column, int row) const {
    const int x = KEYPAD_X + KEY_PITCH * column, y = KEYPAD_Y + KEY_PITCH * row;
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_MENU_BUTTON);
    if (key == KEY_DELETE) {
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawStringBold("＜", x + 14, y + 7, AppData::DEF_COLOR_INDIGO, Graphics::ANCHOR_CENTER);
    } else if (key == KEY_NO_AGE) {
      CommonSeb(RESCOM_SEB_QUESTION_MARK)
          .DrawAnchor(g, x + 13, y + 13, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else {
      AppData::DrawNumImage(g, key, RESCOM_SEB_NUM3, x + 14, y + 7, Graphics::ANCHOR_CENTER);
    }
    GameView::AddTouch(
        g, GameView::ID_LIST, x, y, 27, 27, GameView::VALUE_SELECT | (ROW_KEYPAD + row),
        TouchOption::Create(TouchOption::FLAG_THROUGH).ExtendValues(GameView::VALUE_CURSOR_POS_X | column));
  }

  const int historyId_, answerId_;
  int age_ = 0;
};

Ref<SubForm> SubFormFactories::CreateNumberInput(int historyDataId, int answerId) {
  return New<SubFormNumberInput>(historyDataId, answerId);
}
