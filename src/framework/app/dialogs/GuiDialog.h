#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/gui/Gui.h"

/// The application's own dialogs over all screens, a message with buttons or a text to be entered, for devices without
/// dialogs. Frames go on; all input belongs to the dialog. UI thread only.
class GuiDialog {
 public:
  void StartInput(const std::string& title, const std::string& text, const std::string& positive,
                  const std::string& negative);
  /// Kinds and answers are those of Dialog. For any other kind the answer is the number of the button in `buttons`,
  /// which commas separate.
  void StartDialog(int kind, const std::string& title, const std::string& text,
                   const std::optional<std::string>& buttons);

  bool IsOpen() const { return mode_ != Mode::None; }
  /// Takes the keys of this frame. True when they ended the dialog.
  bool Update();
  void End(int result);
  /// The back key: a message ends with the marked button, an input is cancelled.
  void Cancel();

  /// Makes the styles for a design pixel of this size.
  void Init(float scale);
  /// In every event of the GUI pass.
  void Draw();

  int GetResult() const { return result_; }
  const std::string& GetInputText() const { return text_; }

 private:
  enum class Mode { None, Input, Message };
  struct Choice {
    std::string label;
    int result;
  };

  void Open(Mode mode, const std::string& title, const std::string& text);
  bool UpdateInput();
  bool UpdateMessage();
  void Select(int control);
  std::string NameOf(int control) const;
  void DrawText(const std::string& text, float scale);
  void DrawInput(float scale);
  void DrawMessage(float scale);
  void DrawButtons(int firstControl, int mainControl, float scale);

  // The controls of an input
  static constexpr int FIELD = 0, NEGATIVE = 1, POSITIVE = 2;

  Mode mode_ = Mode::None;
  std::string title_, text_;
  std::vector<Choice> choices_;
  int select_ = 0;  // the focused control; of a message the number of the button
  bool resetFocus_ = false;
  std::optional<int> answer_;  // ends the dialog when the field has taken what was typed in this frame
  int result_ = 0;
  engine::gui::Style labelStyle_, inputStyle_, buttonStyle_, mainButtonStyle_;
};
