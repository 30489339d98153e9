/*
 * Runs the window in which one mail is read: the text is typed out line by line while a row of
 * buttons waits for keys. The index select2_ points into the row that GetButtons returns for this
 * mail, so choosing the default, stepping with the arrows and acting on select all depend on that
 * method. GET leads to TakePresent, which checks the room for coins, marks the present as received
 * and only then pushes the form that hands it over. The helpers at the top build that form from a
 * kind and a value.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/events/EventCommands.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/widgets/Rewards.h"

namespace {

Ref<SubForm> CreateCoinPresent(int coins) {
  return SubForm::CreateEvent(EventMessageData::ID_GET_COIN, std::to_string(coins), coins,
                              {EventCommands::SCR_GET_COIN, coins});
}

// Both CreateIdeaPresent and CoinsOfPresent ask this list, so they agree on when a rank has
// nothing to draw and coins are given instead. Infinite ideas are left out, and the rank must
// match exactly.
Array<IdeaData*> GetPresentIdeas(int rank) {
  Array<IdeaData*> ideas = AppData::GetInstance()->GetIdeaList(IdeaData::TYPE_ALL, true);
  std::erase_if(ideas, [rank](const IdeaData* idea) { return idea->IsInfinity() || idea->GetRank() != rank; });
  return ideas;
}

Ref<SubForm> CreateIdeaPresent(int rank) {
  Lib::Log("rank = " + std::to_string(rank));
  const Array<IdeaData*> ideas = GetPresentIdeas(rank);
  // Also keeps the draw below from running on a length of zero.
  if (ideas.empty()) return CreateCoinPresent(Balance::IDEA_PRESENT_COINS);
  const int index = Lib::Random(ideas.Length());
  const int ideaId = ideas[index]->id_;
  AppData& world = *AppData::GetInstance();
  world.player_->AddIdea(ideaId, Balance::IDEA_PRESENT_CARDS);
  world.AutoSave();  // before the idea is in sight: nobody draws another one by closing the game
  return SubForm2::CreateGetEvent({SubForm2::GET_EVENT_TYPE_IDEA, ideaId, Balance::IDEA_PRESENT_CARDS});
}

/// The screen that hands the present over; null for an unknown kind.
Ref<SubForm> CreatePresentForm(int kind, int value) {
  // The meaning of value depends on the kind: an amount for money and coins, an item id, or the
  // rank to draw an idea from. PRESENT_CHARA ignores it. The idea case adds its cards right here,
  // while money, coins and items travel in the event command.
  switch (kind) {
    case MailData::PRESENT_MONEY:
      return SubForm::CreateEvent(EventMessageData::ID_GET_MONEY, AppData::CommaSeparate(value), value,
                                  {EventCommands::SCR_GET_MONEY, value});
    case MailData::PRESENT_COIN:
      return CreateCoinPresent(value);
    case MailData::PRESENT_ITEM:
      return SubForm::CreateEvent(EventMessageData::ID_GET_ITEM, DataManager::GetInstance()->itemData_.NameOf(value),
                                  value, {EventCommands::SCR_GET_ITEM, value});
    case MailData::PRESENT_IDEA:
      return CreateIdeaPresent(value);
    case MailData::PRESENT_CHARA:
      return SubForm::CreateHopeJoin(false, false);
  }
  return nullptr;
}

// Tells how many coins a present will turn into before anything is handed over. A coin present of
// 50 gives 50; an idea present gives IDEA_PRESENT_COINS if its rank has no candidates and 0
// otherwise, like every other kind.
int CoinsOfPresent(int kind, int value) {
  if (kind == MailData::PRESENT_COIN) return value;
  return kind == MailData::PRESENT_IDEA && GetPresentIdeas(value).empty() ? Balance::IDEA_PRESENT_COINS : 0;
}

}  // namespace

void MailForm::InitMailMessageWindow() {
  // One layout for each line, so that UpdateMailMessageWindow can finish typing one before it
  // starts the next.
  for (const std::string& line : CreateMailLines(*mail_)) {
    TextLayout& layout = layouts_.emplace_back();
    layout.SetSize(MESSAGE_WIDTH, 16);
    layout.SetSpeed(3000);
    layout.SetLineSpace(4);
    layout.SetAnchor(Graphics::ANCHOR_CENTER);
    layout.SetColor(AppData::DEF_COLOR_BLACK);
    layout.SetFontSize(MESSAGE_FONT_SIZE);
    layout.SetText(line);
  }
  const int linesInView = HasPresent() ? 6 : 8;
  list_ = ScrollList(1, linesInView, layouts_.Length(), layouts_.Length(), MESSAGE_LINE_HEIGHT, 5);
}

// Leaves select2_ alone if the wanted button is not in the row, as with a friend's mail, which has
// only LOCK. In the row LOCK, GET, CLOSE a waiting present selects 1, and 2 once it has been
// taken.
void MailForm::ChooseLikelyButton() {
  const std::span<const Button> buttons = GetButtons();
  const Button likely = HasPresent() ? MESSAGE_WINDOW_BUTTON_GET : MESSAGE_WINDOW_BUTTON_CLOSE;
  const auto found = std::ranges::find(buttons, likely);
  if (found != buttons.end()) select2_ = static_cast<int>(found - buttons.begin());
}

void MailForm::UpdateMailMessageWindow() {
  // Only the current line advances. The index stops at the last line, so with three lines it stays
  // at 2; an empty mail has no line to index and skips this.
  if (!layouts_.empty()) {
    layouts_[typedLine_].Frame();
    if (layouts_[typedLine_].IsEnd()) typedLine_ = std::min(typedLine_ + 1, layouts_.Length() - 1);
  }
  list_.Update();
  // Comes before the arrow keys, so that a step normally starts from a real button.
  if (select2_ == NO_CHOICE && !view_->IsTouch()) ChooseLikelyButton();  // a touch leaves none
  const int step = canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT) - canvas_->CheckKeyRepeat(Canvas::KEY_LEFT);
  if (step != 0) select2_ = Lib::Wrap(select2_ + step, 0, static_cast<int>(GetButtons().size()) - 1);
  // Select and back exclude each other within a frame: select on CLOSE already pops the window,
  // and a second pop must not follow.
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    OnMailMessageWindowKeySelect();  // the keyboard stays at its button
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    CloseMessageWindow();
  }
}

// The arrays are static because the returned span only points at them. Friend mail is sorted out
// first, before the row is dereferenced, and install mail gets its own buttons whether or not it
// carries a present.
std::span<const MailForm::Button> MailForm::GetButtons() const {
  constexpr Button LOCK = MESSAGE_WINDOW_BUTTON_LOCK, GET = MESSAGE_WINDOW_BUTTON_GET,
                   CLOSE = MESSAGE_WINDOW_BUTTON_CLOSE;
  static constexpr Button OF_FRIEND[] = {LOCK}, OF_LETTER[] = {LOCK, CLOSE}, OF_PRESENT[] = {LOCK, GET, CLOSE},
                          OF_INSTALL[] = {MESSAGE_WINDOW_BUTTON_INSTALL, GET, CLOSE};
  if (mail_->IsFriendMail()) return OF_FRIEND;
  if (mail_->type_ == Mail::TYPE_INSTALL) return OF_INSTALL;
  if (GetMailRow(*mail_)->IsNonePresent()) return OF_LETTER;
  return OF_PRESENT;
}

void MailForm::OnMailMessageWindowKeySelect() {
  // Stops NO_CHOICE and an index left over from a longer row.
  if (!Lib::CheckLength(GetButtons(), select2_)) return;
  // May be null, as HasPresent allows for. The row of a friend's mail holds only LOCK, which never
  // touches it.
  MailData* const row = GetMailRow(*mail_);
  switch (GetButtons()[select2_]) {
    case MESSAGE_WINDOW_BUTTON_LOCK:
      return mail_->IsLocked() ? mail_->Unlock() : mail_->Lock();
    case MESSAGE_WINDOW_BUTTON_GET:
      // A waiting present comes first, even in an install mail; without one, only install mail has
      // something to explain.
      if (HasPresent()) return TakePresent(*row);
      if (mail_->type_ == Mail::TYPE_INSTALL) ExplainInstallBonus(*row);
      return;
    case MESSAGE_WINDOW_BUTTON_CLOSE:
      return CloseMessageWindow();
    case MESSAGE_WINDOW_BUTTON_INSTALL:
      return OpenStorePage(*apdat_->dataMan_->installData_[row->installAppli_], "bonus_mail");
    case MESSAGE_WINDOW_BUTTON_SEND:
    case MESSAGE_WINDOW_BUTTON_REPLY:
    case MESSAGE_WINDOW_BUTTON_CANCEL:
    case MESSAGE_WINDOW_BUTTON_GOTTEN:
      return;  // of other windows
  }
}

bool MailForm::HasPresent() const {
  const MailData* const row = GetMailRow(*mail_);
  return row && row->CheckPresent();
}

// Only the first entry of present_ is handed out. Kind and value are copied before the row
// changes, and the form is built from the copies.
void MailForm::TakePresent(MailData& row) {
  const int kind = row.present_[0][0], value = row.present_[0][1];
  darken_ = true;
  // Coins that the purse would refuse stay in the mail.
  if (const int coins = CoinsOfPresent(kind, value); coins > 0 && !CheckRoomForCoins(coins)) return;
  // Must precede CreatePresentForm: an idea present saves the game in there, and the row has to
  // count as received by then, or the save would hold both the idea and the untaken present.
  row.RecievePresent();
  apdat_->ReserveAutoSave();
  // HasPresent has changed by now, so the selection moves on from GET.
  ChooseLikelyButton();
  if (const Ref<SubForm> form = CreatePresentForm(kind, value)) Push(form);
}

// Ends in one of four ways: a dialog if the bonus was already received, nothing if the term runs
// and the app is installed, and otherwise a hint that names either the missing app or the wrong
// date.
void MailForm::ExplainInstallBonus(const MailData& row) {
  if (row.IsGottenInstallBonus()) return Cover(SubForm::CreateDialog(LT("受け取り済みです")));
  const bool isInTerm = row.IsInstallBonusDay();
  if (isInTerm && row.IsAppliInstalled()) return;
  darken_ = true;
  surroundings::StartHint(isInTerm ? EventIds::EV_MONTHLY_INSTALL_BONUS_NOT_INSTALLED
                                   : EventIds::EV_MONTHLY_INSTALL_BONUS_OUT_OF_DATE);
}

// Shared by the CLOSE button and the back key. The mail counts as opened only from here on, not
// from the moment it is shown.
void MailForm::CloseMessageWindow() {
  mail_->Open();
  Pop();
}
