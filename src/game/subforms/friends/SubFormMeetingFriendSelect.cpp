/*
 * Builds a list of the other companies with the player's own at the end, and leaves the picked one
 * in friendCompany_ for whoever opened the form. RestTime decides both whether DrawRow covers a
 * row and whether Choose accepts it, so the two agree. When the player's row stands alone, a
 * search row is added beneath it, and the end of a search sets the whole list up again.
 */
#include "game/subforms/friends/SubFormMeetingFriendSelect.h"

#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/subforms/Screen.h"

void SubFormMeetingFriendSelect::InitMeetingFriendSelect() {
  friendCompany_ = nullptr;
  // The own row gets an avatar but no friend_, so code that reads friend_ must first rule this row
  // out.
  const Ref<FriendCompany> own = New<FriendCompany>();
  own->avatar_ = apdat_->player_->avatar_;
  Array<Ref<FriendCompany>> companies = OtherCompanies();
  companies.push_back(own);
  SetRows(std::move(companies));
  // Only the limit for the keys grows. With one company the index 1, equal to numElements_, then
  // means the search row, which has no company behind it.
  if (HasSearchRow()) ++numMaxElements_;  // the keys reach it too
  select_ = 0;
  cursorPos_ = {};
}

void SubFormMeetingFriendSelect::UpdateMeetingFriendSelect() {
  if (TakeSearchEnd()) {
    InitCommon();
    InitMeetingFriendSelect();
    return;
  }
  UpdateRows();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (const Ref<FriendCompany> company = SelectedCompany()) return Choose(company);
    if (HasSearchRow()) StartSearch(Balance::SEARCH_MEETING_FRIEND_STAMINA);
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

void SubFormMeetingFriendSelect::Choose(const Ref<FriendCompany>& company) {
  // A resting friend is passed over without a message; the row itself shows the time left.
  if (RestTime(*company) > 0) return;
  // Set before Pop(1), so that the opener finds the choice together with the result.
  friendCompany_ = company;
  StartEvent(EventIds::EV_FIRST_MEETING_AVATAR_SELECT);
  Pop(1);
}

std::int64_t SubFormMeetingFriendSelect::RestTime(const FriendCompany& company) const {
  // Returns before friend_ is read, which the own row lacks. A friend without an entry in the
  // table has no rest to wait for.
  if (!company.isRegisteredFriend_) return 0;
  const auto& waits = apdat_->player_->friendMeetingRevivalTimes_;
  const auto wait = waits.find(company.friend_->friendId_);
  return wait == waits.end() ? 0 : wait->second;
}

void SubFormMeetingFriendSelect::DrawMode(Graphics& g) {
  DrawList(g, LT("会議の担当変更"), LT("能力に応じて発見レベルがUP"));
  if (HasSearchRow()) DrawSearchRow(g);
}

bool SubFormMeetingFriendSelect::DrawRow(Graphics& g, const FriendCompany& company, int y) {
  DrawFriendBox(g, company, y);
  const std::int64_t rest = RestTime(company);
  if (rest <= 0) return true;
  // 3725000 ms give 3725 s and so 1:02:05. Hours are not wrapped into days, and less than a second
  // shows as 0:00:00 while the row still rests.
  const std::int64_t seconds = rest / 1000;
  const std::string time =
      std::to_string(seconds / 3600) + "\t" + Format(seconds / 60 % 60, 2, '0') + "\t" + Format(seconds % 60, 2, '0');
  Lib::FillRectAlpha(g, LIST_X, y, MEETING_FRIEND_SELECT_BOX_W, MEETING_FRIEND_SELECT_BOX_H);
  const std::string text = LT("あと <0>:<1>:<2>で復活", time);
  const int plateWidth = g.StringWidth(text) + 12;
  g.FillRect(116 - plateWidth / 2, y + 14, plateWidth, 16, AppData::Rgb(64, 64, 64));
  g.DrawString(text, 116, y + 22, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
  return false;
}

void SubFormMeetingFriendSelect::DrawFriendBox(Graphics& g, const FriendCompany& company, int y) const {
  constexpr int TEXT_X = LIST_X + 45;
  DrawCard(g, company, y, LT("頭脳"), std::to_string(company.avatar_->GetParam(Avatar::PARAM_INTELLIGENCE)));
  if (IsOwn(company)) return g.DrawString(LT("自分"), TEXT_X, y + 29, Graphics::ANCHOR_DEFAULT, Graphics::RED);
  if (!company.isRegisteredFriend_) return;
  if (const Ref<Friend> listed = MyFriend::GetInstance()->GetFriendByFriendId(company.friend_->friendId_)) {
    g.DrawString(FriendForm::GetBootTime(listed->updated_), TEXT_X, y + 29, Graphics::ANCHOR_DEFAULT, Graphics::BLACK);
  }
}

void SubFormMeetingFriendSelect::DrawSearchRow(Graphics& g) const {
  constexpr int y = LIST_Y + ROW_PITCH, LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
  Lib::FillBox2(g, LIST_X, y, MEETING_FRIEND_SELECT_BOX_W, MEETING_FRIEND_SELECT_BOX_H, AppData::Rgb(214, 215, 214),
                AppData::DEF_COLOR_WHITE);
  g.DrawString(LT("候補の社長を探す"), 37, y + 22, LEFT_MIDDLE, Graphics::BLACK);
  g.DrawString(LT("ｽﾀﾐﾅ <0>", Balance::SEARCH_MEETING_FRIEND_STAMINA), 161, y + 22, LEFT_MIDDLE,
               AppData::DEF_COLOR_BLUE2);
  // The value carries numElements_, so a tap selects the same index that the keys reach.
  GameView::AddTouch(g, GameView::ID_LIST, LIST_X, y, MEETING_FRIEND_SELECT_BOX_W, MEETING_FRIEND_SELECT_BOX_H,
                     GameView::VALUE_SELECT | numElements_, TouchOption::Create(TouchOption::FLAG_MARKER));
  if (select_ == numElements_) DrawRowCursor(g, y);
}

Ref<SubForm> NewSubFormMeetingFriendSelect() { return New<SubFormMeetingFriendSelect>(); }
