/*
 * Fills one slot of the president's schedule with an activity picked from at most three random
 * offers. Opening the form builds the offers; each update steps the selection and passes a
 * confirmed one to Choose, which pays for it and starts it, or opens the change menu for a change
 * of clothes. That menu stays referenced in form_, and its result later closes this form too.
 * Updating and drawing both index offers_ with select_, so the list must not be empty and select_
 * must stay below its length.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/president/ScheduleSubForm.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// The activities on offer for an empty slot of the president's schedule.
class SubFormScheduleSetting final : public ScheduleSubForm {
 public:
  explicit SubFormScheduleSetting(int slot) : ScheduleSubForm(TYPE_SCHEDULE_SETTING) { focus_ = slot; }

 private:
  static constexpr int MOST_OFFERS = 3;
  static constexpr int WINDOW_W = 200, FIRST_ROW_Y = 38, ROW_PITCH = 32;

  void InitMode() override { offers_ = GetScheduleList(); }
  void UpdateMode() override { UpdateScheduleSetting(); }
  void DrawMode(Graphics& g) override { DrawScheduleSetting(g); }

  Array<ScheduleData*> GetScheduleList() const {
    Array<ScheduleData*> offers;
    for (ScheduleData* schedule : dataMan_->scheduleData_) {
      if (schedule->IsRunning() || !schedule->CheckTerms() || IsExcluded(*schedule)) continue;
      // A roll equal to the rate still passes: with a rate of 40, a 40 gets in and a 41 does not.
      const int roll = Lib::Random(101);
      if (roll <= schedule->terms_[ScheduleData::TERMS_RATE]) offers.push_back(schedule);
    }
    // Surplus offers go from random places, so the ones left keep their order in the table.
    while (offers.Length() > MOST_OFFERS) {
      const int dropped = AppData::Random(offers.Length());
      offers.erase(offers.begin() + dropped);
    }
    // The reserve goes in without asking IsExcluded, because the rest of the form reads
    // offers_[select_] without testing for an empty list.
    if (offers.empty()) {
      Lib::Log("getScheduleList: リストが空なので、予備のｽｹｼﾞｭｰﾙを入れる");
      offers.push_back(dataMan_->scheduleData_[ScheduleData::RESERVE_SCHEDULE_ID]);
    }
    StartEvent(EventIds::EV_FIRST_PRESIDENT_SCHEDULE_SELECT);
    return offers;
  }

  bool IsExcluded(const ScheduleData& schedule) const {
    const Player& player = *apdat_->player_;
    bool isTypeChanging = false, isChangingClothes = false;
    for (const ScheduleData* planned : player.schedules_) {
      if (!planned) continue;
      isTypeChanging |= planned->IsAvatarTypeChange();
      // A planned change of avatar type does not count as a change of clothes, even if it carries
      // that flag.
      isChangingClothes |= !planned->IsAvatarTypeChange() && planned->Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES);
    }
    const bool canChangeClothes = President().ageGroup_ >= Avatar::AGE_GROUP_ADULT && !isChangingClothes;
    if (schedule.Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES) && !canChangeClothes) return true;
    if (schedule.IsAvatarTypeChange() && (isTypeChanging || schedule.GetChangeAvatarType() == President().type_))
      return true;
    // The reserve is held back while two or more slots are empty; with one left it may be offered.
    return schedule.id_ == ScheduleData::RESERVE_SCHEDULE_ID && player.GetEmptySchedulesNum() >= 2;
  }

  void UpdateScheduleSetting() {
    if (form_ && form_->GetResult() == RESULT_STARTED) {
      Pop();
      return;
    }
    AnimateWindow();
    CommonSeb(RESCOM_SEB_COIN).Frame();
    dialog_ = nullptr;
    StepRows(offers_.Length());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(*offers_[select_]);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Choose(const ScheduleData& schedule) {
    if (schedule.Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES)) {
      // It is paid for when the part is chosen.
      if (!CheckScheduleCost(schedule)) return;
      form_ = CreateChangeMenu(schedule.id_, focus_);
      Push(form_);
    } else if (PaySchedule(schedule)) {
      StartSchedule(schedule);
      // `schedule` refers to an entry of the data table, not to an element of offers_, so it
      // outlives the old list. The new list may be shorter: with select_ at 2 and a single offer,
      // the next line sets 0.
      offers_ = GetScheduleList();
      select_ = std::min(select_, offers_.Length() - 1);
      AnnounceSchedule(schedule);
      Pop();
    }
  }

  void DrawScheduleSetting(Graphics& g) {
    {
      AppData::DrawMiniWindow(g, WINDOW_W, 151, wipeRatio_);
      // Pops the window's clip at the end of the block. The early return still draws inside the
      // clip, while a fully open window is drawn after it is gone.
      const Finally endWindow([&] { g.PopClip(); });
      if (wipeRatio_ < 100) return DrawOffers(g);
    }
    // The figure and the icons reach beyond the open window.
    DrawOffers(g);
    for (int i = 0; i < offers_.Length(); ++i) {
      if (offers_[i]->icon_ == -1) continue;
      apdat_->resCom_->DrawSeb(g, -4, 36 + ROW_PITCH * i, RESCOM_SEB_PRESIDENT_TRAINING_ICON, offers_[i]->icon_);
    }
  }

  void DrawOffers(Graphics& g) const {
    AppData::DrawMiniStatus(g, WINDOW_W);
    g.DrawString(LT("スケジュール設定"), 26, 15, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
    DrawFacingAvatar(g, President(), 187, 34, true);
    DrawHearts(g, President().GetParam(Avatar::PARAM_ENERGY), Avatar::ENERGY_MAX, 125, 17);
    for (int i = 0; i < offers_.Length(); ++i) {
      const int top = FIRST_ROW_Y + ROW_PITCH * i;
      DrawPlate(g, top);
      g.DrawString(LT(offers_[i]->name_), 26, top + 8, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
      DrawScheduleCost(g, *offers_[i], 182, top + 9, i == select_);
      AddPlateTouch(g, top, i, TouchOption::FLAG_MARKER);
    }
    if (drawCursor_) DrawPlateCursor(g, FIRST_ROW_Y + ROW_PITCH * select_);

    const std::string label = LT("所要時間"), minutes = LT("<0>分", offers_[select_]->time_ / 60);
    // Centres label and minutes as one line with a gap of 11 pixels. Widths of 40 and 25 give half
    // = 38, so the label spans 62 to 102 and the minutes 113 to 138.
    const int half = (g.StringWidth(label) + g.StringWidth(minutes) + 11) / 2;
    g.DrawString(label, WINDOW_W / 2 - half, 134, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_PALE_BLUE);
    g.DrawString(minutes, WINDOW_W / 2 + half, 134, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_WHITE);
  }

  Array<ScheduleData*> offers_;
};

Ref<SubForm> SubFormFactories::CreateScheduleSetting(int focus) { return New<SubFormScheduleSetting>(focus); }
