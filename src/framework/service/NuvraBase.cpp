#include "framework/service/NuvraBase.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NotifyManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/Http.h"
#include "framework/service/client/Attempt.h"

namespace {

constexpr std::string_view TEXT_KEY = "service-text";

struct NuvraDummy : NuvraBase {
  NuvraDummy() { LoadAppList(); }
  void Save() override {}
  void SaveAll() override {}
};

int Show(int kind, const std::string& text) {
  Dialog dialog(kind, "ﾒｯｾｰｼﾞ");
  dialog.SetText(text);
  return dialog.Show();
}

bool Confirm(const std::string& text) { return Show(Dialog::DIALOG_YESNO, text) == Dialog::BUTTON_YES; }

void StorePreference(const char* key, int value) {
  const auto store = [key, value] {
    PlayerPrefs::SetInt(key, value);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(store, true);
}

std::string CommonServerOf(bool develops) { return (develops ? Config::HOST_COMMON_TEST : Config::HOST_COMMON) + "/"; }

}  // namespace

NuvraBase& NuvraBase::GetInstance() {
  if (NuvraBase* const client = instance_) return *client;
  static NuvraBase& dummy = *new NuvraDummy;  // workers may outlive the program's statics
  return dummy;
}

// Life

void NuvraBase::Init(int version, const std::string& developHost, const std::string& publicHost, const Bytes& data,
                     int networkLevel) {
  if (init_) return;
  const bool resets = PlayerPrefs::GetInt(PREF_RESET) == 1;
  Finish();
  appliVersion_ = version;
  networkLevel_ = networkLevel;
  publicHost_ = publicHost;
  developHost_ = developHost;
  accountType_ = ACCOUNT_UNKNOWN;
  accessCounter_.Exchange({});
  userCounter_.Exchange({});
  PlanStartProcesses();
  LoadAppList();
  if (!resets) LoadBestRecord(data);
  if (!OfflineMode && !ConfirmAccount()) {
    IApplication::GetCurrentApp().Terminate();
    init_ = true;
    return;
  }
  ChooseServers();
  CountStart();
  init_ = true;
  service::Attempt("service state", [this] { Save(); });
  if (PlayerPrefs::GetInt(PREF_RESET) != 1) return;
  PlayerPrefs::DeleteKey(PREF_RESET);
  PlayerPrefs::Save();
}

bool NuvraBase::ConfirmAccount() {
  if (accountType_ == ACCOUNT_DEVELOP && !IsDebugMode()) {
    Show(Dialog::DIALOG_INFO, "開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
  }
  if (accountType_ != ACCOUNT_PUBLIC || !IsDebugMode()) return true;
  if (Config::GUI_DIALOG) {
    Show(Dialog::DIALOG_INFO, "本番サーバーのユーザーIDです。\n本番サーバーへ接続します。");
    return true;
  }
  while (true) {
    const int answer = Show(Dialog::DIALOG_YESNOCANCEL, "本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？");
    if (answer == Dialog::BUTTON_CANCEL) return false;
    if (answer == Dialog::BUTTON_YES && Confirm("本番サーバーへ接続します。")) return true;
    if (answer == Dialog::BUTTON_NO && Confirm("開発サーバーへ接続します。")) break;
  }
  accountType_ = ACCOUNT_DEVELOP;
  return true;
}

void NuvraBase::ChooseServers() {
  const bool develops = accountType_ == ACCOUNT_UNKNOWN ? IsDebugMode() : accountType_ == ACCOUNT_DEVELOP;
  const std::string& host = develops ? developHost_ : publicHost_;
  host_ = WithScheme(host.ends_with('/') ? host : host + "/");
  const std::lock_guard lock(lock_);
  commonServer_ = CommonServerOf(develops);
}

std::string NuvraBase::WithScheme(const std::string& host) {
  return Http::GetHttpsUrl(host.starts_with("http://") || host.starts_with("https://") ? host : "http://" + host);
}

void NuvraBase::CountStart() {
  if (startCount_ == 0) AccessCounter(ACCESSCOUNT_COMMON, "first_boot");
  AccessCounter(ACCESSCOUNT_COMMON, "boot");
  if (startCount_ < JInteger::MAX_VALUE) ++startCount_;
}

void NuvraBase::Reset() { StorePreference(PREF_RESET, 1); }

void NuvraBase::Restart(const std::string& userId) {
  const bool wasInitialised = init_;
  ExecuteAsyncConnects();
  Reset();
  if (!wasInitialised) return;
  init_ = start_ = login_ = false;
  userId_ = userId;
  friendId_ = netUserId_ = "";
  ChangeFlags(0, 0);
  Host::Get().RunOnUiThread([this] { Init(appliVersion_, developHost_, publicHost_, {}, networkLevel_); }, true);
  if (Host::Get().Terminating()) return;
  Start();
  Save();
}

void NuvraBase::SetReserveSave(bool all) { reserveSave = std::max(reserveSave.load(), all ? 2 : 1); }

void NuvraBase::SetGameState(bool playing) {
  if (isPlaying_.exchange(playing) == playing) return;
  NotifyManager* const notifications = NotifyManager::GetInstance();
  if (!notifications) return;
  playing ? notifications->DoCancel() : notifications->DoNotify();
}

// What the login told

int NuvraBase::ToNumber(const std::string& id) { return id.empty() ? -1 : JInteger::ParseInt(id); }

int NuvraBase::GetArgumentsNum() const {
  const std::lock_guard lock(lock_);
  return arguments_.Length();
}

std::string NuvraBase::GetArgument(int index) const {
  const std::lock_guard lock(lock_);
  return index >= 0 && index < arguments_.Length() ? arguments_[index] : "";
}

int NuvraBase::GetArgumentInt(int index) const {
  const std::lock_guard lock(lock_);
  return index >= 0 && index < argumentsInt_.Length() ? argumentsInt_[index] : 0;
}

// Settings

void NuvraBase::SetOfflineMode(bool offline) {
  OfflineMode = offline;
  IsUpdateAppList = IsUpdateLineup = !offline;
}

bool NuvraBase::IsAutoBackup() {
  return Host::Get().AskOnUiThread([] { return PlayerPrefs::GetInt(BackupSchedule::BACKUP_AUTO_PREF, 1) == 1; });
}

void NuvraBase::SetAutoBackup(bool enable) { StorePreference(BackupSchedule::BACKUP_AUTO_PREF, enable ? 1 : 0); }

void NuvraBase::SetLogLevel(const std::string& cgi, int send, int receive, int query) {
  const auto digit = [](int level, int usual) { return level == -1 ? usual : level; };
  const std::string name = StringUtil::Replace(StringUtil::Replace(cgi, ".php", ""), ".cgi", "");
  const std::lock_guard lock(lock_);
  cgiLogLevel_[name] = digit(send, 2) * 100 + digit(receive, 2) * 10 + digit(query, 3);
}

std::string NuvraBase::GetCommonServer() {
  const std::lock_guard lock(lock_);
  if (commonServer_.empty()) commonServer_ = CommonServerOf(IsDebugMode());
  return commonServer_;
}

std::string NuvraBase::GetPaymentHost() const { return PublicOrTest(Config::HOST_PAYMENT); }
std::string NuvraBase::GetTransferHost() const { return PublicOrTest(Config::HOST_TRANSFER); }

std::string NuvraBase::PublicOrTest(const std::string& publicHost) const {
  return (IsDebugMode() || accountType_ != ACCOUNT_PUBLIC ? Config::HOST_SERVICE_TEST : publicHost) + "/";
}

bool NuvraBase::IsDebugMode() { return Config::DEBUG || Host::Get().IsReplaying(); }

std::string NuvraBase::Encode(const std::string& text) {
  if (!Config::DEBUG) return {};
  const std::string base64 = Base64::Encode(text);
  Bytes bytes(base64.begin(), base64.end());
  Encrypter::Encode(bytes, Keys::Get(TEXT_KEY));
  return StringUtil::Join(",", bytes);
}

std::string NuvraBase::Decode(const Array<int>& numbers) {
  Bytes bytes(numbers.begin(), numbers.end());
  Encrypter::Decode(bytes, Keys::Get(TEXT_KEY));
  const std::optional<Bytes> text = Base64::Decode(std::string(bytes.begin(), bytes.end()));
  if (!text) throw FormatException("not an encoded text");
  return {text->begin(), text->end()};
}

// Flags

void NuvraBase::ChangeFlags(int kept, int added) {
  const std::lock_guard lock(lock_);
  flag_ = (flag_ & kept) | added;
}
