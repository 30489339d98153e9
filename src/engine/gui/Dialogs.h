#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

/// What may be typed into a dialog.
enum class TextKind { Digits = 0, Latin = 1, Any = 2 };

struct DialogContent {
  std::string title, text;
  std::vector<std::string> buttons;
  std::vector<std::string> rows;  // a list to choose from, above the buttons
  int marked = 0;                 // of rows and buttons: what Return chooses at first; -1: nothing looks marked

  std::optional<std::string> input;  // a text to be changed
  TextKind kind = TextKind::Any;
  int maxLength = 0;  // in UTF-16 units, 0: any

  std::optional<int> safest;  // of rows and buttons: what Escape and closing the window choose; none: the last
};

struct DialogAnswer {
  int choice = -1;  // the button, in a list the row; -1 when a list was left by a button
  std::string text;
};

/// The program's own dialogs, over whatever the application shows. In a headless run they are answered by script; one
/// that nobody answers ends the run.
class Dialogs {
 public:
  /// Waits for the answer; no call reaches the application meanwhile.
  static DialogAnswer Ask(const DialogContent& content);

  /// Frames go on until the dialog is answered, but the application gets no input.
  static void Open(const DialogContent& content);
  static bool IsOpen();
  static void Close();
  static const DialogAnswer& LastAnswer();

  /// A line of text that goes away by itself.
  static void ShowToast(const std::string& text);

  /// The next dialog gets this answer. An empty text leaves the one that is there.
  static void AnswerNext(int choice, const std::string& text = {});
  static void ForgetAnswers();
  /// For a dialog that the application draws itself: the answer that was given beforehand, if any.
  static std::optional<DialogAnswer> TakeAnswer(const DialogContent& content);

  /// Called by the player when the application has painted.
  static void Paint(float seconds);
};

}  // namespace engine
