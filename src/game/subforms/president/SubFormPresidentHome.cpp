/*
 * Runs the president's home screen and the payouts of experience and parameters that other forms
 * hand to it. At rest it takes input, starts events and collects finished activities one at a
 * time. StartExpGain or StartParamUp leaves that state, and UpdateStep then sends each frame to
 * the payout code until EndPayout restores it. An experience payout drains the stock together with
 * the points an activity earned and, if a level was reached, goes on to show and pay the level's
 * gains. Speeding up or cancelling an activity goes through a question whose answer is read on a
 * later frame.
 */
#include "game/subforms/president/SubFormPresidentHome.h"

#include <limits>

#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/platform/Notifier.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Confirm.h"
#include "resources/ResCom.h"
#include "resources/ResMeeting.h"
#include "resources/ResSound.h"

// Charisma is noted here so that FindNewLook can measure what was gained since. The flags let an
// event, a new look and the two payout sounds happen once each.
void SubFormPresidentHome::InitMode() {
  processStep_ = PRESIDENT_HOME_STEP_NORMAL;
  bounces_ = {};
  hasStartedEvent_ = hasFoundLook_ = hasPlayedExpSound_ = hasPlayedParamSound_ = false;
  President().headFlip_ = President().bodyFlip_ = 0;
  firstCharisma_ = President().GetParam(Avatar::PARAM_CHARISMA);
}

bool SubFormPresidentHome::Update() {
  // Keeps the form alive until the update ends, since a step may pop it.
  const auto self = shared_from_this();
  UpdateCommon();
  // CollectSchedule may turn it off again within the same frame.
  drawCursor_ = true;
  // A frame that ended early, for example because another form opened, neither looks for a new
  // look nor counts towards the next collection.
  if (!UpdateStep()) return true;
  FindNewLook();
  // Wraps to 0 before the int can overflow.
  framesSinceCollection_ = (framesSinceCollection_ + 1) % std::numeric_limits<int>::max();
  return true;
}

bool SubFormPresidentHome::UpdateStep() {
  if (IsGainingExp()) return UpdateExpGain();
  if (processStep_ == PRESIDENT_HOME_STEP_NORMAL) return UpdateNormal();
  UpdateParamUp();
  return true;
}

// Paying out

Array<int> SubFormPresidentHome::GetLevelGains(const Avatar& president, int exp) {
  // `exp` is added on top of exp_, so this has to be called before that experience is paid in, or
  // it would count twice.
  const int oldLevel = president.GetLv(), newLevel = Avatar::GetExpLv(president.exp_ + exp);
  Array<int> gains(Avatar::PARAM_END);
  for (const int param : {Avatar::PARAM_CHARISMA, Avatar::PARAM_INTELLIGENCE, Avatar::PARAM_STAMINA}) {
    const auto valueAt = [param](int level) {
      return Graph::Easing(0, Avatar::LV_UP_PARAM_MAX[param], Avatar::LV_MAX, level - 1, 0);
    };
    // Being differences on one curve, gains add up: level 1 to 3 yields the same as 1 to 2 plus 2
    // to 3, whatever the rounding. Without a new level each is 0.
    gains[param] = valueAt(newLevel) - valueAt(oldLevel);
  }
  return gains;
}

void SubFormPresidentHome::StartExpGain(Array<int> gains, int scheduleId) {
  processStep_ = PRESIDENT_HOME_STEP_GET_EXP;
  // PayPoints counts unpaidGains_ down, while DrawParamRow prints shownGains_.
  unpaidGains_ = shownGains_ = std::move(gains);
  paidScheduleId_ = scheduleId;
}

void SubFormPresidentHome::StartParamUp(Array<int> gains) {
  processStep_ = PRESIDENT_HOME_STEP_PARAM_UP;
  unpaidGains_ = shownGains_ = std::move(gains);
}

/// Back hurries as well, since the home can't be left before all is paid.
bool SubFormPresidentHome::IsHurried() const {
  return TakeConfirmPress(*canvas_) || AppData::IsPushSoftLabel(AppData::SOFT_MODORU);
}

// Waits PAYOUT_DELAY frames, then calls UpdateExp once a frame until the stock is empty. A press
// skips the wait and pays everything within that one frame. Both exits leave stepFrame_ at 0,
// which the next step or payout relies on for its own delay.
bool SubFormPresidentHome::UpdateExpGain() {
  if (!std::exchange(hasPlayedExpSound_, true)) apdat_->PlayChime();
  const bool atOnce = IsHurried();
  stepFrame_ = atOnce ? PAYOUT_DELAY : stepFrame_ + 1;
  if (stepFrame_ < PAYOUT_DELAY) return false;

  Avatar& president = President();
  do {
    // `continue` jumps to the loop's condition, so a call without a level-up is repeated only when
    // all is paid at once.
    if (!president.UpdateExp()) continue;
    // A level-up restarts the pause before the next activity is collected.
    framesSinceCollection_ = 0;
    processStep_ = PRESIDENT_HOME_STEP_LEVEL_UP;
  } while (atOnce && president.expStock_ > 0);

  // PayScheduleParams stands first because asking it also pays. Behind the stock test it would not
  // run until the experience was gone.
  if (!PayScheduleParams(atOnce) || president.expStock_ > 0) return true;
  stepFrame_ = 0;
  // GetLevelGains yields zeros when no level is reached, so the step that pays them is left out.
  if (processStep_ == PRESIDENT_HOME_STEP_LEVEL_UP) {
    processStep_ = PRESIDENT_HOME_STEP_PARAM_UP;
  } else {
    EndPayout();
  }
  return true;
}

bool SubFormPresidentHome::PayScheduleParams(bool atOnce) {
  constexpr int FRAMES_PER_POINT = 3;
  if (paidScheduleId_ == -1) return true;
  // Pays one point of each parameter on every third frame. The frames between report that
  // something is left, even if nothing is.
  if (!atOnce && frame_ % FRAMES_PER_POINT != 0) return false;
  // The points are counted down in the activity's own data, from where DrawParamRow reads what is
  // left. Points of 4 and 2 need four paying frames, as the larger one decides.
  Array<int>& points = dataMan_->scheduleData_[paidScheduleId_]->workParams_;
  PayPoints(points, atOnce ? std::numeric_limits<int>::max() : 1);
  return std::ranges::all_of(points, [](int left) { return left <= 0; });
}

// The gains hop one row after another; then, after a pause, one point of each is paid every second
// frame. stepFrame_ stays 0 until the last row has begun its hop. The first payment comes at 22,
// the first even count above PAYOUT_DELAY.
void SubFormPresidentHome::UpdateParamUp() {
  if (!std::exchange(hasPlayedParamSound_, true)) apdat_->PlaySe(RESSOUND_SND_SE_PURIN_B);
  AdvanceBounces();
  if (IsHurried()) {
    // The first press during the hops cuts them short, and the next one pays all points. The step
    // itself ends later, on a due frame when PayPoints finds nothing left.
    if (stepFrame_ != 0) {
      PayPoints(unpaidGains_, std::numeric_limits<int>::max());
    } else {
      lastBouncingRow_ = LAST_ROW;
      // Puts each gain at rest on its row, with an offset of 0.
      bounces_.fill({.speed = 0});
    }
  }
  // The next row starts when this one reaches the top of its hop. Its speed climbs from -8192 by
  // about 1229 a frame, so that takes seven frames.
  if (lastBouncingRow_ < LAST_ROW && bounces_[lastBouncingRow_].speed >= 0) ++lastBouncingRow_;
  if (lastBouncingRow_ < LAST_ROW) return;

  const bool isDue = stepFrame_ > PAYOUT_DELAY && stepFrame_ % 2 == 0;
  ++stepFrame_;
  if (isDue && !PayPoints(unpaidGains_, 1)) EndPayout();
}

void SubFormPresidentHome::AdvanceBounces() {
  constexpr double GRAVITY = 0.3 * Bounce::PIXEL;
  for (int row = 0; row <= lastBouncingRow_; ++row) {
    Bounce& bounce = bounces_[row];
    // Negative is up. The limit of 0 stops a gain where it started, even though its speed keeps
    // growing. At the top the offset is about -31535, or 7.7 pixels.
    bounce.offset = std::min(0, bounce.offset + bounce.speed);
    bounce.speed = ToInt(bounce.speed + GRAVITY);
  }
}

// The index is the parameter's number. With a limit of 1, {0, 3, 2} becomes {0, 2, 1}, and
// parameters 1 and 2 rise by one. Zero and negative entries are skipped.
bool SubFormPresidentHome::PayPoints(Array<int>& points, int limit) {
  bool hasPaid = false;
  for (int param = 0; param < points.Length(); ++param) {
    const int paid = std::min(points[param], limit);
    if (paid <= 0) continue;
    President().AddParam(param, paid);
    points[param] -= paid;
    hasPaid = true;
  }
  return hasPaid;
}

// Restores what a payout starts from: a full delay, the first row and unused hops. The step is set
// before the save is reserved, because HoldsSaves is true in the other steps.
void SubFormPresidentHome::EndPayout() {
  stepFrame_ = lastBouncingRow_ = 0;
  bounces_ = {};
  processStep_ = PRESIDENT_HOME_STEP_NORMAL;
  ReserveAutoSave();
}

// At rest

bool SubFormPresidentHome::UpdateNormal() {
  // IsOnTop is asked again after calls that may open another form, so that no second one is opened
  // in the same frame.
  constexpr int COLLECTION_INTERVAL = 21;
  if (dialog_) ActOnAnswer();
  if (!IsOnTop()) return false;
  // A question and a finished activity both grant gains, so only one of them may be under way.
  apdat_->ExeAvatarEvent();
  if (!IsOnTop()) return false;

  // The interval keeps a pause after the last collection or level-up before the next activity is
  // shown.
  if (!apdat_->player_->completedScheduleStock_.IsEmpty() && framesSinceCollection_ >= COLLECTION_INTERVAL) {
    CollectSchedule();
    return false;
  }
  StepRows(SLOTS + 1);
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    OpenEntry();
  } else if (canvas_->CheckKeyPulse(Canvas::KEY_RIGHT) && CanSpeedUp(select_)) {
    OfferSpeedUp(select_);
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    apdat_->player_->NoteMenuLeft(Player::MENU_PRESIDENT);
    Pop();
  }
  return IsOnTop();
}

void SubFormPresidentHome::ActOnAnswer() {
  // A speed-up belongs to select2_, because a touched button need not be on the selected row. A
  // cancellation belongs to select_.
  const bool isSpeedUp = dialog_->dialogId_ == DIALOG_SPEED_UP;
  const int slot = isSpeedUp ? select2_ : select_;
  ScheduleData* const schedule = apdat_->player_->GetSchedule(slot);
  // The activity may have run out while the question was open.
  if (!TakeYes() || !schedule || HasFinished(slot)) return;
  if (!isSpeedUp) return CancelSchedule(*schedule);
  // Charges the price the question showed, although the time left has shrunk since. If UseCoin
  // fails, the activity simply goes on.
  if (apdat_->player_->UseCoin(askedPrice_)) schedule->ForceComplete();
}

// `schedule` must stay valid after its slot is cancelled, since its name is read for the message
// at the end.
void SubFormPresidentHome::CancelSchedule(const ScheduleData& schedule) {
  apdat_->player_->CancelSchedule(select_);
  ReserveAutoSave();
  // The slots' notification ids lie side by side in the system save, and -1 stands for none.
  auto& notification = apdat_->sysSave_->ints[AppData::SYSSAVEI_SCHEDULE_0_NOTIFICATION_ID + select_];
  Notifier::CancelNotification(Notifier::TYPE_SCHEDULE, notification);
  notification = -1;
  Push(CreateDialog(LT("<co=0066CC><0></co>を\nキャンセルしました", schedule.name_)));
}

// A finished activity keeps its slot until CollectSchedule removes it, so GetSchedule alone can't
// tell that it is over.
bool SubFormPresidentHome::HasFinished(int slot) const {
  return std::ranges::any_of(apdat_->player_->completedScheduleStock_.Elements(),
                             [slot](const Player::CompletedSchedule& finished) { return finished.slot_ == slot; });
}

// Needs a stock that isn't empty. It takes the first entry, frees its slot and passes this form to
// the completion form, which calls StartExpGain on it.
void SubFormPresidentHome::CollectSchedule() {
  Player& player = *apdat_->player_;
  auto& stock = player.completedScheduleStock_;
  for (int i = 0; Config::PRINT && i < stock.Size(); ++i) {
    Lib::Log("ary1 " + std::to_string(i) + " id = " + std::to_string(stock.ElementAt(i).id_));
  }
  // A copy, since the entry is removed before its fields are used.
  const Player::CompletedSchedule finished = stock.FirstElement();
  stock.RemoveElementAt(0);
  player.RemoveSchedule(finished.slot_);
  drawsFinger_ = drawCursor_ = false;
  framesSinceCollection_ = 0;
  Push(CreateScheduleCompletion(dataMan_->scheduleData_[finished.id_],
                                std::static_pointer_cast<SubForm>(shared_from_this())));
}

void SubFormPresidentHome::OpenEntry() {
  const Player& player = *apdat_->player_;
  // While a finished activity waits to be collected, only the profile opens.
  if (select_ != ENTRY_PROFILE && !player.completedScheduleStock_.IsEmpty()) return;
  if (select_ == ENTRY_PROFILE) {
    Push(CreateAvatarProfile(AVATAR_PROFILE_STEP_BROWSE, 0, 0));
    return;
  }
  drawsFinger_ = false;
  if (player.GetSchedule(select_)) {
    // Kept in dialog_ so that UpdateNormal finds the answer and ActOnAnswer can act on it.
    dialog_ = SubForm::CreateScheduleCancelDialog(select_);
    dialog_->dialogId_ = DIALOG_CANCEL;
    Push(dialog_);
  } else {
    Push(CreateScheduleSetting(select_));
  }
}

// Once charisma has risen by five since InitMode, say from 12 to 17, this picks a random kind of
// part and opens its list with one of the parts the player lacks.
void SubFormPresidentHome::FindNewLook() {
  constexpr int CHARISMA_FOR_A_LOOK = 5, LIST_DELAY = 20;
  const Avatar& president = President();
  if (hasFoundLook_ || president.GetParam(Avatar::PARAM_CHARISMA) - firstCharisma_ < CHARISMA_FOR_A_LOOK) return;
  const int kind = AppData::Random(Avatar::PART_END);
  if (president.gender_ < Avatar::GENDER_MALE) return;

  const Array<bool>& parts = apdat_->player_->avatarPartList_[kind];
  // The range ends at PARTS_NUM for a male president and at twice that otherwise. The list's own
  // length limits it further, so that a shorter list isn't read past its end.
  const int end = Avatar::PARTS_NUM[kind] * (president.gender_ == Avatar::GENDER_MALE ? 1 : 2);
  Array<int> missing;
  for (int part = president.GetPartsStartIndex(kind); part < std::min(end, parts.Length()); ++part) {
    if (!parts[part]) missing.push_back(part);
  }
  // hasFoundLook_ stays false here, so a later frame draws a kind again.
  if (missing.empty()) return;

  hasFoundLook_ = true;
  const int draw = AppData::Random(missing.Length());
  const Ref<SubForm> list = CreateAvatarPartsList(kind, -1, -1, true, missing[draw]);
  list->wait_ = LIST_DELAY;
  formMan_->DrawAllForms();
  Push(list);
}

// Divides the whole minutes left by the minutes one coin covers, rounding down, but asks for at
// least one coin: with 59 seconds left `minutes` is 0 and the price 1. An empty slot gives 0.
int SubFormPresidentHome::GetSpeedUpPrice(int slot) const {
  const ScheduleData* schedule = apdat_->player_->GetSchedule(slot);
  if (!schedule) return 0;
  const std::int64_t minutes = schedule->GetReamingTime() / 60'000;
  return std::max(static_cast<int>(minutes / Balance::SCHEDULE_MINUTES_PER_COIN), 1);
}

bool SubFormPresidentHome::CanSpeedUp(int slot) const {
  // The slot is tested first because select_ may be ENTRY_PROFILE, which is no slot.
  return slot < SLOTS && apdat_->player_->GetSchedule(slot) && GetSpeedUpPrice(slot) <= HIGHEST_PRICE;
}

void SubFormPresidentHome::OfferSpeedUp(int slot) {
  // Slot and price are kept for ActOnAnswer, which runs after the question is closed.
  select2_ = slot;
  askedPrice_ = GetSpeedUpPrice(slot);
  if (apdat_->GetCoinsNum() < askedPrice_) {
    Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
  } else {
    Ask(LT("ｺｲﾝ<0>枚を使って<br>すぐに成長しますか？", askedPrice_), DIALOG_SPEED_UP);
  }
}

// CanSpeedUp isn't asked here, since DrawSpeedUpButton adds the touch area only if it holds.
bool SubFormPresidentHome::OnTouchEvent(const TouchEvent& e) {
  if (e.type != TouchEvent::TYPE_CLICK || e.component->id != GameView::ID_TANSYUKU) return true;
  OfferSpeedUp(GameView::NumberOf(e.component->value));
  return false;
}

// Drawing

void SubFormPresidentHome::DrawMode(Graphics& g) {
  Avatar& president = President();
  const std::string name = president.name_.empty() ? std::string(Avatar::NAME_DEFAULT) : president.name_;
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 236);
  AppData::DrawInfoBar(g, -3, -3, 230, 27);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, LT("<0>社長", name) + (En() ? "   " : " ") + LT("<0>歳", president.GetAgeString()), -3, -3, 230,
                   27, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
  DrawScene(g);

  AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 113, 96, 105, 137, true);
  g.DrawString(LT("スケジュール"), 165, 104, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  for (int slot = 0; slot < SLOTS; ++slot) DrawScheduleBox(g, 117, 121 + 36 * slot, slot);
  DrawValues(g);

  DrawBottomBox(g, LT("プロフィール"), 10, 200, 97, 29);
  if (ShowsCursorAt(ENTRY_PROFILE)) DrawCursorRect(g, 8, 198, 100, 32, false);
  GameView::AddTouch(g, GameView::ID_DLGCMD, 10, 200, 97, 29, GameView::VALUE_SELECT | ENTRY_PROFILE);
  if (processStep_ != PRESIDENT_HOME_STEP_NORMAL) GameView::AddTouch(GameView::ID_DLGCMD);
}

void SubFormPresidentHome::DrawScene(Graphics& g) const {
  constexpr int BADGE_BORDER = AppData::Rgb(60, 153, 156, 224), BADGE_FILL = AppData::Rgb(154, 227, 207, 224);
  Avatar& president = President();
  {
    // The clip ends with this block, so the president drawn afterwards isn't cut by it.
    const ClipGuard clip(g, 1, 26, 222, 67);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 1, 26, 222);
    g.DrawRect2(0, 26, 224, 67, AppData::Rgb(16, 121, 247));
  }
  president.Draw(g, 112, 89, 200);

  Lib::FillBox2(g, 2, 53, 89, 19, BADGE_BORDER, BADGE_FILL);
  Lib::FillBox2(g, 2, 73, 89, 19, BADGE_BORDER, BADGE_FILL);
  g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
  g.DrawText(LT(Avatar::TYPE_NAMES.at(president.type_)), 4, 62, 85, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  g.DrawString(LT("PF知識"), 12, 82, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
  g.SetColor(AppData::Rgb(63, 61, 59));
  g.DrawString(president.GetPlatformKnowledge(), 87, 82, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void SubFormPresidentHome::DrawValues(Graphics& g) const {
  const Avatar& president = President();
  AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 6, 96, 105, 137, true);
  g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_EXP], 12, 115);
  AppData::DrawHorizontalMeter(g, RESCOM_SEB_EXP_GAUGE, 33, 116, president.GetNextExpRatio());
  if (IsGainingExp()) {
    AppData::DrawNumImage(g, "+" + std::to_string(president.expStock_), RESCOM_SEB_NUM_YELLOW_2, 115, 114,
                          Graphics::ANCHOR_RIGHT);
  }
  DrawHearts(g, president.GetParam(Avatar::PARAM_ENERGY), Avatar::ENERGY_MAX, 46, 103);
  for (int param = 0; param < Avatar::PARAM_ENERGY; ++param) DrawParamRow(g, param);
}

void SubFormPresidentHome::DrawParamRow(Graphics& g, int param) const {
  // Indexed by `param`, so each parameter below PARAM_ENERGY needs a label here.
  constexpr std::string_view PRESIDENT_STATUS_STR[] = {"ﾚﾍﾞﾙ", "ｶﾘｽﾏ", "頭脳", "運動"};
  const int y = 135 + 16 * param;
  g.DrawString(LT(PRESIDENT_STATUS_STR[param]), 30, y - 1, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE);
  AppData::DrawNumImage(g, President().GetParam(param),
                        param == Avatar::PARAM_LV ? RESCOM_SEB_NUM_YELLOW_2 : RESCOM_SEB_NUM_BLUE, 73, y,
                        Graphics::ANCHOR_CENTER);

  const auto drawGain = [&](int gain, int top) {
    if (gain <= 0) return;
    AppData::DrawNumImage(g, "+" + std::to_string(gain), RESCOM_SEB_NUM_YELLOW_2, 112, top, Graphics::ANCHOR_RIGHT);
  };
  // Level gains keep their full number while they are paid. An activity's points are shown as what
  // is still left.
  if (processStep_ == PRESIDENT_HOME_STEP_PARAM_UP && param <= lastBouncingRow_) {
    drawGain(shownGains_[param], y + bounces_[param].offset / Bounce::PIXEL);
  } else if (IsGainingExp() && paidScheduleId_ != -1) {
    drawGain(dataMan_->scheduleData_[paidScheduleId_]->workParams_[param], y);
  }
}

void SubFormPresidentHome::DrawScheduleBox(Graphics& g, int x, int y, int slot) const {
  const Player& player = *apdat_->player_;
  const ScheduleData* schedule = player.GetSchedule(slot);
  apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_SCHEDULE_BOX, schedule ? 1 : 0);
  g.SetColor(schedule ? AppData::DEF_COLOR_WHITE : AppData::DEF_COLOR_GRAY2);
  g.DrawText(schedule ? LT(schedule->name_) : LT("予定なし"), x + 6, y + 4, 81, Graphics::ANCHOR_CENTER);
  GameView::AddTouch(g, GameView::ID_LIST, x, y, 93, 33, GameView::VALUE_SELECT | slot,
                     TouchOption::Create().Margin(10, 10, 10, 10));

  if (ShowsCursorAt(slot) && player.completedScheduleStock_.IsEmpty()) DrawCursorRect(g, x - 2, y - 2, 96, 36, false);
  if (!schedule) return;
  DrawTimeLeft(g, x, y, *schedule);
  DrawSpeedUpButton(g, x + 90, y + 4, slot);
}

void SubFormPresidentHome::DrawTimeLeft(Graphics& g, int x, int y, const ScheduleData& schedule) const {
  // An activity can be past its end and not yet collected, so negative times become 0. For
  // example, 3,725,000 ms are 3725 seconds, drawn as "1:02:" and a smaller "05".
  const std::int64_t seconds = std::max<std::int64_t>(schedule.GetReamingTime(), 0) / 1000;
  g.DrawImage(apdat_->resMeeting_->img[RESMEETING_IMG_ATO], x + 8, y + 18);
  // The seconds are drawn first because their width decides where the hours and minutes end.
  const int secondsWidth = AppData::DrawNumImage(g, Format(seconds % 60, 2, '0'), RESCOM_SEB_NUM_MINI, x + 87, y + 22,
                                                 Graphics::ANCHOR_RIGHT);
  AppData::DrawNumImage(g, std::to_string(seconds / 3600) + ":" + Format(seconds / 60 % 60, 2, '0') + ":",
                        RESCOM_SEB_NUM_BLUE, x + 87 - secondsWidth, y + 19, Graphics::ANCHOR_RIGHT);
}

void SubFormPresidentHome::DrawSpeedUpButton(Graphics& g, int x, int y, int slot) const {
  constexpr int W = 24, H = 26;
  g.FillRect(x, y, W, H, AppData::Rgb(128, 200, 255));
  g.DrawRect(x - 1, y - 1, W, H, AppData::Rgb(128, 128, 128));
  g.SetColor(Lib::BLACK);
  g.DrawText(LT("短縮"), x + 1, y + 6, W - 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  apdat_->resCom_->DrawSeb(g, x, y + 12, RESCOM_SEB_COIN, 0);

  // The caller skips empty slots, so price and touch area are absent only when the price exceeds
  // HIGHEST_PRICE.
  if (!CanSpeedUp(slot)) return;
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(std::to_string(GetSpeedUpPrice(slot)), x + W - 2, y + 12, AppData::Rgb(64, 64, 128),
                   Graphics::ANCHOR_RIGHT);
  GameView::AddTouch(g, GameView::ID_TANSYUKU, x, y, W, H, GameView::VALUE_TANSYUKU | slot);
}

Ref<SubForm> NewSubFormPresidentHome() { return New<SubFormPresidentHome>(); }
