#pragma once

#include "base/Array.h"
#include "framework/io/masked/SecureProperty.h"

class FormBase;
class Graphics;
struct TouchEvent;

/// The state of a transfer of the saves to another device, and the hooks of the screen that offers it. The game's own
/// is MyMigration.
class Migration {
 public:
  // The slots of migSave_
  static constexpr int MIGSAVEI_MIGRATION_VER = 0, MIGSAVEI_MIGRATION_STATE = 1, MIGSAVEI_FORCE_MIGRATION = 2,
                       MIGSAVEI_END = 3;
  static constexpr int MIGSAVES_MIGRATION_CODE = 0, MIGSAVES_END = 1;
  static constexpr int DLGID_MIG_CANCEL = 900;

  static Migration* GetInstance();
  virtual ~Migration() = default;
  /// No transfer is pending afterwards.
  virtual void Init();
  /// A transfer from this device is pending or completed.
  static bool IsMigrationStarted();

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
};
