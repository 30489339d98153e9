#include <algorithm>
#include <utility>

#include "framework/app/ApplicationManager.h"
#include "framework/io/Encrypter.h"
#include "framework/io/RecordStore.h"
#include "framework/io/StreamUtil.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

namespace {

constexpr int SYSTEM_STORE = 0;

/// In the order in which they were registered.
std::vector<std::pair<std::string, SecureByteArray>> encryptionKeys;

/// The records and preferences of another game, as if it ran. Contexts nest.
class DataContext {
 public:
  explicit DataContext(std::string folder) : folderBefore_(std::exchange(Config::ROOT_FOLDER, std::move(folder))) {}
  ~DataContext() { Config::ROOT_FOLDER = folderBefore_; }
  DataContext(const DataContext&) = delete;
  DataContext& operator=(const DataContext&) = delete;

 private:
  const std::string folderBefore_;
  const Encrypter::KeyScope key_;
};

std::string FolderOf(const std::string& game) { return game == ApplicationManager::Root().name ? "" : game + "/"; }

/// A hosted game that could be asked: its plug-in with its data in place.
class Guest {
 public:
  explicit Guest(const std::string& name) : context_(FolderOf(name)) {
    const GameModule* const game = ApplicationManager::Find(name);
    if (!game) {
      Log::Error("[ApplicationManager.GetContainerPlugin] アセンブリ " + name + " の読み込みに失敗しました。");
      return;
    }
    if (game->containerPlugin) plugin_ = game->containerPlugin();
    if (!plugin_) {
      Log::Info("[ApplicationManager.GetContainerPlugin] " + name +
                " に IContainerPlugin を実装したクラスが見つかりません。");
      return;
    }
    const auto key = ApplicationManager::GetEncryptionKey(name);
    Encrypter::SetEncryptionKey(key ? *key : plugin_->GetEncryptionKey());
  }

  IContainerPlugin* Plugin() const { return plugin_.get(); }

 private:
  const DataContext context_;
  std::unique_ptr<IContainerPlugin> plugin_;
};

/// Reads a record that may have been written by another game; the key that works then stays in force.
Bytes ReadWithAnyKey(const std::string& game, const RecordStore& store, int record) {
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
    throw;
  }
}

std::vector<Bytes> DecodeRecords(const Bytes& block) {
  ByteArrayInputStream stream{std::span<const std::uint8_t>(block)};
  std::vector<Bytes> records;
  const int count = StreamUtil::ReadInt(stream);
  if (count < 0) throw IllegalFileException("block with a wrong count");
  while (static_cast<int>(records.size()) < count) records.push_back(StreamUtil::Read(stream, true).value_or(Bytes()));
  return records;
}

}  // namespace

std::optional<IContainerPlugin::PlayData> ApplicationManager::GetGamePlayData(
    const std::string& name, const std::vector<std::string>& arguments) {
  return Host::Get().AskOnUiThread([=]() -> std::optional<IContainerPlugin::PlayData> {
    const Guest guest(name);
    if (!guest.Plugin()) return std::nullopt;
    return guest.Plugin()->GetGamePlayData(arguments);
  });
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(const std::string& name) {
  return Host::Get().AskOnUiThread([=]() -> std::optional<Bytes> {
    const Guest guest(name);
    if (!guest.Plugin()) return std::nullopt;
    RecordStore store = RecordStore::OpenRecordStore(SYSTEM_STORE, {}, std::nullopt);
    ByteArrayOutputStream block;
    const int count = store.GetNumRecords();
    StreamUtil::WriteInt(block, count);
    for (int record = 0; record < count; ++record) {
      StreamUtil::Write(block, std::span<const std::uint8_t>(ReadWithAnyKey(name, store, record)), true);
    }
    return block.ToByteArray();
  });
}

void ApplicationManager::WriteSystemRecord(const std::string& name, const Bytes& data) {
  const auto write = [=] {
    const std::vector<Bytes> records = DecodeRecords(data);
    const Guest guest(name);
    if (!guest.Plugin()) return;
    RecordStore store = RecordStore::OpenRecordStore(SYSTEM_STORE, {}, std::nullopt);
    for (int record = 0; record < static_cast<int>(records.size()); ++record) {
      store.WriteRecord(record, records[static_cast<std::size_t>(record)]);
    }
  };
  Host::Get().RunOnUiThread(write, true);
}

void ApplicationManager::InvokeRootPlugin(const std::function<void(IRootPlugin*)>& use) {
  const auto invoke = [use] {
    static std::unique_ptr<IRootPlugin> plugin;
    if (!plugin && Root().rootPlugin) plugin = Root().rootPlugin();
    if (!plugin) {
      Log::Info("[ApplicationManager.GetRootPlugin] " + Root().name +
                " に IRootPlugin を実装したクラスが見つかりません。");
    }
    const DataContext context("");
    use(plugin.get());
  };
  Host::Get().RunOnUiThread(invoke, true);
}

void ApplicationManager::RegisterEncryptionKey(const std::string& name) {
  if (name.empty() || GetEncryptionKey(name)) return;
  const Guest guest(name);
  if (guest.Plugin()) RegisterEncryptionKey(name, guest.Plugin()->GetEncryptionKey());
}

void ApplicationManager::RegisterEncryptionKey(const std::string& name, const SecureByteArray& key) {
  if (!name.empty() && !GetEncryptionKey(name)) encryptionKeys.emplace_back(name, key);
}

std::optional<SecureByteArray> ApplicationManager::GetEncryptionKey(const std::string& name) {
  const auto found = std::ranges::find(encryptionKeys, name, [](const auto& entry) { return entry.first; });
  return found == encryptionKeys.end() ? std::nullopt : std::optional(found->second);
}

std::string ApplicationManager::SearchKeyAssembly(const SecureByteArray& key) {
  const Bytes wanted = key.Get();
  const auto found =
      std::ranges::find_if(encryptionKeys, [&](const auto& entry) { return entry.second.Get() == wanted; });
  return found == encryptionKeys.end() ? "" : found->first;
}
