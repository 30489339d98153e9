/*
 * Draws button hints until their form has been in front without drawing them, and remembers that
 * in the preferences. ShowOnceButton finds or adds an entry and stamps it with the current frame.
 * UpdateOnceButtons compares that stamp with the frame counter, hides what was seen and saves the
 * list, which is loaded on first use.
 */
#include <algorithm>
#include <charconv>

#include "framework/app/IApplication.h"
#include "framework/app/input/Joystick.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/runtime/text/StringUtil.h"

// Button hints that are shown only once. The preference holds a line for each: button, name, 1 while it is shown.

namespace {

using OnceButton = Joystick::OnceButton;

/// Damaged lines are skipped.
std::vector<OnceButton> Load() {
  std::vector<OnceButton> signs;
  const std::string text = PlayerPrefs::GetString(Joystick::ONCEBUTTON_PREF_KEY);
  for (const std::string& line : StringUtil::Split(text, "\n", true)) {
    const Array<std::string> fields = StringUtil::Split(line, ",");
    if (fields.Length() != 3) continue;
    const std::string& number = fields[0];
    int button = 0;
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), button);
    // The number must fill the whole field, so parsing has to stop at the string's closing zero:
    // "12" passes, "12x" does not.
    if (error != std::errc() || *end != 0) continue;
    signs.push_back({static_cast<Joystick::Buttons>(button), fields[1], fields[2] == "1"});
  }
  return signs;
}

// The reference points into the shared vector, so it holds only until the next entry is added.
OnceButton& FindOrAdd(Joystick::Buttons button, const std::string& key) {
  std::vector<OnceButton>& signs = Joystick::GetOnceButtons();
  const auto known =
      std::ranges::find_if(signs, [&](const OnceButton& sign) { return sign.button_ == button && sign.key_ == key; });
  if (known != signs.end()) return *known;
  signs.push_back({button, key});
  Joystick::SaveOnceButtons();
  return signs.back();
}

// A loaded entry has no form until it is drawn in this run, so it cannot count as seen before
// that. If its form is gone, it counts as seen.
bool WasSeen(const OnceButton& sign) {
  if (!sign.visible_ || !sign.form_) return false;
  const std::shared_ptr<FormBase> form = sign.form_->lock();
  if (!form || !form->IsAlive()) return true;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const bool isUsed = manager && manager->GetTopForm() == form && !manager->IsWait() && form->CheckMainWindow();
  // A hint last drawn in frame 100 is seen from frame 101 on, unless it was drawn again before
  // this check.
  return isUsed && IApplication::TotalFrames() > sign.lastDrawFrame_;
}

}  // namespace

void Joystick::ShowOnceButton(Graphics& g, Buttons button, float x, float y, const std::string& key, int scaleRatio) {
  if (button == None || !IsShown()) return;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const Ref<FormBase> form = manager ? manager->GetCurrentForm() : nullptr;
  // The form's type name is part of the key, so one key on two types of form gives two separate
  // hints.
  OnceButton& sign = FindOrAdd(button, (form ? form->GetTypeName() : "") + "_" + key);
  if (form && !sign.form_) sign.form_ = form;
  if (!sign.visible_) return;
  sign.lastDrawFrame_ = IApplication::TotalFrames();
  ShowButton(g, button, x, y, scaleRatio);
}

void Joystick::ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, const std::string& key, int scaleRatio) {
  constexpr float distance = 12;
  ShowOnceButton(g, ZL, x - distance, y, key, scaleRatio);
  ShowOnceButton(g, ZR, x + width + distance, y, key, scaleRatio);
}

std::vector<OnceButton>& Joystick::GetOnceButtons() {
  if (!onceButtons_) onceButtons_ = Load();
  return *onceButtons_;
}

void Joystick::SaveOnceButtons() {
  std::string text;
  for (const OnceButton& sign : GetOnceButtons()) {
    StringUtil::Join(&text, "\n", StringUtil::Join(",", int{sign.button_}, sign.key_, sign.visible_ ? 1 : 0));
  }
  PlayerPrefs::SetString(ONCEBUTTON_PREF_KEY, text);
  PlayerPrefs::Save();
}

void Joystick::UpdateOnceButtons() {
  bool changed = false;
  for (OnceButton& sign : GetOnceButtons()) {
    if (!WasSeen(sign)) continue;
    sign.visible_ = false;
    changed = true;
  }
  if (changed) SaveOnceButtons();
}

void Joystick::ResetOnceButtons() {
  PlayerPrefs::DeleteKey(ONCEBUTTON_PREF_KEY);
  PlayerPrefs::Save();
  // Dropping the list makes the next access read the preference again; otherwise the next save
  // would write the old entries back.
  onceButtons_.reset();
}
