#pragma once

#include <any>
#include <array>
#include <atomic>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/service/ServiceRecords.h"

class InputStream;
class OutputStream;

/// The client of the game service, and all that it remembers between runs. A game derives its own and makes one.
class NuvraBase {
 public:
  /// How hard the client insists on the network at start.
  static constexpr int NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2;
  static constexpr int ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;
  static constexpr const char *APPLIST_RESOURCE = "applist.txt", *APPLIST_FILE = "app/list.bin";
  static constexpr const char* PREF_RESET = "_qz_reset";
  // Calls for the virtual currency: tries by mode (1 get, 2 add, 3 use), and ms between them
  static constexpr std::array<int, 4> CONNECT_TRY = {1, 2, 3, 1};
  static constexpr int CONNECT_TRY_SLEEP = 100;
  static constexpr const char *PAY_ASYNC_TAG = "startUpSync", *PAY_ASYNC_TAG_S = "sus";
  static constexpr const char* PAYMENT_CGI = "virtual_currency.php";

  NuvraBase() = default;
  virtual ~NuvraBase() = default;
  NuvraBase(const NuvraBase&) = delete;
  NuvraBase& operator=(const NuvraBase&) = delete;
  /// The game's client; before there is one, a placeholder that saves nothing.
  static NuvraBase& GetInstance();
  static bool Exists() { return instance_ != nullptr; }

  // Life
  /// Restores the client from what Write gave, chooses its host and counts the start. On the UI thread; only once.
  void Init(int version, const std::string& developHost, const std::string& publicHost, const Bytes& data,
            int networkLevel);
  bool IsInit() const { return init_; }
  bool IsStart() const { return start_; }
  bool IsLogin() const { return login_; }
  /// The application ends.
  virtual void Finish() { start_ = false; }
  /// The application begins anew in the same process: Init runs again.
  void Reboot() { init_ = false; }
  /// The next Init ignores what was stored.
  void Reset();

  // Saves (NuvraBaseRecord.cpp)
  /// The client's part of the system save; empty before Init.
  Bytes Write();
  void Load(const Bytes& data);
  /// Its part of a game's save.
  Bytes WriteGame();
  void LoadGame(const Bytes& data);
  /// `take`: something is taken over from the game before.
  void NewGame(bool take);
  /// Writes the system save, and all saves.
  virtual void Save() = 0;
  virtual void SaveAll() = 0;
  virtual void OnSaveGameBegin() {}
  virtual void OnSaveGameEnd() {}
  /// Only notes the wish: the game acts on it.
  void SetReserveSave(bool all);
  void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
  std::atomic<int> reserveSave = 0;  // 1: the system save is due; 2: all are
  std::atomic<bool> reserveSaveEnable = true;

  /// A game is being played, as opposed to its title and menus: notifications are for then.
  bool IsGamePlaying() const { return isPlaying_; }
  void SetGameState(bool playing);

  // Who the player is: for the service, for friends, and for an outside account. Empty and -1 until known.
  std::string GetUserId() const { return userId_; }
  std::string GetFriendId() const { return friendId_; }
  std::string GetNetUserId() const { return netUserId_; }
  bool CheckUserId() const { return !GetUserId().empty(); }
  bool CheckFriendId() const { return !GetFriendId().empty(); }
  bool CheckNetUserId() const { return !GetNetUserId().empty(); }
  int GetUserIdInt() const { return ToNumber(userId_); }
  int GetFriendIdInt() const { return ToNumber(friendId_); }
  int GetNetUserIdInt() const { return ToNumber(netUserId_); }
  void SetNetUserId(const std::string& id) { netUserId_ = id; }

  // The application, and what the login told about it
  int GetStartCount() const { return startCount_; }
  int GetAppliVersion() const { return appliVersion_; }
  int GetLatestVersion() const { return latestVersion_ != 0 ? latestVersion_.load() : appliVersion_; }
  int GetPackageId() const { return pkgId_; }
  int GetArgumentsNum() const;
  /// Empty and 0 for an argument that isn't there.
  std::string GetArgument(int index) const;
  int GetArgumentInt(int index) const;

  // Settings
  /// Login, counters and the calls of the service send nothing.
  static inline std::atomic<bool> OfflineMode = false;
  static inline std::atomic<bool> IsUpdateAppList = true, IsUpdateLineup = true;
  /// All three at once.
  static void SetOfflineMode(bool offline);
  static bool IsAutoBackup();
  static void SetAutoBackup(bool enable);
  /// How much the service logs of a script's requests, answers and queries: a digit each, -1 for the usual one.
  void SetLogLevel(const std::string& cgi, int send, int receive, int query);
  /// Of the app list, language packs and users; ends in "/".
  std::string GetCommonServer();
  /// A desktop doesn't know beforehand: requests find out.
  static bool CheckNetwork() { return true; }

  // Texts that are not to be read in the program's file. Only developers' builds encode: "12,200,7".
  static std::string Encode(const std::string& text);
  static std::string Decode(const Array<int>& numbers);

  // The game's own flags. Bits 0 to 15 belong to the device, the others to the game that is played.
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  void On(int bit) { ChangeFlags(~0, bit); }
  void Off(int bit) { ChangeFlags(~bit, 0); }

  /// Counts something for the service, in the list ACCESSCOUNT_COMMON or ACCESSCOUNT_USER.
  void AccessCounter(int type, const std::string& name, int up = 1, bool save = true);
  /// Requests that wait for a connection.
  int GetAsyncConnectNum() const;
  /// Tries to send them. What fails stays in the queue.
  static void ExecuteAsyncConnects();

  // The maker's other games (NuvraBaseAppList.cpp)
  /// Only those of the current language, and those that are out for this kind of device.
  Array<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
  /// The newer one of the packaged and the downloaded list.
  void LoadAppList();
  /// `date` is -1 when there are no data.
  static Array<GameAppli> LoadAppList(const Bytes& data, int& date);

  /// True: the answer of another application was for the client.
  virtual bool HandleActivityResult(int /*requestCode*/, int /*resultCode*/, const std::any& /*data*/) { return false; }

  // Not built yet: all that talks to the service. The first two throw; the others have nothing to do before a login.
  virtual bool ConnectLogin(bool enforce, bool retry);
  virtual void Connected(const std::string& cgi, const std::optional<Bytes>& send, bool split);
  virtual void ConnectAccessCounter();
  virtual void ExecuteConnectTask();
  virtual void Update() {}
  // Not built yet, and without a body
  void Start();
  void Restart(const std::string& userId = {});
  std::optional<Bytes> ConnectAppList(int localFileDate);

 protected:
  static constexpr int ACCOUNT_UNKNOWN = -1, ACCOUNT_DEVELOP = 0, ACCOUNT_PUBLIC = 1;

  // What a game fills in
  /// The time to add start processes.
  virtual void OnInit() {}
  /// The start process "start", and one of the game's own.
  virtual void OnStart() {}
  virtual void OnStart(const std::string& /*processName*/) {}
  // Its own blocks, behind the client's in the system save and in a game's save
  virtual void OnLoad(InputStream& /*stream*/) {}
  virtual void OnWrite(OutputStream& /*stream*/) {}
  virtual void OnNewGame(bool /*take*/) {}
  virtual void OnLoadGame(InputStream& /*stream*/) {}
  virtual void OnWriteGame(OutputStream& /*stream*/) {}
  /// A game begins: one that has an offer wall asks it for the coins that were earned there.
  virtual void CallBalance() {}
  // Around each request
  virtual std::string Proc_changeUrl(const std::string& url, const std::string& /*cgi*/) { return url; }
  virtual void OnPreConnection(std::string& /*url*/, std::optional<Bytes>& /*send*/) {}
  virtual void OnPostConnection(const std::string& /*url*/, const std::optional<Bytes>& /*send*/,
                                const Bytes& /*received*/) {}

  void AddStartProcess(const std::string& name, int taskCount = 1) { AddStartProcess(name, taskCount, taskCount); }
  void AddStartProcess(const std::string& name, int taskCount, int weight);

  static inline std::atomic<NuvraBase*> instance_ = nullptr;
  static inline std::atomic<std::int64_t> lastCoinTime_ = 0;  // when the coin log was last sent

  std::atomic<bool> init_ = false, start_ = false, login_ = false;
  SecureString host_;  // with its scheme, ends in "/"
  std::string publicHost_, developHost_;
  int appliVersion_ = 0, networkLevel_ = NETLEVEL_LOW, startCount_ = 0;
  std::atomic<int> accountType_ = ACCOUNT_UNKNOWN;  // which server gave the user id
  SecureString userId_, friendId_, netUserId_;
  std::atomic<int> latestVersion_ = 0, pkgId_ = -1;
  Array<StartProcess> processList_;
  bool processProgressOn_ = false;  // the game has added some

  /// For what follows. Never held during a request or a hook.
  mutable std::mutex lock_;
  Array<AccessCount> accessCounter_, userCounter_;
  Array<ConnectTask> connectTaskList_;
  Array<std::string> arguments_;
  Array<int> argumentsInt_;
  std::map<std::string, int> cgiLogLevel_;  // by the script's name without its ending

 private:
  static int ToNumber(const std::string& id);
  void ChangeFlags(int kept, int added);
  void PlanStartProcesses();
  /// False: the developer gives up.
  bool ConfirmAccount();
  void ChooseServers();
  void CountStart();
  void TakeAppList(int media, const std::string& file);

  std::atomic<bool> isPlaying_ = false;
  SecureInt flag_;
  Array<GameAppli> appList_;
  int appListDate_ = 0;
  std::string commonServer_;  // empty until it is chosen
};
