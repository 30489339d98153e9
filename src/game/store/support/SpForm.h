#pragma once

#include <atomic>
#include <deque>
#include <exception>
#include <functional>
#include <optional>
#include <string>

#include "base/Array.h"
#include "game/screens/MyFormBase.h"
#include "game/store/support/SupportPackage.h"

/// The support screen: sends the saves to our support, and installs a save from there. It also works after a failure at
/// start, without pictures and without the system save.
class SpForm : public MyFormBase {
 public:
  static constexpr int FORMID_SUPPORT = 3;
  static constexpr int STATE_MAIN = 0, STATE_SEND = 1, STATE_RECV = 2;

  /// With a `failure` it also offers that one's text.
  explicit SpForm(const std::exception_ptr& failure = nullptr);
  std::string GetTypeName() const override { return "SpForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

 private:
  // Ids of entries. From -2 on they are the kind of package that is sent.
  static constexpr int ENTRY_SHOW_ERROR = -3, ENTRY_RECEIVE = -4;
  // Values of errorCode_, besides those of the server and the network
  static constexpr int ERROR_OTHER = -2, ERROR_NO_DATA = -200;

  struct Entry {
    bool IsSlot() const { return id >= 0; }

    int id;
    std::string label;
    int size = -1;  // bytes; -1: none is shown
    bool enabled = true;
    std::string saveName = {};
  };

  // The menu and the questions (SpForm.cpp)
  void ListEntries();
  void ChangeState(int state);
  void UpdateMenu();
  void Choose(const Entry& entry);
  void AskForSource();
  void AskForCode();
  /// "No" leads back to the menu.
  void ShowDialog(const std::string& text, std::function<void()> onYes, int chosen = 0);
  void OfferRetry(std::function<void()> retry);
  void Inform(const std::string& title, const std::string& text, std::function<void()> then);
  void EndSending();
  void EndReceiving();
  void InstallReceived();
  void Install(bool withSystemSave);

  // The worker (SpFormTransfer.cpp). While running_ is set the fields of the transfer are its own.
  void StartSending();
  void StartReceiving(const std::string& code);
  void StartWorker();
  void Run();
  void Send();
  void Receive();
  bool Download();
  void ThrowIfRefused(const std::string& answer);

  // The saves (SpFormSaves.cpp)
  /// The defaults when there is none yet.
  Property SystemSave() const;
  void SaveSystem();
  void MakeSendDataTask();
  std::string Describe(int kind) const;
  /// None when the received package replaces no company.
  std::optional<std::string> DescribeReplacement() const;
  /// True when the program must start anew.
  bool Apply(const SupportPackage& package, bool withSystemSave);
  void InstallGame(const Bytes& save);

  // Drawing (SpFormDrawing.cpp)
  WindowLayout DrawFrame(Graphics& g);
  void DrawMenu(Graphics& g, const WindowLayout& window);
  void DrawEntry(Graphics& g, const WindowLayout& window, int index, int y);
  void DrawSlot(Graphics& g, const WindowLayout& window, const Entry& entry, int y);
  void DrawProgress(Graphics& g, const WindowLayout& window);

  int state_ = STATE_MAIN, select_ = 0, frame_ = 0;
  std::optional<std::string> text_;  // of the failure
  std::string date_;                 // names the upload
  Array<Entry> commands_;
  std::optional<bool> answer_;  // to the last question, until the next update
  std::function<void()> onYes_;

  // The transfer. A retry goes on with what is left of it.
  std::deque<SupportPackage::Piece> task_;
  std::string sentCode_;    // fetches the upload back; empty when the server hands out none
  std::string recvDataId_;  // the inquiry code
  std::optional<int> recvSize_;
  Bytes recv_;
  std::optional<SupportPackage> received_;  // none when what came is no save
  bool succeed_ = false;
  int errorCode_ = ERROR_OTHER;
  std::string errorText_;
  std::atomic<int> taskMax_ = 0, taskDone_ = 0;
  std::atomic<bool> running_ = false;
};
