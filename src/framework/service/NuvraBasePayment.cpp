// The service's ledger of purchased coins, and the coin log.
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/CoinLog.h"

namespace {

constexpr int PAYMENT_FAILED = -1, PAYMENT_QUEUED = 0, PAYMENT_BOOKED = 1;
/// The service's codes for a purchase that it won't book.
constexpr int REFUSAL_CODES[] = {2, 3, 10};
constexpr int QUEUED_PAYMENT_ATTEMPTS = 15;
/// With these words the service says that trying again is of no use.
constexpr const char* PENDING_PURCHASE_WORDS[] = {"Process pending purchases", "保留中の購入を処理して下さい"};

/// A line for each flagged record, with tabs between the lines.
std::string PaymentLines(int mode, const Array<PaymentDataRecord>& records, const std::string& userId) {
  const bool namesUser = mode == NuvraBase::PAY_MODE_USE && Config::Platform() == Config::Platforms::iOS;
  Array<std::string> lines;
  for (const PaymentDataRecord& record : records) {
    if (!record.send_) continue;
    lines.push_back(StringUtil::Join(",", mode, record.orderId_ + (namesUser ? "_" + userId : ""), record.productId_,
                                     IApplication::GetPackageName(), record.amount_, record.actCode_, record.timestamp_,
                                     record.purchaseToken_));
    if (mode == NuvraBase::PAY_MODE_ADD) lines.back() += ",1";
  }
  return StringUtil::Join("\t", lines);
}

/// Four bytes are a code, more are a text that accepts the request. None for an empty answer; throws for a shorter one.
std::optional<int> ReadPaymentAnswer(const Bytes& answer) {
  if (answer.empty()) return std::nullopt;
  if (answer.size() > sizeof(std::int32_t)) return PAYMENT_BOOKED;
  ByteArrayInputStream stream{std::span(answer)};
  return StreamUtil::ReadInt(stream);
}

bool SaysPurchaseIsPending(const Exception& failure) {
  const auto* const refusal = dynamic_cast<const NuvraException*>(&failure);
  return refusal && std::ranges::any_of(PENDING_PURCHASE_WORDS, [&](const char* words) {
           return refusal->DisplayMessage().find(words) != std::string::npos;
         });
}

int SendPayment(const Bytes& body, int tries) {
  for (int attempt = 0; attempt < tries; ++attempt) {
    try {
      const std::optional<int> result = ReadPaymentAnswer(NuvraBase::Connect(NuvraBase::PAYMENT_CGI, body));
      return result.value_or(attempt == 0 ? 0 : PAYMENT_FAILED);
    } catch (const ThreadAbortException&) {
      throw;
    } catch (const Exception& failure) {
      if (SaysPurchaseIsPending(failure)) throw;
      Log::Info("payment", failure);
    }
    JThread::Sleep(NuvraBase::CONNECT_TRY_SLEEP);
  }
  return PAYMENT_FAILED;
}

Array<PaymentDataRecord> RecordOfNow(PaymentDataRecord record, const std::string& token) {
  record.SetPurchaseToken(token);
  record.SetTimeStamp(ClockTime::GetTime());
  record.SetSendFlags(true);
  return {record};
}

}  // namespace

int NuvraBase::ConnectPaymemtMoney(int mode, const Array<PaymentDataRecord>& records, bool async) {
  if (!CheckUserId() || mode < PAY_MODE_GET || mode > PAY_MODE_USE) return PAYMENT_FAILED;
  const Bytes body = StringEx::GetBytes(PaymentLines(mode, records, GetUserId()));
  if (body.empty()) return PAYMENT_FAILED;

  int result = PAYMENT_QUEUED;
  if (async) {
    ConnectAsync(PAYMENT_CGI + MakeQuery(PAY_ASYNC_TAG, "1"), body, QUEUED_PAYMENT_ATTEMPTS, -1);
  } else {
    // The purchase of these coins may still be in the queue.
    if (mode == PAY_MODE_USE) service::Attempt("queue", [this] { ExecuteConnectTask(); });
    result = SendPayment(body, CONNECT_TRY[mode]);
  }
  if (mode != PAY_MODE_GET && IsAutoBackup()) BackupUploadReserve();
  return result;
}

bool NuvraBase::BookPayment(int mode, const Array<PaymentDataRecord>& records, bool async) {
  if (!async && !Host::Get().CheckUiThread()) {
    const int result = ConnectPaymemtMoney(mode, records, false);
    if (result == PAYMENT_BOOKED) return true;
    if (mode == PAY_MODE_ADD && std::ranges::count(REFUSAL_CODES, result) > 0) throw IllegalPurchaseException();
  }
  if (ConnectPaymemtMoney(mode, records, true) != PAYMENT_QUEUED) return false;
  if (mode == PAY_MODE_ADD) {
    Save();
  } else {
    service::Attempt("spent coins", [this] { Save(); });
  }
  return async;
}

bool NuvraBase::AddPaymentMoney(const std::string& productId, const std::string& orderCode,
                                const std::string& purchaseToken, int amount, int action, bool async) {
  try {
    return BookPayment(PAY_MODE_ADD, RecordOfNow({productId, orderCode, amount, action}, purchaseToken), async);
  } catch (const IllegalPurchaseException&) {
    throw;
  } catch (const NuvraException&) {
    throw;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const Exception& failure) {
    Log::Info("purchase", failure);
    return false;
  }
}

bool NuvraBase::UsePaymentMoney(const Array<PaymentDataRecord>& records, bool async) {
  bool booked = false;
  service::Attempt("spent coins", [&] { booked = BookPayment(PAY_MODE_USE, records, async); });
  return booked;
}

bool NuvraBase::UsePaymentMoney(int amount, int action, bool async) {
  return UsePaymentMoney(RecordOfNow({"", "", amount, action}, "ex"), async);
}

int NuvraBase::GetPaymentMoney() {
  PaymentDataRecord question("get_product", "get_order", 0, PaymentDataRecord::ACT_NONE);
  question.SetSendFlags(true);
  int result = PAYMENT_FAILED;
  service::Attempt("balance", [&] { result = ConnectPaymemtMoney(PAY_MODE_GET, {question}, false); });
  return result;
}

// Coin log

void NuvraBase::SendCoinLog(const Array<CoinChange>& log, bool async) {
  const Bytes body = service::SummariseCoinLog(log, lastCoinTime_);
  if (!body.empty() && ConnectCoinLog(body, async)) lastCoinTime_ = std::ranges::max(log, {}, &CoinChange::time).time;
}

bool NuvraBase::ConnectCoinLog(const Bytes& send, bool async) {
  if (OfflineMode) return true;
  if (!CheckUserId()) return false;
  const std::string url = (IsDebugMode() ? GetCommonServer() : Config::HOST_COIN_LOG + "/") + "com/cgi/coin.php" +
                          MakeQuery("userid", GetUserId()) + MakeQuery("pkg", IApplication::GetPackageName()) +
                          MakeQuery("c", JLocale::GetDefault().GetCountry());
  if (async) {
    ConnectAsync(url, send, -1, -1);
  } else {
    Connect(url, send);
  }
  return true;
}
