#pragma once

#include <string>
#include <utility>

/// The parts of a text-entry panel. They only hold texts: the platform lays the panel out and draws it.
namespace fep {

class Component {
 public:
  virtual ~Component() = default;
  virtual int GetWidth() const { return 240; }
  int GetHeight() const { return 12; }
  void SetLocation(int /*x*/, int /*y*/) {}
};

class Label : public Component {
 public:
  Label() = default;
  /// The text is translated.
  explicit Label(const std::string& text);
  const std::string& GetText() const { return text_; }
  void SetText(const std::string& /*text*/) {}

 private:
  std::string text_;
};

class Button : public Component {
 public:
  /// The text is translated.
  explicit Button(const std::string& text);
  const std::string& GetLabel() const { return label_; }
  int GetWidth() const override { return 60; }
  void SetEnabled(bool /*enabled*/) {}

 private:
  std::string label_;
};

class TextBox : public Component {
 public:
  // Input modes
  static constexpr int NUMBER = 0, ALPHA = 1, KANA = 2;
  static constexpr int DISPLAY_ANY = 0, DISPLAY_PASSWORD = 0;

  /// Drops the backspace characters that mark names. The input mode is KANA until it is set.
  explicit TextBox(std::string text);
  const std::string& GetText() const { return text_; }
  void SetText(std::string text) { text_ = std::move(text); }
  int GetInputMode() const { return mode_; }
  void SetInputMode(int mode) { mode_ = mode; }
  int GetMaxLength() const { return maxLength_; }
  void SetMaxLength(int length) { maxLength_ = length; }

 private:
  std::string text_;
  int mode_ = KANA, maxLength_ = 0;
};

}  // namespace fep
