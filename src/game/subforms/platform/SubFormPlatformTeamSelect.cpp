/*
 * Picks the floor that will do platform work whose contents, cost and knowledge value are fixed
 * when the form is made. The keys move `select_` over the floors, Choose() tests the floor, the
 * number of free teams and the money in that order, and StartDevelop() records the choice and sets
 * the work going. GetRefusal() serves both the choice and the drawn rows, so a floor shown as
 * available is one that Choose() accepts as a floor.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/platform/Notifier.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/platform/PlatformBoxes.h"
#include "game/subforms/widgets/TeamRows.h"
#include "resources/ResCom.h"

/// Chooses the floor that builds the platform's contents, pays for them and starts the work.
class SubFormPlatformTeamSelect final : public SubForm {
 public:
  SubFormPlatformTeamSelect(PlatformContents contents, int cost, int knowledge)
      : SubForm(TYPE_PLATFORM_TEAM_SELECT), contents_(std::move(contents)), cost_(cost), knowledge_(knowledge) {}

 private:
  static constexpr int WIDTH = 228, CENTER = WIDTH / 2;

  void InitMode() override { InitPlatformTeamSelect(); }
  void UpdateMode() override { UpdatePlatformTeamSelect(); }
  void DrawMode(Graphics& g) override { DrawPlatformTeamSelect(g); }
  bool Covers(const SubForm& lower) const override { return lower.type_ != TYPE_PLATFORM_DEVELOP_MENU; }

  // Begins on the floor that StartDevelop() stored last, a number counted from 0.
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
    // The missing room must be ruled out first, since the other tests look inside it. When several
    // reasons apply, the first one is given. `<0>` is left for Choose() to fill with the floor
    // number.
    if (!room) return "<0>階はまだありません";
    if (room->GetStaffsNum() == 0) return "<0>階には誰もいません";
    if (room->IsInPlatformDevelop()) return "<0>階はﾌﾟﾗｯﾄﾌｫｰﾑ開発中です";
    if (room->IsInReinforce()) return "<0>階はｱｲﾃﾞｱ強化中です";
    return {};
  }

  void Choose(int floor) {
    const std::string_view refusal = GetRefusal(apdat_->player_->GetRoom(floor));
    // Payment is the last condition because it spends the money; the refusals before it leave the
    // balance untouched. Floors count from 0 inside and from 1 in messages, so index 2 is reported
    // as floor 3.
    if (!refusal.empty()) {
      Push(LT(refusal, floor + 1));
    } else if (apdat_->player_->CountFreeTeams() < Player::FREE_TEAMS_NEEDED) {
      Push(LT("ｹﾞｰﾑ開発ﾁｰﾑが1ﾁｰﾑは必要です"));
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
    // The contents are copied because `contents_` is const; the vector made here is then handed
    // over to the player.
    for (PlatformContentData* content : contents_) contents.AddElement(content);
    player.StartPlatformDevelop(std::move(contents), floor, knowledge_);
    Lib::ConnectAccessCounter("pf_dev", Lib::COUNT_STATE_NUVRA_SERVICE);
    ReserveAutoSave();
    apdat_->RemoveAllSubForms(false);
    formMan_->menuForm_->SelectDevelopMenu();
    // Has to follow StartPlatformDevelop(), so that the time asked for is that of the development
    // just begun.
    Notifier::ReserveNotification(Notifier::TYPE_PLATFORM_DEV, player.GetPlatformDevelopTotalTimeMillis());
    StartEvent(EventIds::EV_PLATFORM_DEVELOP_START);
  }

  void DrawPlatformTeamSelect(Graphics& g) const {
    AppData::DrawMiniWindow(g, WIDTH, 203, wipeRatio_);
    // Takes away the clip left by the window above, whichever way the function ends.
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawString(LT("ﾌﾟﾗｯﾄﾌｫｰﾑ開発のﾁｰﾑ選択"), CENTER, 8, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (int floor = 0; floor < Room::FLOOR_MAX; ++floor) DrawTeamRow(g, floor, GetOccupation(floor));
    g.DrawString(LT("ﾚﾍﾞﾙが高いﾁｰﾑが適しています"), CENTER, 182, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    DrawSubMenuCursor(g, TEAM_ROW_X - 2, TeamRowY(select_));
  }

  // There are three outcomes: no value for a floor that can work, the label for one busy
  // strengthening ideas, and an empty text for other refusals, such as a floor without staff. An
  // empty text therefore still means unavailable.
  std::optional<std::string_view> GetOccupation(int floor) const {
    const Room* room = apdat_->player_->GetRoom(floor);
    if (GetRefusal(room).empty()) return std::nullopt;
    return room && room->IsInReinforce() ? "ｱｲﾃﾞｱ強化中" : "";
  }

  const PlatformContents contents_;
  const int cost_, knowledge_;
};

Ref<SubForm> SubFormFactories::CreatePlatformTeamSelect(Array<PlatformContentData*> contents, int cost,
                                                        int platformKnowledgeValue) {
  return New<SubFormPlatformTeamSelect>(std::move(contents), cost, platformKnowledgeValue);
}
