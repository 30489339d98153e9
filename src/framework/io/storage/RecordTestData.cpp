/*
 * Fills an empty store from the packaged test file after asking the developer. The stored bytes go
 * directly to the storage, not through WriteRecord, which would add a checksum and scramble them
 * again.
 */
#include "framework/io/storage/RecordTestData.h"

#include <atomic>

#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace {

constexpr std::string_view TAG = "TEST";

std::atomic<bool> offered = false;

}  // namespace

void RecordTestData::Offer(const RecordStore& store, Storage& storage) {
  if (Config::FENRO_EDITOR || offered || store.GetNumRecords() > 0) return;
  const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "save.bin");
  if (!data || !std::string_view(reinterpret_cast<const char*>(data->data()), data->size()).starts_with(TAG)) return;
  // The exchange lets one thread ask; a refusal counts for the rest of the run too.
  if (offered.exchange(true) || !Host::Get().AskYesNo("確認", "テストデータを使いますか？")) return;

  ByteArrayInputStream stream{std::span(*data).subspan(TAG.size())};
  for (int i = StreamUtil::ReadInt(stream); i > 0; --i) {
    const std::string name = StreamUtil::ReadText(stream);
    const Bytes record = StreamUtil::Read(stream, true).value_or(Bytes());
    // A name ending in "/" would stand for a folder, not a record.
    if (!name.empty() && !name.ends_with('/')) storage.Write(name, record);
  }
}
