#pragma once

#include <cstdint>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/masked/SecureProperty.h"

class FormBase;
class Graphics;
class SubForm;
struct TouchEvent;

/// The state of a transfer of the saves to another device, and the hooks of the screen that offers it. The game's own
/// is MyMigration.
class Migration {
 public:
  // The slots of migSave_
  static constexpr int MIGSAVEI_MIGRATION_VER = 0, MIGSAVEI_MIGRATION_STATE = 1, MIGSAVEI_FORCE_MIGRATION = 2,
                       MIGSAVEI_END = 3;
  static constexpr int MIGSAVES_MIGRATION_CODE = 0, MIGSAVES_END = 1;

  static Migration* GetInstance();
  virtual ~Migration() = default;
  /// No transfer is pending afterwards.
  virtual void Init();
  /// There is a server for it: the service inside the program reaches no other device.
  static bool IsOffered();
  /// A transfer from this device is pending or completed.
  static bool IsMigrationStarted();
  /// Received saves have been installed in this run.
  static bool IsMigrationReboot();

  // For the screen that offers it
  /// False while a transfer is pending: the screen then skips its own update.
  bool Update(FormBase& form);
  /// The code of a pending transfer. True when there was nothing to draw.
  bool Draw(Graphics& g);
  static void DrawButton(Graphics& g, int x, int y, int scale);
  /// False when the event was the button's.
  static bool OnTouchEvent(const TouchEvent& e);

  // Its block in the service's state record
  virtual Bytes Write();
  virtual void Load(const Bytes& data);

  SecureProperty migSave_;

 protected:
  Migration();

  static inline Migration* instance_ = nullptr;

  int CANCEL_SOFT_KEY;  // an AppData::SOFT_*

 private:
  void AskToCancel();
  void PollState(const FormBase& form);
  /// Opens the transfer screen for one request about the pending transfer.
  void Order(int mode);

  Ref<SubForm> dialog_;                  // the question whether to cancel
  std::int64_t migrationCheckTime_ = 0;  // ms of the last poll; 0 before the first
};
