/*
 * Finds an applicant in a crowd of 20 walkers: they stroll past, one stops at the centre, the
 * others rush off, and the screen gives way to the applicant's status. InitHopeJoin settles who it
 * is before MakeCrowd builds the walkers, because applicant_ is one of them and is told apart by
 * comparison. UpdateHopeJoin then goes through white-in, walk and discovery, with stepFrame_
 * restarting at each change, and the draw methods take their timing from the same counters. Close
 * ends the scene, called by Celebrate or by the frame limit.
 */
#include "game/subforms/staff/SubFormHopeJoin.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/Treasure.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/Applicants.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResRecruit.h"
#include "resources/ResSound.h"

// A treasure record decides the applicant before staffDataId does. givenId_ reads the member
// treasure_, since the parameter has been moved from by then; this relies on treasure_ being
// declared before givenId_ in the class.
SubFormHopeJoin::SubFormHopeJoin(bool fromDevelop, bool backToMain, Array<int> treasure, bool fromMeeting,
                                 int staffDataId)
    : SubForm(TYPE_HOPE_JOIN),
      fromDevelop_(fromDevelop),
      backToMain_(backToMain),
      fromMeeting_(fromMeeting),
      treasure_(std::move(treasure)),
      givenId_(treasure_.empty() ? staffDataId : treasure_[Treasure::TREASURE_VALUE]) {}

bool SubFormHopeJoin::Finish() {
  // Releases the pictures that InitHopeJoin loaded for this screen.
  resRecruit_ = Lib::Dispose(resRecruit_);
  return SubForm::Finish();
}

// Opening

void SubFormHopeJoin::InitHopeJoin() {
  // Has to come before MakeCrowd, which puts this id among the walkers.
  applicantId_ = givenId_ != -1 ? givenId_ : ChooseApplicant(fromMeeting_);
  MakeCrowd();
  hasCrossedEdge_ = false;
  processStep_ = HOPE_JOIN_STEP_WHITE_IN;
  if (fromDevelop_) StartEvent(EventIds::EV_STAFF);
  resRecruit_ = New<ResourceManager>();
  resRecruit_->Load(AppData::RS_RESOURCE, AppData::RSRES_RECRUIT);
}

void SubFormHopeJoin::MakeCrowd() {
  constexpr int WALKERS = 20;
  const int applicantIndex = AppData::Random(WALKERS);
  walkers_.clear();
  for (int i = 0; i < WALKERS; ++i) {
    const Ref<Staff> walker = Staff::CreateStaff(i == applicantIndex ? applicantId_ : ChooseExtraStaffId());
    // Each draw has its own statement, which fixes their order; as arguments of one call they
    // could be evaluated in any order.
    const int cell = AppData::Random(20);
    const int shift = AppData::Random(-10, 10);
    const int pace = AppData::Random(3, 5);
    const int side = AppData::Random(2);
    // x starts between -10 and 238, inside both ends. y grows with i from 155 to 190, so walkers
    // drawn later stand nearer to the viewer and cover those behind them.
    walker->SetPos(cell * 12 + shift, 155 + i * 37 / WALKERS);
    walker->vx_ = side == 0 ? pace : -pace;
    StartWalking(*walker);
    walkers_.push_back(walker);
  }
  applicant_ = walkers_[applicantIndex];
}

void SubFormHopeJoin::StartWalking(Staff& walker) {
  walker.sebId_ = walker.vx_ > 0 ? RESHUMAN_SEB_WALK_RIGHT : RESHUMAN_SEB_WALK_DOWN;
  walker.sebFrame_ = 0;
  // Integer division: the paces 3 to 5 all give 2, and a pace of 6 would give 3.
  walker.sebFrameInterval_ = std::abs(ToInt(walker.vx_)) / 3 + 1;
}

// Updating

void SubFormHopeJoin::UpdateHopeJoin() {
  constexpr int FAST_PASSES = 6, FRAMES_MAX = 200;
  RunPasses(FAST_PASSES, [this] {
    // Counts passes rather than updates, so the steps keep their length in passes however many
    // RunPasses makes.
    ++stepFrame_;
    switch (processStep_) {
      case HOPE_JOIN_STEP_WHITE_IN:
        UpdateWhiteIn();
        break;
      case HOPE_JOIN_STEP_WALK:
        UpdateWalk();
        break;
      case HOPE_JOIN_STEP_DISCOVER:
        UpdateDiscover();
        break;
    }
    // Reads the step after the switch, which may just have changed it. In the pass of the
    // discovery the crowd already scatters, and the applicant isn't moved off the centre again.
    processStep_ == HOPE_JOIN_STEP_DISCOVER ? ScatterCrowd() : MoveCrowd();
  });
  // A way out should the scene hang. Even at pace 3 from x -10 the applicant needs 92 moves to
  // leave the street and 48 more to pass the centre. The limit doesn't act while another screen,
  // such as an event, lies on top.
  if (frame_ <= FRAMES_MAX || !IsOnTop()) return;
  Log::Info("[SubForm.updateHopeJoin] 無限ループのため緊急脱出 " + std::to_string(applicantId_));
  Close();
}

void SubFormHopeJoin::UpdateWhiteIn() {
  constexpr int FRAMES = 6;
  if (stepFrame_ < FRAMES) return;
  stepFrame_ = 0;
  processStep_ = HOPE_JOIN_STEP_WALK;
}

void SubFormHopeJoin::UpdateWalk() {
  // The applicant has to leave at one side and come in at the other first. Somebody who starts at
  // x 200 and walks right is past the centre already and would otherwise be discovered at once.
  const bool hasPassedCenter = applicant_->vx_ > 0 ? applicant_->x_ > CENTER_X : applicant_->x_ < CENTER_X;
  if (!hasCrossedEdge_ || !hasPassedCenter) return;
  applicant_->x_ = CENTER_X;
  // The figure stands still from here on, because ScatterCrowd skips the applicant.
  applicant_->sebFrame_ = 0;
  stepFrame_ = 0;
  flag_ = FLAG_WHITE_OUT;
  processStep_ = HOPE_JOIN_STEP_DISCOVER;
  apdat_->PlaySe(RESSOUND_SND_SE_THROW_LONG);
}

void SubFormHopeJoin::UpdateDiscover() {
  Introduce();
  if (applicant_->staffData_->rank_ >= BANNER_RANK_MIN) AdvanceBanner();
  Celebrate();
}

void SubFormHopeJoin::Introduce() const {
  constexpr int JOB_TALK_FRAME = 30, NAMESAKE_TALK_FRAME = 35;
  // The recruiting events must follow EV_RECRUIT_PLANNER in the order of the attributes, which
  // serve as offsets. Testing for the exact frame starts the talk once.
  if (stepFrame_ == JOB_TALK_FRAME) StartEvent(EventIds::EV_RECRUIT_PLANNER + applicant_->GetAttribute());
  EventData& namesake = *dataMan_->eventData_[EventIds::EV_SAME_ID_STAFF];
  // Told once, when the company already has somebody with the same id.
  if (stepFrame_ == NAMESAKE_TALK_FRAME && !namesake.IsExecuted() && apdat_->player_->IsExistStaff(applicantId_)) {
    namesake.StartEvent();
  }
}

void SubFormHopeJoin::Celebrate() {
  constexpr int FIRST_FRAME = 41, FADE_STEP = 25;
  if (stepFrame_ < FIRST_FRAME) return;
  if (stepFrame_ == FIRST_FRAME) apdat_->PlayChime();
  ScatterSuccessSparkles(CENTER_X, 148, frame_);
  // From 0 the fade passes 255 on the 11th pass, at 275, and closes the screen; a key does so
  // sooner. Keys aren't read before the chime.
  fade_ += FADE_STEP;
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || fade_ > 255) Close();
}

void SubFormHopeJoin::AdvanceBanner() {
  constexpr int FIRST_SPARK_FRAME = 5, LAST_SPARK_FRAME = 8, PIXEL = effects::PIXEL;
  const int frame = bannerFrame_++;
  // Sparks fly on four passes, as many on each as the rank: 12 in all for rank 3.
  if (frame < FIRST_SPARK_FRAME || frame > LAST_SPARK_FRAME) return;
  for (int i = 0; i < applicant_->staffData_->rank_; ++i) {
    const int x = CENTER_X + Lib::Random(-20, 20);
    const int y = ToInt(applicant_->y_) - 115 + Lib::Random(-10, 10);
    const int speedX = Lib::Random(-5, 5);
    const int speedY = Lib::Random(-7, -2);
    // Positions and speeds are handed over in units of 1 / PIXEL of a pixel.
    apdat_->AddEffect(effects::FlyingSparkle{x * PIXEL, y * PIXEL, speedX * PIXEL, speedY * PIXEL},
                      AppData::FORMID_SUB);
  }
}

// Whoever leaves at one side comes in at the other.
void SubFormHopeJoin::MoveCrowd() {
  for (const Ref<Staff>& walker : walkers_) {
    walker->x_ += walker->vx_;
    walker->AdvanceSebFrame(walker->sebFrameInterval_);
    if (walker->x_ >= LEFT_END && walker->x_ <= RIGHT_END) continue;
    // The overshoot is dropped: from 262 at pace 4 a walker reaches 266 and comes in again at -23.
    walker->x_ = walker->x_ < LEFT_END ? RIGHT_END : LEFT_END;
    StartWalking(*walker);
    if (walker == applicant_) hasCrossedEdge_ = true;
  }
}

void SubFormHopeJoin::ScatterCrowd() {
  constexpr int SPEED = 20, FRAME_STEP = 9;
  for (const Ref<Staff>& walker : walkers_) {
    if (walker == applicant_) continue;
    // Stops one pixel beyond either end, at -24 or 264, where the walkers stay for the rest of the
    // scene. MoveCrowd, which would bring them back, no longer runs in this step.
    walker->x_ = std::clamp(ToInt(walker->x_) + AppData::Sign(walker->vx_) * SPEED, LEFT_END - 1, RIGHT_END + 1);
    walker->AdvanceSebFrame(FRAME_STEP);
  }
}

void SubFormHopeJoin::Close() {
  fade_ = 255;
  Pop();
  if (apdat_->frmGame_->Check(GameForm::FLAG_FROM_DEBUG)) return;
  // Set as late as this because DrawWish marks a new find for as long as the flag is false. A
  // debug run returns above and leaves it as it was.
  applicant_->staffData_->find_ = true;
  // Not the walker: it would bring its place and pace on the street into the office.
  Push(CreateStaffStatus(Staff::CreateStaff(applicantId_), STAFF_STATUS_STEP_JOIN, {.isRemovesSubForms = backToMain_}));
}

// Drawing. The stage is a square at the bottom of the view; the effects are drawn from its corner too. The street and
// its crowd go on to the edges of a wider view.

void SubFormHopeJoin::DrawHopeJoin(Graphics& g) {
  g.SetOrigin(VIEW_W / 2 - CENTER_X, VIEW_H - STAGE);
  DrawStreet(g);
  DrawCrowd(g);
  if (processStep_ == HOPE_JOIN_STEP_DISCOVER) DrawDiscovery(g);

  // Drawn last, so that it covers the street and the crowd, who are already walking.
  if (processStep_ == HOPE_JOIN_STEP_WHITE_IN) Lib::FillView(g, Lib::WHITE, Graph::Easing(255, 0, 5, stepFrame_, 80));
  GameView::AddTouch(GameView::ID_KEYPRESS);
}

void SubFormHopeJoin::DrawStreet(Graphics& g) const {
  constexpr int HOPE_JOIN_BLUE_BG_START_COLOR = AppData::Rgb(59, 208, 248);
  constexpr int HOPE_JOIN_BLUE_BG_END_COLOR = AppData::Rgb(19, 188, 247);
  constexpr int FOOT_H = 47, STREET_Y = STAGE - 187;
  // The view's left edge seen from the stage: -120 for a view 480 wide.
  const int left = CENTER_X - VIEW_W / 2, width = VIEW_W + 1;
  // The picture's own sky begins with the second colour.
  AppData::FillRect(g, left, STAGE - VIEW_H, width, VIEW_H - STAGE + STREET_Y, AppData::Rgb(87, 176, 248),
                    AppData::Rgb(166, 221, 255), 2);
  // Every other piece is mirrored, so that they join.
  const int pieces = (VIEW_W / 2 + CENTER_X) / STAGE;
  // A view 480 wide gives one piece on either side of the middle one, which covers -240 to 480
  // where -120 to 360 is needed. An odd negative piece leaves -1, not 1, so the test below
  // compares with 0.
  for (int piece = -pieces; piece <= pieces; ++piece) {
    AppData::DrawSebFlip(g, STAGE * piece, STREET_Y, resRecruit_, RESRECRUIT_SEB_HOPE_JOIN_BACK, 0,
                         piece % 2 == 0 ? Graphics::FLIP_NONE : Graphics::FLIP_HORIZONTAL);
  }
  AppData::FillRect(g, left, STAGE - FOOT_H, width, FOOT_H, HOPE_JOIN_BLUE_BG_START_COLOR, HOPE_JOIN_BLUE_BG_END_COLOR,
                    2);
}

void SubFormHopeJoin::DrawCrowd(Graphics& g) const {
  constexpr int DIM = 128;
  // On the walk the applicant has a brightness of 255 - 128 = 127 against 128 for the others and
  // doesn't stand out. The discovery takes the dimming to 0 and lights up the applicant alone.
  const int dimming = processStep_ == HOPE_JOIN_STEP_DISCOVER ? Graph::Easing(DIM, 0, 20, stepFrame_, 80) : DIM;
  const RenderModeGuard mode(g);
  for (const Ref<Staff>& walker : walkers_) {
    const int brightness = walker == applicant_ ? 255 - dimming : DIM;
    AppData::SetRenderMode(g, Graphics::OP_REPL, brightness, 0);
    // Stretches the 240 of the stage over the whole view without changing the walk. In a view 480
    // wide x 0 is shifted by -120 and x 240 by 120, while the centre stays in place.
    const OriginGuard spread(g, (ToInt(walker->x_) - CENTER_X) * (VIEW_W - STAGE) / STAGE, 0);
    walker->DrawScale(g, 200);
  }
}

void SubFormHopeJoin::DrawDiscovery(Graphics& g) const {
  constexpr int WISH_FRAME = 21;
  const StaffData& row = *applicant_->staffData_;
  const int x = ToInt(applicant_->x_), y = ToInt(applicant_->y_);
  // Areas count from 1, so area 3 is entry 2 of the table; anything below 1 is the home country.
  const std::string region = row.area_ < 1 ? LT("国内") : dataMan_->areaData_[row.area_ - 1]->name_;
  g.DrawString(LT("<0>から応募", region), CENTER_X, 10, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  if (fromDevelop_ && !treasure_.empty())
    Treasure::DrawTreasure(g, treasure_, x, y - 120, Treasure::FLAG_DRAW_TREASURE);

  const ResourceManager& common = *apdat_->resCom_;
  const int markX = applicant_->sebId_ == RESHUMAN_SEB_WALK_RIGHT ? x - 3 : x;
  AppData::DrawSeb(g, markX, y - 54, 200, common.seb[RESCOM_SEB_JOIN_EXCLAMATION_MARK],
                   common.img[RESCOM_IMG_EXCLAMATION_MARK]);
  AppData::DrawStar(g, x - 1, y + 1, row.rank_, 1, Graphics::ANCHOR_CENTER);
  if (row.rank_ >= BANNER_RANK_MIN) DrawRankBanner(g);
  if (stepFrame_ >= WISH_FRAME) DrawWish(g);
}

// It shoots up, is squashed and comes to rest.
void SubFormHopeJoin::DrawRankBanner(Graphics& g) const {
  const int t = bannerFrame_;
  int width = 120, height = Graph::Easing(0, 50, 6, t, -100);
  // Up to 6 the height grows to 50; up to 10 the banner widens to 130 and sinks to 35; then it
  // settles at 120 by 40.
  if (t > 10) {
    width = Graph::Easing(130, 120, 3, t - 10, -100);
    height = Graph::Easing(35, 40, 3, t - 10, 80);
  } else if (t > 6) {
    width = Graph::Easing(120, 130, 4, t - 6, 80);
    height = Graph::Easing(50, 35, 4, t - 6, -100);
  }
  const Ref<Seb>& banner = apdat_->resCom_->seb[RESCOM_SEB_STAFF_RANK_BANNER];
  const int frame = applicant_->staffData_->rank_ - BANNER_RANK_MIN;
  // Subtracting the height keeps the lower edge 75 above the applicant's y, and half the width
  // keeps it centred, whatever the squash.
  AppData::DrawSebScale(g, CENTER_X - width / 2, ToInt(applicant_->y_) - 75 - height, banner, frame, width, height);
}

void SubFormHopeJoin::DrawWish(Graphics& g) const {
  Lib::FillRectAlpha(g, CENTER_X - VIEW_W / 2, STAGE - 36, VIEW_W + 1, 26, Lib::WHITE);
  g.DrawString2(LT("<co=3c4f55><0>の</co>入社希望!!", applicant_->GetJobName()), CENTER_X, STAGE - 29,
                Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  if (!applicant_->staffData_->find_) {
    apdat_->resCom_->DrawSebAnchor(g, CENTER_X, STAGE - 59, RESCOM_SEB_NEW_FIND, Graphics::ANCHOR_CENTER);
  }
}

Ref<SubForm> SubFormFactories::CreateHopeJoin(bool fromDevelop, bool backToMain, Array<int> treasure, bool fromMeeting,
                                              int staffDataId) {
  return New<SubFormHopeJoin>(fromDevelop, backToMain, std::move(treasure), fromMeeting, staffDataId);
}
