/*
 * Runs the menu opened during the battle or its debugging. A row is turned into a command, and the
 * command either opens another form, asks a yes or no question or refuses with a message. Answers
 * come back through dialog_, which the next update takes and matches by dialogId_. The battle
 * itself carries out auras and giving up; this form checks beforehand whether they are possible
 * and reports the result.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"

/// The menu of the battle.
class SubFormDevelopCommandMenu final : public SubForm {
 public:
  explicit SubFormDevelopCommandMenu(bool isDebug) : SubForm(TYPE_DEVELOP_COMMAND_MENU), isDebugStep_(isDebug) {}

 private:
  /// While debugging the menu begins with the settings.
  enum Command { COMMAND_AURA, COMMAND_HELPER, COMMAND_SETTINGS, COMMAND_GIVE_UP, COMMAND_END };
  static constexpr std::array<const char*, COMMAND_END> DEVELOP_COMMAND_MENU_STR{"全員のｵｰﾗを使う", "助っ人を呼ぶ",
                                                                                 "設定変更", "開発中止…"};
  static constexpr int DIALOG_AURA = 97, DIALOG_GIVE_UP = 99;
  static constexpr int ROW_X = 16, ROW_Y = 9, ROW_H = 27, ROW_PITCH = 32;

  void UpdateMode() override { UpdateDevelopCommandMenu(); }
  void DrawMode(Graphics& g) override { DrawDevelopCommandMenu(g); }

  DevelopForm& Battle() const { return *apdat_->frmDevelop_; }
  // The debugging menu drops the first two commands by shifting the row: row 0 is then
  // COMMAND_SETTINGS and CountRows gives 4 - 2 = 2. The order of the enum therefore matters, as
  // does keeping the captions in step with it.
  Command CommandAt(int row) const { return static_cast<Command>(row + (isDebugStep_ ? COMMAND_SETTINGS : 0)); }
  int CountRows() const { return COMMAND_END - CommandAt(0); }
  // Auras and helpers need time left on the clock as well as a gauge that may advance.
  bool IsFighting() const { return Battle().remainingTime_ > 0 && Battle().CanAdvanceTimeGauge(); }
  bool KnowsHelpers() const { return apdat_->player_->CheckMenu(Player::MENU_HELPER); }

  void UpdateDevelopCommandMenu() {
    StepWipe();
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    Seb& coin = CommonSeb(RESCOM_SEB_COIN);
    select_ == 0 ? coin.Frame() : coin.SetCurFrame(0);
    // Taking the dialog out of dialog_ makes sure an answer is acted on once. Any answer but yes
    // falls through to the menu, which goes on as before.
    if (const Ref<SubForm> dialog = std::exchange(dialog_, nullptr); dialog && dialog->GetResult() == AppData::YES) {
      if (dialog->dialogId_ == DIALOG_AURA) return FireAuras();
      if (dialog->dialogId_ == DIALOG_GIVE_UP) return GiveUp();
    }

    StepSelection(*canvas_, select_, CountRows(), Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Run(CommandAt(select_));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Run(Command command) {
    switch (command) {
      case COMMAND_AURA:
        return OfferAuras();
      case COMMAND_HELPER:
        return OfferHelpers();
      case COMMAND_SETTINGS:
        Push(CreateSubForm(TYPE_CONFIG));
        return;
      case COMMAND_GIVE_UP:
        // The event starts before the question is put. The answer is preset to no, since a yes
        // ends the development, whereas the harmless aura question is preset to yes.
        StartEvent(EventIds::EV_DEVELOP_GIVE_UP_SELECT);
        return Ask("本当に開発を中止しますか?", DIALOG_GIVE_UP, AppData::NO);
      case COMMAND_END:
        return;
    }
  }

  void Ask(std::string_view question, int dialogId, int defaultAnswer) {
    Push(LT(question), LT("はい\tいいえ"), defaultAnswer);
    // The push has left the new dialog in dialog_, so the id can be set only after it.
    dialog_->dialogId_ = dialogId;
  }

  void OfferAuras() {
    if (!IsFighting()) {
      Push(LT("今はオーラを使用できません"));
    } else if (Battle().GetAuraGaugeMaxStaffsNum() > 0) {
      Ask("オーラを発動しますか?", DIALOG_AURA, AppData::YES);
    } else {
      Push(LT("誰もオーラが\nたまっていませんでした。"));
      Pop();
    }
  }

  void FireAuras() {
    const int fired = Battle().StartAuraAllStaffs();
    Pop();
    Push(LT("<0>人のオーラを発動しました。", fired));
  }

  // The first obstacle found decides the answer. Whether the player knows helpers at all is
  // checked first, because the row is then drawn as an unknown menu and the other messages would
  // give it away.
  void OfferHelpers() {
    if (!KnowsHelpers()) {
      StartEvent(EventIds::EV_UNKNOWN_MENU);
    } else if (!IsFighting()) {
      Push(LT("今は助っ人を呼べません"));
    } else if (Battle().HelperIsShutdown()) {
      Push(LT("残り時間が10を切ったため\n助っ人は呼べません。"));
    } else if (apdat_->player_->GetHelpersNum() == 0) {
      Push(LT("助っ人が１人もいません。"));
    } else {
      Push(CreateSubForm(TYPE_HELPER_SELECT));
    }
  }

  void GiveUp() {
    Pop();
    const Ref<Staff> copy = Battle().GetStaffRandom();
    Battle().GiveUp();  // first: its save would wait for a queued comment
    // The battle hands out a copy of a member, but the comment is spoken by the one it was made
    // from. If there is no copy, or the original is gone, giving up passes without a comment.
    if (const std::shared_ptr<Staff> speaker = copy ? copy->original_.lock() : nullptr) {
      EventData& comment = *dataMan_->eventData_[EventIds::EV_DEVELOP_GIVE_UP_STAFF_COMMENT];
      if (const Ref<SubForm> talk = comment.CreateEventForms(TalkData::TYPE_STAFF, speaker->uniqueId_, "")) {
        AppData::AddEventForm(talk);
      }
    }
  }

  void DrawDevelopCommandMenu(Graphics& g) {
    AppData::DrawMiniWindow(g, 200, isDebugStep_ ? 82 : 142, wipeRatio_);
    // Ends the clip of the window however the drawing is left.
    const Finally endWindow([&] { g.PopClip(); });
    for (int row = 0; row < CountRows(); ++row) DrawRow(g, row);
    DrawSubMenuCursor(g, ROW_X - 2, ROW_Y + ROW_PITCH * select_, drawsFinger_);
    // The debugging menu has no helper row for this number to stand beside.
    if (!isDebugStep_) Battle().DrawHelpersNum(g, 6, 44);
  }

  void DrawRow(Graphics& g, int row) {
    const Command command = CommandAt(row);
    const bool isLocked = command == COMMAND_HELPER && !KnowsHelpers();
    const int y = ROW_Y + ROW_PITCH * row;
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], ROW_X, y);
    const std::string caption = LT(isLocked ? UNKNOWN_MENU_STR : DEVELOP_COMMAND_MENU_STR[command]);
    constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    if (command == COMMAND_GIVE_UP) {
      g.SetColor(AppData::DEF_COLOR_RED);
      g.DrawStringBold(caption, 101, y + 13, AppData::DEF_COLOR_WHITE, CENTERED);
    } else {
      g.DrawString(caption, 101, y + 13, CENTERED, AppData::DEF_COLOR_WHITE);
    }
    // Shading marks auras and helpers as unavailable but does not block them: they can still be
    // chosen, and then the message says why they are refused.
    if (command < COMMAND_SETTINGS && !isLocked && !IsFighting()) Lib::FillRectAlpha(g, ROW_X, y, 168, ROW_H);
    // The touch carries the row, not the command, so it matches select_ in both forms of the menu.
    GameView::AddTouch(g, GameView::ID_LIST, ROW_X, y, 169, ROW_H, GameView::VALUE_SELECT | row);
  }

  const bool isDebugStep_;
};

Ref<SubForm> SubFormFactories::CreateDevelopCommandMenu(bool isDebug) {
  return New<SubFormDevelopCommandMenu>(isDebug);
}
