/*
 * Works on a copy of the player's boxes of one kind in two modes: an optional reveal of the
 * rewards that count as new, then a grid whose boxes open one after another. When the last has
 * opened, the rewards are paid in a loop that can stop and resume, and only then does a press
 * close the screen. Closing removes the boxes and hands the follow-up screens to AppData. Opening,
 * paying and drawing are coordinated through openedBoxes_, paidBoxes_ and processStep_.
 */
#include "game/subforms/treasure/SubFormTreasureDiscover.h"

#include "game/model/company/Player.h"
#include "game/play/develop/Treasure.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"

void SubFormTreasureDiscover::InitTreasureDiscover() {
  boxes_ = apdat_->player_->GetTreasureBoxList(kind_).ToArray();
  if (boxes_.empty()) {
    Pop();
    return;
  }
  SetEvent(EVENT_TYPE_SAD);
  numMaxViewW_ = TreasureGrid::COLUMNS;
  numMaxViewH_ = TreasureGrid::ROWS;
  numElements_ = numMaxElements_ = boxes_.Length();

  Array<TreasureBox> newFinds;
  // The test for new rewards has to run before anything is paid, since paying raises the counts it
  // reads. Two money boxes both pass while the money count is still 0.
  std::ranges::copy_if(boxes_, std::back_inserter(newFinds), IsNewTreasure);
  if (newFinds.empty()) mode_ = TREASURE_DISCOVER_MODE_FINDED;
  if (mode_ == TREASURE_DISCOVER_MODE_NEW) reveal_.emplace(std::move(newFinds), room_, TreasureReveal::HOLD_FRAMES);
}

// Updating

void SubFormTreasureDiscover::UpdateTreasureDiscover() {
  mode_ == TREASURE_DISCOVER_MODE_NEW ? UpdateNewTreasureDiscover() : UpdateFindedTreasureDiscover();
}

void SubFormTreasureDiscover::UpdateNewTreasureDiscover() {
  if (reveal_->HasEnded() && TakeNextPress()) {
    mode_ = TREASURE_DISCOVER_MODE_FINDED;
    return;
  }
  RunPasses(FAST_PASSES, [this] { reveal_->Update(frame_); });
}

// Each update in the open step advances openFrame_, and a box opens on every third one. With two
// boxes they open at frames 3 and 6, frame 9 passes without a box, and payment starts at frame 10.
void SubFormTreasureDiscover::UpdateFindedTreasureDiscover() {
  CommonSeb(RESCOM_SEB_COIN).Frame();
  if (processStep_ == TREASURE_DISCOVER_FINDED_STEP_WAIT) {
    UpdateScrollList();
    if (TakeNextPress()) Close();
  } else if (++openFrame_ > BOX_FRAMES * (boxes_.Length() + 1)) {
    GrantRewards();
  } else if (openFrame_ % BOX_FRAMES == 0 && openedBoxes_ < boxes_.Length()) {
    OpenNextBox();
  }
}

void SubFormTreasureDiscover::OpenNextBox() {
  select_ = openedBoxes_++;
  cursorPos_ = {select_ % numMaxViewW_, select_ / numMaxViewW_};
  // Keeps the cursor's row at the bottom of the view once it is past the first three: box 15 is in
  // row 3, so the list scrolls by 3 - 3 + 1 = 1. SlotY needs this value for the effect below.
  scrollValue_ = std::max(cursorPos_.y - numMaxViewH_ + 1, 0);
  apdat_->AddEffect(effects::FireFlower{TreasureGrid::SlotX(select_) + 16, SlotY(select_) + 16, RESEFFECT_SEB_EFFECT00},
                    AppData::FORMID_SUB);
  apdat_->PlayChime();
}

// An item that doesn't fit interrupts the payment until the player has made room.
void SubFormTreasureDiscover::GrantRewards() {
  while (paidBoxes_ < boxes_.Length()) {
    // paidBoxes_ moves on before the reward is granted, so after an interruption the next update
    // goes on with the following box and pays none twice.
    GrantReward(boxes_[paidBoxes_++]);
    if (!IsOnTop()) return;
  }
  processStep_ = TREASURE_DISCOVER_FINDED_STEP_WAIT;
}

void SubFormTreasureDiscover::GrantReward(const TreasureBox& box) {
  Player& player = *apdat_->player_;
  const int type = box[Treasure::TREASURE_TYPE], value = box[Treasure::TREASURE_VALUE];
  CountTreasureFind(type);
  if (type == Treasure::TYPE_MONEY) player.AddMoney(value);
  if (type == Treasure::TYPE_COIN) player.AddCoin(value);
  if (type == Treasure::TYPE_RESUME) resume_ = box;
  if (type == Treasure::TYPE_MEETING) hasWonMeeting_ = true;
  if (type != Treasure::TYPE_ITEM) return;
  player.AddItem(value);
  if (player.ItemboxIsOverflowing()) Push(CreateItemBoxFull());
}

void SubFormTreasureDiscover::Close() {
  // The boxes leave the player's list only after all are paid. The follow-up screens are added in
  // the order applicant, meeting, release.
  apdat_->player_->RemoveAllTreasureBoxesAt(kind_);
  if (resume_) AppData::AddEventForm(CreateHopeJoin(true, true, *resume_));
  if (hasWonMeeting_) AppData::AddEventForm(CreateMeeting(0, true, 0, false, false, false));
  if (kind_ == Player::TREASURE_BOX_GAME_DEVELOP && apdat_->proposal_) AppData::AddEventForm(CreateSellingStart(room_));
  Pop();
}

// Drawing

void SubFormTreasureDiscover::DrawTreasureDiscover(Graphics& g) {
  if (mode_ == TREASURE_DISCOVER_MODE_FINDED) return DrawFindedTreasureDiscover(g);
  // The caption counts all boxes, though the reveal holds only the new ones.
  reveal_->Draw(g, *resEvents_, LT("宝箱発見!! 合計 <0>個", boxes_.Length()), *this);
}

// Box 17 with one row scrolled away gets the place of box 12, in row 2 at y 28 + 36 * 2 = 100.
int SubFormTreasureDiscover::SlotY(int index) const { return TreasureGrid::SlotY(index - scrollValue_ * numMaxViewW_); }

void SubFormTreasureDiscover::DrawFindedTreasureDiscover(Graphics& g) {
  using Grid = TreasureGrid;
  const bool isPaid = processStep_ == TREASURE_DISCOVER_FINDED_STEP_WAIT;
  DrawTreasureWindow(g, 178, boxes_.Length());
  DrawSlots(g);
  AppData::DrawScrollBar(g, Grid::X + Grid::WIDTH + 6, Grid::Y, 5, Grid::HEIGHT, GetLinesNum(), Grid::ROWS,
                         scrollValue_);
  AppData::DrawInfoBar(g, -3, 142, 236, 39);
  if (openedBoxes_ == 0) return;

  DrawCursorRect(g, Grid::SlotX(select_) - 1, SlotY(select_) - 1, Grid::SLOT_W + 1, Grid::SLOT_H + 1, isPaid);
  if (!isPaid) CommonSeb(RESCOM_SEB_GET).Draw(g, Grid::SlotX(select_), SlotY(select_) - 4);
  if (const TreasureBox& box = boxes_[select_]; box[Treasure::TREASURE_TYPE] <= Treasure::TYPE_MEETING) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(GetTreasureText(box), 5, 161, 220, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }
  if (!isPaid) return;
  DrawNextMark(g, 233, 181);
  GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

void SubFormTreasureDiscover::DrawSlots(Graphics& g) {
  using Grid = TreasureGrid;
  const int first = scrollValue_ * Grid::COLUMNS;
  for (int i = first; i < first + Grid::COLUMNS * Grid::ROWS; ++i) {
    const int x = Grid::SlotX(i), y = SlotY(i);
    DrawItemBox(g, x, y, false);
    if (i >= boxes_.Length()) continue;
    i < openedBoxes_ ? DrawOpenTreasure(g, boxes_[i], x, y) : DrawClosedTreasure(g, boxes_[i], x, y);
    if (processStep_ != TREASURE_DISCOVER_FINDED_STEP_WAIT) continue;
    GameView::AddTouch(g, GameView::ID_OVER, x, y, Grid::SLOT_W, Grid::SLOT_H, GameView::VALUE_SELECT | i,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }
}

// sceneId is passed on as the kind of boxes. The screen starts in the FINDED mode unless the
// caller changes mode_ before it opens.
Ref<SubForm> SubFormFactories::CreateTreasureDiscover(Room* room, int sceneId) {
  return New<SubFormTreasureDiscover>(room, sceneId);
}
