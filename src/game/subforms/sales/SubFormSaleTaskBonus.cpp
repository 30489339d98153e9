/*
 * Plays the list of sales targets handed over by the end-of-sale report and credits the bonuses of
 * those reached. Init turns each type and level into a Row holding everything to be drawn or paid,
 * so later changes to the company don't alter the list. Presses then lead through it: the first
 * may skip the animation, the next pays if a target was reached, and the last closes the screen
 * and starts the talk about the genre rank. listFrame_ drives all rows, each a little behind the
 * one above.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "game/subforms/sales/SaleTasks.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Lists the sales targets of the title and pays the bonus of each that it has met.
class SubFormSaleTaskBonus final : public SubForm {
 public:
  explicit SubFormSaleTaskBonus(Array<CompletedSaleTask> tasks)
      : SubForm(TYPE_SALE_TASK_BONUS), tasks_(std::move(tasks)) {}

 private:
  // A snapshot taken at init. bonus is the plain amount, without the doubling of a sale day.
  struct Row {
    int type;
    std::int64_t current, target, bonus;
    bool paysCoins, isReached;
  };

  // Row i lags 5 * i frames behind: when listFrame_ is 30, row 3 is at its frame 15 and its bonus
  // starts to slide in.
  static constexpr int LIST_FRAMES = 200, ROW_DELAY = 5;
  // Frames of a row
  static constexpr int BONUS_FRAME = 15, BONUS_SLIDE_FRAMES = 10, STAMP_FRAME = 31;
  static constexpr int ROW_W = 230, ROW_H = 43, ROW_PITCH = 44, MIDDLE_X = 115;
  static constexpr int CONGRATULATOR_STAFF_ID = 90;

  void InitMode() override { InitSaleTaskBonus(); }
  void UpdateMode() override { UpdateSaleTaskBonus(); }
  void DrawMode(Graphics& g) override { DrawSaleTaskBonus(g); }

  void InitSaleTaskBonus() {
    // Fixed once, so that the banner, the badges and the payment agree for as long as the screen
    // is open.
    isDoubled_ = apdat_->player_->IsSaleDay();
    isPaid_ = false;
    rows_.clear();
    for (const auto& [type, level] : tasks_) {
      // The table is looked up by level first and by type second. The level is still the one just
      // played for, as SubFormSellingEnd raises it only when it closes the project.
      const Array<std::int64_t>& task = dataMan_->saleTaskData_[level]->values_[type];
      rows_.push_back({.type = type,
                       .current = SaleTaskData::GetCurrentValue(type),
                       .target = task[SaleTaskData::TASK_VALUE],
                       .bonus = task[SaleTaskData::TASK_BONUS_VALUE],
                       .paysCoins = task[SaleTaskData::TASK_BONUS_TYPE] == SaleTaskData::BONUS_TYPE_COIN,
                       .isReached = SaleTaskData::CheckTerm(type, level)});
    }
  }

  void UpdateSaleTaskBonus() {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    listFrame_ = std::min(listFrame_ + 1, LIST_FRAMES);
    if (!TakeNextPress(listFrame_ == LIST_FRAMES)) return;
    // A press during the animation only jumps to its end: at frame 60 the exchange returns 60 and
    // sets 200, so the update stops here. At 200 the press goes on to pay or close.
    if (std::exchange(listFrame_, LIST_FRAMES) < LIST_FRAMES) return;
    // Paying uses up this press, so the list stays open and shows the values reached. Without a
    // reached target the same press closes the screen.
    if (!isPaid_ && std::ranges::any_of(rows_, &Row::isReached)) return Pay();
    Pop();
    // The project is normally still set here, since the report below clears it only after this
    // screen; without one there is no rank to talk about.
    if (apdat_->proposal_) StartGenreRankingTalk(apdat_->proposal_->rank_);
  }

  // Marks the list as paid, which keeps the next press from paying again, and applies the
  // doubling: a bonus of 500 is credited as 1000 on a sale day. Coin amounts have to fit an int
  // even when doubled.
  void Pay() {
    isPaid_ = true;
    for (const Row& row : rows_) {
      if (!row.isReached) continue;
      const std::int64_t amount = isDoubled_ ? 2 * row.bonus : row.bonus;
      if (row.paysCoins) {
        apdat_->player_->AddCoin(static_cast<int>(amount));
      } else {
        apdat_->player_->AddMoney(amount);
      }
    }
  }

  void DrawSaleTaskBonus(Graphics& g) {
    // Half the height of all rows is taken off the middle of the view: four rows take 176 pixels,
    // so the list starts 88 above it.
    const int left = VIEW_W / 2 - MIDDLE_X, top = VIEW_H / 2 - rows_.Length() * ROW_PITCH / 2;
    for (int i = 0; i < rows_.Length(); ++i) {
      const OriginGuard origin(g, left, top + ROW_PITCH * i);
      DrawSaleTaskBonusBox(g, rows_[i], listFrame_ - ROW_DELAY * i);
    }
    DrawNextMark(g, left + ROW_W, top + ROW_PITCH * rows_.Length());
    if (isDoubled_) DrawDoublingBanner(g, LT("毎月1日 達成ﾎﾞｰﾅｽ 2倍"), left + 28, top - 31, 174);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawSaleTaskBonusBox(Graphics& g, const Row& row, int frame) {
    constexpr int OUTER = AppData::Rgb(41, 60, 66), INNER = AppData::Rgb(222, 247, 255);
    const std::string name = LT(SaleTaskData::TYPE_NAMES[row.type]);
    if (!row.isReached) {
      Lib::DrawGradationBox(g, 0, 0, ROW_W, ROW_H, OUTER, INNER, AppData::Rgb(169, 169, 169),
                            AppData::Rgb(109, 109, 109), 5);
      g.DrawString(LT("<0>  目標届かず…", name), MIDDLE_X, 6, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
      return DrawSaleTaskValue(g, row);
    }
    Lib::DrawGradationBox(g, 0, 0, ROW_W, ROW_H, OUTER, INNER, AppData::Rgb(255, 227, 123), AppData::Rgb(255, 199, 24),
                          2);
    g.DrawString(LT("<0> 目標達成!", name), MIDDLE_X, 5, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_DARK_BROWN);

    // Keeps the bonus inside the border while it slides in from the right.
    const ClipGuard clip(g, 2, 2, ROW_W - 4, ROW_H - 4);
    // A reached row shows just its heading at first, then the bonus, and after payment the value
    // against the target.
    if (isPaid_) {
      DrawSaleTaskValue(g, row);
    } else if (frame >= BONUS_FRAME) {
      DrawBonus(g, row, frame - BONUS_FRAME);
    }
    if (frame >= STAMP_FRAME) {
      CommonSeb(RESCOM_SEB_GET).Draw(g, 184, 4);
      // The badge hops by one pixel every 10 frames. It is the only sign of doubling in the row,
      // as DrawBonus prints the plain amount.
      if (isDoubled_) CommonSeb(RESCOM_SEB_DOUBLE).Draw(g, 166, 21 - frame_ / 10 % 2);
    }
    // The guest stands at the right edge, in front of the stamp, and waves until the list is through.
    if (frame < 0) {
      Staff::DrawStaff(g, 217, 37, RESHUMAN_SEB_WAIT_DOWN, CONGRATULATOR_STAFF_ID);
    } else {
      DrawIdlingStaff(g, 219, 37, RESHUMAN_SEB_HUG_DOWN, CONGRATULATOR_STAFF_ID, frame);
    }
  }

  void DrawBonus(Graphics& g, const Row& row, int frame) {
    // The icon slides from x 223 to its resting place, further left for money because its amount
    // gets more room. The amount appears on arrival, at row frame 25, before the stamp at 31.
    const int x = Graph::Easing(223, row.paysCoins ? 111 : 79, BONUS_SLIDE_FRAMES, frame, 80);
    if (row.paysCoins) {
      CommonSeb(RESCOM_SEB_COIN).DrawAnchor(g, x, 23, Graphics::ANCHOR_RIGHT);
    } else {
      CommonSeb(RESCOM_SEB_ROLL_MONEY).Draw(g, x, 22);
    }
    if (frame < BONUS_SLIDE_FRAMES) return;
    AppData::DrawCommaNumImage(g, row.bonus, row.paysCoins ? 122 : 147, 24, Graphics::ANCHOR_RIGHT);
  }

  static void DrawSaleTaskValue(Graphics& g, const Row& row) {
    constexpr int Y = 23;
    g.SetColor(row.isReached ? AppData::DEF_COLOR_DARK_BROWN : AppData::DEF_COLOR_BLACK);
    g.DrawString(FormatValue(row.type, row.current), 106, Y, Graphics::ANCHOR_RIGHT);
    g.DrawString("/", MIDDLE_X, Y, Graphics::ANCHOR_CENTER);
    g.DrawString(FormatValue(row.type, row.target), 123, Y, Graphics::ANCHOR_LEFT);
  }

  // Values of all types are plain integers; the type alone decides whether they read as review
  // points, as a place in a ranking or as a number with separators.
  static std::string FormatValue(int type, std::int64_t value) {
    if (type == SaleTaskData::TYPE_REVIEW) return Lib::ConvertToPointNumberStr(value);
    if (type == SaleTaskData::TYPE_GENRE_RANK || type == SaleTaskData::TYPE_WEEKLY_RANK) return LT("<0>位", value);
    return AppData::CommaSeparate(value);
  }

  const Array<CompletedSaleTask> tasks_;
  Array<Row> rows_;
  bool isDoubled_ = false, isPaid_ = false;
  // Separate from the base class's frame_, because a press may jump it ahead.
  int listFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateSaleTaskBonus(Array<CompletedSaleTask> completeTasks) {
  return New<SubFormSaleTaskBonus>(std::move(completeTasks));
}
