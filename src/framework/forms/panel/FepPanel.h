#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Ref.h"
#include "framework/forms/panel/Components.h"

/// Has a text typed into the platform's input panel: a caption, an edit box and two buttons. Made with New.
class FepPanel : public std::enable_shared_from_this<FepPanel> {
 public:
  static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1;
  // Types of actions
  static constexpr int BUTTON_PRESSED = 1, SELECTION_CHANGED = 2, TEXT_CHANGED = 3;

  FepPanel() = default;
  virtual ~FepPanel() = default;
  FepPanel(const FepPanel&) = delete;
  FepPanel& operator=(const FepPanel&) = delete;

  /// Each kind has its place. The first button is the positive one; a third replaces the second.
  void Add(const Ref<fep::Component>& component);
  int GetWidth() const { return 240; }
  int GetHeight() const { return 240; }
  void SetLayoutManager(const void* /*manager*/) {}
  void SetComponentListener(const void* /*listener*/) {}
  void SetSoftLabel(int /*key*/, const std::string& /*label*/) {}

  /// Opens it and returns. The panel is Current(), and so kept alive, until it has its answer. UI thread only.
  void Start();
  /// Polled by the form manager. True when it has closed and ComponentAction has run.
  bool Update();
  /// Opens it and waits. Throws with Config::GUI_INPUTPANEL, whose panel needs frames.
  void Show();

  /// Null unless a panel waits for its answer.
  static Ref<FepPanel> Current() { return current_; }
  /// The program ends: the waiting panel gets no answer.
  static void Abandon() { current_.reset(); }

  /// In half-width characters.
  static int GetStringLength(std::string_view text);
  /// ASCII and half-width katakana.
  static bool IsSimpleChara(char16_t unit);

  /// Gets the button that closed the panel, when the edit box has the entered text. May Start it again.
  virtual void ComponentAction(const fep::Component& component, int type, int param) = 0;

 private:
  void TakeAnswer(const std::vector<std::optional<std::string>>& answer);

  static Ref<FepPanel> current_;

  Ref<fep::Label> label_;
  Ref<fep::TextBox> text_;
  Ref<fep::Button> btn1_, btn2_;
  int delay_ = 0;  // polls that the editor lets pass
};
