/*
 * Puts the shop keeper's lines on screen as talk forms, one form for each line. Greet,
 * SayFarewell, ExplainPayment and ExplainMissingList go through a flag kept by NuvraService: the
 * long version is said while the flag is off, and saying it turns the flag on. Greeting and
 * farewell fall back to a short line after that, the other two to silence.
 */
#include "game/store/shop/ShopKeeper.h"

#include "game/store/billing/MyBilling.h"
#include "game/store/service/NuvraService.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/ServiceSaves.h"
#include "game/subforms/SubForm.h"

namespace {

using KeeperLines = std::initializer_list<const char*>;

void KeeperSays(FormBase& form, KeeperLines lines) {
  for (const char* line : lines) form.Push(SubForm::MakeTalkForm(ShopKeeper::TALK_CHARA, NuvraText::LT(line), ""));
}

/// False when the flag says that these lines were heard before.
bool KeeperSaysOnce(FormBase& form, int flag, KeeperLines lines) {
  NuvraService& service = *NuvraService::GetInstance();
  if (service.Check(flag)) return false;
  KeeperSays(form, lines);
  // Changes only the service's state. A caller that wants the flag to be kept must save
  // afterwards.
  service.On(flag);
  return true;
}

}  // namespace

void ShopKeeper::Greet(FormBase& form) {
  const KeeperLines introduction{"ここは、世界的に見て超レアな<br>｢コイン｣を売るお店ですよ。",
                                 "なかなかの金額だからよく考えて買っていってくださいね。", "フフフ。"};
  if (!KeeperSaysOnce(form, NuvraService::FLAG_BILLING_IN, introduction))
    return KeeperSays(form, {"フフフ<br>いらっしゃい。"});
  // Reached only after the introduction, when the flag has just changed; the short greeting
  // changes nothing worth saving.
  ServiceSaves::TrySave();
}

void ShopKeeper::SayFarewell(FormBase& form) {
  const KeeperLines invitation{"これからいつでもお店はありますからいつでも来て下さいね。"};
  if (!KeeperSaysOnce(form, NuvraService::FLAG_BILLING_OUT, invitation))
    return KeeperSays(form, {"フフフ<br>また来てくださいね。"});
  ServiceSaves::TrySave();
}

void ShopKeeper::RegretSoldOut(FormBase& form) {
  KeeperSays(form, {"あー、残念ながら<br>そちらは<co=60,100,200>売り切れ</co>です。<br>他の商品もご覧下さいませ。"});
}

void ShopKeeper::ExplainPayment(FormBase& form) {
  const KeeperLines pocketMoney{
      "お支払いは<co=60,100,200>おこづかい</co>だけ。<br>毎日♪100ふえます。現実の<br>お金は決して使いませんよ。"};
  const KeeperLines realMoney{
      "おや、お目が高いですね。", "こちらは<co=60,100,200>現実のお金で購入する</co>ステキな商品です。",
      "ちびっこは、<co=60,100,200>保護者の方</co>に確認してから購入するようにして下さいね。フフフ。"};
  // Both texts share one flag, so whoever has heard one is not told the other if the means of
  // payment changes.
  const KeeperLines& lines = MyBilling::GetInstance()->TakesRealMoney() ? realMoney : pocketMoney;
  if (KeeperSaysOnce(form, NuvraService::FLAG_BILLING_NOTES, lines)) ServiceSaves::TrySave();
}

bool ShopKeeper::ExplainMissingList(FormBase& form) {
  return KeeperSaysOnce(form, NuvraService::FLAG_BILLING_LIST_ERR,
                        {"おっと…<br>本部との<co=60,100,200>通信に失敗</co>してしまいました。",
                         "電波や通信の状態を確認して<br>もう一回お店に来ると…", "本来のステキな商品が陳列されますよ。",
                         "というわけで…<br>またお待ちしています。"});
}
