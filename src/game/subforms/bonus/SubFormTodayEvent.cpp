/*
 * Opens a window that grows from nothing, then shows a scrolling list of marked-up lines from
 * under a fading white flash. InitTodayEvent writes the lines once and resets the counters; after
 * that each update runs Open or Display, as processStep_ says. Both steps count with stepFrame_,
 * and they leave height_ and flashAlpha_ for DrawTodayEvent to read. A press cuts short whichever
 * animation is running, and a press after the fade closes the form.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"

/// The notice of the day: its date, a birthday greeting and the count of play days.
class SubFormTodayEvent final : public SubForm {
 public:
  SubFormTodayEvent() : SubForm(TYPE_TODAY_EVENT) {}

 private:
  enum Step : int { TODAY_EVENT_STEP_OPEN, TODAY_EVENT_STEP_DISPLAY };
  static constexpr int STEP_FRAMES = 20;  // in which the window grows, and then the flash fades
  static constexpr int WIDTH = 184, HEIGHT = 172, CENTER_X = WIDTH / 2;
  static constexpr int TEXT_X = 7, TEXT_Y = 23, TEXT_W = 171, LINE_H = 16, VISIBLE_LINES = 8;
  static constexpr int BG_START_COLOR = AppData::Rgb(255, 169, 129), BG_END_COLOR = AppData::Rgb(255, 185, 96);
  static constexpr int TODAY_EVENT_TEXT_BG_START_COLOR = AppData::Rgb(255, 211, 183),
                       TODAY_EVENT_TEXT_BG_END_COLOR = AppData::Rgb(255, 216, 169);

  void InitMode() override { InitTodayEvent(); }
  void UpdateMode() override { UpdateTodayEvent(); }
  void DrawMode(Graphics& g) override { DrawTodayEvent(g); }

  void InitTodayEvent() {
    height_ = stepFrame_ = 0;
    flashAlpha_ = 255;
    processStep_ = TODAY_EVENT_STEP_OPEN;
    // With no app page to open, just the back label is offered. Otherwise this method leaves the
    // labels alone.
    if (!HasAppPage()) SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    apdat_->todayEvent_ = nullptr;
    lines_ = WriteLines(*apdat_->player_);
    numMaxViewW_ = 1;
    numMaxViewH_ = VISIBLE_LINES;
    // The counts come from the lines just written, so WriteLines has to run first. There are four
    // lines, or six on a birthday, which is fewer than the eight visible rows.
    numElements_ = numMaxElements_ = lines_.Length();
  }

  static Array<std::string> WriteLines(const Player& player) {
    const JCalendar today = AppData::GetCalendar(player.GetCurrentTime());
    // MONTH counts from 0, so January comes as 0 and is shown as 1.
    const int month = today.Get(JCalendar::MONTH) + 1, day = today.Get(JCalendar::DAY_OF_MONTH);
    // The four parts travel as one string, parted by tabs, and fill the places <0> to <3> of the
    // template below.
    const std::string date =
        StringUtil::Join("\t", month, day, AppData::GetDayOfWeekStr(today), AppData::GetGameTimeZoneStr(today));
    Array<std::string> lines{LT("<co=ff2121><0>月<1>日(<2>) <3></co>", date), " "};
    if (player.avatar_->IsBirthday()) {
      lines.insert(lines.end(), {LT("<co=ff2121>お誕生日おめでとう!</co>"), " "});
    }
    // The day in progress counts too: with totalPlayDays_ at 0 the notice says day 1.
    lines.insert(lines.end(), {"", LT("<co=4b35ff>通算ﾌﾟﾚｲ <0>日目</co>", player.totalPlayDays_ + 1)});
    return lines;
  }

  void UpdateTodayEvent() {
    processStep_ == TODAY_EVENT_STEP_OPEN ? Open() : Display();
    // Display may have popped the form just before this, so the soft keys are looked at only while
    // it is on top.
    if (!IsOnTop()) return;
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_GET)) {
      Lib::Log("インストールボーナス");
      Pop();
      AppData::OpenBonus();
    }
  }

  void Open() {
    // Jumping to the last frame gives the full height and the change of step within this same
    // update.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) stepFrame_ = STEP_FRAMES;
    height_ = Graph::Easing(0, HEIGHT, STEP_FRAMES, stepFrame_, 80);
    if (stepFrame_ >= STEP_FRAMES) {
      processStep_ = TODAY_EVENT_STEP_DISPLAY;
      stepFrame_ = 0;
    }
    // This also runs in the update that changes the step, so Display starts its fade at frame 1.
    ++stepFrame_;
  }

  void Display() {
    ScrollList(LINE_H, 0);
    // Before frame 20 a press just ends the fade; from frame 20 on it pops the form.
    if (TakeNextPress(stepFrame_ == STEP_FRAMES)) {
      if (stepFrame_ == STEP_FRAMES) Pop();
      stepFrame_ = STEP_FRAMES;
    }
    flashAlpha_ = Graph::Easing(255, 0, STEP_FRAMES, stepFrame_, 80);
    stepFrame_ = std::min(stepFrame_ + 1, STEP_FRAMES);
  }

  void DrawTodayEvent(Graphics& g) {
    AppData::SetOffsetPosCenter(g, WIDTH, 215, 0, VIEW_H);
    if (processStep_ == TODAY_EVENT_STEP_DISPLAY) {
      DrawPanel(g);
      DrawLines(g);
      DrawNextMark(g, 187, 173);
    }
    // While the window opens this is all that is drawn, so it grows as a plain white block.
    // Afterwards the same block fades away over the finished panel.
    if (flashAlpha_ > 0) Lib::FillRectAlpha(g, 0, 0, WIDTH, height_, Lib::WHITE, flashAlpha_);
  }

  void DrawPanel(Graphics& g) const {
    g.DrawRect2(0, 0, WIDTH, height_, AppData::Rgb(176, 125, 78));
    g.DrawRect2(1, 1, WIDTH - 2, height_ - 2, AppData::DEF_COLOR_WHITE);
    g.DrawRect2(2, 2, WIDTH - 4, height_ - 4, AppData::Rgb(255, 233, 204));
    AppData::FillRect(g, 3, 3, WIDTH - 6, height_ - 6, BG_START_COLOR, BG_END_COLOR, 2);
    g.DrawString(LT("おしらせ"), CENTER_X, 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BROWN2);
    AppData::FillRect(g, TEXT_X, TEXT_Y, TEXT_W, 49, TODAY_EVENT_TEXT_BG_START_COLOR, TODAY_EVENT_TEXT_BG_END_COLOR, 2);
    // Carries on in the end colour of the gradient above, so no seam shows. The heights 49 and 83
    // add up to the 132 of the clip in DrawLines.
    g.FillRect(TEXT_X, TEXT_Y + 49, TEXT_W, 83, TODAY_EVENT_TEXT_BG_END_COLOR);
    AppData::DrawScrollBar(g, 173, TEXT_Y, 5, 136, numElements_, VISIBLE_LINES, scrollValue_, scrollBarAlpha_);
  }

  void DrawLines(Graphics& g) {
    constexpr int AREA_H = VISIBLE_LINES * LINE_H + 12;
    const ClipGuard clip(g, TEXT_X, TEXT_Y, TEXT_W, 132);
    AddScrollListAreaTouch(g, TEXT_X, TEXT_Y, TEXT_W, AREA_H);
    for (int i = 0; i < lines_.Length(); ++i) {
      const int y = TEXT_Y + 4 + LINE_H * i + touchScroll_;
      g.DrawString2(lines_[i], CENTER_X, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BROWN2);
      const int height = i + 1 < lines_.Length() ? LINE_H : AREA_H;  // the room below belongs to the last one
      AddScrollListTouch(g, TEXT_X, y, TEXT_W, height, TEXT_Y, AREA_H, i);
    }
  }

  Array<std::string> lines_;  // marked up
  Step processStep_ = TODAY_EVENT_STEP_OPEN;
  int stepFrame_ = 0, height_ = 0, flashAlpha_ = 0;
};

Ref<SubForm> NewSubFormTodayEvent() { return New<SubFormTodayEvent>(); }
