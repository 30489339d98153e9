/*
 * Runs a small dialog that describes one special command, shows how many are left and offers two
 * buttons: carry it out, or first look at what it concerns. command_ is fixed at construction and
 * selects the texts, the sprite frame and the screen that opens next. The information screen is
 * pushed on top, so the player comes back here, whereas Run() pops this dialog before it pushes
 * the command's own screen. Drawing follows the wipe that the update advances, and the buttons
 * wait until it is complete.
 */
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/Advert.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"

/// Offers to spend one stocked special command: a rest for all, an improvement or an advert.
class SubFormSpecialCommand final : public SubForm {
 public:
  explicit SubFormSpecialCommand(int command) : SubForm(TYPE_SPECIAL_COMMAND), command_(command) {}

 private:
  // The values double as positions of select_, from left to right as DrawSpecialCommand() places
  // the buttons; BUTTONS_NUM is the count for StepSelection().
  enum Button { BUTTON_RUN, BUTTON_INFORMATION, BUTTONS_NUM };
  using Texts = std::array<std::string_view, Player::SPECIAL_COMMAND_END>;
  // Indexed by command_, like the two tables below and the frames of the button sprite in
  // DrawScene(), so the order has to follow the SPECIAL_COMMAND_ values. A new command needs a
  // text in all three: std::array accepts a shorter list and leaves the rest as empty views, and
  // at() throws just for an index past the end.
  static constexpr Texts SPECIAL_COMMAND_NAMES{"全員回復", "改良する", "広告をうつ"};
  static constexpr Texts SPECIAL_COMMAND_DESCRIPTIONS{"社員全員で休憩に入り\n体力をフル回復します。",
                                                      "リーダーがゲームの\n改良に挑みます。",
                                                      "効果的な宣伝を行って\nＤＬ数アップを狙います"};
  static constexpr Texts SPECIAL_BUTTON_NAMES{"体力確認", "ﾘｰﾀﾞｰ確認", "ｹﾞｰﾑ詳細"};
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitSpecialCommand(); }
  void UpdateMode() override { UpdateSpecialCommand(); }
  void DrawMode(Graphics& g) override { DrawSpecialCommand(g); }

  void InitSpecialCommand() {
    wipeFrame_ = 0;
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateSpecialCommand() {
    EaseWipe(wipeFrame_, 0);
    StepSelection(*canvas_, select_, BUTTONS_NUM, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == BUTTON_INFORMATION ? OpenInformation() : Run();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  // For an improvement this shows the leader's status; with no leader the press has no effect.
  void OpenInformation() {
    if (command_ == Player::SPECIAL_COMMAND_AD) {
      Push(CreateReleasedGameDetail(0));
    } else if (command_ == Player::SPECIAL_COMMAND_REST) {
      Push(CreateSubForm(TYPE_STAFF_STATE_LIST));
    } else if (const Ref<Staff> leader = apdat_->player_->GetLeader()) {
      Push(CreateStaffStatus(leader, STAFF_STATUS_STEP_NORMAL));
    }
  }

  // A member without a room doesn't count, however low the stamina.
  bool IsAnybodyTired() const {
    return std::ranges::any_of(apdat_->player_->staffs_.Elements(),
                               [](const Ref<Staff>& member) { return member->room_ && member->GetHpRatio() < 100; });
  }

  void Run() {
    Player& player = *apdat_->player_;
    // Has to stay ahead of ExecReleaseOptionEvent(), so that a rest nobody needs is refused before
    // the command is carried out, and the dialog stays open.
    if (command_ == Player::SPECIAL_COMMAND_REST && !IsAnybodyTired()) {
      Push(LT("全員の体力が最大です。"));
      return;
    }
    player.ExecReleaseOptionEvent(command_);
    ReserveAutoSave();  // the save waits below the screen that opens now, and so holds what the order brings
    Pop();
    if (command_ == Player::SPECIAL_COMMAND_AD) {
      player.BitOn(Player::FLAG_ADVERT_EXECUTED);
      Push(CreateSubForm(TYPE_ADVERT));
    } else if (command_ == Player::SPECIAL_COMMAND_IMPROVEMENT) {
      player.BitOn(Player::FLAG_IMPROVEMENT_EXECUTED);
      Push(CreateImprovement(apdat_->proposal_));
    } else {
      Push(CreateSubForm(TYPE_ALL_REST));
    }
  }

  void DrawSpecialCommand(Graphics& g) {
    {
      AppData::DrawMiniWindow(g, 200, 152, wipeRatio_);
      // DrawMiniWindow() leaves a clip set, which this removes at the end of the block. The
      // buttons have to come after that, because they are placed at y 155, below the window's
      // height of 152.
      const Finally unclip([&] { g.PopClip(); });
      DrawScene(g);
      DrawDescription(g);
    }
    if (wipeRatio_ < 100) return;
    DrawCommandButton(g, LT("実施"), 52, BUTTON_RUN);
    DrawCommandButton(g, LT(SPECIAL_BUTTON_NAMES.at(command_)), 148, BUTTON_INFORMATION);
    if (command_ != Player::SPECIAL_COMMAND_AD) return;
    DrawBottomTextBox(g, LT("いまの社長なら +<0>％以上", GetSureAdvertRise()), 185, 200, AppData::DEF_COLOR_BLACK);
  }

  void DrawScene(Graphics& g) {
    Player& player = *apdat_->player_;
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 3, 32, 194);
    player.DrawAvatar(g, 39, 98);
    player.DrawLeader(g, 164, 98, RESHUMAN_SEB_WAIT_DOWN, frame_);
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, 5);
    g.DrawString(LT("特別なｺﾏﾝﾄﾞ"), 100, 18, CENTERED, AppData::DEF_COLOR_WHITE);

    resEvents_->DrawSeb(g, 67, 34, HAPPY_SEB_FRAME);
    g.DrawString(LT(SPECIAL_COMMAND_NAMES.at(command_)), 100, 40, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_DARK_BROWN);
    apdat_->resGame_->DrawSeb(g, 84, 58, RESGAME_SEB_RELEASE_EVENT_BUTTON, command_);
    AppData::DrawNumImage(g, player.GetReleaseOptionEventNum(command_), RESCOM_SEB_NUM4, 87, 60, Graphics::ANCHOR_LEFT);
  }

  void DrawDescription(Graphics& g) {
    {
      // The blend mode ends with this block, so the description is written over the box in the
      // mode that was set before.
      const RenderModeGuard blend(g, Graphics::OP_ADD, 224, 31);
      DrawBox(g, 5, 102, 190, 44, AppData::Rgb(39, 119, 153), AppData::Rgb(190, 223, 248));
    }
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT(SPECIAL_COMMAND_DESCRIPTIONS.at(command_)), 5, 102, 190, 44, CENTERED, 5);
  }

  void DrawCommandButton(Graphics& g, std::string_view caption, int x, Button button) {
    DrawMeetingButton(g, caption, x, 155, 90, button, select_ == button, false, -14);
  }

  const int command_;  // one of the company's SPECIAL_COMMAND_
  int wipeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateSpecialCommand(int commandType) { return New<SubFormSpecialCommand>(commandType); }
