/*
 * Draws the card of one plan: genre picture, best rank, name, stamina cost, grade, and a corner
 * where know-how and boom take turns. DrawProposalBox moves the origin to the card's corner and
 * calls the helpers one by one, so their coordinates hold only inside it. The pitch passed in
 * shifts the name and moves the planner, and the measured text width goes back to the caller.
 * Nothing is kept between calls: all movement comes from the frame number.
 */
#include "game/subforms/planning/ProposalCard.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResWindow.h"

// The parts of a card count from its corner.
namespace {

void DrawCardPicture(Graphics& g, const Proposal& proposal, const IdeaData& genre, int plannerFrame) {
  // The genre frame starts above the card at -5 and the planner stands near the lower edge, so the
  // clip keeps both inside the picture.
  const ClipGuard clip(g, 2, 2, 48, 40);
  IdeaData::DrawFrame(g, IdeaData::TYPE_GENRE, 17, -5);
  genre.DrawIcon(g, 21, 6);
  AppData::DrawItemMiniStar(g, 32, 1, genre.GetRank(), Graphics::ANCHOR_CENTER);
  // A plan from the stock shows no planner. For the others the lookup by unique id may find
  // nobody, and then the picture stays without a figure.
  if (proposal.IsStock()) return;
  if (const Ref<Staff> planner = AppData::GetInstance()->player_->GetStaffByUniqueId(proposal.staffUniqueId_)) {
    Staff::DrawStaff(g, 10, 38, RESHUMAN_SEB_EIEIO_RIGHT, planner->staffData_->id_, plannerFrame);
  }
}

void DrawCardBestRank(Graphics& g, const IdeaData& genre) {
  // A genre with no earlier result has no best rank to show, so the mark for new takes that place.
  if (genre.IsFirst()) return CommonSet()->DrawSeb(g, 0, 32, RESCOM_SEB_NEW);
  g.FillRect(1, 34, MyFormBase::En() ? 53 : 45, 9, AppData::Rgb(6, 33, 38));
  CommonSet()->DrawSeb(g, 1, 35, RESCOM_SEB_BEST_STR);
  AppData::DrawNumImage(g, genre.bestRank_, RESCOM_SEB_NUM_MINI, 41, 35, Graphics::ANCHOR_RIGHT);
}

int DrawCardName(Graphics& g, const Proposal& proposal, const IdeaData& genre, const ProposalPitch& pitch) {
  constexpr int ROOM = 89;
  const int awardId = AppData::GetInstance()->save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD];
  // The name turns blue when the genre is the one the current award looks for.
  const bool suitsAward = DataManager::GetInstance()->awardData_[awardId]->reviewGenre_ == genre.id_;
  const std::string name = proposal.GetName(Proposal::NAME_TYPE_PROPOSAL) + (MyFormBase::En() ? " " : "");
  const int x = 58 + pitch.nameShift, nameW = g.StringWidth(name), textW = nameW + g.StringWidth(pitch.appealWord);
  // A shift of 0 means standing text, so a run that passes through 0 is treated as standing for
  // that frame.
  const bool isRunning = pitch.nameShift != 0;

  // Only a running text may be cut.
  const ClipGuard clip(g, 57, 7, ROOM + 2, 14);
  g.SetColor(suitsAward ? AppData::DEF_COLOR_BLUE3 : AppData::DEF_COLOR_BLACK);
  g.DrawTextBold(name, x, 8, isRunning ? nameW : ROOM, AppData::Rgb(227, 238, 229));
  // Standing text drops the appeal word unless it fits whole: a name of 60 with a word of 24 fits
  // into 89, with one of 40 it doesn't. Running text always has it, as the clip cuts what sticks
  // out.
  if (isRunning || textW <= ROOM) {
    g.DrawString(pitch.appealWord, x + nameW, 8, Graphics::ANCHOR_LEFT, AppData::Rgb(110, 110, 110));
  }
  // The full width is returned even if the word was left out, so the caller can tell that the text
  // is too long.
  return textW;
}

void DrawCardStaminaAndGrade(Graphics& g, const Proposal& proposal) {
  ResourceManager& common = *CommonSet();
  common.DrawSeb(g, 149, 5, RESCOM_SEB_STAMINA_01);
  AppData::DrawNumImage(g, proposal.GetStaminaCost(), RESCOM_SEB_NUM_YELLOW_2, 171, 14, Graphics::ANCHOR_RIGHT);
  common.DrawSeb(g, 180, 10, RESCOM_SEB_QUALITY_STR, 0);
  common.DrawSeb(g, 210, 10, RESCOM_SEB_GRADE, proposal.grade_);
  AppData::DrawNumImage(g, proposal.quality_, RESCOM_SEB_NUM_MINI, 215, 3, Graphics::ANCHOR_CENTER);
}

void DrawCardKnowHow(Graphics& g, const IdeaData& genre) {
  CommonSet()->DrawSebAnchor(g, 204, 26, RESCOM_SEB_KNOW_HOW_STR, 0, Graphics::ANCHOR_RIGHT);
  AppData::DrawNumImage(g, genre.GetKnowHow(), RESCOM_SEB_NUM_YELLOW_2, 215, 27, Graphics::ANCHOR_CENTER);
}

void DrawCardBoom(Graphics& g, const IdeaData& genre) {
  CommonSet()->DrawSeb(g, MyFormBase::Ch() ? 180 : 182, 26, RESCOM_SEB_QUALITY_STR, 1);
  CommonSet()->DrawSeb(g, 208, 25, RESCOM_SEB_BOOM, genre.GetBoom());
}

}  // namespace

int DrawProposalBox(Graphics& g, int x, int y, const Proposal& proposal, int frame, const ProposalPitch& pitch) {
  constexpr int FIST_UP = 4;
  const OriginGuard origin(g, x, y);
  const IdeaData& genre = *proposal.GetGenre();
  // Alternates between 0 and 1 every 10 frames. Planner, corner figures and festival mark share it
  // and so move in step.
  const int beat = frame / 10 % 2;

  CommonSet()->DrawSeb(g, 0, 0, RESCOM_SEB_PROPOSAL_BOX, 0);
  // A cheering planner switches between figure frames 0 and 4, any other stays on 0.
  DrawCardPicture(g, proposal, genre, pitch.isCheering ? FIST_UP * beat : 0);
  DrawCardBestRank(g, genre);
  const int textW = DrawCardName(g, proposal, genre, pitch);
  DrawCardStaminaAndGrade(g, proposal);
  // Both use the same corner, so each is seen for 10 frames at a time.
  beat == 0 ? DrawCardKnowHow(g, genre) : DrawCardBoom(g, genre);
  if (proposal.IsStock()) CommonSet()->DrawSeb(g, 55, 29, RESCOM_SEB_STOCK_TAG);
  if (proposal.Check(Proposal::FLAG_FESTIVAL_DEVELOP)) {
    AppData::GetInstance()->resWindow_->DrawSeb(g, 138, 25 + beat, RESWINDOW_SEB_FESTIVAL_MARK);
  }
  return textW;
}

// Adds x and y by itself because it runs outside the card's origin. It is a separate call, so it
// can be drawn after the card and lie over it.
void DrawSpecialProposalMark(Graphics& g, int x, int y, const Proposal& proposal, int frame) {
  if (!proposal.Check(Proposal::FLAG_SPECIAL_DEVELOP)) return;
  CommonSet()->DrawSeb(g, x + 105, y + 19 + frame / 10 % 2, RESCOM_SEB_SPECIAL_STR);
}
