/*
 * Takes the game through its start with the service and delivers waiting purchases while it runs.
 * OnInit readies the managers; OnStart then goes through version check, store, friends and
 * recommended games, blocking on each screen, so it has to run on a worker. Update watches the
 * bottom screen and calls Deliver, which leaves slow work to a worker of its own. The two sides
 * share only atomics: deliveryDone_ tells whether a delivery is under way, and autoProvision_
 * whether further ones may start.
 */
#include "game/store/service/NuvraService.h"

#include "base/Finally.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/service/Http.h"
#include "framework/service/client/Attempt.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/pages/LineupForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/MyInstall.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/FCMReceiver.h"
#include "game/store/service/MyLineup.h"
#include "game/store/service/MyNotify.h"
#include "game/store/service/NuvraText.h"
#include "game/store/support/MyMigration.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr int FORM_POLL_MILLIS = 10, LINEUP_PAUSE_MILLIS = 500;
constexpr int CATALOGUE_TRIES = 3, CATALOGUE_RETRY_MILLIS = 1000;
/// A delivery that ends within this time shows no window.
constexpr int QUICK_DELIVERY_MILLIS = 20;

/// On a worker: returns when the screen has closed.
void ShowAndWait(const Ref<FormBase>& form) {
  FormManager::GetInstance()->Push(form);
  while (form->CheckUsable()) JThread::Sleep(FORM_POLL_MILLIS);
}

/// Tells the player of the new version and opens its page.
void SendToNewVersion(const std::string& moreFields) {
  ShowAndWait(SubForm::MakeDialog(NuvraText::LT("ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います")));
  Canvas::GetInstance().OpenBrowser("market://details?id=" + IApplication::GetPackageName() + moreFields);
}

void StartStore() {
  const auto update = [] {
    MyBilling::GetInstance()->UpdateBillingItems(false);
    MyBilling::GetInstance()->UpdateApplyTask(false);
  };
  // Each try repeats both updates, and a pause follows each failure. After three failures, about
  // three seconds of pauses in all, the start goes on without the store's data.
  for (int tries = 0; tries < CATALOGUE_TRIES && !service::Attempt("store: start", update); ++tries) {
    JThread::Sleep(CATALOGUE_RETRY_MILLIS);
  }
}

void AskForNickname(MyFriend& friends) {
  ShowAndWait(New<FriendForm>(FriendForm::TYPE_INPUT_NAME));
  friends.UpdateRandomFriend();
}

void StartFriends(MyFriend& friends) {
  service::Attempt("friend list", [&] {
    friends.CgiRegistFriend(friends.GetFriendName(), friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY]);
    friends.RefreshFriendList();
  });
  // Stands outside the attempt, so a list with free places gets its random friends also when the
  // service couldn't be reached.
  if (friends.GetFriendList().Length() < friends.FRIEND_MAX) friends.UpdateRandomFriend();
}

void ShowLineup() {
  if (!MyLineup::GetInstance()->CheckShowableLineup()) return;
  ShowAndWait(New<LineupForm>(LineupForm::TYPE_MAIN));
  JThread::Sleep(LINEUP_PAUSE_MILLIS);
}

}  // namespace

NuvraService* NuvraService::GetInstance() {
  if (NuvraBase* const client = instance_) return static_cast<NuvraService*>(client);
  auto* const service = new NuvraService;  // workers may outlive the program's statics
  // Stored before the managers are made: a constructor that calls GetInstance would otherwise find
  // null and build a second service.
  instance_ = service;
  // Others know these through their base classes only. Their constructors may ask for the service.
  MyBilling::GetInstance();
  MyFriend::GetInstance();
  MyLineup::GetInstance();
  MyInstall::GetInstance();
  MyNotify::GetInstance();
  MyMigration::GetInstance();
  return service;
}

// Start and end

void NuvraService::OnInit() {
  AnnounceBlocks();
  MyBilling::GetInstance()->Init();
  MyLineup::GetInstance()->Init();
  MyInstall::GetInstance()->Init();
  MyMigration::GetInstance()->Init();
  MyOfferWall::GetInstance()->Start();
  FCMReceiver::GetInstance()->Start();
}

void NuvraService::OnStart() {
  if (!IsLatestVersion()) {
    // The encoded %3D and %26 keep the campaign fields inside the one referrer value; a bare &
    // would end it after the first field.
    SendToNewVersion("&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
                     IApplication::GetPackageName() + "_lite%26utm_campaign%3Dbanner");
    FormManager::GetInstance()->RemoveAllForms();  // which ends the program
    return;
  }
  StartStore();
  MyFriend& friends = *MyFriend::GetInstance();
  // Registration is checked again on the next line because the nickname screen may have completed
  // it; a new player then gets the friend list in the same start.
  if (CheckUserId() && !friends.CheckRegistFriend()) AskForNickname(friends);
  if (friends.CheckRegistFriend()) StartFriends(friends);
  if (lineupEnabled_) ShowLineup();
}

void NuvraService::Finish() {
  FCMReceiver::GetInstance()->Quit();
  MyOfferWall::GetInstance()->Quit();
  NuvraBase::Finish();
}

void NuvraService::Connected(const std::string& cgi, const std::optional<Bytes>& send, bool split) {
  NuvraBase::Connected(cgi, send, split);
  // The attempt keeps a failure of this log away from the caller, whose own request has already
  // gone through.
  if (login_) service::Attempt("store: log", [] { MyBilling::GetInstance()->ConnectRegistMarketPurchase(); });
}

void NuvraService::CallBalance() { MyOfferWall::GetInstance()->CallBalance(); }

// Delivery

void NuvraService::Update() {
  NuvraBase::Update();
  const Ref<FormBase> bottom = FormManager::GetInstance()->GetDownForm();
  if (!start_ || !bottom) return;

  // lastFormId_ follows the screen even when the checks below turn the delivery away, so a change
  // during a running delivery starts none afterwards. A retry request is asked for only past those
  // checks and can wait.
  const bool hasChanged = std::exchange(lastFormId_, bottom->GetId()) != bottom->GetId();
  const bool isDelivering = deliveryDone_ && !*deliveryDone_;
  if (!autoProvision_ || isDelivering || lastFormId_ == AppData::FORMID_BOOT) return;
  // The retry request is asked for first, so that it is also taken when the screen has changed;
  // one delivery answers both.
  if (MyBilling::GetInstance()->TakeRetryRequest() || hasChanged) Deliver();
}

void NuvraService::Deliver() {
  MyBilling& store = *MyBilling::GetInstance();
  if (!store.CheckNextConsume()) {
    // With nothing to consume, the update runs right here without a worker or a window. A failure
    // switches automatic delivery off.
    autoProvision_ = service::Attempt("store: delivery", [&] { store.UpdateApplyTask(true); });
    return;
  }
  // Each delivery gets a fresh flag, already lowered before the thread starts, so that the next
  // Update sees it as running. The worker holds its own reference.
  deliveryDone_ = std::make_shared<std::atomic<bool>>(false);
  JThread([this, done = deliveryDone_] {
    // Raised however the worker ends, also by an exception; otherwise Update would take the
    // delivery as running for good and start no other.
    const Finally end([&] { *done = ConnectForm::close_ = true; });
    RunDeliveryWorker();
  }).Start();
  // Holds the caller for the full 20 ms, even if the worker needs only 5, and in return spares the
  // player a window that would just flash up.
  JThread::Sleep(QUICK_DELIVERY_MILLIS);
  if (!*deliveryDone_) FormManager::GetInstance()->Push(New<ConnectForm>(deliveryDone_));
}

void NuvraService::RunDeliveryWorker() {
  MyBilling& store = *MyBilling::GetInstance();
  const bool hasSucceeded = service::Attempt("store: delivery", [&] {
    store.RegistApplyTask(true);
    store.UpdateApplyTask(true);
  });
  // A purchase that still waits after a delivery without errors counts as a failure too; otherwise
  // each change of screen would try it again.
  if (!hasSucceeded || store.CheckNextConsume()) autoProvision_ = false;
}

// Newer versions

void NuvraService::VersionUp() {
  RefreshLatestVersion();
  if (!IsLatestVersion()) OpenBrowserVersionUp();
}

void NuvraService::RefreshLatestVersion() { latestVersion_ = JInteger::ParseInt(CgiLatestVersion()); }

void NuvraService::OpenBrowserVersionUp() {
  // Returns only after the dialog has closed and the page has been requested, so the program
  // doesn't end under the player's eyes.
  SendToNewVersion("");
  IApplication::GetCurrentApp().Terminate();
}

std::string NuvraService::CgiLatestVersion() {
  return JString::New(Http::Connect(MakeUrl("get_latest_version.php"), std::nullopt, true));
}
