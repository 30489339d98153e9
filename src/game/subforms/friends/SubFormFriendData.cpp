/*
 * Runs the requested exchange steps one after another, each on a worker, and closes with 0 or, at
 * the first failure, with EXCHANGE_FAILED. UpdateFriendData drives it: it waits while th_ is set,
 * starts a step when mode_ is 0, and otherwise handles the outcome of the step in mode_. The
 * worker only runs FriendExchange; rewards, partner companies and saving are dealt with
 * afterwards, from the update.
 */
#include "game/subforms/friends/SubFormFriendData.h"

#include "game/data/MyConfig.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailManager.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/ConnectWindow.h"

void SubFormFriendData::InitFriendData() {
  // Twice the highest bit less one sets every bit below it: 2 * 64 - 1 = 127. Masking drops
  // unknown bits, which would otherwise be run as steps of their own.
  constexpr int ALL_MODES = 2 * FRIEND_DATA_MODE_RECV_NET_USER - 1;
  waitingModes_ = modes_ & ALL_MODES;
  mode_ = 0;
}

void SubFormFriendData::UpdateFriendData() {
  if (th_) return;
  if (mode_ == 0) return StartNextStep();
  // Clearing mode_ lets the next update start the following step; left set, the same outcome would
  // be handled again.
  const int mode = std::exchange(mode_, 0);
  threadState_ == THSTATE_SUCCESS ? OnStepDone(mode) : OnStepFailed(mode);
}

void SubFormFriendData::StartNextStep() {
  if (waitingModes_ == 0) {
    Pop(0);
    return;
  }
  // Isolates the lowest set bit. Waiting modes 5 give 1 first and leave 4, then 4 and leave 0,
  // after which the screen closes.
  mode_ = waitingModes_ & -waitingModes_;
  waitingModes_ -= mode_;
  // The mode is captured by value, so the job does not depend on the member, which belongs to the
  // update.
  StartWorker([this, mode = mode_] { exchange_.Run(mode); });
}

void SubFormFriendData::OnStepFailed(int mode) {
  Log::Info("SubForm2.updateFriendData: 通信失敗 " + networkErr_);
  if (mode == FRIEND_DATA_MODE_SEND_TO_FRIEND && exchange_.SendsGift()) Log::Info("ギフト送信失敗");
  if (exchange_.GiftTaken()) apdat_->ReserveAutoSave();  // the upload may have arrived all the same
  // Closing before pushing puts the notice in this screen's place. Steps still waiting are
  // dropped.
  Pop(EXCHANGE_FAILED);
  networkErr_.empty() ? Push(MakeErrorDialog("")) : Push(MakeDialog(networkErr_));
}

void SubFormFriendData::OnStepDone(int mode) {
  Log::Info("SubForm2.updateFriendData: 通信成功");
  if (mode == FRIEND_DATA_MODE_RECV_SEND) PayDeliveries();
  // A refused gift is no failure of the step, so it has to be excluded here.
  if (mode == FRIEND_DATA_MODE_SEND_TO_FRIEND && exchange_.SendsGift() && !GiftRefused()) CountSentGift();
  if (mode == FRIEND_DATA_MODE_RECV_FRIEND) {
    // Favouring walks companyList_, so linking must have updated the partners first.
    LinkFriendCompanies();
    FavourChosenFriends();
    apdat_->player_->lastNetUserReceivedTime_ = AppData::GetTime();
  }
}

void SubFormFriendData::PayDeliveries() {
  Player& company = *apdat_->player_;
  const int points = company.GetFriendMeetingBonusPoint() + company.GetFriendOutsourcingBonusPoint();
  if (points > 0) company.AddInspirationPoint(points, false);

  MailManager& mailbox = *MailManager::GetInstance();
  int mails = 0;
  // With no mail data waiting, friendMailNum_ keeps its earlier value.
  if (mailbox.IsRecivedByteData()) company.friendMailNum_ = mails = mailbox.Receive(Mail::TYPE_FRIEND);

  const bool hasNews = points > 0 || mails > 0;
  if (hasNews) company.friendReport_ = true;
  // The service has let go of all this: only the save holds it now.
  if (hasNews || exchange_.GiftTaken()) apdat_->AutoSave();
}

void SubFormFriendData::CountSentGift() {
  apdat_->player_->AddGiftSendCount();
  Lib::ConnectAccessCounter("gift", Lib::COUNT_STATE_NUVRA_SERVICE);
}

// Each friend whose data has come has one company among the partners, and nobody else.
void SubFormFriendData::LinkFriendCompanies() {
  const MyFriend& friends = *MyFriend::GetInstance();
  std::erase(apdat_->friendGameDataList_, nullptr);
  apdat_->RemoveNullFriendCompany();
  // While the list is unknown, a failed lookup does not prove that a friendship ended, so no
  // partner is removed.
  if (friends.IsListKnown()) {
    std::erase_if(apdat_->companyList_, [&](const Ref<Company>& company) {
      return company->type_ == Company::TYPE_FRIEND && !friends.GetFriendByFriendId(company->id_);
    });
  }
  for (const Ref<FriendGameData>& data : apdat_->friendGameDataList_) {
    const auto found = std::ranges::find_if(apdat_->companyList_, [&](const Ref<Company>& company) {
      return company->type_ == Company::TYPE_FRIEND && company->id_ == data->friendId_;
    });
    if (found != apdat_->companyList_.end()) {
      (*found)->DeserializeFinal(data);
    } else if (friends.GetFriendByFriendId(data->friendId_)) {
      apdat_->AddCompany(Company::TYPE_FRIEND, data->friendId_);
    }
  }
}

void SubFormFriendData::FavourChosenFriends() {
  constexpr int STEPS = Company::FRIENDLY_MAX - Company::FRIENDLY_NONE;
  if (MyConfig::FAVOURED_USER_ID.empty()) return;
  if (NuvraService::GetInstance()->GetUserId() != MyConfig::FAVOURED_USER_ID) return;
  for (const Ref<Company>& company : apdat_->companyList_) {
    const bool isChosen = std::ranges::count(MyConfig::FAVOURED_FRIEND_IDS, company->id_) > 0;
    if (company->type_ != Company::TYPE_FRIEND || !isChosen || company->IsFriendlyMax()) continue;
    // Runs the whole span from FRIENDLY_NONE to FRIENDLY_MAX, whatever level the company starts
    // from.
    for (int step = 0; step < STEPS; ++step) company->PlusFriendly();
  }
}

void SubFormFriendData::DrawMode(Graphics& g) { DrawConnect(g, LT("通信中"), true, frame_); }

Ref<SubForm> SubForm2::CreateFriendData(int mode, Array<int> info) {
  return New<SubFormFriendData>(mode, std::move(info));
}
