/*
 * Plays a short celebration for one company: a box slides in from the right, holds while the
 * figures cheer, and slides out to the left before the form pops itself. InitGetCompany prepares
 * the figures, then each pass of UpdateGetCompany runs the current step and advances them.
 * stepFrame_ counts the passes within a step and drives the easing, the press handling and the
 * blinking heart alike.
 */
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Company.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Celebrates that a company has joined the own platform, or has grown closer.
class SubFormGetCompany final : public SubForm {
 public:
  SubFormGetCompany(Ref<Company> company, Room* room)
      : SubForm(TYPE_GET_COMPANY), company_(std::move(company)), room_(room) {}

  // DrawGetCompany ends with the flag at false, so it is raised here; otherwise this form would
  // leave it down on closing.
  bool Finish() override {
    AppData::GetInstance()->isDrawGameForm_ = true;
    return SubForm::Finish();
  }

 private:
  enum class Step { SlideIn, Celebrate, SlideOut };
  static constexpr int SLIDE_FRAMES = 10, CELEBRATE_FRAMES = 40;

  void InitMode() override { InitGetCompany(); }
  void UpdateMode() override { UpdateGetCompany(); }
  void DrawMode(Graphics& g) override { DrawGetCompany(g); }

  void InitGetCompany() {
    if (!company_) throw ArgumentOutOfRangeException("a celebration without a company");
    figures_ = MakeFigurePair(room_);
    // If the given room yields no figures, the floors are tried from 0 upward until one does.
    // figures_ stays empty if none does.
    for (int floor = 0; figures_.empty() && floor < apdat_->player_->GetRoomsNum(); ++floor) {
      figures_ = MakeFigurePair(apdat_->player_->GetRoom(floor));
    }
    SetEvent(EVENT_TYPE_SAD);
    Enter(Step::SlideIn);
    slideX_ = VIEW_W;
    hasChimed_ = false;
  }

  void Enter(Step step) { processStep_ = step, stepFrame_ = 0; }

  void UpdateGetCompany() {
    RunPasses(4, [this] {
      if (processStep_ == Step::SlideIn) {
        SlideIn();
      } else if (processStep_ == Step::Celebrate) {
        Celebrate();
      } else {
        SlideOut();
      }
      AdvanceFigures(figures_);
    });
  }

  void SlideIn() {
    slideX_ = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, stepFrame_, 80);
    // The test follows the increment, so the step takes eleven passes, and the last one eases at
    // frame 10, the full duration.
    if (++stepFrame_ <= SLIDE_FRAMES) return;
    ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_BANZAI_SIMPLE_DOWN);
    Enter(Step::Celebrate);
  }

  void Celebrate() {
    if (++stepFrame_ > CELEBRATE_FRAMES) {
      // Holding the counter at 40 keeps the step open until a press; hasChimed_ keeps the chime
      // from repeating on each held pass.
      stepFrame_ = CELEBRATE_FRAMES;
      if (!std::exchange(hasChimed_, true)) apdat_->PlayChime();
    }
    if (!TakeNextPress(stepFrame_ == CELEBRATE_FRAMES)) return;
    if (stepFrame_ == CELEBRATE_FRAMES) return Enter(Step::SlideOut);
    // An early press jumps to the held state, and another press is needed to leave it.
    stepFrame_ = CELEBRATE_FRAMES;
  }

  void SlideOut() {
    slideX_ = Graph::Easing(0, -VIEW_W, SLIDE_FRAMES, stepFrame_, -80);
    if (++stepFrame_ > SLIDE_FRAMES) Pop();
  }

  void DrawGetCompany(Graphics& g) {
    apdat_->isDrawGameForm_ = true;  // the still may be of the office itself
    DrawBackForm(g);
    apdat_->isDrawGameForm_ = false;
    DrawGetBoxFrame(g, *resEvents_, figures_, slideX_);
    DrawNamePlate(g);
    const PlatformData* const platform = apdat_->player_->GetMyPlatformData();
    const bool bringsUsers = platform && platform->IsFind();
    // Without a found platform the two lines about users are left out, and the friendship row
    // moves down to 36.
    const int friendshipY = bringsUsers ? 19 : 36;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("親密度"), 125, friendshipY, Graphics::ANCHOR_CENTER);
    if (bringsUsers) {
      g.DrawString(LT("ﾌﾟﾗｯﾄﾌｫｰﾑのﾕｰｻﾞｰUP!"), 148, 36, Graphics::ANCHOR_CENTER);
      g.DrawString(LT("+<0>人", Comma(company_->GetPlusFansNum())), 148, 54, Graphics::ANCHOR_CENTER);
    }
    // One heart goes out during frames 10 to 19 and 30 to 39. The held frame 40 gives 0, so the
    // full count stays lit.
    const int blink = stepFrame_ / 10 % 2;
    DrawHearts(g, std::max(company_->GetFriendly() - blink, 0), 155, friendshipY + 2);
    DrawNextMark(g, 213, 74);
    GameView::AddTouch(GameView::ID_KEYPRESS);
  }

  void DrawNamePlate(Graphics& g) const {
    ResourceManager& common = *apdat_->resCom_;
    common.DrawSeb(g, 4, 34, RESCOM_SEB_BOX_04);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(company_->GetName(), 4, 38, 76, Graphics::ANCHOR_CENTER);
    const int labelW = CommonSeb(RESCOM_SEB_RANK).GetSprite(0, 0).W + 1;
    // Centres label and number as one unit around 42: widths of 20 and 10 would start at 27.
    const int x = 42 - (labelW + AppData::NumImageWidth(company_->GetRank(), RESCOM_SEB_NUM01)) / 2;
    common.DrawSeb(g, x, 21, RESCOM_SEB_RANK);
    AppData::DrawNumImage(g, company_->GetRank(), RESCOM_SEB_NUM01, x + labelW, 21, Graphics::ANCHOR_LEFT);
  }

  const Ref<Company> company_;
  Room* const room_;
  Figures figures_;
  Step processStep_ = Step::SlideIn;
  int stepFrame_ = 0, slideX_ = 0;
  bool hasChimed_ = false;
};

Ref<SubForm> SubFormFactories::CreateGetCompany(const Ref<Company>& company, Room* room) {
  return New<SubFormGetCompany>(company, room);
}
