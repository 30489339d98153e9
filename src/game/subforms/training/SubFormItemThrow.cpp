/*
 * Throws the chosen items at a staff member one by one and collects what they bring. Opening gives
 * each item a random start and a prerendered box. While flying, landedNum_ is the index of the
 * item in the air: those below it have landed and show a popup, those from it on are still drawn
 * as boxes. Each landing changes the staff member or adds to gains_, and favourites raise hits_.
 * After the last one a press shows the result, the view fades to white, and the status form
 * receives gains_ with the experience scaled by the hits.
 */
#include "game/subforms/training/SubFormItemThrow.h"

#include <cmath>

#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

SubFormItemThrow::SubFormItemThrow(Ref<Staff> staff, Array<ItemData*> items, SkillData* skill)
    : SubForm(TYPE_ITEM_THROW),
      staff_(std::move(staff)),
      items_(std::move(items)),
      skill_(skill),
      gains_{.itemEffectParam = Array<int>(Staff::PARAM_END), .closeShortcutButton = false} {}

const SubFormItemThrow::Result& SubFormItemThrow::GetItemThrowResult() const {
  // Sorted from the highest minimum down, as the first match wins: 4 hits miss the 5 and take the
  // 200 percent of 3. The entry for 0 matches whatever is left, so the search finds a result and
  // may be dereferenced.
  static constexpr Result RESULTS[] = {
      {5, "ミラクル発生!!", 400}, {3, "大成功!!", 200}, {1, "成功!!", 150}, {0, "完了!!", 100}};
  return *std::ranges::find_if(RESULTS, [this](const Result& result) { return hits_ >= result.hitsMin; });
}

float SubFormItemThrow::SquaredDistanceToTarget(VecF2D position) const {
  const float dx = Target().x - position.x, dy = Target().y - position.y;
  return dx * dx + dy * dy;
}

int SubFormItemThrow::StageLeft() const {
  return VIEW_W / 2 - apdat_->resCom_->img[RESCOM_IMG_ITEM_THROW_STAGE]->GetDesignWidth() / 2;
}

// Opening

void SubFormItemThrow::InitItemThrow() {
  // flights_ and renderTargets_ share their index with items_, so both are emptied before they are
  // filled.
  flights_.clear();
  renderTargets_.clear();
  for (const ItemData* item : items_) {
    flights_.push_back(Aim());
    renderTargets_.push_back(Image::CreateImage(BOX_W, BOX_H, Image::Format::ARGB32));
    Offscreen::Render(renderTargets_.back(), [item](Graphics& g, Offscreen&) {
      DrawItemBox(g, 0, 0, false, true);
      item->DrawIcon(g, -2, -2);
      return true;
    });
  }
  text_ = LT("<0>さんに\n心を込めてプレゼント", staff_->GetFullName());
  // One item gets the long sound without a random draw; several get a short one for each throw,
  // starting here.
  items_.Length() == 1 ? apdat_->PlaySe(RESSOUND_SND_SE_THROW_LONG) : PlayThrowSound();
}

SubFormItemThrow::Flight SubFormItemThrow::Aim() const {
  // x is drawn before y, and both before the sound's draw; the order of draws is part of the
  // rules, so keep it.
  const float x = VIEW_W / 2 + 100 - AppData::Random(200);
  const float y = 143 - AppData::Random(120);
  // The floor of 1 keeps the divisions below, and the one in Fly, from dividing by zero.
  const float squared = std::max(SquaredDistanceToTarget({x, y}), 1.f);  // it may start on the target
  const float distance = std::sqrt(squared);
  // The direction has length 1, so speed is in pixels per pass. A target 60 to the right and 80
  // down is 100 away and gives 0.6 and 0.8.
  return {.position = {x, y},
          .direction = {(Target().x - x) / distance, (Target().y - y) / distance},
          .startDistanceSquared = squared};
}

void SubFormItemThrow::PlayThrowSound() const {
  const int variant = AppData::Random(3);
  apdat_->PlaySe(RESSOUND_SND_SE_THROW_SHORT_A + variant);
}

// Backdrop, stage, member and lights don't change during the throw, so they are drawn once into an
// image that DrawItemThrow reuses while its size fits the view.
void SubFormItemThrow::RenderBackground() {
  CreateOffScreen();
  Offscreen::Render(imgOffScreen_, [this](Graphics& g, Offscreen&) {
    const ResourceManager& common = *apdat_->resCom_;
    Lib::DrawRepeatImageW(g, common.img[RESCOM_IMG_ITEM_THROW_BACK], 0, 0, VIEW_W);
    g.DrawImage(common.img[RESCOM_IMG_ITEM_THROW_STAGE], StageLeft(), VIEW_H - 99);
    Staff::DrawStaffScale(g, StageLeft() + 39, VIEW_H - 88, RESHUMAN_SEB_WAIT_RIGHT, 200, staff_->staffData_->id_);
    DrawLights(g);
    return true;
  });
}

void SubFormItemThrow::DrawLights(Graphics& g) const {
  const RenderModeGuard mode(g);
  // Without the additive mode the lights are left out.
  if (!AppData::SetRenderMode(g, Graphics::OP_ADD, 218, 255)) return;
  apdat_->resCom_->DrawSeb(g, StageLeft() + 12, VIEW_H - 145, RESCOM_SEB_SPOTLIGHT_ADD, 1);
  apdat_->resCom_->DrawSeb(g, StageLeft() - 3, VIEW_H - 145, RESCOM_SEB_SPOTLIGHT_ADD, 0);
  DrawLightRays(g);
}

// Updating

void SubFormItemThrow::UpdateItemThrow() {
  constexpr int FAST_PASSES = 4;
  if (landedNum_ > 0) apdat_->resEffect_->seb[RESEFFECT_SEB_ITEM_THROW_EFFECT]->Frame();
  switch (processStep_) {
    case STEP_FLYING:
      return RunPasses(FAST_PASSES, [this] { UpdateFlying(); });
    case STEP_LANDED:
      return UpdateLanded();
    case STEP_RESULT:
      return UpdateResult();
  }
}

void SubFormItemThrow::AdvancePopups() {
  // Stops at POPUP_FRAMES, where DrawPopup has faded the text out completely.
  for (int i = 0; i < landedNum_; ++i) flights_[i].popupFrame = std::min(flights_[i].popupFrame + 1, POPUP_FRAMES);
}

void SubFormItemThrow::UpdateFlying() {
  // Several passes may run in one update, and an earlier one may have landed the last item.
  // Without this check flights_[landedNum_] would then read past the end.
  if (processStep_ != STEP_FLYING) return;
  AdvancePopups();
  Flight& flight = flights_[landedNum_];
  if (!Fly(flight)) return;
  // Land runs before landedNum_ moves on, and popupFrame is set to 0 first, so the popup starts
  // with the next pass.
  Land(*items_[landedNum_]);
  flight.popupFrame = 0;
  if (++landedNum_ < items_.Length()) return PlayThrowSound();
  processStep_ = STEP_LANDED;
}

// Moves the item by one pass and returns true when it has arrived or left the view.
bool SubFormItemThrow::Fly(Flight& flight) const {
  constexpr int ACCELERATION = 4, SCALE_MIN = 30;
  auto& [x, y] = flight.position;
  x += flight.direction.x * flight.speed;
  y += flight.direction.y * flight.speed;
  flight.speed += ACCELERATION;
  const float squared = SquaredDistanceToTarget(flight.position);
  // The size follows the squared distance, so it falls quickly at first: halfway there a quarter
  // is left, which gives 25 and is raised to 30.
  flight.scale = std::clamp(ToInt(squared / flight.startDistanceSquared * 100), SCALE_MIN, 100);
  const bool hasLeftView = x > VIEW_W || x + BOX_W < 0 || y > VIEW_H || y + BOX_H < 0;
  // Arrival means that the next step would reach or pass the target. As speed grows with each pass
  // an item could still jump past, and leaving the view then ends the flight, so the queue can't
  // get stuck.
  return squared <= flight.speed * flight.speed || hasLeftView;
}

void SubFormItemThrow::Land(const ItemData& item) {
  constexpr int HEART_MARK = 1, EVOLUTION_MARK = 2;
  // Once sparkles were drawn here. The draws stay, for the order of draws is part of the rules.
  for (int draws = 2 * (hits_ + 1); draws > 0; --draws) AppData::Random();
  // Fills the open evolution slots that ask for this item. Filled ones are skipped, so a second
  // copy neither counts again nor starts another vortex.
  for (int slot = 0; slot < Staff::EVOLUTION_ITEMS_NUM; ++slot) {
    if (staff_->GetEvolutionItemDataId(slot) != item.id_ || staff_->IsEvolutionItemThrown(slot)) continue;
    staff_->ThrowEvolutionItem(slot);
    threwEvolutionItems_ = true;
    AddVortex(EVOLUTION_MARK);
  }
  // A favourite counts only if it is thrown once; two copies of it score no hit at all. The
  // comparison is by pointer.
  if (std::ranges::count(items_, &item) == 1 && staff_->IsFavorite(&item)) {
    ++hits_;
    // Once an evolution item has landed, its mark takes precedence and later hearts are withheld,
    // though the hit still counts.
    if (!threwEvolutionItems_) AddVortex(HEART_MARK);
  }
  ApplyEffect(item);
}

// What the status screen counts up is only noted here.
void SubFormItemThrow::ApplyEffect(const ItemData& item) {
  constexpr int AURA_UNIT = 10;
  const int type = item.effectType_, value = item.effectValue_;
  if (type == ItemData::EFFECT_TYPE_RECOVERY) gains_.hpRecoveryStock += value;
  if (type == ItemData::EFFECT_TYPE_AURA) gains_.auraGaugeStock += value * AURA_UNIT;
  // The offset from PARAM_IDEA is used as the index, so these effect types must stay consecutive
  // and in the order of the staff parameters.
  if (type >= ItemData::EFFECT_TYPE_PARAM_IDEA && type <= ItemData::EFFECT_TYPE_PARAM_HP) {
    gains_.itemEffectParam[type - ItemData::EFFECT_TYPE_PARAM_IDEA] += value;
  }
  // From here on the staff member changes at once, item by item, so the last skill item thrown
  // decides the skill.
  if (type == ItemData::EFFECT_TYPE_SKILL_CHANGE) staff_->ChangeSkill(value);
  if (type == ItemData::EFFECT_TYPE_MOTIVATION_UP) staff_->PlusProposalChoiceCount();
  if (type == ItemData::EFFECT_TYPE_COST_DOWN) staff_->SubCost(value);
  if (type == ItemData::EFFECT_TYPE_EVOLUTION_NUM_UP) staff_->SubEvolvedCount(value);
}

void SubFormItemThrow::AddVortex(int mark) const {
  apdat_->AddEffect(effects::Vortex{VIEW_W / 2, 148, mark}, AppData::FORMID_SUB);
}

void SubFormItemThrow::UpdateLanded() {
  AdvancePopups();
  if (!TakeNextPress()) return;
  // hits_ is final by now, as all items have landed.
  text_ = LT(GetItemThrowResult().text);
  flag_ = FLAG_WHITE_OUT;
  processStep_ = STEP_RESULT;
  apdat_->PlaySe(RESSOUND_SND_SE_ZAWAMEKI);
}

void SubFormItemThrow::UpdateResult() {
  constexpr int FADE_STEP = 5;
  AdvancePopups();
  ScatterSuccessSparkles(Target().x, Target().y, frame_);
  // Tested before the cap: at 250 the sum is 255 and the fade goes on, and the next update sees
  // 260. Full white is thus reached before the status opens. The select key cuts the wait short.
  const bool isWhite = fade_ + FADE_STEP > 255;
  fade_ = std::min(fade_ + FADE_STEP, 255);
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || isWhite) OpenStatus();
}

void SubFormItemThrow::OpenStatus() {
  int exp = 0;
  for (const ItemData* item : items_) exp += item->GetExp(skill_);
  gains_.expRate = GetItemThrowResult().expRate;
  // Multiplied before dividing, to keep the fraction: 33 at 150 percent is 4950 / 100 = 49,
  // whereas 33 / 100 would already be 0.
  gains_.exp = gains_.expRate * exp / 100;
  Log::Info("経験値倍率 = " + std::to_string(gains_.expRate));
  Log::Info("獲得経験値 = " + std::to_string(gains_.exp));
  Push(CreateStaffStatus(staff_, STAFF_STATUS_STEP_READY_GET_EXP, gains_));
}

// Drawing

void SubFormItemThrow::DrawItemThrow(Graphics& g) {
  if (!HasOffScreenOfViewSize()) RenderBackground();
  g.DrawImage(imgOffScreen_, 0, 0);
  for (int i = landedNum_; i < items_.Length(); ++i) DrawFlight(g, i);
  for (int i = 0; i < landedNum_; ++i) DrawPopup(g, i);
  if (processStep_ != STEP_RESULT && landedNum_ > 0) {
    apdat_->resEffect_->DrawSeb(g, StageLeft() + 26, VIEW_H - 119, RESEFFECT_SEB_ITEM_THROW_EFFECT);
  }
  DrawMessage(g);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

void SubFormItemThrow::DrawFlight(Graphics& g, int index) const {
  const Flight& flight = flights_[index];
  // Size and opacity shrink together: at a scale of 30 the opacity is 76, and the background keeps
  // the remaining 179.
  const int opacity = flight.scale * 255 / 100;
  const int width = BOX_W * flight.scale / 100, height = BOX_H * flight.scale / 100;
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, opacity, 255 - opacity);
  g.DrawScaledImage(renderTargets_[index], ToInt(flight.position.x) - width / 2, ToInt(flight.position.y) - height / 2,
                    width, height, 0, 0, BOX_W, BOX_H);
}

void SubFormItemThrow::DrawPopup(Graphics& g, int index) const {
  constexpr int FADE_FRAMES = 10, RISE = 80;
  const int type = items_[index]->effectType_, frame = flights_[index].popupFrame;
  // The fade covers the last 10 frames. Until then the age passed in is negative and the text
  // stays opaque.
  const int alpha = Graph::Easing(255, 0, FADE_FRAMES, frame - (POPUP_FRAMES - FADE_FRAMES), 0);
  if (alpha <= 0 || type == ItemData::EFFECT_TYPE_NONE || type == ItemData::EFFECT_TYPE_EVOLUTION) return;
  g.SetColor(AppData::Rgb(243, 255, 35, alpha));
  g.DrawStringBold(LT(ItemData::EFFECT_TYPE_STRS[type]) + "!!", VIEW_W / 2,
                   VIEW_H - 134 + Graph::Easing(0, -RISE, POPUP_FRAMES, frame, 0), AppData::Rgb(255, 46, 35, alpha),
                   Graphics::ANCHOR_CENTER);
}

void SubFormItemThrow::DrawMessage(Graphics& g) const {
  const int middle = VIEW_W / 2, expRate = GetItemThrowResult().expRate;
  AppData::DrawInfoBar(g, middle - 115, VIEW_H - 72, 230, 39);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, text_, middle - 115, VIEW_H - 72, 230, 39, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
  DrawNextMark(g, middle + 115, VIEW_H - 33);
  // The bonus is shown just for rates above 100, so a throw without hits has none. It sits 10
  // pixels after the centred text.
  if (processStep_ == STEP_RESULT && expRate > 100) {
    DrawExpBonusRate(g, expRate, middle + g.StringWidth(text_) / 2 + 10, VIEW_H - 59, frame_);
  }
}

Ref<SubForm> SubFormFactories::CreateItemThrow(const Ref<Staff>& staff, Array<ItemData*> itemList, SkillData* skill) {
  return New<SubFormItemThrow>(staff, std::move(itemList), skill);
}
