#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "framework/forms/panel/FepPanel.h"

class Canvas;

namespace nfw::panel {

/// Asks for a name or a short code, and asks again until the text is acceptable:
///   New<MainPanel>("会社名の入力", name, 12, KANA, std::nullopt)->Show(canvas, onFinish);
class MainPanel : public FepPanel {
 public:
  static constexpr int NUMBER = fep::TextBox::NUMBER, ALPHA = fep::TextBox::ALPHA, KANA = fep::TextBox::KANA;
  /// None when the player went back. An unchanged text is the default text as it was given; a changed one ends in a
  /// backspace character, which keeps it from being translated.
  using Result = std::optional<std::string>;
  using OnFinishMethod = std::function<void(const Result& result)>;

  MainPanel() = default;
  MainPanel(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
            const std::optional<std::string>& itemName);
  /// `maxLength` is in half-width characters; up to 3, in characters of any width. `itemName` names what is entered in
  /// the message about an empty text: a source that ends in a blank is translated as within a sentence. Modes other
  /// than KANA trim the text and add no end mark.
  void Init(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
            const std::optional<std::string>& itemName);

  /// Characters that may not occur.
  void SetProhibition(std::u16string characters) { prohibition_ = std::move(characters); }
  void SetItemName(std::string name) { itemName_ = std::move(name); }
  void SetEndMark(bool enable) { endMark_ = enable; }
  void SetTrim(bool enable) { trim_ = enable; }

  /// Returns at once. No form is updated until `onFinishMethod` has been called, on the UI thread.
  virtual void Show(Canvas& canvas, OnFinishMethod onFinishMethod);
  /// Waits for the text. Throws with Config::GUI_INPUTPANEL.
  virtual Result Show(Canvas& canvas);
  void ReStart() { Start(); }
  void ComponentAction(const fep::Component& component, int type, int param) override;

  /// In the default font.
  static int GetStringWidth(const std::string& text);
  /// The platform's keyboard can type the current language.
  static bool IsSupportsLanguage();

 private:
  enum Verdict { TB_OK, TB_NG_OVER, TB_NG_SYMBOL, TB_NG_EMPTY, TB_NG_SYMBOL2, TB_NG_WORD, TB_NG_LETTER };

  std::string FittingPart(const std::string& text) const;
  void Begin(Canvas& canvas, bool blocking);
  void Decide();
  Verdict Check(const std::string& text) const;
  bool IsTooLong(const std::string& text) const;
  std::string ExplainRefusal(Verdict verdict) const;
  void Refuse(Verdict verdict);
  void AskAgain();
  void End(Result result);

  Ref<fep::TextBox> txtBox_;
  Ref<fep::Button> decideButton_;
  int maxLength_ = 0, maxWidth_ = 0, inputMode_ = KANA;
  std::u16string prohibition_ = u"/|<>";
  std::string itemName_ = "名前 ";
  bool endMark_ = true, trim_ = false;
  std::string originalText_, defaultText_;  // as the caller gave it, and as the edit box first showed it

  Canvas* bkCanvas_ = nullptr;
  std::array<std::optional<std::string>, 4> bkSoftLabels_;
  OnFinishMethod onFinishMethod_;
  bool blocking_ = false, end_ = false;
  Result result_;
};

}  // namespace nfw::panel
