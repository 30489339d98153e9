#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/forms/stock/LibraryFormBase.h"
#include "framework/graphics/text/TextLayout.h"

class DialogForm;

/// Deletes the player's account and all records after several confirmations, and ends the game.
class AccountDeleteForm : public LibraryFormBase {
 public:
  static constexpr int TYPE_GAME_ACCOUNT = 0;
  static constexpr int PAGE_0_SELECT = 0, PAGE_1_FOURCORNERS = 1, PAGE_2_FINALANSWER = 2, PAGE_3_DELETE = 3,
                       PAGE_4_EXIT = 4;
  static constexpr int RESLUT_NONE = -1, RESLUT_CANCEL = 0, RESLUT_DELETE = 1;

  /// `operationMode` and `other` go to the service; the touch ids are those of the game's buttons and switches.
  AccountDeleteForm(int type, std::string operationMode, std::optional<std::string> other, int touchDlgCmd,
                    int touchSwitch);
  std::string GetTypeName() const override { return "AccountDeleteForm"; }

  int GetPage() const { return page_; }
  int GetResult() const { return result_; }
  /// What the player tells our support: the first 16 digits of the MD5 of "friend id:user id".
  static std::string MakePassword();

  /// PAGE_3_DELETE sends the request.
  void ChangePage(int page);
  /// Translated, and shown whole at once.
  void SetText(const std::string& message);
  /// The space between lines is always the same.
  void ResizeWindow(int windowW, int windowH, int lineSpace);

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  bool OnTouchEvent(const TouchEvent& e) override;
  /// Lifting the finger on a lock opens or closes it.
  static void OnTouchLock(int type, int v, const TouchEvent& e);
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  /// Runs on the worker when the records are gone.
  std::function<void()> deleteFunc_;

 private:
  static constexpr int SELECT_YES = 0, SELECT_NO = 1;
  static constexpr int DEFAULT_WINDOW_W = 212, DEFAULT_WINDOW_H = 200, LOCKS = 4;
  enum ThreadState { THSTATE_NONE = -1, THSTATE_RUN, THSTATE_SUCCEED, THSTATE_FAILURE };

  void GoBack();
  void UpdateKeys();
  void UpdateRequest();
  void StartThread();
  void Run();
  void Delete() const;

  void DrawPassword(Graphics& g, float x, float y) const;
  void DrawLocks(Graphics& g, float x, float y) const;

  int type_;
  int page_ = PAGE_0_SELECT, result_ = RESLUT_NONE;
  std::array<bool, LOCKS> lock_{true, true, true, true};
  int windowWidth_ = 0, windowHeight_ = 0, messageHeight_ = 0;
  TextLayout textLay_;
  Array<std::string> buttonTexts_;
  std::atomic<ThreadState> thState_ = THSTATE_NONE;
  Ref<DialogForm> dialogForm_;  // asks whether to try again
  const std::string sendInfoOperationMode_, sendInfoOther_;
  const int touchDlgCmd_, touchSwitch_;
};
