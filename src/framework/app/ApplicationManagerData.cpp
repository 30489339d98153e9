/*
 * Reaches the plug-in and records of a game that isn't running by putting its data folder and
 * encryption key in force for a while. BeginContainerPlugin pushes the present state on a stack
 * and switches over; EndAssemblyCall pops it, which switches back. The public data calls do this
 * on the UI thread and close with a Finally, so an exception can't leave the other game's folder
 * in force. Registered keys take precedence over the key a plug-in gives, and also serve to read
 * records written under another game's key.
 */
#include <algorithm>
#include <stack>
#include <utility>

#include "framework/app/ApplicationManager.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Log.h"

namespace {

constexpr int SYSTEM_STORE = 0;

/// In the order in which they were registered.
std::vector<std::pair<std::string, SecureByteArray>> encryptionKeys;

/// The state before a call into another game; the destructor restores it.
struct DataContext {
  ~DataContext() { Config::ROOT_FOLDER = folder; }

  // Taken when the context is made, so the context has to be pushed before the folder changes.
  const std::string folder = Config::ROOT_FOLDER;
  const Encrypter::KeyScope key;
};
std::stack<DataContext> contexts;

bool IsBlank(const std::string& name) { return name.find_first_not_of(" \t\r\n") == name.npos; }

/// Reads a record that may have been written by another game; the key that works then stays in force.
Bytes ReadWithAnyKey(const std::string& game, const RecordStore& store, int record) {
  // A missing record fails here, outside the try, so no other keys are tried for it.
  if (!store.ExistRecord(record)) throw IllegalFileException("there is no record " + std::to_string(record));
  try {
    return store.ReadRecord(record);
  } catch (const IllegalFileException&) {
    for (const auto& [owner, key] : encryptionKeys) {
      Encrypter::SetEncryptionKey(key);
      try {
        Bytes data = store.ReadRecord(record);
        Log::Info("[ApplicationManager.ReadSystemRecord] " + game + "「" + owner +
                  "」の暗号化キーが適用されていました。");
        return data;
      } catch (const IllegalFileException&) {
        // The next one may fit.
      }
    }
    // The inner handlers are done, so this rethrows the failure under the original key, not that
    // of the last one tried. That last key stays set until the context is popped.
    throw;
  }
}

std::vector<Bytes> DecodeRecords(const Bytes& block) {
  ByteArrayInputStream stream{std::span<const std::uint8_t>(block)};
  std::vector<Bytes> records;
  // A negative count is refused. A record that reads as absent becomes an empty one, so the later
  // records keep their numbers.
  const int count = StreamUtil::ReadInt(stream);
  if (count < 0) throw IllegalFileException("block with a wrong count");
  while (static_cast<int>(records.size()) < count) records.push_back(StreamUtil::Read(stream, true).value_or(Bytes()));
  return records;
}

}  // namespace

std::optional<IContainerPlugin::PlayData> ApplicationManager::GetGamePlayData(
    const std::string& name, const std::vector<std::string>& arguments) {
  return Host::Get().AskOnUiThread([=]() -> std::optional<IContainerPlugin::PlayData> {
    const auto plugin = BeginContainerPlugin(name);
    // Null means that nothing was begun. Ending a call here would pop the context of an outer
    // call.
    if (!plugin) return std::nullopt;
    const Finally end(EndAssemblyCall);
    return plugin->GetGamePlayData(arguments);
  });
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(const std::string& name) {
  return Host::Get().AskOnUiThread([=]() -> std::optional<Bytes> {
    if (!BeginContainerPlugin(name)) return std::nullopt;
    const Finally end(EndAssemblyCall);
    RecordStore store = RecordStore::OpenRecordStore(SYSTEM_STORE, {}, std::nullopt);
    ByteArrayOutputStream block;
    const int count = store.GetNumRecords();
    // Records of 3 and 5 bytes make a block of 4 + (4 + 3) + (4 + 5) = 20 bytes.
    StreamUtil::WriteInt(block, count);
    for (int record = 0; record < count; ++record) {
      // The span points into a temporary that lives until the end of this statement, so it must
      // not be kept in a variable.
      StreamUtil::Write(block, std::span<const std::uint8_t>(ReadWithAnyKey(name, store, record)), true);
    }
    return block.ToByteArray();
  });
}

void ApplicationManager::WriteSystemRecord(const std::string& name, const Bytes& data) {
  const auto write = [=] {
    if (!BeginContainerPlugin(name)) return;
    const Finally end(EndAssemblyCall);
    // Decoded completely before the store is opened, so a block that fails to decode throws before
    // the first write.
    const std::vector<Bytes> records = DecodeRecords(data);
    RecordStore store = RecordStore::OpenRecordStore(SYSTEM_STORE, {}, std::nullopt);
    // Writes records 0 to count - 1 under the key that BeginContainerPlugin set, and touches no
    // others.
    for (int record = 0; record < static_cast<int>(records.size()); ++record) {
      store.WriteRecord(record, records[static_cast<std::size_t>(record)]);
    }
  };
  Host::Get().RunOnUiThread(write, true);
}

std::shared_ptr<IContainerPlugin> ApplicationManager::GetContainerPlugin(const std::string& name) {
  const std::string place = "[ApplicationManager.GetContainerPlugin] ";
  const GameModule* const game = Find(name);
  if (!game) {
    Log::Error(place + "アセンブリ " + name + " の読み込みに失敗しました。");
    return nullptr;
  }
  if (game->containerPlugin) return game->containerPlugin();
  Log::Info(place + name + " に IContainerPlugin を実装したクラスが見つかりません。");
  return nullptr;
}

IRootPlugin* ApplicationManager::GetRootPlugin() {
  static std::unique_ptr<IRootPlugin> plugin;
  // Made once and kept by the static, so callers only borrow the pointer. While there is none,
  // each call tries again.
  if (!plugin && Root().rootPlugin) plugin = Root().rootPlugin();
  if (plugin) return plugin.get();
  Log::Info("[ApplicationManager.GetRootPlugin] " + Root().name + " に IRootPlugin を実装したクラスが見つかりません。");
  return nullptr;
}

std::shared_ptr<IContainerPlugin> ApplicationManager::BeginContainerPlugin(const std::string& name) {
  const auto plugin = GetContainerPlugin(name);
  if (!plugin) return nullptr;
  BeginAssemblyCall(name);
  try {
    // Asked for after the switch, so the plug-in runs with its own folder in force. If this
    // throws, the caller never gets to its EndAssemblyCall, so the context is popped here.
    const auto key = GetEncryptionKey(name);
    Encrypter::SetEncryptionKey(key ? *key : plugin->GetEncryptionKey());
  } catch (...) {
    EndAssemblyCall();
    throw;
  }
  return plugin;
}

void ApplicationManager::BeginAssemblyCall(const std::string& name) {
  // Worked out before the push, because Root() throws when there is no root game and would leave a
  // context behind. A game "abc" gets "abc/"; the root game and blank names get the empty folder.
  const std::string folder = IsBlank(name) || name == Root().name ? "" : name + "/";
  // Nested calls unwind in reverse: from "" to "a/" to "b/", then back to "a/" and "".
  contexts.emplace();
  Config::ROOT_FOLDER = folder;
}

void ApplicationManager::EndAssemblyCall() {
  if (!contexts.empty()) contexts.pop();
}

void ApplicationManager::RegisterEncryptionKey(const std::string& name) {
  if (IsBlank(name) || GetEncryptionKey(name)) return;
  const Encrypter::KeyScope key;  // the plug-in may set its own
  if (const auto plugin = GetContainerPlugin(name)) RegisterEncryptionKey(name, plugin->GetEncryptionKey());
}

void ApplicationManager::RegisterEncryptionKey(const std::string& name, const SecureByteArray& key) {
  // The first key registered for a name stays; later ones are ignored.
  if (!IsBlank(name) && !GetEncryptionKey(name)) encryptionKeys.emplace_back(name, key);
}

std::optional<SecureByteArray> ApplicationManager::GetEncryptionKey(const std::string& name) {
  const auto found = std::ranges::find(encryptionKeys, name, [](const auto& entry) { return entry.first; });
  return found == encryptionKeys.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> ApplicationManager::SearchKeyAssembly(const SecureByteArray& key) {
  // Compares the key bytes themselves. When several games share a key, the one registered first is
  // named.
  const Bytes wanted = key.Get();
  const auto found =
      std::ranges::find_if(encryptionKeys, [&](const auto& entry) { return entry.second.Get() == wanted; });
  return found == encryptionKeys.end() ? std::nullopt : std::optional(found->first);
}
