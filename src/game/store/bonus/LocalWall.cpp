/*
 * Plays an offer wall without a network: the account lives in one small file, and what a kit would
 * answer is raised as events. A request runs through onRequest and onReady, then Show leads to
 * Offer, whose box ends in onDismiss. Raise posts every event instead of calling its handler, so
 * callers get no answer before their call returns.
 */
#include "game/store/bonus/LocalWall.h"

#include <algorithm>

#include "framework/app/dialogs/Dialog.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/StoredValues.h"
#include "game/store/service/PostLater.h"

template <class Event, class... Arguments>
void LocalWall::Raise(Event Events::*event, Arguments... arguments) {
  // The handler is looked up when the posted call runs, so one that was cleared in the meantime is
  // skipped. It is copied first, so it may replace the events while it runs.
  PostLater([this, event, arguments...] {
    if (const Event handler = events.*event) handler(arguments...);
  });
}

void LocalWall::Connect(const std::string& /*key*/) { Raise(&Events::onConnect, true); }

void LocalWall::Request(int placement) {
  Raise(&Events::onRequest, placement, true, true);
  Raise(&Events::onReady, placement);
}

void LocalWall::Show(int placement) {
  constexpr std::int64_t REDRAW_MILLIS = 100;  // the picture behind the question still says "Connecting"
  Raise(&Events::onShow, placement);
  const auto offer = [=, this] {
    // If Offer fails, no box is left to report its end, so onDismiss is raised here; otherwise the
    // listener would keep waiting.
    if (!service::Attempt(FILE_NAME, [&] { Offer(placement); })) Raise(&Events::onDismiss, placement);
  };
  PostLater(offer, REDRAW_MILLIS);
}

void LocalWall::Offer(int placement) {
  // The day is fixed when the box opens: an answer after midnight still counts for the day of the
  // question.
  const std::string today = JCalendar().GetString("[YYYY]-[MM]-[DD]");
  const Account account = Read();
  const bool isOpen = account.lastDay != today;
  Dialog box(isOpen ? Dialog::DIALOG_YESNO : Dialog::DIALOG_INFO, "今日のコイン");
  box.SetText(isOpen ? "無料のコインを1枚受け取りますか?" : "今日の分は受け取り済みです。また明日どうぞ!");
  box.Show([=, this](int answer) {
    if (answer == Dialog::BUTTON_YES) service::Attempt(FILE_NAME, [&] { Write({account.units + 1, today}); });
    Raise(&Events::onDismiss, placement);
  });
}

void LocalWall::QueryBalance() {
  const auto answer = [this] { Raise(&Events::onBalance, std::string("coin"), Read().units); };
  if (!service::Attempt(FILE_NAME, answer)) Raise(&Events::onBalanceFailed);
}

void LocalWall::Spend(int units) {
  const bool isSpent = service::Attempt(FILE_NAME, [&] {
    const Account account = Read();
    // Holding 3 units and spending 5 leaves 0, and onSpent still tells 5. The day is passed on, as
    // spending must not reopen the offer.
    Write({std::max(account.units - units, 0), account.lastDay});
  });
  isSpent ? Raise(&Events::onSpent, units) : Raise(&Events::onSpendFailed);
}

LocalWall::Account LocalWall::Read() {
  const Bytes content = Storage::Read(Storage::MEDIA_DATAFOLDER, false, FILE_NAME).value_or(Bytes());
  const Array<std::string> fields = StringUtil::Split(JString::New(content), "\t");
  // A missing file ends here too: no units and an empty day, which differs from today and so opens
  // the offer.
  if (fields.Length() < 2) return {};
  return {std::max(stored::ToNumber<int>(fields[0]).value_or(0), 0), fields[1]};
}

void LocalWall::Write(const Account& account) {
  const std::string text = std::to_string(account.units) + "\t" + account.lastDay + "\n";
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, FILE_NAME, StringEx::GetBytes(text));
}
