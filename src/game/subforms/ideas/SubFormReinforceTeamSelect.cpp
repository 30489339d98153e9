/*
 * Offers the floors for a reinforcement, explains why a floor can't take it, and starts the work
 * on one that can. The bonuses and the duration are worked out once at init and then only drawn.
 * Choose makes the checks; StartWork begins the reinforcement, saves and pushes the start scene.
 * Floors count from 0 in the code and from 1 in the messages, hence the floor + 1.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Reinforce.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "game/subforms/widgets/TeamRows.h"

/// The floor that reinforces an idea. Choosing one uses the item up and starts the work.
class SubFormReinforceTeamSelect final : public SubForm {
 public:
  SubFormReinforceTeamSelect(IdeaData* idea, ItemData* item)
      : SubForm(TYPE_REINFORCE_TEAM_SELECT), idea_(idea), item_(item) {}

 private:
  /// What keeps a floor from taking the work.
  struct Occupation {
    int flag;
    std::string_view label, refusal;
  };
  // The order is a priority: the first entry whose flag is set gives both the label in the row and
  // the refusal after a choice.
  static constexpr Occupation OCCUPATIONS[] = {
      {Room::FLAG_PLANNING, "企画中", "<0>階は企画中です"},
      {Room::FLAG_PLATFORM_DEVELOP, "ﾌﾟﾗｯﾄﾌｫｰﾑ開発中", "<0>階はﾌﾟﾗｯﾄﾌｫｰﾑ開発中です"},
      {Room::FLAG_REINFORCING, "ｱｲﾃﾞｱ強化中", "<0>階はｱｲﾃﾞｱ強化中です"},
  };
  static constexpr int FLOORS = Room::FLOOR_MAX;
  static constexpr int WIDTH = 228, CENTER_X = WIDTH / 2;

  Player& Company() const { return *apdat_->player_; }
  // Returns a reference into the save data, so assigning to it changes what the next save stores.
  int& LastTeam() const { return apdat_->save_->ints[AppData::SAVEI_LAST_REINFORCE_TEAM]; }

  /// Null for an idle floor.
  static const Occupation* OccupationOf(const Room& room) {
    const auto found = std::ranges::find_if(OCCUPATIONS, [&](const Occupation& work) { return room.Check(work.flag); });
    return found == std::end(OCCUPATIONS) ? nullptr : found;
  }

  void InitMode() override {
    // The saved number is forced into range, because select_ is used directly as an index into
    // bonuses_.
    select_ = std::clamp(LastTeam(), 0, FLOORS - 1);
    for (int floor = 0; floor < FLOORS; ++floor) bonuses_[floor] = Company().GetReinforceTeamSuccessRate(floor);
    // The time depends on the item and the idea but not on the floor, so one text serves all rows.
    duration_ =
        DescribeReinforceTime(Reinforce::GetRequiredTime(item_, idea_), "<0>時間かかります", "<0>時間<1>分かかります");
  }

  void UpdateMode() override {
    EaseWipe(wipeFrame_);
    StepSelection(*canvas_, select_, FLOORS, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Choose(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Choose(int floor) {
    // The order of the checks matters. A floor that doesn't exist yet gives null, which must be
    // ruled out before its staff and flags are read. The company-wide count comes last, so its
    // message appears only for a floor that could otherwise take the work.
    const Room* room = Company().GetRoom(floor);
    if (!room) {
      Push(LT("<0>階はまだありません", floor + 1));
    } else if (room->GetStaffsNum() == 0) {
      Push(LT("<0>階には誰もいません", floor + 1));
    } else if (const Occupation* work = OccupationOf(*room)) {
      Push(LT(work->refusal, floor + 1));
    } else if (Company().CountFreeTeams() < Player::FREE_TEAMS_NEEDED) {
      Push(LT("ｹﾞｰﾑ開発ﾁｰﾑが1ﾁｰﾑは必要です"));
    } else {
      StartWork(floor);
    }
  }

  void StartWork(int floor) {
    LastTeam() = floor;
    const Ref<Reinforce> reinforce = Company().StartReinforce(idea_, floor, item_);
    // Saves after both changes, so the stored game has the chosen floor as well as the started
    // work.
    apdat_->AutoSave();
    Lib::ConnectAccessCounter("refine", Lib::COUNT_STATE_NUVRA_SERVICE);
    Push(CreateReinforceStart(reinforce, Company().GetRoom(floor)));
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, WIDTH, 223, wipeRatio_);
    // The window's clip stays in force for everything below, the cursor included, and is popped
    // when the method ends.
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawString(LT("ｱｲﾃﾞｱの強化のﾁｰﾑ選択"), CENTER_X, 8, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (int floor = 0; floor < FLOORS; ++floor) DrawFloor(g, floor);
    DrawProspects(g);
    DrawSubMenuCursor(g, TEAM_ROW_X - 2, TeamRowY(select_));
  }

  void DrawFloor(Graphics& g, int floor) const {
    const Room* room = Company().GetRoom(floor);
    // A floor without a room has no flags to look up, so it gets no label.
    const Occupation* work = room ? OccupationOf(*room) : nullptr;
    DrawTeamRow(g, floor, work ? std::optional(work->label) : std::nullopt, wipeRatio_ >= 100);
  }

  void DrawProspects(Graphics& g) const {
    constexpr int Y = 185;
    // The item's chance and the floor's bonus are shown side by side, not added: 60 and 5 read as
    // 60% and +5%. The bonus follows the cursor, since it is looked up by select_.
    const std::string rate = LT("<0>%", item_->reinforceRate_), bonus = LT("+<0>％", bonuses_[select_]);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // English puts the parts into one centred line; otherwise the numbers are right-aligned at
    // fixed places, so they don't shift as their digits change.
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

Ref<SubForm> SubFormFactories::CreateReinforceTeamSelect(IdeaData* idea, ItemData* item) {
  return New<SubFormReinforceTeamSelect>(idea, item);
}
