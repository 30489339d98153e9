#pragma once

#include <optional>
#include <string>

#include "base/Array.h"
#include "game/online/pages/PageWorker.h"
#include "game/screens/MyFormBase.h"

/// Moves the saves to another device through the service. Migration keeps the state of a transfer.
class MigrationForm : public MyFormBase, private PageWorker {
 public:
  static constexpr int FORMID_MIGRATION = 915;
  static constexpr int STATE_MIGRATION = 0;
  /// Orders of the worker.
  static constexpr int THMODE_MIG_START = 2, THMODE_MIG_READ = 3, THMODE_MIG_CANCEL = 4, THMODE_MIG_STATE = 5;
  /// The touch value of the two rows.
  static constexpr int KEY_VALUE_MIGRATION_SELECT = 125 << 16;
  static constexpr int ROW_SEND = 0, ROW_RECEIVE = 1;

  MigrationForm() : MyFormBase(FORMID_MIGRATION) {}
  /// Offers to send or to receive.
  static Ref<MigrationForm> CreateMigration() { return New<MigrationForm>(); }
  /// Runs one order for this data code, and closes.
  static Ref<MigrationForm> CreateMigrationThread(int thMode, std::string code);
  /// Received saves were installed in this run.
  static bool GetMigrationReboot() { return migrationReboot_; }
  /// A transfer from this device is pending or completed.
  static bool IsMigrationStart();
  static void FillArcRect(Graphics& g, int x, int y, int w, int h, int r);

  std::string GetTypeName() const override { return "MigrationForm"; }
  std::string ToString() const override { return "MigrationForm:" + std::to_string(STATE_MIGRATION); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

 private:
  static constexpr int NO_ORDER = -1;
  /// Follows THMODE_MIG_READ, once the saves are written.
  static constexpr int THMODE_MIG_CONFIRM = 6;

  struct Saves {
    Bytes system, game;
  };

  void Choose();
  void AskForCode();

  void ThreadStart(int thMode, std::string code);
  void Run();
  /// None unless both saves are there and can be loaded.
  static std::optional<Saves> Unpack(const Bytes& download);

  void FinishOrder();
  void FinishSending(bool succeeded);
  void FinishDownload();
  /// False when that failed; the old saves are back then.
  static bool Install(const Saves& saves);
  void Restart();
  void StoreTransferState();

  void DrawPanel(Graphics& g) const;
  void DrawRow(Graphics& g, int row, int y) const;

  static inline bool migrationReboot_ = false;

  int thExeOrderMode_ = NO_ORDER;
  int migrationSelect_ = ROW_SEND;
  int frame_ = 0;

  // The worker's while th_ is set
  int thMode_ = NO_ORDER;
  std::string code_;
  std::optional<Saves> received_;
  int transferState_ = 0;  // a NuvraBase::MIGRATION_*
};
