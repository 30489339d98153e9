#pragma once

#include <any>
#include <array>
#include <atomic>
#include <concepts>
#include <cstdint>
#include <exception>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/service/GameDataRecord.h"
#include "framework/service/PaymentDataRecord.h"
#include "framework/service/ServiceRecords.h"
#include "framework/service/client/AccessCounters.h"
#include "framework/service/client/BackupSchedule.h"
#include "framework/service/client/ConnectObject.h"
#include "framework/service/client/RequestLock.h"
#include "framework/service/client/RetryQueue.h"

class InputStream;
class OutputStream;
struct Progress;

/// The client of the game service, and all that it remembers between runs. A game derives its own and makes one.
/// What is named Connect... or Cgi... waits for the answer, so it belongs on a worker, and throws when the request
/// fails: Http has the error's code and text then. An empty text as an argument leaves its field out of the request.
class NuvraBase {
 public:
  /// How hard the client insists on the network at start.
  static constexpr int NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2;
  static constexpr int ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;
  static constexpr const char *APPLIST_RESOURCE = "applist.txt", *APPLIST_FILE = "app/list.bin";
  /// In the data folder: a state record that could not be read.
  static constexpr const char* DAMAGED_FILE = "service.damaged";
  static constexpr const char* PREF_RESET = "_qz_reset";
  static constexpr int MIGRATION_NONE = -1, MIGRATION_START = 0, MIGRATION_COMPLETE = 1;
  // Calls for the virtual currency: their modes, tries by mode, and ms between the tries
  static constexpr int PAY_MODE_GET = 1, PAY_MODE_ADD = 2, PAY_MODE_USE = 3;
  static constexpr std::array<int, 4> CONNECT_TRY = {1, 2, 3, 1};
  static constexpr int CONNECT_TRY_SLEEP = 100;
  static constexpr const char *PAY_ASYNC_TAG = "startUpSync", *PAY_ASYNC_TAG_S = "sus";
  static constexpr const char *PAYMENT_CGI = "virtual_currency.php", *MIGRATION_CGI = "migration.php";

  NuvraBase() = default;
  virtual ~NuvraBase() = default;
  NuvraBase(const NuvraBase&) = delete;
  NuvraBase& operator=(const NuvraBase&) = delete;
  /// The game's client; before there is one, a placeholder that saves nothing.
  static NuvraBase& GetInstance();
  static bool Exists() { return instance_ != nullptr; }

  // Life
  /// Restores the client from what Write gave, chooses its host and counts the start. On the UI thread; only once.
  /// In place of a damaged record it takes one of OtherRecords, or goes on without.
  void Init(int version, const std::string& developHost, const std::string& publicHost, const Bytes& data,
            int networkLevel);
  bool IsInit() const { return init_; }
  bool IsStart() const { return start_; }
  bool IsLogin() const { return login_; }
  /// Once a frame.
  virtual void Update() { UpdateBackupReserve(); }
  /// The application ends.
  virtual void Finish() { start_ = false; }
  /// The application begins anew in the same process: Init runs again.
  void Reboot() { init_ = false; }
  /// The next Init ignores what was stored.
  void Reset();
  /// Forgets the player and starts again, as `userId` or as a new one. On a worker.
  void Restart(const std::string& userId = {});

  // Start (NuvraBaseStart.cpp)
  /// Runs the start processes, on a worker. After a failure the next call goes on with the one that failed.
  void Start();
  /// In percent.
  int GetStartProgress() const;
  // The client's half and the game's. Neither goes back.
  void SetSystemStartProgress(int progress);
  void SetOnStartProgress(int progress);
  /// False after a failure that the network level tolerates; `enforce` tolerates none. With `retry` the player is
  /// asked.
  virtual bool ConnectLogin(bool enforce, bool retry);
  /// The lines of the answer; none offline.
  std::optional<Array<std::string>> CgiLogin(const std::string& userId, const std::string& country,
                                             const std::string& package, const std::string& r);

  // Saves (NuvraBaseRecord.cpp)
  /// The client's part of the system save; empty before Init.
  Bytes Write();
  /// Throws for a damaged record. The client's own fields change only when all of them could be read.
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
  // These end in "/".
  std::string GetPaymentHost() const;
  /// Of the transfer to another device.
  std::string GetTransferHost() const;
  /// A desktop doesn't know beforehand: requests find out.
  virtual bool CheckNetwork() { return true; }
  /// A developer's build or a replay: they use the development servers.
  static bool IsDebugMode();

  // Texts that are not to be read in the program's file. Only developers' builds encode: "12,200,7".
  static std::string Encode(const std::string& text);
  static std::string Decode(const Array<int>& numbers);

  // The game's own flags. Bits 0 to 15 belong to the device, the others to the game that is played.
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  void On(int bit) { ChangeFlags(~0, bit); }
  void Off(int bit) { ChangeFlags(~bit, 0); }

  // Requests (NuvraBaseRequests.cpp). A `cgi` is a script's name or a full address, followed by fields from MakeQuery.
  /// "&name=value" with the value encoded; nothing for an empty value.
  static std::string MakeQuery(const std::string& name, const std::string& value);
  static std::string MakeQuery(const std::string& name, int value) { return MakeQuery(name, std::to_string(value)); }
  /// The whole address: with the common fields, the query scrambled, and the digests.
  std::string MakeUrl(const std::string& cgi, const std::optional<Bytes>& send = {});
  /// `client` may be null.
  static std::string MakeUrl(NuvraBase* client, int appliVersion, const std::string& userId, const std::string& host,
                             const std::string& cgi, const std::optional<Bytes>& send);
  /// Logs in when needed, sends the request, a POST with `send`, and calls Connected. It is sent in offline mode too.
  static Bytes Connect(const std::string& cgi, const std::optional<Bytes>& send = {});
  /// With `split` the answer has any number of parts, else one.
  static std::vector<Bytes> Connect(const std::string& cgi, std::same_as<bool> auto split) {
    return Connect(cgi, std::nullopt, split, true);
  }
  static std::vector<Bytes> Connect(const std::string& cgi, const std::optional<Bytes>& send, bool split,
                                    bool autoLogin);
  /// A finished address, without login and Connected; otherwise as Http::Connect.
  static Bytes HttpConnect(const std::string& url, const std::optional<Bytes>& send, bool check);
  static std::vector<Bytes> HttpConnect(const std::string& url, const std::optional<Bytes>& send, bool check,
                                        bool split);
  /// To another host, without ids, login or hooks.
  static Bytes SConnect(const std::string& host, const std::string& cgi, const std::optional<Bytes>& send);
  /// While the result lives, this thread's requests never ask the player to try again.
  [[nodiscard]] static ConnectObject ReadyConnection() { return {}; }
  /// After each request: a new push token, the counters and the queue are sent. Their failures are only logged.
  virtual void Connected(const std::string& cgi, const std::optional<Bytes>& send, bool split);

  /// Counts something for the service, in the list ACCESSCOUNT_COMMON or ACCESSCOUNT_USER.
  void AccessCounter(int type, const std::string& name, int up = 1, bool save = true);
  virtual void ConnectAccessCounter();

  // Requests that must not be lost wait in a queue that is part of the system save.
  /// It is given up after `count` attempts or `day` days; -1: never.
  static void ConnectAsync(const std::string& cgi, const std::optional<Bytes>& send, int count = 2, int day = 1);
  int GetAsyncConnectNum() const { return connectTaskList_.Size(); }
  /// Sends them until one fails. Nothing before the login.
  virtual void ExecuteConnectTask();
  /// The same for the one client; never fails.
  static void ExecuteAsyncConnects();

  // The requests of a period are recorded, and the next period asks for all of them at once; see RequestBatch.
  void StartConnectBatching(const Array<std::string>& extCgiList = {});
  static void EndConnectBatching();
  /// An answer for each request of the body; none offline.
  std::optional<std::vector<Bytes>> CgiBatch(const Bytes& post);
  /// The answer that is held for this request, if any.
  static std::optional<std::vector<Bytes>> RegistConnectBatching(const std::string& url,
                                                                 const std::optional<Bytes>& send, bool check,
                                                                 bool split = false);
  /// An address of MakeUrl, readable.
  static std::string DecodeUrl(const std::string& url);

  // The table that players share (NuvraBaseGameData.cpp). `get` lists columns and `where` terms, both with commas;
  // without them the usual ones count. Offline, records come back as they are and lists are empty.
  using Columns = std::optional<std::string>;
  /// Writes the set columns and fetches the asked ones. Copies come back, in the same order.
  GameDataRecord ConnectGameData(const GameDataRecord& record) { return ConnectGameData("", record); }
  Array<GameDataRecord> ConnectGameData(const Array<GameDataRecord>& records) { return ConnectGameData("", records); }
  GameDataRecord ConnectGameData(const std::string& table, const GameDataRecord& record);
  Array<GameDataRecord> ConnectGameData(const std::string& table, const Array<GameDataRecord>& records);
  Array<int> ConnectGameDataNumbers(const std::string& table = {});
  /// Rows whose `column` is near `value`, which may be GameDataRecord::NO_VALUE, within `low` and `high`.
  Array<GameDataRecord> ConnectGameDataSearch(const Columns& get, const Columns& where, const std::string& order,
                                              const std::string& column, std::int64_t value, std::int64_t low,
                                              std::int64_t high, const std::string& count, int logic);
  Array<GameDataRecord> ConnectGameDataSearch(const std::string& table, const Columns& get, const Columns& where,
                                              const std::string& order, const std::string& column, std::int64_t value,
                                              std::int64_t low, std::int64_t high, const std::string& count, int logic);
  Array<GameDataRecord> ConnectGameDataSearch(const Columns& get, const Columns& where, const std::string& order,
                                              const std::string& count, int logic);
  Array<GameDataRecord> ConnectGameDataSearch(const std::string& table, const Columns& get, const Columns& where,
                                              const std::string& order, const std::string& count, int logic);
  /// The best rows and those around the player's; each has the column "_rank".
  using Rankings = std::array<Array<GameDataRecord>, 2>;
  Rankings ConnectGameDataRanking(const std::string& friendId, const Columns& get, const Columns& where,
                                  const std::string& column, const std::string& top, bool self,
                                  const std::string& order);
  Rankings ConnectGameDataRanking(const std::string& table, const std::string& friendId, const Columns& get,
                                  const Columns& where, const std::string& column, const std::string& top, bool self,
                                  const std::string& order);

  // Small calls (NuvraBaseCalls.cpp). Those with an optional result give none offline.
  /// A line for each delivery that the code unlocks.
  Array<std::string> ConnectGift(const std::string& code);
  std::optional<Bytes> ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r,
                                          const std::string& all);
  std::optional<Bytes> ConnectGetScore(const std::string& m);
  std::optional<Bytes> ConnectRanking(const std::string& m, const std::string& r, const std::string& p);
  /// Sets ClockTime.
  void ConnectTime();
  std::string CgiTime();
  /// Sets what GetLatestVersion tells.
  void ConnectVersion();
  std::string CgiVersion();
  void ConnectNotificationRegist(const std::string& gcmId);
  void ConnectNotificationSend(const std::string& friendId, const std::string& text, const std::string& key);
  /// False when it was not sent; never throws.
  bool ConnectUser(const std::string& operationMode, const std::string& other = {});
  /// Whether the service wants this file of a language pack.
  bool ConnectLangPackCheck(const std::string& file, int version, int hash);
  void ConnectLangPackSet(const std::string& file, int version, int hash, const std::string& text);
  /// Opens the pack's page in the browser.
  void ConnectLangPackWeb(const std::string& file, const std::optional<std::string>& copyFile);
  std::vector<Bytes> ConnectLangPackLib();
  std::vector<Bytes> ConnectLangPackLib(const std::string& fromLanguage, const std::string& toLanguage);
  /// A list newer than `time` and its time; no parts when there is none.
  std::vector<Bytes> ConnectLineupList(const std::string& time);
  std::vector<Bytes> ConnectLineupImage(const std::string& file);

  // Moving to another device (NuvraBaseCalls.cpp): the old one uploads and gets a code. None and -1 offline.
  std::optional<std::string> ConnectMigrationStart(const Bytes& data);
  std::optional<Bytes> ConnectMigrationRead(const std::string& code);
  int ConnectMigrationComplete(const std::string& code);
  int ConnectMigrationCancel(const std::string& code);
  int ConnectMigrationState(const std::string& code);
  std::int64_t ConnectMigrationCheck(const std::string& code, int backUserId);

  // The service's ledger of coins (NuvraBasePayment.cpp). With `async` a request only joins the queue.
  /// Sends the records that are flagged. 1: booked; 0: queued; -1: failed; else the service's code.
  int ConnectPaymemtMoney(int mode, const Array<PaymentDataRecord>& records, bool async);
  /// False when it isn't booked yet: then it is queued. Throws IllegalPurchaseException when the service refuses it.
  bool AddPaymentMoney(const std::string& productId, const std::string& orderCode, const std::string& purchaseToken,
                       int amount, int action, bool async);
  bool UsePaymentMoney(const Array<PaymentDataRecord>& records, bool async);
  bool UsePaymentMoney(int amount, int action, bool async = false);
  /// -1 after any failure.
  int GetPaymentMoney();
  /// Reports the sums of each day, of the changes that were not reported before.
  void SendCoinLog(const Array<CoinChange>& log, bool async);
  bool ConnectCoinLog(const Bytes& send, bool async);

  // Backup in the cloud (NuvraBaseBackup.cpp)
  /// Gives the bytes to keep; none: there is nothing now.
  using BackupDelegate = std::function<std::optional<Bytes>()>;
  /// Without an interval, in ms, one of three to seven days is drawn. On the UI thread.
  void SetBackupMethod(BackupDelegate method);
  void SetBackupMethod(BackupDelegate method, std::int64_t autoBackupInterval);
  /// False when the method gave nothing.
  bool BackupUpload();
  /// A backup is due.
  static void BackupUploadReserve() { BackupSchedule::Reserve(); }
  /// Starts one when it is due.
  void UpdateBackupReserve();
  /// In ms since 1970; 0: never.
  static std::int64_t GetLastBackupTime() { return BackupSchedule::LastBackupTime(); }
  /// The name of the host that keeps this player's backup.
  std::string ConnectSaveServer();
  void ConnectSaveSet(const Bytes& data);
  /// "ZIP" and the compressed bytes when that is shorter, else the bytes. Expand throws for damaged ones.
  static Bytes Compress(const Bytes& data, bool verify);
  static Bytes Expand(const Bytes& data);

  // A save for our support, and one from there (NuvraBaseTransfer.cpp). `progress` and `error` may be null.
  static void SpOut(const Bytes& data, const std::string& name, const std::string& infomation,
                    const std::exception_ptr& error) {
    SpOut(nullptr, data, name, infomation, error);
  }
  static void SpOut(Progress* progress, const Bytes& data, const std::string& name, const std::string& infomation,
                    const std::exception_ptr& error);
  /// Empty when the server has nothing under this code.
  static Bytes SpIn(const std::string& code) { return SpIn(nullptr, code); }
  static Bytes SpIn(Progress* progress, const std::string& code);
  static std::string URL_SP();
  static Array<SpTask> MakeSendDataTask(const Bytes& data, const std::string& infomation,
                                        const std::exception_ptr& error);

  // Our other games (NuvraBaseAppList.cpp)
  /// Only those of the current language, and those that are out for this kind of device.
  Array<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
  /// The newer one of the packaged and the downloaded list.
  void LoadAppList();
  /// `date` is -1 when there are no data.
  static Array<GameAppli> LoadAppList(const Bytes& data, int& date);
  /// None when the server has no newer one, or isn't to be asked.
  std::optional<Bytes> ConnectAppList(int localFileDate);

  /// True: the answer of another application was for the client.
  virtual bool HandleActivityResult(int /*requestCode*/, int /*resultCode*/, const std::any& /*data*/) { return false; }

 protected:
  static constexpr int ACCOUNT_UNKNOWN = -1, ACCOUNT_DEVELOP = 0, ACCOUNT_PUBLIC = 1;

  // Callbacks for the game
  /// The time to add start processes.
  virtual void OnInit() {}
  /// The start process "start", and one of the game's own.
  virtual void OnStart() {}
  virtual void OnStart(const std::string& /*processName*/) {}
  // Its own blocks, behind the client's in the system save and in a game's save
  virtual void OnLoad(InputStream& /*stream*/) {}
  virtual void OnWrite(OutputStream& /*stream*/) {}
  /// The state records of the other copies of the system save, the best first. Asked when the given one is damaged.
  virtual Array<Bytes> OtherRecords() { return {}; }
  virtual void OnNewGame(bool /*take*/) {}
  virtual void OnLoadGame(InputStream& /*stream*/) {}
  virtual void OnWriteGame(OutputStream& /*stream*/) {}
  /// A game begins: one that has an offer wall asks it for the coins that were earned there.
  virtual void CallBalance() {}
  /// May change the address of any script of the game service.
  virtual std::string Proc_changeUrl(const std::string& url, const std::string& /*cgi*/) { return url; }
  // Around the login's request
  virtual void OnPreConnection(std::string& /*url*/, std::optional<Bytes>& /*send*/) {}
  virtual void OnPostConnection(const std::string& /*url*/, const std::optional<Bytes>& /*send*/,
                                const Bytes& /*received*/) {}

  void AddStartProcess(const std::string& name, int taskCount = 1) { AddStartProcess(name, taskCount, taskCount); }
  void AddStartProcess(const std::string& name, int taskCount, int weight);

  static inline std::atomic<NuvraBase*> instance_ = nullptr;
  static inline std::atomic<std::int64_t> lastCoinTime_ = 0;  // of the newest coin change that was reported

  std::atomic<bool> init_ = false, start_ = false, login_ = false;
  SecureString host_;  // with its scheme, ends in "/"
  std::string publicHost_, developHost_;
  int appliVersion_ = 0, networkLevel_ = NETLEVEL_LOW, startCount_ = 0;
  std::atomic<int> accountType_ = ACCOUNT_UNKNOWN;  // which server gave the user id
  SecureString userId_, friendId_, netUserId_;
  std::atomic<int> latestVersion_ = 0, pkgId_ = -1;
  AccessCounters accessCounter_, userCounter_;
  RetryQueue connectTaskList_;

 private:
  static constexpr int CLOCK_PRECISION = 10;  // of the service's time, in ms

  static int ToNumber(const std::string& id);
  static std::string WithScheme(const std::string& host);
  void ChangeFlags(int kept, int added);
  /// False: the developer gives up.
  bool ConfirmAccount();
  void ChooseServers();
  /// The test server for those who belong there; ends in "/".
  std::string PublicOrTest(const std::string& publicHost) const;
  void CountStart();
  void LoadBestRecord(const Bytes& data);

  void PlanStartProcesses();
  /// None when all have run.
  std::optional<std::string> CurrentProcess() const;
  void RunStartProcess(const std::string& name);
  /// False: the player gives up.
  bool WaitForNetwork();
  bool InsistsOnNetwork();
  /// False after a failure that is tolerated.
  bool RequestLogin(bool enforce, bool retry);
  void TakeLoginAnswer(const Array<std::string>& lines);
  void ReportLoginTask(int task);

  int GetLogLevel(const std::string& script) const;
  void RegisterPushToken();
  void SendCounters(AccessCounters& counters, const std::string& script, const std::string& moreFields);
  /// Sends at once where it may, and queues and saves what isn't booked by that.
  bool BookPayment(int mode, const Array<PaymentDataRecord>& records, bool async);
  BackupDelegate GetBackupMethod() const;
  void TakeAppList(int media, const std::string& file);
  void UpdateAppList();

  std::atomic<bool> isPlaying_ = false;
  SecureInt flag_;
  SecureString gcmId_;  // the push token that the service knows
  RequestLock loginLock_;
  BackupSchedule backup_;

  /// For what follows. Never held during a request or a hook.
  mutable std::mutex lock_;
  Array<StartProcess> processList_;
  int processNow_ = 0;
  bool processProgressOn_ = false;  // the game has added processes
  std::array<int, 2> prgStart_{};   // the client's own progress and the game's
  Array<std::string> arguments_;
  Array<int> argumentsInt_;
  std::map<std::string, int> cgiLogLevel_;  // by the script's name without its ending
  Array<GameAppli> appList_;
  int appListDate_ = 0;
  std::string commonServer_;  // empty until it is chosen
  BackupDelegate backupMethod_;
};
