#pragma once

#include <atomic>
#include <functional>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/forms/stock/LibraryFormBase.h"
#include "framework/graphics/text/TextLayout.h"

/// A window with a message and buttons over the darkened screen. Its opener reads `result_` when it is on top again.
class DialogForm : public LibraryFormBase {
 public:
  static constexpr int RESULT_UNDECIDED = -99, RESULT_BACK = -1;
  static constexpr int DEFAULT_WINDOW_W = 200;

  /// `type` is a kind of Dialog and gives the buttons and their results. `cmds`, separated by commas, are other labels
  /// for them; with any other type they are the buttons, and the result is an index.
  DialogForm(int type, std::string title, std::string message, const std::optional<std::string>& cmds = {},
             bool cmdsVertical = false);
  std::string GetTypeName() const override { return "DialogForm"; }
  bool IsStockDialog() const override { return true; }

  static void Start(int type, std::string title, std::string message, const std::optional<std::string>& cmds = {});
  /// No dialog is on top.
  static bool IsEnd();
  /// Of the dialog that was made or answered last.
  static int GetResult() { return dialogResult_; }

  /// A `lineSpace` of -1 goes by the number of lines.
  void ResizeWindow(int windowW, int windowH, int lineSpace);
  void SetDrawBG(bool draw) { bgDraw_ = draw; }
  /// Takes the highlighted button.
  void Decide() { End(buttonResults_[select_]); }
  void Back() { End(RESULT_BACK); }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;

  int result_ = RESULT_UNDECIDED;
  int number_ = 0;  // free for the opener
  /// Gets the result when the screen has closed.
  std::function<void(int result)> onFinish_;

 private:
  void ChooseButtons(int type, const std::optional<std::string>& cmds);
  int GetButtonAreaHeight() const;
  int CountLines() const;
  int GetUsualLineSpace() const;
  void ShowMessage(const std::string& message);
  void End(int result);
  void CountTowardsWipe();
  void DrawButtonColumn(Graphics& g, float x, float y) const;

  static inline std::atomic<int> dialogResult_ = RESULT_UNDECIDED;

  bool end_ = false, bgDraw_ = true, cmdsVertical_;
  std::string title_, message_;
  TextLayout textLay_;
  int buttonWidth_ = 0;
  Array<int> buttonResults_;
  Array<std::string> buttonTexts_;
  int windowWidth_ = 0, windowHeight_ = 0;
  int removeCount_ = 0;  // presses of the key that wipes the saves
};
