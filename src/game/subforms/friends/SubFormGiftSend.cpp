/*
 * Lists the other companies, sends a gift to the one picked, and tells the player once it has
 * gone. A worker first refreshes the friend list, then an exchange form fetches the gift counts.
 * UpdateGiftSend collects the results of worker, questions and exchanges, and takes keys when none
 * of these calls for a step. recipient_ ties the steps together, from the question through the
 * exchange to the announcement.
 */
#include <limits>

#include "framework/app/IApplication.h"
#include "framework/runtime/JThread.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailManager.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/FriendListScreen.h"
#include "game/subforms/friends/SubFormFriendData.h"

/// Chooses who gets the gift of a gift chance; the chance can also be put off or given up.
class SubFormGiftSend final : public FriendListScreen {
 public:
  explicit SubFormGiftSend(bool isAfterRankUp) : FriendListScreen(TYPE_GIFT_SEND), isAfterRankUp_(isAfterRankUp) {}

 private:
  static constexpr std::array<std::string_view, 2> GIFT_SEND_BAR_TEXTS{"もらった人は3F以上を建設できるよ",
                                                                       "ｷﾞﾌﾄ3つ以上の人には贈れないよ！"};
  static constexpr int BAR_TEXT_FRAMES = 40, GIFTS_MAX = 3;
  static constexpr int DIALOG_SEND = 98, DIALOG_CANCEL = 99;
  static constexpr int EXCHANGE_GIFT = 0, EXCHANGE_COUNTS = 1;

  void InitMode() override { InitGiftSend(); }
  void UpdateMode() override { UpdateGiftSend(); }
  void DrawMode(Graphics& g) override { DrawGiftSend(g); }

  void InitGiftSend() {
    SetRows(OtherCompanies());
    StartWorker([] { MyFriend::GetInstance()->RefreshFriendList(); });
  }

  void UpdateGiftSend() {
    if (th_) return;
    // Taking the state resets it, so a success starts the count exchange once. After a failure the
    // rows set by InitGiftSend stay in use.
    if (threadState_.exchange(THSTATE_NONE) == THSTATE_SUCCESS) {
      return StartExchange(EXCHANGE_COUNTS, FRIEND_DATA_MODE_RECV_FRIEND_GIFT_STATES, {});
    }
    // Both holders are emptied as they are read, so an answer or a result is acted on once. A no
    // falls through to the keys below.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
      if (question->GetResult() == AppData::YES) return question->dialogId_ == DIALOG_SEND ? SendGift() : GiveUp();
    } else if (const Ref<MyFormBase> exchange = std::exchange(form_, nullptr)) {
      return OnExchangeEnded(exchange->As<SubFormFriendData>());
    }
    UpdateRows();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return AskToSend();
    if (AppData::IsPushSoftLabel(AppData::SOFT_CANCEL)) return AskToGiveUp();
    if (AppData::IsPushSoftLabel(AppData::SOFT_HORYUU)) PutOff();
  }

  void AskToSend() {
    const Ref<FriendCompany> company = SelectedCompany();
    if (!company) return;
    recipient_ = company->friend_;
    if (recipient_->GetGiftNum() >= GIFTS_MAX) {
      Push(LT("ギフトを3つ以上持っている\nフレンドには送れません"));
      return;
    }
    Push(LT("<0>さんに\nギフトを贈りますか?", recipient_->name_), LT("はい\tいいえ"), AppData::YES);
    dialog_->dialogId_ = DIALOG_SEND;
  }

  void AskToGiveUp() {
    Push(LT("次のギフトチャンスはランクが\n<0>アップするまでありません\n中止しますか", Balance::GIFT_CHANCE_RANK_STEP),
         LT("はい\tいいえ"), AppData::NO);
    dialog_->dialogId_ = DIALOG_CANCEL;
  }

  void GiveUp() {
    // Worked through with a step of 5: at rank 17 a count of 1 becomes 2 and is then raised to 17
    // / 5 = 3. A count already above that keeps its own increase, and one at the limit of int
    // stays there instead of overflowing.
    int& cancelled = apdat_->save_->ints[AppData::SAVEI_GIFT_CANCEL_COUNT];
    if (cancelled < std::numeric_limits<int>::max()) ++cancelled;
    // The player was told that none comes before the next ranks: what was put off goes, too.
    cancelled = std::max(cancelled, apdat_->player_->GetRank() / Balance::GIFT_CHANCE_RANK_STEP);
    ReserveAutoSave();
    Pop();
  }

  void PutOff() {
    Pop();
    Push(LT("次回起動時に\nギフトの送信が出来ます。"));
  }

  void SendGift() {
    // Set and saved before the exchange is started, so the flag does not wait for its outcome.
    if (isAfterRankUp_) apdat_->BitOn(AppData::FLAG_RANK_UP_GIFT_SENT);
    apdat_->AutoSave();
    StartExchange(EXCHANGE_GIFT, FRIEND_DATA_MODE_SEND_TO_FRIEND,
                  {FRIEND_DATA_TYPE_GIFT, recipient_->friendId_, recipient_->recordNumber_});
  }

  void StartExchange(int id, int mode, Array<int> info) {
    const Ref<SubForm> exchange = CreateFriendData(mode, std::move(info));
    exchange->dialogId_ = id;
    Push(form_ = exchange);
  }

  // A failure of either exchange hides the counts and leaves the list open. A refusal also leaves
  // it open, for another choice, and a gift that went through closes it. A finished count exchange
  // needs no step.
  void OnExchangeEnded(const SubFormFriendData& exchange) {
    if (exchange.ThreadState() == THSTATE_FAILURE) {
      areCountsUnknown_ = true;
    } else if (exchange.GiftRefused()) {
      Push(LT("<0>さんのギフト数が\n３つ以上になったため\nギフトを送れませんでした", recipient_->name_));
    } else if (exchange.dialogId_ == EXCHANGE_GIFT) {
      Pop();
      AnnounceGift(*recipient_);
    }
  }

  /// Outlives the screen. The gift has arrived whether or not its mail does.
  static void AnnounceGift(const FriendGameData& recipient) {
    // The recipient and the finished text are captured by value, because the form and recipient_
    // may be gone by the time the thread runs.
    JThread([recipient, text = LT("<0>さんに\nギフトを贈りました", recipient.name_)] {
      static constexpr std::array<std::uint8_t, 2> GIFT_WORD{0xFF, 0xFF};
      try {
        MailManager::GetInstance()->SendMail(recipient, GIFT_WORD, true);
      } catch (const ThreadAbortException&) {
        // Passed on so that an aborted thread shows no dialog. Other failures are only logged, and
        // the dialog follows.
        throw;
      } catch (const std::exception& failure) {
        Log::Info("gift mail", failure);
      }
      IApplication::GetCurrentApp().RunOnUiThread([text] { AppData::Push(CreateDialog(text)); }, false);
    }).Start();
  }

  void DrawGiftSend(Graphics& g) {
    // Each text stays for 40 frames: frames 0 to 39 give index 0, 40 to 79 give index 1, and 80
    // starts over.
    DrawList(g, LT("ｷﾞﾌﾄを贈るﾌﾚﾝﾄﾞの選択"), LT(GIFT_SEND_BAR_TEXTS[frame_ / BAR_TEXT_FRAMES % 2]));
    if (!friendCompanyList_.empty()) return;
    g.DrawString(LT("フレンドがいません"), 116, 117, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
  }

  bool DrawRow(Graphics& g, const FriendCompany& company, int y) override {
    const std::string held = areCountsUnknown_ ? "-" : std::to_string(company.friend_->GetGiftNum());
    DrawCard(g, company, y, LT("ｷﾞﾌﾄ数"), held + "/" + std::to_string(GIFTS_MAX));
    return true;
  }

  const bool isAfterRankUp_;
  bool areCountsUnknown_ = false;  // an exchange has failed
  Ref<FriendGameData> recipient_;
};

Ref<SubForm> SubForm2::CreateGiftSend(bool isAfterDevelop) { return New<SubFormGiftSend>(isAfterDevelop); }
