#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "framework/service/NuvraBase.h"

/// The game's client of the game service: its steps at start, the blocks that it adds to the saves, and the delivery of
/// purchases.
class NuvraService : public NuvraBase {
 public:
  // Flags of the installation: which blocks its state record holds
  static constexpr int FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1, FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2;
  // Flags of the game: what the shop keeper has said, and a block of the game save
  static constexpr int FLAG_BILLING_LIST_ERR = 0x10000, FLAG_BILLING_IN = 0x20000, FLAG_BILLING_OUT = 0x40000,
                       FLAG_BILLING_NOTES = 0x80000, FLAG_BILLING_CONFIRM = 0x100000;
  static constexpr int FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 0x200000;

  /// Makes it on first use; from then on it is NuvraBase's instance too.
  static NuvraService* GetInstance();

  /// Once a frame. Delivers waiting purchases when the bottom screen has changed.
  void Update() override;
  void Finish() override;
  void Connected(const std::string& cgi, const std::optional<Bytes>& send, bool split) override;
  void Save() override;
  void SaveAll() override;
  /// Sends the payment records and the coin log.
  void OnSaveGameBegin() override;
  void SetLineupEnabled(bool enabled) { lineupEnabled_ = enabled; }

  // Newer versions. All but IsLatestVersion belong on a worker.
  /// Asks for the latest version; when that is newer, sends the player to the store and ends the program.
  void VersionUp();
  void RefreshLatestVersion();
  bool IsLatestVersion() const { return GetAppliVersion() >= GetLatestVersion(); }
  void OpenBrowserVersionUp();
  std::string CgiLatestVersion();

  bool lineupEnabled_ = false;  // the start shows the recommended games

 private:
  NuvraService() = default;

  // Start and delivery (NuvraService.cpp)
  void OnInit() override;
  using NuvraBase::OnStart;
  void OnStart() override;
  void CallBalance() override;
  void Deliver();
  void RunDeliveryWorker();

  // Save blocks (NuvraServiceSaves.cpp)
  void OnLoad(InputStream& stream) override;
  void OnWrite(OutputStream& stream) override;
  Array<Bytes> OtherRecords() override;
  void OnNewGame(bool take) override;
  void OnLoadGame(InputStream& stream) override;
  void OnWriteGame(OutputStream& stream) override;
  /// The flags are written in front of the blocks, so they are set whenever they may have been replaced.
  void AnnounceBlocks();

  /// Raised by the delivery worker at its end; null before the first one.
  std::shared_ptr<std::atomic<bool>> deliveryDone_;
  std::atomic<bool> autoProvision_ = true;  // off for the rest of the run when a delivery fails
  int lastFormId_ = -1;                     // of the bottom screen
};
