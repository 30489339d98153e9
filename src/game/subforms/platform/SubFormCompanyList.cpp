/*
 * Lists the companies that may join the player's platform and lets the player win one or deepen
 * the friendship. Approach checks the price, and if staff have to leave it asks first; Win then
 * pays, contracts the company if it is new and raises its friendliness. The form that presents the
 * win is kept in form_, and its return makes the list rebuild. Asking and paying each work out the
 * leaving staff anew, so both rely on the waiting list being the same.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/CompanyBox.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Wins companies for the own platform, and raises their friendliness, for stamina and waiting staff.
class SubFormCompanyList final : public SubForm {
 public:
  SubFormCompanyList() : SubForm(TYPE_COMPANY_LIST) {}

 private:
  // Positions within each entry of GetRequireStaffs: which staff data is wanted, and how many of
  // them.
  enum RequiredStaff : int { STAFF_DATA_ID, STAFF_COUNT };
  static constexpr int ROWS = 6, LIST_X = 20, LIST_Y = 68, LIST_W = 202, ROW_H = 19, PITCH = 21;
  static constexpr int LIST_H = (ROWS - 1) * PITCH + ROW_H;

  void InitMode() override { InitCompanyList(); }
  void UpdateMode() override { UpdateCompanyList(); }
  void DrawMode(Graphics& g) override { DrawCompanyList(g); }

  // Null when select_ fits no row, as in an empty list; callers have to check.
  Ref<Company> Selected() const { return Lib::CheckLength(companies_, select_) ? companies_[select_] : nullptr; }

  void InitCompanyList() {
    platform_ = apdat_->player_->GetMyPlatformData();
    // Win and DrawTitle use platform_ unchecked, so the screen must not open without one.
    if (!platform_) throw ArgumentOutOfRangeException("partners without a platform");
    numMaxViewW_ = 1;
    numMaxViewH_ = ROWS;
    mode_ = COMPANY_BOX_TYPE_FRIENDLY;
    RefreshCompanyList();
    StartEvent(EventIds::EV_FIRST_CONPAMY_LIST_SELECT);
  }

  // Companies at full friendliness go to the end and the rest keep their order: with A full, A B C
  // becomes B C A. The cursor stays on its row number, so it may point at another company
  // afterwards.
  void RefreshCompanyList() {
    companies_.clear();
    std::ranges::copy_if(apdat_->companyList_, std::back_inserter(companies_), &Company::IsDisplay);
    std::ranges::stable_partition(companies_, [](const Ref<Company>& company) { return !company->IsFriendlyMax(); });
    numElements_ = numMaxElements_ = companies_.Length();
  }

  void UpdateCompanyList() {
    if (std::exchange(form_, nullptr)) RefreshCompanyList();
    const Ref<SubForm> farewell = std::exchange(dialog_, nullptr);
    // The dialog doesn't carry the company, so the cursor must still be on the row that Approach
    // asked about.
    if (farewell && farewell->GetResult() == AppData::YES) return Win(Selected());
    CommonSeb(RESCOM_SEB_COIN).Frame();
    CommonSeb(RESCOM_SEB_NEW).Frame();
    ScrollList(ROW_H, PITCH - ROW_H);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Approach(Selected());
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->player_->NoteMenuLeft(Player::MENU_COMPANY);
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_CHANGE)) {
      // Steps through the display modes and wraps around to the first.
      mode_ = (mode_ + 1) % COMPANY_BOX_TYPE_END;
    }
  }

  // Companies that can't be improved here are passed over without a message. The order matters
  // below: ChooseLeavers may only run once CheckRequireStaffs has passed, and Win checks nothing
  // again.
  void Approach(const Ref<Company>& company) {
    if (!company || company->IsFriendlyMax() || company->type_ == Company::TYPE_FRIEND) return;
    if (!apdat_->player_->CheckStamina(company->GetCost())) {
      Push(LT("スタミナが足りません"));
    } else if (!company->CheckRequireStaffs()) {
      Push(LT("必要なスタッフが足りません。 "));
    } else if (const Array<Ref<Staff>> leavers = ChooseLeavers(*company); !leavers.empty()) {
      AskToPart(leavers, company->GetName());
    } else {
      Win(company);
    }
  }

  /// Those whom the company wants, in the order of their places.
  Array<Ref<Staff>> ChooseLeavers(const Company& company) const {
    Array<Ref<Staff>> leavers;
    for (const Array<int>& need : company.GetRequireStaffs()) {
      // Kept in a variable so that both iterators below belong to the same array.
      const Array<Ref<Staff>> waiting = apdat_->player_->GetSubStaffList(need[STAFF_DATA_ID]).ToArray();
      // Takes the first ones waiting, without a bounds check; too few of them would run past the
      // end.
      leavers.insert(leavers.end(), waiting.begin(), waiting.begin() + need[STAFF_COUNT]);
    }
    return leavers;
  }

  void AskToPart(const Array<Ref<Staff>>& leavers, const std::string& companyName) {
    std::string names;
    for (const Ref<Staff>& staff : leavers) {
      names += (names.empty() ? "" : ", ") + staff->GetLastName() + " Lv" + std::to_string(staff->level_);
    }
    // The tab separates the texts for the two placeholders: the joined names go into the first,
    // the company into the second. No is the default, as the staff leave for good.
    Push(LT("<co=0066CC><0></co>と\nお別れして、<1>へ\n送り出しますか？", names + "\t" + companyName),
         LT("はい\tいいえ"), AppData::NO);
  }

  void Pay(const Company& company) const {
    Player& player = *apdat_->player_;
    player.UseStamina(company.GetCost());
    // The loop runs over a separate array, so removing people from the player's lists doesn't
    // disturb it. Each has to leave both lists, the waiting one and the full one.
    for (const Ref<Staff>& staff : ChooseLeavers(company)) {
      player.RemoveSubStaff(staff);
      player.staffs_.RemoveElement(staff);
    }
  }

  // Paying comes first, so the price is the one agreed on before PlusFriendly changes the company.
  // Only a company without a contract is added to the player's list and tied to the platform; a
  // later win just raises friendliness.
  void Win(const Ref<Company>& company) {
    Pay(*company);
    if (!company->IsContracted()) {
      apdat_->player_->companyList_.AddElement(company);
      company->platformId_ = platform_->id_;
    }
    company->PlusFriendly();
    ReserveAutoSave();
    // Remembered in form_ so that the update after its return refreshes the list.
    form_ = CreateGetCompany(company, apdat_->player_->GetRoom(0));
    Push(form_);
  }

  void DrawCompanyList(Graphics& g) {
    DrawDevelopMenuBg(g, 0, 0);
    AppData::SetOffsetPosCenter(g, 240, 237);
    Lib::AddOriginY(g, -1);
    DrawTitle(g);
    AppData::DrawMiniStatus(g, 240);
    DrawHeadings(g);
    DrawRows(g);
    AppData::DrawInfoBar(g, 12, 199, 216, 55);
    if (const Ref<Company> company = Selected()) DrawTerms(g, *company);
  }

  void DrawTitle(Graphics& g) const {
    apdat_->resCom_->DrawSeb(g, 6, 15, RESCOM_SEB_DEVELOP_BAR);
    DrawBorderString(g, LT("参加企業の獲得"), 18, 29, AppData::DEF_COLOR_WHITE, AppData::DEF_COLOR_BLACK,
                     Graphics::ANCHOR_MIDDLE);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("合計"), 121, 24);
    g.DrawString(LT("<0>人", Comma(platform_->GetCompaniesUserNum())), 224, 24, Graphics::ANCHOR_RIGHT);
  }

  void DrawHeadings(Graphics& g) const {
    AppData::DrawInfoBar(g, 12, 46, 216, 152);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("参加企業"), 64, 53);
    // The fan count needs one column, while the other mode has two headings.
    if (mode_ == COMPANY_BOX_TYPE_FANS) return g.DrawString(LT("ﾌｧﾝ数"), 175, 53, Graphics::ANCHOR_CENTER);
    g.DrawString(LT("親密"), 159, 53, Graphics::ANCHOR_CENTER);
    g.DrawString(LT("費用"), 208, 53, Graphics::ANCHOR_CENTER);
  }

  void DrawRows(Graphics& g) {
    AppData::DrawScrollBar(g, 230, 46, 5, 152, numElements_, ROWS, scrollValue_, scrollBarAlpha_);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, LIST_W, LIST_H);

    // A little taller than the six rows, which leaves room for the cursor frame around the first
    // and last.
    const ClipGuard clip(g, 0, 65, VIEW_W, 129);
    // Rounds up so that a row peeking in is drawn: touchScroll_ 0 gives rows 0 to 5, -1 gives 0 to
    // 6, and -21 gives 1 to 6.
    const int end = std::min((PITCH - 1 - touchScroll_) / PITCH + ROWS, numElements_);
    for (int row = -touchScroll_ / PITCH; row < end; ++row) {
      const int y = LIST_Y + PITCH * row + touchScroll_;
      DrawCompanyBox(g, *companies_[row], mode_, LIST_X, y);
      AddScrollListTouch(g, LIST_X, y, LIST_W, ROW_H, LIST_Y, LIST_H, row,
                         TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
    }
    if (Selected()) DrawCursorRect(g, LIST_X - 2, LIST_Y - 2 + PITCH * select_ + touchScroll_, LIST_W + 2, PITCH);
  }

  void DrawTerms(Graphics& g, const Company& company) const {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // Friends can't be won here, as Approach ignores them, so a hint takes the place of the terms.
    if (company.type_ == Company::TYPE_FRIEND) {
      return Lib::DrawString2(g, LT("ﾌﾚﾝﾄﾞは外注を依頼すると\n親密度が上昇します。"), 12, 199, 216, 55,
                              Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 10);
    }
    g.DrawText(LT("契約に必要な人材(控室)"), 14, 204, 212, Graphics::ANCHOR_CENTER);
    const Array<Array<int>> needs = company.GetRequireStaffs();
    if (needs.empty()) g.DrawText(LT("なし"), 14, 228, 212, Graphics::ANCHOR_CENTER);
    int x = 16;
    for (const Array<int>& need : needs) {
      const int waiting = apdat_->player_->GetSubStaffsNumMatchStaffDataId(need[STAFF_DATA_ID]);
      DrawRequireStaffBox(g, *dataMan_->staffData_[need[STAFF_DATA_ID]], waiting, need[STAFF_COUNT], x, 218);
      // One less than the box width of 70, so neighbours share a border line: the boxes start at
      // 16, 85 and 154.
      x += 69;
    }
  }

  void DrawRequireStaffBox(Graphics& g, const StaffData& staffData, int num, int requireNum, int x, int y) const {
    g.FillRect(x, y, 70, 33, AppData::DEF_COLOR_WHITE);
    Lib::FillGradationRectV(g, x + 1, y + 1, 25, 31, AppData::DEF_COLOR_WHITE, AppData::Rgb(153, 185, 237), 1);
    Staff::DrawStaff(g, x + 13, y + 28, RESHUMAN_SEB_WAIT_RIGHT, staffData.id_,
                     frame_ % apdat_->resHuman_->seb[RESHUMAN_SEB_WAIT_RIGHT]->GetMaxFrame());
    g.FillRect(x + 26, y + 1, 43, 17, AppData::Rgb(0, 177, 190));
    g.DrawString(LT("<0>/<1>人", std::to_string(num) + "\t" + std::to_string(requireNum)), x + 68, y + 5,
                 Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_WHITE);
    Lib::FillGradationRectV(g, x + 26, y + 18, 43, 14, AppData::Rgb(190, 228, 252), AppData::Rgb(121, 196, 247), 1);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(staffData.lastName_, x + 26, y + 19, 43, Graphics::ANCHOR_CENTER);
    // Comes last to darken everything inside the border when too few are waiting.
    if (num < requireNum) Lib::FillAlpha(g, Lib::BLACK, x + 1, y + 1, 68, 31);
  }

  PlatformData* platform_ = nullptr;
  // The displayed companies in row order, rebuilt by RefreshCompanyList; the player's contracted
  // ones are kept in a separate list.
  Array<Ref<Company>> companies_;
  int mode_ = COMPANY_BOX_TYPE_FRIENDLY;
};

Ref<SubForm> NewSubFormCompanyList() { return New<SubFormCompanyList>(); }
