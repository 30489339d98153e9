#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/platform/Notifier.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/platform/PlatformBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Chooses the floor that builds the platform's contents, pays for them and starts the work.
class SubFormPlatformTeamSelect final : public SubForm {
 public:
  SubFormPlatformTeamSelect(PlatformContents contents, int cost, int knowledge)
      : SubForm(TYPE_PLATFORM_TEAM_SELECT), contents_(std::move(contents)), cost_(cost), knowledge_(knowledge) {}

 private:
  static constexpr int WIDTH = 228, CENTER = WIDTH / 2, ROW_X = 30, ROW_Y = 26, ROW_W = 169, ROW_H = 27, PITCH = 31;

  void InitMode() override { InitPlatformTeamSelect(); }
  void UpdateMode() override { UpdatePlatformTeamSelect(); }
  void DrawMode(Graphics& g) override { DrawPlatformTeamSelect(g); }
  bool Covers(const SubForm& lower) const override { return lower.type_ != TYPE_PLATFORM_DEVELOP_MENU; }

  void InitPlatformTeamSelect() { select_ = apdat_->save_->ints[AppData::SAVEI_LAST_PLATFORM_TEAM]; }

  void UpdatePlatformTeamSelect() {
    StepWipe();
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = Lib::Wrap(select_ + 1, 0, Room::FLOOR_MAX - 1);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = Lib::Wrap(select_ - 1, 0, Room::FLOOR_MAX - 1);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(select_);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  /// Empty when the floor can do the work.
  static std::string_view GetRefusal(const Room* room) {
    if (!room) return "<0>階はまだありません";
    if (room->GetStaffsNum() == 0) return "<0>階には誰もいません";
    if (room->IsInPlatformDevelop()) return "<0>階はﾌﾟﾗｯﾄﾌｫｰﾑ開発中です";
    if (room->IsInReinforce()) return "<0>階はｱｲﾃﾞｱ強化中です";
    return {};
  }

  void Choose(int floor) {
    const std::string_view refusal = GetRefusal(apdat_->player_->GetRoom(floor));
    if (!refusal.empty()) {
      Push(LT(refusal, floor + 1));
    } else if (apdat_->player_->UseMoney(cost_)) {
      StartDevelop(floor);
    } else {
      StartEventNoMoney(cost_);
    }
  }

  void StartDevelop(int floor) {
    Player& player = *apdat_->player_;
    apdat_->save_->ints[AppData::SAVEI_LAST_PLATFORM_TEAM] = floor;
    FastVector<PlatformContentData*> contents;
    for (PlatformContentData* content : contents_) contents.AddElement(content);
    player.StartPlatformDevelop(std::move(contents), floor, knowledge_);
    try {
      Lib::ConnectAccessCounter("pf_dev", Lib::COUNT_STATE_NUVRA_SERVICE);
    } catch (const Exception& failure) {
      Log::Info("access counter", failure);
    }
    ReserveAutoSave();
    apdat_->RemoveAllSubForms(false);
    formMan_->menuForm_->SelectDevelopMenu();
    Notifier::ReserveNotification(Notifier::TYPE_PLATFORM_DEV, player.GetPlatformDevelopTotalTimeMillis());
    dataMan_->eventData_[EventData::EV_PLATFORM_DEVELOP_START]->StartEvent();
  }

  void DrawPlatformTeamSelect(Graphics& g) const {
    AppData::DrawMiniWindow(g, WIDTH, 203, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawString(LT("ﾌﾟﾗｯﾄﾌｫｰﾑ開発のﾁｰﾑ選択"), CENTER, 8, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (int floor = 0; floor < Room::FLOOR_MAX; ++floor) DrawFloor(g, floor, ROW_Y + PITCH * floor);
    g.DrawString(LT("ﾚﾍﾞﾙが高いﾁｰﾑが適しています"), CENTER, 182, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    DrawSubMenuCursor(g, ROW_X - 2, ROW_Y + PITCH * select_);
  }

  void DrawFloor(Graphics& g, int floor, int y) const {
    const Room* room = apdat_->player_->GetRoom(floor);
    const bool hasStaff = room && room->GetStaffsNum() > 0;
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], ROW_X, y);
    if (hasStaff) DrawTeam(g, *room, floor, y);
    if (!GetRefusal(room).empty()) Lib::FillRectAlpha(g, ROW_X, y, ROW_W - 1, ROW_H);
    if (!hasStaff) {
      g.DrawString(LT(room ? "<0>階は空き部屋です" : "<0>階はありません", floor + 1), CENTER, y + 7,
                   Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    } else if (room->IsInReinforce()) {
      DrawBorderString(g, LT("ｱｲﾃﾞｱ強化中"), CENTER, y + 7, AppData::DEF_COLOR_WHITE, AppData::Rgb(89, 105, 147),
                       Graphics::ANCHOR_CENTER);
    }
    GameView::AddTouch(g, GameView::ID_LIST, ROW_X, y, ROW_W, ROW_H, GameView::VALUE_SELECT | floor,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
  }

  void DrawTeam(Graphics& g, const Room& room, int floor, int y) const {
    constexpr int FIGURE_PITCH = 8;
    {
      const ClipGuard clip(g, ROW_X, y + 1, ROW_W, ROW_H - 3);
      int x = 80 - FIGURE_PITCH * room.GetStaffsNum() / 2;
      for (const Ref<Staff>& staff : room.GetStaffsVector()) {
        Staff::DrawStaff(g, x, y + 29, RESHUMAN_SEB_WAIT_RIGHT, staff->staffData_->id_);
        x += FIGURE_PITCH;
      }
    }
    ResourceManager& common = *apdat_->resCom_;
    const int teamX = En() || Zh_CN() ? 125 : Zh() ? 124 : 128;
    AppData::DrawNumImage(g, floor + 1, RESCOM_SEB_NUM_MINI, teamX - 5, y + 9, Graphics::ANCHOR_RIGHT);
    common.DrawSeb(g, teamX - 5, y + 9, RESCOM_SEB_F);
    common.DrawSeb(g, Ko() ? teamX + 1 : teamX, Ko() ? y + 7 : y + 9, RESCOM_SEB_TEAM);
    common.DrawSeb(g, 147, y + 8, RESCOM_SEB_STAMINA_STR);
    AppData::DrawHorizontalMeter(g, RESCOM_SEB_HP_GAUGE, 166, y + 8, room.GetAllStaffsHpRatio());
  }

  const PlatformContents contents_;
  const int cost_, knowledge_;
};

Ref<SubForm> SubFormFactories::CreatePlatformTeamSelect(Array<PlatformContentData*> contents, int cost,
                                                        int platformKnowledgeValue) {
  return New<SubFormPlatformTeamSelect>(std::move(contents), cost, platformKnowledgeValue);
}
Ref<SubForm> NewSubFormPlatformTeamSelect() { return SubForm::CreatePlatformTeamSelect({}, 0, 0); }
