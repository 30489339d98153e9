/*
 * Lets the player leaf through the found platforms in a ring, with a second page that lists the
 * companies of the platform shown. Choosing an available platform asks for confirmation, and the
 * answer is picked up by a later update. A yes either pays for planning and leads to the start of
 * development, or, when opened for the stock, goes straight to the decision form. A festival that
 * wants the platform is noted before the question, so any other answer has to take it back.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SlidingSubForm.h"
#include "game/subforms/planning/PlatformPage.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/CompanyBox.h"
#include "resources/ResCom.h"

/// The carousel of the found platforms; `select_` is the one that shows. Confirming one pays for the planning.
class SubFormPlatformSelect final : public SlidingSubForm {
 public:
  explicit SubFormPlatformSelect(bool fromStock) : SlidingSubForm(TYPE_PLATFORM_SELECT), fromStock_(fromStock) {}

 private:
  // `1 - page_` swaps the two pages, so their values must stay 0 and 1.
  enum Page : int { PAGE_PLATFORM, PAGE_COMPANIES };
  static constexpr int COMPANY_ROWS = 6, COMPANY_H = 19, COMPANY_SPACE = 2, COMPANY_PITCH = COMPANY_H + COMPANY_SPACE;

  void InitMode() override { InitPlatformSelect(); }
  void UpdateMode() override { UpdatePlatformSelect(); }
  void DrawMode(Graphics& g) override { DrawPlatformSelect(g); }

  const PlatformPage& Shown() const { return platforms_[select_]; }
  // Adding the length keeps the dividend from going negative: with five platforms, a step of -1
  // from 0 gives 4, and a step of 1 from 4 gives 0. The list must not be empty, as the length is
  // also the divisor.
  int Neighbour(int step) const { return (select_ + step + platforms_.Length()) % platforms_.Length(); }
  // This refers to the slot in the save data itself, so `Confirm` stores the id by assigning to
  // the result.
  int& LastPlatformId() const { return apdat_->save_->ints[AppData::SAVEI_LAST_PLATFORM]; }

  void InitPlatformSelect() {
    platforms_ = PlatformPage::ForFoundPlatforms();
    // The first platform shows if the one chosen last is not in the list.
    select_ = 0;
    for (int index = 0; index < platforms_.Length(); ++index) {
      if (platforms_[index].platform_->id_ == LastPlatformId()) select_ = index;
    }
    isFestival_ = false;
    numMaxViewW_ = 1;
    numMaxViewH_ = COMPANY_ROWS;
    // The page is set up only after `select_` is settled, because turning the page reads the
    // platform shown.
    ShowPage(PAGE_PLATFORM);
    StartEvent(EventIds::EV_FIRST_PLATFORM_SELECT);
  }

  void ShowPage(int page) {
    page_ = page;
    // Any slide under way is dropped here. The turn by 0 then keeps the platform but reloads its
    // company count and puts the list back to the top.
    slideOffsetX_ = slideDirection_ = listBoxHeight_ = 0;
    isSliding_ = autoSliding_ = false;
    TurnPage(0);
  }

  void TurnPage(int next) override {
    // The selection moves first, since the element counts below belong to the new platform.
    select_ = Neighbour(next);
    numElements_ = numMaxElements_ = Shown().companies_.Length();
    cursorPos_ = {};
    scrollValue_ = touchScroll_ = 0;
    touchScrollSpeed_ = 0;
    formMan_->DrawAllForms();
  }

  void UpdatePlatformSelect() {
    // Taking the dialog out of `dialog_` while reading it makes sure that one answer is handled
    // once.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
      return question->GetResult() == AppData::YES ? Confirm() : DropFestival();
    }
    page_ == PAGE_PLATFORM ? UpdatePlatformPage() : UpdateCompaniesPage();
    // The page's own update may have opened a form over this one or closed it, and the swap is
    // skipped then.
    if (IsOnTop() && AppData::IsPushSoftLabel(AppData::SOFT_CHANGE)) ShowPage(1 - page_);
  }

  void UpdateCompaniesPage() {
    const int shown = select_;
    const int moved = ScrollList(COMPANY_H, COMPANY_SPACE);
    // Here `select_` is the platform and not a row of the list, so whatever scrolling did to it is
    // undone before the page is turned.
    select_ = shown;
    if (moved & (Canvas::KEY_RIGHT | Canvas::KEY_LEFT)) TurnPage(moved & Canvas::KEY_RIGHT ? 1 : -1);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) ShowPage(PAGE_PLATFORM);
  }

  void UpdatePlatformPage() {
    SlideOffScreen();
    CommonSeb(RESCOM_SEB_MENU_NEW).Frame();
    // The mark is only scheduled for removal, so it stays visible while the player leafs back and
    // forth. `DeletePlatformNewMark` clears it on confirming or leaving.
    if (Shown().platform_->new_) Shown().platform_->deleteNew_ = true;
    // These keys wait until a slide has ended, so that a choice can't fall between two platforms.
    // Going back works during a slide too.
    if (!isSliding_ && !autoSliding_) {
      if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) return TurnPage(1);
      if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) return TurnPage(-1);
      if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose();
    }
    if (!AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) return;
    DeletePlatformNewMark();
    Pop();
  }

  void Choose() {
    PlatformData* const platform = Shown().platform_;
    // A platform that isn't available yet leads to its negotiation, and the question about
    // planning is not asked.
    if (!Shown().IsAvailable()) {
      Push(CreatePlatformNegotiation(platform));
      return;
    }
    const FestivalData* const festival = FestivalManager::GetInstance()->GetWantedFestivalData(platform->id_);
    isFestival_ = festival != nullptr;
    if (festival) {
      // The festival is set before the player has answered, and for this reason `DropFestival`
      // runs on any answer but yes.
      FestivalManager::GetInstance()->SetFestivalDataId(festival->id_);
      StartEvent(EventIds::EV_FESTIVAL_PLATFORM_SELECT);
    }
    Push(LT("<0>で\nよろしいですか？", platform->GetName()), LT("はい\tいいえ"));
  }

  static void DropFestival() {
    FestivalManager::GetInstance()->SetFestivalDataId(-1);
    FestivalManager::GetInstance()->SetFestivalDevelop(false);
  }

  void Confirm() {
    const PlatformData& platform = *Shown().platform_;
    LastPlatformId() = platform.id_;
    DeletePlatformNewMark();
    // Planning from the stock ends here, before the cost is taken and the festival flag is set.
    if (fromStock_) {
      Push(CreateProposalDecide(true));
      return;
    }
    apdat_->player_->UseMoney(platform.GetPlanningCost(), false);
    // The flag is written for both outcomes, so a value left from an earlier choice doesn't carry
    // over.
    FestivalManager::GetInstance()->SetFestivalDevelop(isFestival_);
    Push(CreateDevelopStart(apdat_->player_->GetRoom(0)));
  }

  /// From the platforms that were shown.
  void DeletePlatformNewMark() const {
    for (PlatformData* platform : dataMan_->platformData_) {
      // The pending flag is cleared for each platform, but `new_` only where the flag was set;
      // platforms never shown keep their mark.
      if (std::exchange(platform->deleteNew_, false)) platform->new_ = false;
    }
  }

  void DrawPlatformSelect(Graphics& g) {
    if (page_ == PAGE_PLATFORM) AddScrollListAreaTouch(g, 0, 0, VIEW_W, VIEW_H);
    DrawHeader(g, select_);
    AppData::DrawWindowLRArrow(g, 120, 19, 184);
    if (page_ == PAGE_COMPANIES) return DrawCompanies(g);
    Shown().Draw(g, frame_);
    Shown().DrawBalloon(g, frame_);
    Shown().DrawCommand(g, select_, true);
    if (slideDirection_ != 0 && imgOffScreen_) DrawIncomingPage(g);
  }

  void DrawSlidingPage(Graphics& g, int next) override {
    DrawHeader(g, Neighbour(next));
    // The balloon and the command are left out, because `DrawIncomingPage` draws them itself on
    // top of the page's image.
    platforms_[Neighbour(next)].Draw(g, frame_);
  }

  /// Leaves the origin at the layout's corner.
  void DrawHeader(Graphics& g, int index) const {
    // The reset makes the layout independent of any origin the caller had set.
    g.SetOrigin(0, 0);
    DrawDevelopMenuBg(g, 0, 0);
    AppData::SetOffsetPosCenter(g, 240, 243, -14, VIEW_H);
    apdat_->resCom_->DrawSeb(g, 6, 15, RESCOM_SEB_DEVELOP_BAR);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LT("プラットフォーム選択"), 40, 29, AppData::DEF_COLOR_BLACK,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    g.DrawStringBold(std::to_string(index + 1) + "/" + std::to_string(platforms_.Length()), 199, 29,
                     AppData::DEF_COLOR_BLACK, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    AppData::DrawMiniStatus(g, 240);
  }

  void DrawCompanies(Graphics& g) {
    constexpr int LIST_Y = 68;
    AppData::DrawInfoBar(g, 12, 46, 216, 152);
    g.DrawString(LT("参加企業"), 88, 53, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("ﾌｧﾝ数"), 175, 53, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    AppData::DrawScrollBar(g, 230, 46, 5, 152, numElements_, COMPANY_ROWS, scrollValue_, scrollBarAlpha_);

    const ClipGuard clip(g, 0, LIST_Y - 2, VIEW_W, COMPANY_ROWS * COMPANY_PITCH + 2);
    AddScrollListAreaTouch(g, 20, LIST_Y, 202, COMPANY_ROWS * COMPANY_PITCH - COMPANY_SPACE);
    // A negative `touchScroll_` moves the rows up. At -50 the top row is 2, drawn at 60 and cut by
    // the clip at 66. Seven rows are drawn instead of six, since row 8 at 186 still shows above
    // the lower edge at 194.
    const int topRow = -touchScroll_ / COMPANY_PITCH;
    for (int row = topRow; row < std::min(topRow + COMPANY_ROWS + 1, numElements_); ++row) {
      DrawCompanyBox(g, *Shown().companies_[row], COMPANY_BOX_TYPE_FANS, 20,
                     LIST_Y + COMPANY_PITCH * row + touchScroll_);
    }
  }

  void DrawIncomingPage(Graphics& g) const {
    constexpr int SHADOW = AppData::Rgb(64, 64, 64);
    {
      // The image already contains its layout offset, so it needs the absolute origin. The inner
      // block ends that origin before the balloon and command are drawn.
      const AbsoluteOriginGuard origin(g, slideOffsetX_, 0);
      g.DrawImage(imgOffScreen_, 0, 0);
      for (int step = 0; step < 3; ++step) {
        // Three columns on either side fade outwards with alpha 192, 128 and 64.
        for (const int x : {-1 - step, VIEW_W + step}) Lib::FillRectAlpha(g, x, 0, 1, VIEW_H, SHADOW, 192 - 64 * step);
      }
    }
    // This offset is added to the origin that `DrawHeader` left, so the parts drawn live keep
    // their place on the sliding page.
    const OriginGuard origin(g, slideOffsetX_, 0);
    const int next = Neighbour(slideDirection_);
    platforms_[next].DrawBalloon(g, frame_);
    platforms_[next].DrawCommand(g, next, false);
  }

  const bool fromStock_;
  Array<PlatformPage> platforms_;
  bool isFestival_ = false;  // the platform in question wants entries
};

Ref<SubForm> SubFormFactories::CreatePlatformSelect(bool fromDevelopStock) {
  return New<SubFormPlatformSelect>(fromDevelopStock);
}
