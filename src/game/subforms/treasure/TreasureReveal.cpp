/*
 * Animates a queue of treasures one at a time: the front box slides in, its contents jump out, a
 * text runs and is held, and then the next box moves up. Update advances the step, and Draw reads
 * that step together with boxFrame_ and jumpY_ to place things. The front of boxes_ is the
 * treasure being shown; the last one is not erased at the end, so that Draw can still read it.
 */
#include "game/subforms/treasure/TreasureReveal.h"

#include "game/play/develop/Treasure.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

namespace {

constexpr int REVEAL_W = 230, REVEAL_MIDDLE_X = 115, REVEAL_BOX_Y = 82, REVEAL_QUEUE_X = 33, REVEAL_QUEUE_Y = 70;

std::string RevealTextOf(const TreasureBox& box) {
  const int type = box[Treasure::TREASURE_TYPE];
  if (type == Treasure::TYPE_RESUME) return MyFormBase::LT("応募書類をゲット!!\n後ほど…");
  // Types above TYPE_MEETING get no text.
  return type <= Treasure::TYPE_MEETING ? GetTreasureText(box) : std::string();
}

void AddRevealEffect(int x, int y, int seb) {
  AppData::GetInstance()->AddEffect(effects::FireFlower{x, y, seb}, AppData::FORMID_SUB);
}

}  // namespace

// boxes needs at least one entry, because StartTreasure reads the first one at once.
TreasureReveal::TreasureReveal(Array<TreasureBox> boxes, Room* room, int lastHoldFrames)
    : boxes_(std::move(boxes)), figures_(MakeFigurePair(room)), lastHoldFrames_(lastHoldFrames) {
  text_.SetSize(224, 48);
  text_.SetLineSpace(3);
  text_.SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  text_.SetColor(AppData::DEF_COLOR_WHITE);
  text_.SetSpeed(2000);
  StartTreasure();
}

void TreasureReveal::StartTreasure() {
  step_ = STEP_BOX;
  boxFrame_ = holdFrame_ = jumpY_ = 0;
  jumpSpeed_ = -5;
  text_.SetText(RevealTextOf(boxes_[0]));
}

void TreasureReveal::Update(int frame) {
  constexpr int CHEER_FRAME = 20;
  for (const int id : {RESCOM_SEB_FINGER, RESCOM_SEB_COIN}) {
    AppData::GetInstance()->resCom_->seb[id]->Frame();
  }
  if (frame == CHEER_FRAME) ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_RIGHT, RESHUMAN_SEB_BANZAI_DOWN);
  AdvanceFigures(figures_);

  if (step_ == STEP_BOX) return UpdateBox();
  if (step_ == STEP_JUMP) UpdateJump();
  // The text already runs during the jump, as UpdateJump is not followed by a return.
  if (step_ != STEP_END) UpdateText(frame);
}

void TreasureReveal::UpdateBox() {
  constexpr int CLOSED_FRAMES = 20;
  // The box stays closed for 20 calls and opens on the 21st.
  if (++boxFrame_ <= CLOSED_FRAMES) return;
  step_ = STEP_JUMP;
  AddRevealEffect(REVEAL_MIDDLE_X, REVEAL_BOX_Y, RESEFFECT_SEB_FIRE);
}

void TreasureReveal::UpdateJump() {
  constexpr int REST_Y = -11;
  jumpY_ += jumpSpeed_++;
  // From speed -5 the contents rise by 5, 4, 3, 2 and 1 to -15, rest for one call, then fall by 1,
  // 2 and 3 until the ninth call lands them on -11. The speed test is needed because the first
  // call, at -5, is already lower on the screen than REST_Y and would end the jump.
  if (jumpSpeed_ <= 0 || jumpY_ <= REST_Y) return;
  jumpY_ = REST_Y;
  step_ = STEP_SHOW;
  AddRevealEffect(REVEAL_MIDDLE_X, 44, RESEFFECT_SEB_EFFECT00);
  AppData::GetInstance()->PlayChime();
}

void TreasureReveal::UpdateText(int frame) {
  if (frame % 2 == 0) text_.Frame();
  if (!text_.IsEnd()) return;
  const bool isLast = boxes_.Length() == 1;
  // The count starts when the text has ended. With the limit of 10 that SubFormNewTreasureFind
  // passes, the eleventh call moves on.
  if (++holdFrame_ <= (isLast ? lastHoldFrames_ : HOLD_FRAMES)) return;
  if (isLast) {
    step_ = STEP_END;
    return;
  }
  boxes_.erase(boxes_.begin());
  AddRevealEffect(REVEAL_QUEUE_X, REVEAL_QUEUE_Y, RESEFFECT_SEB_DESTROY_EXPLOSION);
  StartTreasure();
}

void TreasureReveal::Draw(Graphics& g, ResourceManager& stage, const std::string& caption, const MyFormBase& screen) {
  const Ref<ResourceManager>& common = AppData::GetInstance()->resCom_;
  AppData::SetOffsetPosCenter(g, REVEAL_W, 161);
  AppData::DrawInfoBar(g, 0, 0, REVEAL_W, 23);
  DrawTreasureHeading(g, caption, 11);
  stage.DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
  DrawBoxes(g);
  DrawFigures(g, figures_, 82, 34);
  if (step_ != STEP_BOX) {
    DrawItemBox(g, 99, 44 + jumpY_, false);
    DrawOpenTreasure(g, boxes_[0], 99, 44 + jumpY_);
  }
  if (step_ >= STEP_SHOW) {
    AppData::DrawImageAnchor(g, common->img[RESCOM_IMG_GET], REVEAL_MIDDLE_X, 27, Graphics::ANCHOR_CENTER);
  }

  AppData::DrawInfoBar(g, 0, 113, REVEAL_W, 48);
  {
    const ClipGuard clip(g, 3, 116, 224, 42);
    text_.Draw(g, 3, 113);
  }
  screen.DrawNextMark(g, REVEAL_W, 161);
  GameView::AddTouch(GameView::ID_KEYPRESS);
}

// The waiting boxes move up by one place while the first slides to the middle.
void TreasureReveal::DrawBoxes(Graphics& g) const {
  constexpr int SLIDE_FRAMES = 10, PITCH = 15;
  const auto slide = [this](int from, int to) { return Graph::Easing(from, to, SLIDE_FRAMES, boxFrame_, 80); };
  const ClipGuard clip(g, 5, 27, REVEAL_W - 10, 80);
  for (int i = boxes_.Length() - 1; i > 0; --i) {
    // Waiting box 1 moves from x 18 to 33 and box 2 from 3 to 18. When the front box is erased,
    // each takes the index below and starts from where it stood.
    Treasure::DrawTreasure(g, boxes_[i], REVEAL_QUEUE_X - PITCH * i + slide(0, PITCH), REVEAL_QUEUE_Y, 0);
  }
  Treasure::DrawTreasure(g, boxes_[0], slide(REVEAL_QUEUE_X, REVEAL_MIDDLE_X), slide(REVEAL_QUEUE_Y, REVEAL_BOX_Y), 0);
}
