#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm2.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The floor that reinforces an idea. Choosing one uses the item up and starts the work.
class SubFormReinforceTeamSelect final : public SubForm2 {
 public:
  SubFormReinforceTeamSelect(IdeaData* idea, ItemData* item)
      : SubForm2(TYPE_REINFORCE_TEAM_SELECT), idea_(idea), item_(item) {}

 private:
  /// What keeps a floor from taking the work.
  struct Occupation {
    int flag;
    std::string_view label, refusal;
  };
  static constexpr Occupation OCCUPATIONS[] = {
      {Room::FLAG_PLANNING, "企画中", "<0>階は企画中です"},
      {Room::FLAG_PLATFORM_DEVELOP, "ﾌﾟﾗｯﾄﾌｫｰﾑ開発中", "<0>階はﾌﾟﾗｯﾄﾌｫｰﾑ開発中です"},
      {Room::FLAG_REINFORCING, "ｱｲﾃﾞｱ強化中", "<0>階はｱｲﾃﾞｱ強化中です"},
  };
  static constexpr int FREE_TEAMS_NEEDED = 2;  // one is left to develop games
  static constexpr int FLOORS = Room::FLOOR_MAX;
  static constexpr int WIDTH = 228, CENTER_X = WIDTH / 2, ROW_X = 30, ROW_W = 169, ROW_H = 27;

  Player& Company() const { return *apdat_->player_; }
  int& LastTeam() const { return apdat_->save_->ints[AppData::SAVEI_LAST_REINFORCE_TEAM]; }
  static int RowY(int floor) { return 26 + 31 * floor; }

  /// Null for an idle floor.
  static const Occupation* OccupationOf(const Room& room) {
    const auto found = std::ranges::find_if(OCCUPATIONS, [&](const Occupation& work) { return room.Check(work.flag); });
    return found == std::end(OCCUPATIONS) ? nullptr : found;
  }

  /// A floor that plans will soon be free again.
  int CountFreeTeams() const {
    return static_cast<int>(std::ranges::count_if(Company().rooms_, [](const auto& room) {
      return room->GetStaffsNum() > 0 && !room->IsInPlatformDevelop() && !room->IsInReinforce();
    }));
  }

  void InitMode() override {
    select_ = std::clamp(LastTeam(), 0, FLOORS - 1);
    for (int floor = 0; floor < FLOORS; ++floor) bonuses_[floor] = Company().GetReinforceTeamSuccessRate(floor);
    duration_ =
        DescribeReinforceTime(Reinforce::GetRequiredTime(item_, idea_), "<0>時間かかります", "<0>時間<1>分かかります");
  }

  void UpdateMode() override {
    EaseWipe(wipeFrame_);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % FLOORS;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + FLOORS - 1) % FLOORS;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Choose(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Choose(int floor) {
    const Room* room = Company().GetRoom(floor);
    darken_ = true;
    if (!room) {
      Push(LT("<0>階はまだありません", floor + 1));
    } else if (room->GetStaffsNum() == 0) {
      Push(LT("<0>階には誰もいません", floor + 1));
    } else if (const Occupation* work = OccupationOf(*room)) {
      Push(LT(work->refusal, floor + 1));
    } else if (CountFreeTeams() < FREE_TEAMS_NEEDED) {
      Push(LT("ｹﾞｰﾑ開発ﾁｰﾑが1ﾁｰﾑは必要です"));
    } else {
      StartWork(floor);
    }
  }

  void StartWork(int floor) {
    LastTeam() = floor;
    const Ref<Reinforce> reinforce = Company().StartReinforce(idea_, floor, item_);
    apdat_->AutoSave();
    try {
      Lib::ConnectAccessCounter("refine", Lib::COUNT_STATE_NUVRA_SERVICE);
    } catch (const Exception& failure) {
      Log::Info("access counter", failure);
    }
    Push(CreateReinforceStart(reinforce, Company().GetRoom(floor)));
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, WIDTH, 223, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawString(LT("ｱｲﾃﾞｱの強化のﾁｰﾑ選択"), CENTER_X, 8, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (int floor = 0; floor < FLOORS; ++floor) DrawFloor(g, floor, RowY(floor));
    DrawProspects(g);
    DrawSubMenuCursor(g, 28, RowY(select_));
  }

  void DrawFloor(Graphics& g, int floor, int y) const {
    Room* room = Company().GetRoom(floor);
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], ROW_X, y);
    if (room && room->GetStaffsNum() > 0) {
      DrawMembers(g, *room, y);
      DrawCondition(g, *room, floor, y);
      if (const Occupation* work = OccupationOf(*room)) DrawOccupation(g, *work, y);
    } else {
      g.DrawString(LT(room ? "<0>階は空き部屋です" : "<0>階はありません", floor + 1), CENTER_X, y + 7,
                   Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
      Lib::FillRectAlpha(g, ROW_X, y, ROW_W, ROW_H);
    }
    if (wipeRatio_ < 100) return;
    GameView::AddTouch(g, GameView::ID_LIST, ROW_X, y, ROW_W, ROW_H, GameView::VALUE_SELECT | floor,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
  }

  static void DrawMembers(Graphics& g, const Room& room, int y) {
    constexpr int PITCH = 8;
    const ClipGuard heads(g, ROW_X, y + 8, ROW_W, 16);
    int x = 80 - PITCH * room.GetStaffsNum() / 2;
    for (const Ref<Staff>& staff : room.staffs_) {
      if (!staff) continue;
      Staff::DrawStaff(g, x, y + 29, RESHUMAN_SEB_WAIT_RIGHT, staff->staffData_->id_);
      x += PITCH;
    }
  }

  /// From right to left.
  void DrawCondition(Graphics& g, Room& room, int floor, int y) const {
    int x = 165;
    const auto prepend = [&](int seb, int top) {
      x -= CommonSeb(seb).GetSprite(0, 0).W;
      CommonSeb(seb).Draw(g, x--, top);
    };
    AppData::DrawHorizontalMeter(g, RESCOM_SEB_HP_GAUGE, 166, y + 8, room.GetAllStaffsHpRatio());
    prepend(RESCOM_SEB_STAMINA_STR, y + 8);
    prepend(RESCOM_SEB_TEAM, y + 10);
    prepend(RESCOM_SEB_F, y + 10);
    AppData::DrawNumImage(g, floor + 1, RESCOM_SEB_NUM_MINI, x, y + 10, Graphics::ANCHOR_RIGHT);
  }

  static void DrawOccupation(Graphics& g, const Occupation& work, int y) {
    Lib::FillRectAlpha(g, ROW_X, y, ROW_W, ROW_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LT(work.label), CENTER_X, y + 7, AppData::Rgb(89, 105, 147), Graphics::ANCHOR_CENTER);
  }

  void DrawProspects(Graphics& g) const {
    constexpr int Y = 185;
    const std::string rate = LT("<0>%", item_->reinforceRate_), bonus = LT("+<0>％", bonuses_[select_]);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (AppData::IsEn()) {
      g.DrawString(LT("成功確率") + " " + rate + " " + bonus, CENTER_X, Y, Graphics::ANCHOR_CENTER);
    } else {
      g.DrawString(LT("成功確率"), 73, Y);
      g.DrawString(rate, 152, Y, Graphics::ANCHOR_RIGHT);
      g.DrawString(bonus, 194, Y, Graphics::ANCHOR_RIGHT);
    }
    g.DrawString(duration_, CENTER_X, 203, Graphics::ANCHOR_CENTER);
  }

  IdeaData* const idea_;
  ItemData* const item_;
  std::array<int, FLOORS> bonuses_{};  // percent that each floor adds to the item's chance
  std::string duration_;
  int wipeFrame_ = 0;
};

Ref<SubForm> SubForm2::CreateReinforceTeamSelect(IdeaData* idea, ItemData* item) {
  return New<SubFormReinforceTeamSelect>(idea, item);
}
Ref<SubForm> NewSubFormReinforceTeamSelect() { return SubForm2::CreateReinforceTeamSelect(nullptr, nullptr); }
