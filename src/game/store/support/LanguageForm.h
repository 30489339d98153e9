#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "game/screens/MyFormBase.h"

/// Lets the player choose the language. It draws nothing itself: the choice is a panel of the platform.
class LanguageForm : public MyFormBase {
 public:
  static constexpr int FORMID_LANGUAGE = 908;

  // The button that opens it, on another screen. `callback` runs after a switch of language.
  /// At a corner or an edge of the view.
  static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
  static void DrawButton(Graphics& g, int x, int y, std::function<void()> callback);
  /// For that screen's OnTouchEvent. False when the event was the button's.
  static bool OnButtonTouchEvent(const TouchEvent& e);

  // Modes of the panel
  static constexpr int PANEL_WITH_TEMPLATES = 0, PANEL_AFTER_FAILURE = 1, PANEL_PLAIN = 2;

  explicit LanguageForm(int mode = PANEL_WITH_TEMPLATES);
  std::string GetTypeName() const override { return "LanguageForm"; }
  bool Init() override;
  bool Update() override;
  bool CheckMainWindow() const override { return false; }

 private:
  struct Entry {
    std::string title, file;
  };

  void AddCustomPack();
  void OpenPanel();
  void CarryOut(int choice, const std::string& argument);
  static void Switch(const std::string& file, const std::optional<Bytes>& pack);
  void DownloadPack(const std::string& url);
  void UploadTemplates(bool japanese);

  static inline std::function<void()> callback_;              // of the button that was drawn last
  static inline std::optional<std::string> langDownloadUrl_;  // the last one typed, else the stored one

  std::vector<Entry> languages_;
  int mode_;
  bool start_ = false;  // the panel has been opened
};
