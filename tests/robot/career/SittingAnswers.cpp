/*
 * Gives one reaction per call to whatever is on top, so the caller repeats Answer until its own
 * goal is reached. The office and the battle go to handlers of their own; sub-screens are told
 * apart by type, and those without a case fall to MoveOn. A handler that must act once per opening
 * asks IsFirstLook, because the same screen may still be there on the next call. Deeds, waiting
 * time and takings are noted on the way.
 */
#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Meeting.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "robot/career/Judgement.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

// PATIENCE limits how long a sub-screen may stay on top. The office and the battle return before
// that check, as they may last far longer.
constexpr int GLANCE = 6, HELD_FRAMES = 10, OFFICE_GLANCE = 40, PATIENCE = 2000;  // frames

/// On the team's floor if possible; null when no floor has one.
const ObjChip* FindPlaceFor(FurnitureData* piece) {
  Array<Room*> floors{&TeamFloor()};
  for (const auto& room : Firm().rooms_) floors.push_back(room.get());
  for (Room* const room : floors) {
    for (const ObjChip& tile : room->objChips_) {
      if (room->TryPlace(tile.index_.x, tile.index_.y, piece)) return &tile;
    }
  }
  return nullptr;
}

}  // namespace

void Sitting::Answer() {
  if (!robot_.IsReady()) return robot_.Step();
  if (robot_.Top() == World().frmGame_) return AnswerOffice();
  if (robot_.Top() == World().frmDevelop_) return Fight();

  if (robot_.FramesOnTop() > PATIENCE) robot_.Fail("this screen can't be left");

  // A button that can't be pressed yet is no failure: MoveOn hurries the screen along, and the
  // next call tries again.
  const auto press = [&](int button) {
    if (!TryButton(button)) MoveOn();
  };
  // clang-format off
  switch (robot_.TopType()) {
    case SubForm::TYPE_PROPOSAL_SELECT:     return ChoosePlan();
    case SubForm::TYPE_PROPOSAL_DECIDE:     return AdoptPlan();
    case SubForm::TYPE_DEVELOP_POLICY:      return ChoosePolicy();
    case SubForm::TYPE_IDEA_SELECT:         return ChooseIdea();
    case SubForm::TYPE_DEVELOP_COMPLETE:    return Release();
    case SubForm::TYPE_SELLING_END:         return NoteSale();
    case SubForm::TYPE_PUBLISH_GAME:        return RunNewestTitle();
    case SubForm::TYPE_STAFF_STATUS:        return AnswerStatus();
    case SubForm::TYPE_GET_PRIZE:           return AnswerPrize();
    case SubForm::TYPE_ITEM_BOX_FULL:       return AnswerFullBox();
    case SubForm::TYPE_GAME_FEST_SELECT:    return ChooseBooth();
    case SubForm::TYPE_GAME_AWARDS_SELECT:  return ChooseAward();
    case SubForm::TYPE_NAME_INPUT:          return NameBoss();
    // The first look presses the button twice in a row. If the first press fails, this opening
    // gets no second chance, since IsFirstLook is used up, and MoveOn takes over.
    case SubForm::TYPE_GIFT_SEND:           return IsFirstLook() && TryButton(0) ? void(TryButton(0)) : MoveOn();
    case SubForm::TYPE_LOGIN_NOTICE:        return robot_.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1);
    case SubForm::TYPE_GET_EVENT:           return robot_.Tap(GameView::ID_KEYCLICK, 0);
    case SubForm::TYPE_PLATFORM_COMPLETE:   return robot_.Shows("閉じる") ? robot_.Tap("閉じる") : MoveOn();

    case SubForm::TYPE_PROPOSAL_SELECT_MENU:
      return AnswerPlanMenu();

    // The first button says yes, or does what the player came for.
    case SubForm::TYPE_DIALOG:
    case SubForm::TYPE_ATTENTION_DIALOG:
    case SubForm::TYPE_BUY_DIALOG:
    case SubForm::TYPE_ENTRY_GAME_INFO:
    case SubForm::TYPE_GAME_AWARDS_REGISTER:
    case SubForm::TYPE_HELPER_USE_DIALOG:
    case SubForm::TYPE_ITEM_THROW_DIALOG:
    case SubForm::TYPE_PLATFORM_NEGOTIATION:
    case SubForm::TYPE_REINFORCE_COMPLETE:
    case SubForm::TYPE_ROULETTE:
    case SubForm::TYPE_SELECT_ANSWER:
    case SubForm::TYPE_SPECIAL_COMMAND:
    case SubForm::TYPE_STAFF_EVOLUTION:     return press(0);
    case SubForm::TYPE_BLOOD_TYPE_INPUT:
    case SubForm::TYPE_GAME_NAME_EDIT:
    case SubForm::TYPE_GENDER_INPUT:
    case SubForm::TYPE_NEWCOMER:
    case SubForm::TYPE_NUMBER_INPUT:
    case SubForm::TYPE_PLAY_POINT:          return press(1);
    case SubForm::TYPE_BIRTHDAY_INPUT:      return press(3);
    case SubForm::TYPE_MEETING: {
      // A normal meeting with 3 points takes button 1; with 1 point, or of another type, button 0.
      // Past the start there is nothing to choose.
      const Meeting& meeting = *FindSubForm<SubFormMeeting>()->meeting_;
      const bool allAtOnce = meeting.type_ == Meeting::TYPE_NORMAL && Firm().GetMeetingPoint() > 1;
      return meeting.step_ == Meeting::STEP_START ? press(allAtOnce ? 1 : 0) : MoveOn();
    }
    default:                                return MoveOn();
  }
  // clang-format on
}

void Sitting::AnswerOffice() {
  GameForm& office = *World().frmGame_;
  // A furniture prize waits to be put down. The tile is dereferenced unchecked because AnswerPrize
  // takes such a prize only after FindPlaceFor has found a place.
  if (office.Check(GameForm::FLAG_FROM_GET_PRIZE) && office.state_ == GameForm::STATE_INSTALL) {
    FurnitureData* const prize = FurnitureData::selectFurnitureData_;
    const ObjChip& tile = *FindPlaceFor(prize);
    TapTile(tile, [&] { return tile.furnitureData_ == prize; });
    return robot_.WaitUntil([&] { return office.state_ != GameForm::STATE_INSTALL; });
  }
  // Any other furniture mode is left at once. The comparison relies on the modes lying together
  // between these two states.
  if (office.state_ >= GameForm::STATE_INSTALL && office.state_ <= GameForm::STATE_REPLACE) return robot_.Back();
  if (GiveOrder()) return;
  const bool isWaiting = Firm().IsWaitingPlan();
  // Both values are read before the skip, so the differences cover just the frames that pass here.
  // Money spent meanwhile lowers the takings.
  const std::int64_t start = PlayedMillis(), money = Firm().GetMoney();
  robot_.Skip(isWaiting || World().proposal_ ? OFFICE_GLANCE : GLANCE);
  if (isWaiting) ledger_.waitedMillis += PlayedMillis() - start;
  if (World().proposal_) takings_ += Firm().GetMoney() - money;
}

/// Hurries a show, taps a notice away, or leaves a menu.
void Sitting::MoveOn() {
  const Ref<FormBase> screen = robot_.Top();
  for (const int key : {0, GameView::KEYID_SELECT}) {
    if (robot_.Has(GameView::ID_KEYPRESS, key)) return robot_.Hold(GameView::ID_KEYPRESS, key, HELD_FRAMES);
  }
  // The back key is the last resort: nothing took a tap, the screen has been up for 3 frames, and
  // its label is really shown.
  if (!robot_.TapAnywhere() && robot_.FramesOnTop() >= 3) {
    const auto& backKey = screen->GetRightSoftLabel();
    if (backKey && !backKey->empty() && robot_.Shows(*backKey)) robot_.Back();
  }
  if (robot_.Top() == screen) robot_.Skip(GLANCE);
}

/// Nobody is paid a wage, so every applicant is welcome.
void Sitting::AnswerStatus() {
  if (!robot_.Shows("採用!!")) return MoveOn();
  // Counted at the first look, since the button may need several calls before it gives way.
  if (IsFirstLook()) ++ledger_.deeds[Ledger::HIRE];
  if (!TryButton(0)) robot_.Step();
}

void Sitting::AnswerPrize() {
  constexpr int TAKE = 0, LATER = 1;
  if (Firm().prizeEvent_.IsEmpty()) return robot_.Step();
  const PrizeData& prize = *Firm().prizeEvent_.FirstElement();
  // Only furniture needs a place. The type is tested first because prizeId_ is an index into the
  // furniture table for that type alone.
  const bool fits = prize.type_ != PrizeData::PRIZE_FURNITURE || FindPlaceFor(Tables().furnitureData_[prize.prizeId_]);
  if (!TryButton(fits ? TAKE : LATER)) MoveOn();
}

void Sitting::AnswerFullBox() {
  constexpr int SELL = 2;
  if (!Firm().ItemboxIsOverflowing() || !TryButton(SELL)) return robot_.Step();
  robot_.WaitFor(SubForm::TYPE_SELL_ITEM);
  while (Firm().ItemboxIsOverflowing()) SellSpareItem();
}

/// The largest of the booths in view that costs a tenth of the money at most.
void Sitting::ChooseBooth() {
  constexpr int BOOTHS_IN_VIEW = 3;
  if (!IsFirstLook()) return MoveOn();
  for (int booth = BOOTHS_IN_VIEW - 1; booth >= 0; --booth) {
    // With 5000 in hand a booth may cost up to 500. If none is cheap enough nothing is chosen, and
    // the next call moves on.
    if (Tables().gameFestData_[booth]->cost_ * 10 <= Firm().GetMoney()) return Choose(booth);
  }
}

/// The hardest award for all genres that the last title could have won.
void Sitting::ChooseAward() {
  if (!IsFirstLook()) return MoveOn();
  const int score = Player::GetGameScore(Firm().GetLastGameRecord(), -1);
  int position = 0, best = 0;
  for (AwardData* const award : Tables().awardData_) {
    if (!award->find_) continue;
    // An award tied to a genre counts until it is cleared. Rows not yet found don't advance the
    // position, so it matches the list on the screen. A later match replaces an earlier one: entry
    // scores 10, 20 and 40 against a score of 30 give position 1.
    const bool hasGenre = award->reviewGenre_ == -1 || !award->clear_;
    if (hasGenre && award->GetEntryScore() <= score) best = position;
    ++position;
  }
  Choose(best);
  // Set to the total, not increased, so that repeated calls can't count an award twice.
  ledger_.deeds[Ledger::AWARD] = Firm().GetClearedAwardsNum();
}

void Sitting::NameBoss() {
  constexpr int GIVEN_NAME = 1, DECIDE = 2;
  if (IsFirstLook()) {
    robot_.WillType("Kim");
    robot_.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | GIVEN_NAME);
    robot_.Step(10);
  }
  if (!TryButton(DECIDE)) robot_.Step();
}

}  // namespace career
