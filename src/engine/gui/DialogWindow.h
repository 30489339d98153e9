#pragma once

#include <optional>
#include <string>

#include "engine/gui/Dialogs.h"
#include "engine/input/InputLatch.h"

namespace engine {

/// A dialog on the screen. It captures all input while it exists.
class DialogWindow {
 public:
  explicit DialogWindow(const DialogContent& content);
  ~DialogWindow();
  DialogWindow(const DialogWindow&) = delete;
  DialogWindow& operator=(const DialogWindow&) = delete;

  /// Takes the input of one frame and draws.
  void Turn(float seconds);
  /// As if its safest button had been clicked.
  void Dismiss();
  std::optional<DialogAnswer> Answer() const;

 private:
  void Draw();
  void DrawText(float width);
  void DrawInput(float width);
  void DrawRows(float width);
  void DrawButtons(float width);
  bool DrawChoice(int index, float width);
  void HandleKeys();
  int PadStep();
  void MoveFocus(int step);
  void Choose(int index);
  std::string NameOf(int index) const;
  int ChoiceCount() const;
  bool IsRow(int index) const { return index < static_cast<int>(content_.rows.size()); }

  const DialogContent content_;
  const std::string name_;
  InputLatch input_;
  InputLatch& receiverBefore_;
  std::string text_;
  float scale_ = 1;
  int focus_;        // of the choices: rows, then buttons; -1 is the text field
  int padTilt_ = 0;  // the direction in which a pad's cross or stick is held
  std::optional<int> choice_;
};

}  // namespace engine
