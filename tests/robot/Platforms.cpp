/*
 * Takes the player's way through building a platform and winning partner companies for it. Build
 * chains Start, AwaitCompletion and CloseCompletion, and each step waits for the screen that the
 * next one taps. GetBuildable and GetWinnable read the model to find ids that can be chosen now.
 * Those ids go to ChooseContents and WinPartner, which turn them into places in a scrolled list
 * and tap there through TapListCell.
 */
#include "robot/Platforms.h"

#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Developing.h"
#include "robot/Robot.h"

namespace {

constexpr std::size_t PLATFORM_CONTENTS_MAX = 4;

PlatformContentData& PlatformContent(int id) { return *DataManager::GetInstance()->platformContentData_[id]; }

struct ListCells {
  int columns, pitchX, pitchY;
};
// Contents stand five to a row, partners one below the other.
constexpr ListCells CONTENT_CELLS{5, 37, 40}, PARTNER_CELLS{1, 200, 21};

/// Drags the top screen's list until the entry is in view, and taps it. It goes by place, since a list that was
/// dragged has no areas for its entries until the next touch.
void TapListCell(Robot& robot, const ListCells& cells, int index) {
  constexpr int RIM = 6, STRIDE = 30;
  // The box is measured below, so its area must exist first.
  robot.WaitUntil([&] { return robot.Has(GameView::ID_CAMERA, 0); });
  const Ref<TouchComponent> box = GameView::GetInstance()->GetComponent(GameView::ID_CAMERA, 0);
  const int left = box->x, top = box->y, height = box->height;
  const Ref<SubForm> list = RefCast<SubForm>(robot.Top());
  // The height of the entry's middle within the box, read anew after each drag because
  // touchScroll_ changes. Entry 7 of the contents is in row 1, column 2: unscrolled, its middle is
  // at 40 + 20 = 60 down and 74 + 18 = 92 across.
  const auto middle = [&] { return cells.pitchY * (index / cells.columns) + cells.pitchY / 2 + list->touchScroll_; };
  // The middle must keep RIM away from both edges, or the tap could miss the box. An entry above
  // the view pulls the list down, one below it pulls the list up.
  for (int drags = 0; middle() < RIM || middle() > height - RIM; ++drags) {
    if (drags > 100) robot.Fail("the list doesn't reach entry " + std::to_string(index));
    robot.Drag(GameView::ID_CAMERA, 0, 0, middle() < RIM ? STRIDE : -STRIDE);
    robot.Step(20);  // it coasts
  }
  robot.TapAt(left + cells.pitchX * (index % cells.columns) + cells.pitchX / 2, top + middle());
}

}  // namespace

void Platforms::FindContents(int count) {
  for (int id = 0; id < count; ++id) PlatformContent(id).AddDevelopGauge(PlatformContentData::DEVELOP_GAUGE_MAX);
}

std::vector<int> Platforms::GetBuildable(Robot& robot) {
  std::vector<const PlatformContentData*> contents;
  for (const PlatformContentData* content : DataManager::GetInstance()->platformContentData_) {
    // A content without any progress is left out even when it is unlocked.
    if (content->IsUnlocked() && content->GetDevelopGauge() > 0) contents.push_back(content);
  }
  // The least developed come first; equal ones keep the order of the table.
  std::ranges::stable_sort(contents, {}, &PlatformContentData::developCount_);
  std::vector<int> ids;
  std::int64_t money = robot.Company().GetMoney();
  for (const PlatformContentData* content : contents) {
    // One that is too dear is passed over, and the search goes on. With money for 100 and costs of
    // 60, 50 and 30, it takes the first, skips the second, since 40 are left, and takes the third.
    if (content->cost_ > money || ids.size() == PLATFORM_CONTENTS_MAX) continue;
    money -= content->cost_;
    ids.push_back(content->id_);
  }
  return ids;
}

void Platforms::OpenMenu(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
  robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
  robot.Tap("ﾌﾟﾗｯﾄﾌｫｰﾑの開発");
  robot.SettleUntil(SubForm::TYPE_PLATFORM_DEVELOP_MENU);
}

void Platforms::OpenContents(Robot& robot) {
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
  robot.SettleUntil(SubForm::TYPE_PLATFORM_CONTENT_SELECT);
}

// The id serves as the place in the list, so this relies on the list showing the contents in the
// order of their ids.
void Platforms::TapContent(Robot& robot, int id) { TapListCell(robot, CONTENT_CELLS, id); }

void Platforms::ChooseContents(Robot& robot, const std::vector<int>& ids) {
  OpenContents(robot);
  for (const int id : ids) {
    // Each choice waits for the list to be on top again, since the next tap goes by place.
    robot.SettleUntil(SubForm::TYPE_PLATFORM_CONTENT_SELECT);
    TapContent(robot, id);
  }
  // With fewer than four the choice has to be closed by the soft key. After the fourth no key is
  // pressed, and the dialog is awaited directly.
  if (ids.size() < PLATFORM_CONTENTS_MAX) {
    robot.SettleUntil(SubForm::TYPE_PLATFORM_CONTENT_SELECT);
    robot.Tap(GameView::ID_KEYCLICK, GameView::VALUE_KEY | GameView::KEYID_SOFT1);
  }
  robot.SettleUntil(SubForm::TYPE_PLATFORM_CONTENT_DIALOG);
}

void Platforms::Confirm(Robot& robot, int knowledge) {
  // Each tap adds one point, so 0 leaves the dialog as it opened.
  for (int point = 0; point < knowledge; ++point) robot.Tap(GameView::ID_PLUS, 0);
  robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | AppData::YES);
  robot.WaitFor(SubForm::TYPE_PLATFORM_TEAM_SELECT);
  robot.Step(4);  // the window opens
}

void Platforms::Start(Robot& robot, const std::vector<int>& ids, int floor, int knowledge) {
  OpenMenu(robot);
  ChooseContents(robot, ids);
  Confirm(robot, knowledge);
  ConfirmEntry(robot, floor);
  robot.Settle();
  // The taps alone don't prove that work has begun, so the model is asked.
  if (!robot.Company().IsInPlatformDevelop()) robot.Fail("the floor hasn't started on the platform");
}

void Platforms::ReachCompletion(Robot& robot) {
  robot.SettleUntil([&] { return robot.TopType() == SubForm::TYPE_PLATFORM_COMPLETE && robot.Shows("閉じる"); });
}

void Platforms::AwaitCompletion(Robot& robot) {
  const std::chrono::milliseconds remaining(robot.Company().GetRemainingPlatformDevelopTime());
  // Rounded up to whole seconds: with 1500 ms left it stays away for 2 s, while 1 s would bring it
  // back too early. When no time is left, it doesn't go away at all.
  if (remaining.count() > 0) robot.Away(std::chrono::ceil<std::chrono::seconds>(remaining));
  ReachCompletion(robot);
}

void Platforms::CloseCompletion(Robot& robot) {
  robot.Tap("閉じる");
  robot.WaitUntil([&] { return robot.TopType() != SubForm::TYPE_PLATFORM_COMPLETE; });
  robot.Settle();
}

void Platforms::Build(Robot& robot, const std::vector<int>& ids, int floor, int knowledge) {
  Start(robot, ids, floor, knowledge);
  AwaitCompletion(robot);
  CloseCompletion(robot);
}

std::vector<int> Platforms::GetWinnable(Robot& robot) {
  std::vector<int> ids;
  for (const Ref<Company>& company : AppData::GetInstance()->companyList_) {
    // Friends, hidden companies and those whose friendship is already full have nothing to win.
    if (company->type_ == Company::TYPE_FRIEND || !company->IsDisplay() || company->IsFriendlyMax()) continue;
    // Each company is checked against the whole stamina, not what the others would leave, so
    // winning one can put the next out of reach.
    if (robot.Company().CheckStamina(company->GetCost()) && company->CheckRequireStaffs()) ids.push_back(company->id_);
  }
  return ids;
}

void Platforms::OpenPartners(Robot& robot) {
  robot.Tap("参加企業を獲得");
  robot.SettleUntil(SubForm::TYPE_COMPANY_LIST);
}

void Platforms::TapPartner(Robot& robot, int id) {
  Array<Ref<Company>> listed;
  std::ranges::copy_if(AppData::GetInstance()->companyList_, std::back_inserter(listed), &Company::IsDisplay);
  // Rebuilds the order of the list on the screen: false sorts before true, so companies with full
  // friendship go to the end and the rest keep their order. If the first of three is full, the
  // third is in row 1.
  std::ranges::stable_sort(listed, {}, &Company::IsFriendlyMax);
  const auto found = std::ranges::find(listed, id, &Company::GetId);
  if (found == listed.end()) robot.Fail("company " + std::to_string(id) + " is not listed");
  const int row = static_cast<int>(found - listed.begin());
  TapListCell(robot, PARTNER_CELLS, row);
  if (robot.TopType() == SubForm::TYPE_COMPANY_LIST) TapListCell(robot, PARTNER_CELLS, row);  // it was only marked
}

void Platforms::WinPartner(Robot& robot, int id) {
  // Only a company that asks for staff puts a question before the result, which has to be answered
  // with yes.
  const bool takesStaff = !AppData::GetInstance()->SearchCompany(id)->GetRequireStaffs().empty();
  TapPartner(robot, id);
  if (takesStaff) robot.Tap("はい");
  robot.WaitFor(SubForm::TYPE_GET_COMPANY);
  // After a tap it reports false, so the wait ends only at a later look that finds another screen
  // on top.
  robot.WaitUntil([&] { return robot.TopType() != SubForm::TYPE_GET_COMPANY || (robot.TapAnywhere(), false); });
  robot.SettleUntil(SubForm::TYPE_COMPANY_LIST);
}
