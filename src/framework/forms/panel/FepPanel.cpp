/*
 * Gathers the parts of an input panel, has the platform show them and turns its answer into a call
 * of ComponentAction. Start returns at once and leaves the answer to Update, while Show waits for
 * it; both ways end in TakeAnswer. A label, an edit box and two buttons must have been added
 * before, as opening reads all of them.
 */
#include "framework/forms/panel/FepPanel.h"

#include "base/Text.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

Ref<FepPanel> FepPanel::current_;

void FepPanel::Add(const Ref<fep::Component>& component) {
  if (const auto label = RefCast<fep::Label>(component)) label_ = label;
  if (const auto box = RefCast<fep::TextBox>(component)) text_ = box;
  if (const auto button = RefCast<fep::Button>(component)) (btn1_ ? btn2_ : btn1_) = button;
}

void FepPanel::Start() {
  // Throws for a panel that no shared pointer owns, before the platform has opened anything.
  const Ref<FepPanel> self = shared_from_this();
  NuvraPlugin::StartFepPanel(label_->GetText(), text_->GetText(), text_->GetInputMode(), btn1_->GetLabel(),
                             btn2_->GetLabel(), text_->GetMaxLength());
  current_ = self;
  delay_ = 2;
}

bool FepPanel::Update() {
  // With delay_ at 2, the editor's first poll ends here and the second goes on.
  if (Config::FENRO_EDITOR && --delay_ > 0) return false;
  if (!NuvraPlugin::IsFepPanelFinish()) return false;
  // Cleared before the action runs, so that ComponentAction can Start a panel again without its
  // entry being wiped. The local reference keeps this one alive meanwhile.
  const Ref<FepPanel> alive = std::exchange(current_, nullptr);
  TakeAnswer(NuvraPlugin::GetFepPanelResult());
  return true;
}

void FepPanel::Show() {
  Log::Println(
      "入力パネルはiPhone対応に向けて処理をブロックさせず、nfw.paenl.MainPanel.Show() "
      "の第二引数にイベントハンドラを指定する方式に書き換えてください。");
  TakeAnswer(NuvraPlugin::ShowFepPanel(label_->GetText(), text_->GetText(), text_->GetInputMode(), btn1_->GetLabel(),
                                       btn2_->GetLabel(), text_->GetMaxLength()));
}

void FepPanel::TakeAnswer(const NuvraPlugin::Texts& answer) {
  // An empty answer, or one whose first text is missing, counts as the second button. A missing
  // second text empties the edit box.
  const bool positive = !answer.empty() && answer[0];
  text_->SetText(answer.size() > 1 ? answer[1].value_or("") : "");
  ComponentAction(*(positive ? btn1_ : btn2_), BUTTON_PRESSED, 0);
}

int FepPanel::GetStringLength(std::string_view text) {
  int length = 0;
  // Counts UTF-16 units: "aあ" gives 1 + 2 = 3, and a character made of a surrogate pair gives 4.
  for (const char16_t unit : ToUtf16(text)) length += IsSimpleChara(unit) ? 1 : 2;
  return length;
}

bool FepPanel::IsSimpleChara(char16_t unit) { return (unit >= u' ' && unit <= u'~') || (unit >= u'｡' && unit <= u'ﾟ'); }
