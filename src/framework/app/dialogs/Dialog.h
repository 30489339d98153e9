#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"

class Font;

/// A message that the player must answer. Shown by the device, which blocks, or as a screen of the framework when
/// Config::GUI_DIALOG is on: then Show returns -1 at once and only a handler gets the answer.
class Dialog {
 public:
  static constexpr int DIALOG_INFO = 0, DIALOG_WARNING = 1, DIALOG_ERROR = 2, DIALOG_YESNO = 3, DIALOG_YESNOCANCEL = 4;
  static constexpr int BUTTON_OK = 1, BUTTON_CANCEL = 2, BUTTON_YES = 4, BUTTON_NO = 8;
  using OnFinishMethod = std::function<void(int result)>;

  /// Texts are translated.
  Dialog(int kind, const std::string& title);
  /// The text may be followed by a tab and a link, which a positive answer opens.
  void SetText(const std::string& text);
  /// Other labels for the buttons, in their order; the answers stay. With a kind that is none of the above the answer
  /// is the number of the button.
  void SetButtons(std::vector<std::string> buttons) { buttons_ = std::move(buttons); }
  /// The number of the button that the device's dialog marks at first.
  void Mark(int button) { marked_ = button; }
  void SetFont(const Font& /*font*/) {}
  void SetBackground(int /*color*/) {}
  void SetSoftLabel(int /*key*/, const std::string& /*label*/) {}

  int ShowSelection();
  int Show() { return ShowSelection(); }
  void Show(OnFinishMethod onFinish);

  /// Opens the screen. It holds a copy of the dialog until it closes, so this object may be destroyed.
  void Start() const;
  /// The newest of those that are open; null while no screen shows a dialog.
  static Ref<Dialog> Current() { return open_.empty() ? nullptr : open_.back(); }

 private:
  void Finish(int result);
  int ShowNative();
  void OpenLink(int result) const;
  std::optional<std::string> JoinedButtons() const;

  static std::vector<Ref<Dialog>> open_;

  int kind_, marked_ = 0;
  std::string title_, text_, link_;
  std::vector<std::string> buttons_;
  OnFinishMethod onFinish_;
};
