/*
 * Plays one sitting through touches on the screen. Play opens the company, MakeTitles repeats
 * errands and titles until time or stamina runs out, and the last steps use what is left and save.
 * The waiting goes through Until, which lets Answer deal with whatever is on the screen until a
 * condition holds; GoToOffice, GoTo and AwaitScreen are built on it. The ledger carries the
 * figures and the player's memory to the next sitting, and the exception Over ends the round
 * early.
 */
#include "robot/career/Sitting.h"

#include <algorithm>

#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "framework/graphics/images/Image.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Invariants.h"
#include "robot/career/Judgement.h"

namespace career {
namespace {

/// No title is begun later than this.
constexpr std::chrono::minutes SITTING_LENGTH(25);
/// Nothing that the player waits for takes longer.
constexpr std::chrono::minutes LONGEST_WAIT(40);

/// The area of one screen that opens another.
struct Door {
  int to, from, id, value;
};

constexpr Door Entry(int to, int from, int index) {
  return {to, from, GameView::ID_LIST, GameView::VALUE_SELECT | index};
}

// Read backwards by GoTo, from the wanted screen to the office: the item shop is reached through
// its menu, which is reached through the shop menu. Each chain has to end at OFFICE without a
// circle, or GoTo's inner loop would never finish.
constexpr Door DOORS[] = {
    {SubForm::TYPE_DEVELOP_MAIN_MENU, OFFICE, GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP},
    {SubForm::TYPE_STAFF_LIST, OFFICE, GameView::ID_MAINMENU, MenuForm::MENU_STAFF},
    {SubForm::TYPE_MEETING_MENU, OFFICE, GameView::ID_MAINMENU, MenuForm::MENU_MEETING},
    {SubForm::TYPE_SHOP_MENU, OFFICE, GameView::ID_MAINMENU, MenuForm::MENU_SHOP},
    {SubForm::TYPE_SYSTEM_MENU, OFFICE, GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM},
    Entry(SubForm::TYPE_PLATFORM_SELECT, SubForm::TYPE_DEVELOP_MAIN_MENU, 0),
    Entry(SubForm::TYPE_MANAGEMENT_LIST, SubForm::TYPE_DEVELOP_MAIN_MENU, 2),
    Entry(SubForm::TYPE_PUBLISH_GAME, SubForm::TYPE_DEVELOP_MAIN_MENU, 3),
    Entry(SubForm::TYPE_PLATFORM_DEVELOP_MENU, SubForm::TYPE_DEVELOP_MAIN_MENU, 4),
    Entry(SubForm::TYPE_IDEA_LIST, SubForm::TYPE_MEETING_MENU, 2),
    {SubForm::TYPE_HISTORY, SubForm::TYPE_SYSTEM_MENU, GameView::ID_DLGCMD, SubForm::VALUE_SELECT2 | 1},
    Entry(SubForm::TYPE_ROOM_DECORATION, SubForm::TYPE_SHOP_MENU, 1),
    Entry(SubForm::TYPE_ITEM_SHOP_MENU, SubForm::TYPE_SHOP_MENU, 2),
    Entry(SubForm::TYPE_PRESIDENT_HOME, SubForm::TYPE_SHOP_MENU, 3),
    Entry(SubForm::TYPE_ITEM_SHOP, SubForm::TYPE_ITEM_SHOP_MENU, 0),
    Entry(SubForm::TYPE_GENRE_SHOP, SubForm::TYPE_ITEM_SHOP_MENU, 1),
    Entry(SubForm::TYPE_SELL_ITEM, SubForm::TYPE_ITEM_SHOP_MENU, 4),
    {SubForm::TYPE_FURNITURE_SHOP, SubForm::TYPE_ROOM_DECORATION, GameView::ID_DLGCMD, GameView::VALUE_SELECT},
};

/// Reads how a screen lays out its list, which a player sees.
struct ListLayout : SubForm {
  // A pointer to a member named through this derived struct has the type of SubForm's own member,
  // so it can be applied to any list; no ListLayout is ever made.
  static int Columns(const SubForm& list) { return list.*&ListLayout::numMaxViewW_; }
  /// From the top of the list's frame.
  static int MiddleOf(const SubForm& list, int index) {
    const int height = list.*&ListLayout::listBoxHeight_, space = list.*&ListLayout::space_;
    // With 2 columns, height 40, space 4 and a scroll of -30, entry 5 is in row 2, so its middle
    // is at 88 + 20 - 30 = 78.
    return index / Columns(list) * (height + space) + height / 2 + list.touchScroll_;
  }
};

// The type must have a row in DOORS, as the result is used without a check. OFFICE has none and is
// reached by GoToOffice.
const Door& DoorTo(int type) { return *std::ranges::find(DOORS, type, &Door::to); }

}  // namespace

// The round

void Sitting::Play() {
  if (ledger_.sitting == 0) {
    robot_.Start();
  } else {
    robot_.GoToTitle();
    robot_.Tap("ゲームスタート");
    robot_.WaitUntil([&] { return World().frmGame_->IsAlive(); });
  }
  Image::SetSourceImageValidateFrames(0);  // decoding idle pictures again would take most of the time
  try {
    MakeTitles();
    WinPartners();  // with the stamina that is left
    Outsource();
    isLeaving_ = true;
    StartPlanning();  // the plans will be ready at the next sitting
    SaveByTouch();
  } catch (const Over&) {
  }
  // Runs after Over as well. PlayedMillis adds this process's time to the stored sum, so storing
  // it twice would count the sitting twice.
  ledger_.playedMillis = PlayedMillis();
}

void Sitting::MakeTitles() {
  while (true) {
    Until([&] { return IsOn(OFFICE) && !Firm().IsWaitingPlan() && !World().proposal_; });
    GoToOffice();
    // The way to the office may have answered more screens and set new plans going, so the wait
    // starts again.
    if (Firm().IsWaitingPlan()) continue;
    NoteRank();
    if (const auto broken = Invariants::FindBroken(Firm())) robot_.Fail(*broken);
    if (ledger_.completedRank >= lastRank_) throw Over();

    RunErrands();
    // Compares the steady clock itself with the length, which relies on it starting with the
    // process.
    if (std::chrono::nanoseconds(engine::Clock::SteadyNanos()) > SITTING_LENGTH || !HasStaminaForTitle()) return;
    if (!OpenStockedPlan()) StartPlanning();
  }
}

void Sitting::RunErrands() {
  CollectIncome();
  ReadMail();
  KeepBossBusy();
  SpendCoins();
  HoldMeetings();
  SwitchGenres();
  BuildPlatform();
  Reinforce();
  // What came in since the last errands ended, less what the steps above have spent. From 1,000 to
  // 3,000 makes 2,000, of which 800 go to Enlarge and 500 to Furnish. In the first round all the
  // money counts.
  const std::int64_t income = std::max<std::int64_t>(Firm().GetMoney() - ledger_.moneyAfterErrands, 0);
  Enlarge(income * 2 / 5);
  ArrangeTeam();
  SeatWaitingStaff();
  for (const Ref<Staff>& member : Team()) Evolve(member);
  savedUp_.clear();
  GoAbroad();  // while the shop still has what that takes
  // Spendable is worked out anew for each step, so what is spent here lowers the budget for Train.
  Upgrade(Spendable() / 4);
  Furnish(income / 4);
  Train(Spendable() * 3 / 4);
  GoToOffice();
  ledger_.moneyAfterErrands = Firm().GetMoney();
}

void Sitting::SaveByTouch() {
  GoToOffice();
  robot_.Tap(std::string(*robot_.Top()->GetLeftSoftLabel()));
  GoToOffice();
}

std::int64_t Sitting::PlayedMillis() const { return ledger_.playedMillis + engine::Clock::SteadyNanos() / 1'000'000; }

void Sitting::NoteRank() {
  const int rank = std::min(Firm().GetRank(), lastRank_);
  // Fills the row once, when the rank is first seen, also across sittings, since reachedRank is in
  // the ledger.
  if (rank > ledger_.reachedRank) {
    ledger_.reachedRank = rank;
    Ledger::Rank& row = Figures();
    row.titles = ledger_.titles;
    row.day = ledger_.day;
    row.playedMillis = PlayedMillis();
    row.waitedMillis = ledger_.waitedMillis;
    row.nextExp = Firm().GetRankExp(rank + 1);
    row.money = Firm().GetMoney();
    row.coins = Firm().GetNumCoins();
  }
  // The last rank's row needs a title or two of its own.
  constexpr int LAST_TITLES = 2;
  const bool isComplete = rank == lastRank_ && Figures().param.count >= LAST_TITLES;
  // With 10 as the last rank, this stays 9 until the count reaches 2; then it becomes 10 and
  // MakeTitles throws Over.
  ledger_.completedRank = isComplete ? rank : rank - 1;
}

Ledger::Rank& Sitting::Figures() { return ledger_.ranks[std::min(Firm().GetRank(), lastRank_)]; }

std::int64_t Sitting::Spendable() const {
  const PlatformData& platform = BestPlatform();
  const int policy = HasStaleSlot() ? Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH : Proposal::DEVELOP_POLICY_PAY;
  const std::int64_t nextTitle =
      platform.GetPlanningCost() + platform.GetDevelopCost(policy) + (platform.IsContracted() ? 0 : platform.GetCost());
  // Keeps back the next title and both funds: 10,000 less 4,000 for the title, 1,000 savings and
  // 500 for furniture leaves 4,500. Never negative, so the shares taken of it aren't either.
  return std::max<std::int64_t>(Firm().GetMoney() - nextTitle - ledger_.savings - ledger_.furnitureFund, 0);
}

// The ways

void Sitting::Until(const std::function<bool()>& condition) {
  const std::int64_t end = engine::Clock::SteadyNanos() + std::chrono::nanoseconds(LONGEST_WAIT).count();
  // The condition is tested first, so nothing is touched when it already holds. Unless it steps
  // the robot itself, Answer is what lets time pass.
  while (!condition()) {
    if (engine::Clock::SteadyNanos() > end) robot_.Fail("the player is stuck");
    Answer();
  }
}

bool Sitting::IsOn(int type) const {
  if (robot_.TopType() != type || !robot_.IsReady()) return false;
  // For the office the type isn't enough: the form itself must be on top and in its normal state.
  return type != OFFICE || (robot_.Top() == World().frmGame_ && World().frmGame_->state_ == GameForm::STATE_NORMAL);
}

void Sitting::AwaitScreen(int type) {
  Until([&] { return IsOn(type); });
}

void Sitting::GoToOffice() {
  constexpr int QUIET_FRAMES = 10;
  Until([&] {
    if (!IsOn(OFFICE) || World().proposal_ || !Firm().eventFormStock_.IsEmpty()) return false;
    // A screen may still open in these frames, so the office is checked again afterwards.
    robot_.Skip(QUIET_FRAMES);
    return IsOn(OFFICE);
  });
}

void Sitting::GoTo(int type) {
  constexpr int OPENING_FRAMES = 5;
  Until([&] {
    // Climbs from the wanted screen towards the office until it finds a door on the screen that is
    // open, taps it and starts over from there. If it gets to the office door without being there,
    // it returns false, so that Until lets Answer clear the way.
    for (int target = type; !IsOn(type);) {
      const Door& door = DoorTo(target);
      if (IsOn(door.from) && !World().proposal_) {
        if (!robot_.TryTap(door.id, door.value)) return false;
        robot_.Skip(OPENING_FRAMES);
        robot_.Step(2);
        target = type;
      } else if (door.from == OFFICE) {
        return false;
      } else {
        target = door.from;
      }
    }
    return true;
  });
}

/// The last step is a short one, so that nothing coasts.
void Sitting::Drag(Vector2D from, Vector2D way) {
  const auto onScreen = [](Vector2D point) -> PointF {
    const auto [x, y] = GameView::GetInstance()->LocalTouchToScreen(point.x, point.y);
    return Point(x, y);
  };
  engine::VirtualInput::Press(onScreen(from).X, onScreen(from).Y);
  robot_.Step(2);
  // From (100, 200) by (0, -80), the finger goes to (100, 160), (100, 120) and (101, 121).
  for (const Vector2D point : {from + Vector2D(way.x / 2, way.y / 2), from + way, from + way + Vector2D(1, 1)}) {
    engine::VirtualInput::Move(onScreen(point).X, onScreen(point).Y);
    robot_.Step();
  }
  engine::VirtualInput::Release();
  robot_.Step(3);
}

/// It goes by place, since a list that was dragged has no areas for its entries until the next touch.
void Sitting::TapEntry(int index) {
  constexpr int RIM = 8, MOST_DRAGS = 40;
  const GameView& view = *GameView::GetInstance();
  const int value = GameView::VALUE_SELECT | index;
  const Ref<TouchComponent> entry = view.GetComponent(GameView::ID_LIST, value);
  const Ref<TouchComponent> frame = view.GetComponent(GameView::ID_CAMERA, 0);
  // An entry that shows at least 16 units of its height can be tapped by its area; the rest is for
  // those that are hidden, cut off or without an area.
  if (!frame || (entry && entry->height >= 2 * RIM)) return robot_.Tap(GameView::ID_LIST, value);

  const Ref<SubForm> list = RefCast<SubForm>(robot_.Top());
  const int left = frame->x, top = frame->y, width = frame->width, height = frame->height;
  const int columns = ListLayout::Columns(*list);
  // Worked out again at each call, because every drag changes the scroll.
  const auto middle = [&] { return ListLayout::MiddleOf(*list, index); };
  for (int drags = 0; middle() < RIM || middle() > height - RIM; ++drags) {
    if (drags == MOST_DRAGS) robot_.Fail("the list doesn't reach entry " + std::to_string(index));
    // Aims the entry at the middle of the frame, by at most one frame height a drag: at height
    // 300, a middle at 700 is first dragged by -300, then, from 400, by -250.
    Drag({left + width / 2, top + height / 2}, {0, std::clamp(height / 2 - middle(), -height, height)});
  }
  // The centre of the entry's column: for width 300, 3 columns and entry 4, that is 300 * 3 / 6 =
  // 150.
  robot_.TapAt(left + width * (2 * (index % columns) + 1) / (2 * columns), top + middle());
}

void Sitting::Choose(int index) {
  const Ref<FormBase> screen = robot_.Top();
  TapEntry(index);
  // The first tap may only have marked it.
  if (robot_.Top() == screen) robot_.TryTap(GameView::ID_LIST, GameView::VALUE_SELECT | index);
}

bool Sitting::TryButton(int index) {
  const int value = GameView::VALUE_SELECT | index;
  // The list is tried only if the dialog has no such button.
  return robot_.TryTap(GameView::ID_DLGCMD, value) || robot_.TryTap(GameView::ID_LIST, value);
}

bool Sitting::IsFirstLook() {
  const Ref<FormBase> top = robot_.Top();
  // Remembers the screen while asking, so a second call for the same one gives false. The weak
  // reference of a closed screen locks to null, so a new one of that type counts as unseen.
  return std::exchange(lookedAt_[robot_.TopType()], top).lock() != top;
}

}  // namespace career
