/*
 * Stores the receipts, keeps the restore request and splits receipts that hold several purchases.
 * LoadReceipts reads a block written by SaveReceipts or by an older version, and may take the
 * first restore request from an older one. Restore posts the work to the UI thread and polls a
 * flag until the package has answered. The request itself lives in the preferences and is read and
 * written on the UI thread.
 */
#include "base/Finally.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/receipts/Json.h"
#include "game/store/billing/receipts/Receipt.h"

// The block of receipts: int32 version; int32 count and the receipts; in version 101 an int32 that is 1 when a restore
// is wanted; int32 count and the receipts of a second list, which is written empty and dropped when read.

namespace {

constexpr int VERSION_WITHOUT_RESTORE = 100, VERSION_WITH_RESTORE = 101;

Array<Ref<Receipt>> ReadReceiptList(InputStream& stream) {
  return StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] { return New<Receipt>(Receipt::Load(stream)); });
}

}  // namespace

void StoreBase::SaveReceipts(OutputStream& stream) const {
  const std::lock_guard lock(data_);
  StreamUtil::WriteInt(stream, VERSION);
  StreamUtil::WriteInt(stream, receipts_.Length());
  for (const Ref<Receipt>& receipt : receipts_) receipt->Save(stream);
  // The count of the second list, which has no entries.
  StreamUtil::WriteInt(stream, 0);
}

void StoreBase::LoadReceipts(InputStream& stream) {
  // An empty stream leaves the held receipts as they are.
  if (stream.Available() == 0) return;
  const int version = StreamUtil::ReadInt(stream);
  Array<Ref<Receipt>> receipts = ReadReceiptList(stream);
  // Only version 101 has this number in the stream; reading it for another version would shift
  // everything behind it. Version 100 says nothing about a restore and counts as wanting one.
  const bool wantsRestore = version == VERSION_WITH_RESTORE ? StreamUtil::ReadInt(stream) == 1 : true;
  if (stream.Available() > 0) ReadReceiptList(stream);

  const bool decidesRestore = version == VERSION_WITHOUT_RESTORE || version == VERSION_WITH_RESTORE;
  // An old block decides only while the preference has never been set. A stored 0 or 1 is newer
  // and wins, and a block of version 103 never decides.
  if (decidesRestore && GetRestoreRequest() == RESTORE_UNKNOWN) {
    SetRestoreRequest(wantsRestore ? RESTORE_WANTED : RESTORE_NONE);
  }
  // Taken only now, since the preference above needs the UI thread. The new list replaces the old
  // one as a whole, and an exception while reading leaves the old one in place.
  const std::lock_guard lock(data_);
  receipts_ = std::move(receipts);
}

// Restoring

StoreBase::RestoreResult StoreBase::Restore() {
  if (!IsInitialized()) {
    Log::Info("store: no restore before the store has answered");
    return restoreResult_ = RestoreResult::Faild;
  }
  // Other stores report what is owned at every start.
  if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE) return restoreResult_ = RestoreResult::Complete;

  // The result is written before the flag is cleared, so the waiting worker reads the final one.
  const auto finish = [this](bool succeeded) {
    Log::Info(succeeded ? "store: restored" : "store: restore failed");
    restoreResult_ = succeeded ? RestoreResult::Complete : RestoreResult::Faild;
    isRestoreProcessed_ = false;
  };
  isRestoreProcessed_ = true;
  // Clears the flag also when an exception leaves the wait. If it stayed true,
  // HasIncompletePayments would report none from then on.
  const Finally end([this] { isRestoreProcessed_ = false; });
  Host::Get().RunOnUiThread([this, finish] { purchasing_->Restore(finish); }, true);
  while (isRestoreProcessed_) JThread::Sleep(POLL_MILLIS);
  SetRestoreRequest(RESTORE_NONE);
  return restoreResult_;
}

int StoreBase::GetRestoreRequest() {
  // RESTORE_UNKNOWN is the default, which tells a preference that was never set from a stored
  // RESTORE_NONE.
  return Host::Get().AskOnUiThread([] { return PlayerPrefs::GetInt(RESTORE_KEY, RESTORE_UNKNOWN); });
}

void StoreBase::SetRestoreRequest(int request) {
  const auto store = [request] {
    PlayerPrefs::SetInt(RESTORE_KEY, request);
    // Saved at once, so that the request outlives an app that ends during a purchase.
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(store, true);
}

// Receipts that hold a list of purchases

std::optional<Array<std::string>> StoreBase::GetSplitReceipt(std::string_view json, std::string_view key) {
  const std::size_t start = json.find(key);
  if (start == json.npos) return std::nullopt;
  Array<std::string> objects;
  std::string object;
  bool inList = false, inObject = false;
  // Without a closing bracket the length is larger than the text, and substr then takes all of the
  // rest.
  for (const char character : json.substr(start, json.find(']', start) - start)) {
    if (character == '[') inList = true;
    if (character == '[' || !inList) continue;
    if (character == '{') {
      object.clear();
      inObject = true;
    } else if (character == '}') {
      // The comma between two objects falls outside both and is dropped, and an object that is
      // never closed isn't added.
      if (std::exchange(inObject, false)) objects.push_back(object);
    } else if (inObject && (character != ',' || !object.empty())) {
      object += character;
    }
  }
  return objects;
}

std::optional<std::string> StoreBase::GetFenroJson(std::string_view json, const std::string& orderId,
                                                   std::string_view key) {
  for (const std::string& purchase : GetSplitReceipt(json, "in_app").value_or(Array<std::string>())) {
    // The first purchase with this order id decides, even if it lacks the key; the result is then
    // none.
    if (Json::ReadJSon(purchase, "transaction_id") == orderId) return Json::ReadJSon(purchase, key);
  }
  return std::nullopt;
}
