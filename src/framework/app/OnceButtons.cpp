/*
 * Keeps a list of button signs in the player prefs, each with a mark whether it is still shown.
 * Show adds a sign when it is first asked for and notes the screen and frame of its drawing.
 * Update hides those that WasSeen accepts, after which Show returns false for them. The list is
 * loaded at first use and saved when a sign is added or hidden.
 */
#include "framework/app/OnceButtons.h"

#include <algorithm>
#include <charconv>

#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/io/PlayerPrefs.h"
#include "framework/runtime/StringUtil.h"

std::vector<OnceButtons::Sign>& OnceButtons::Signs() {
  if (!signs_) signs_ = Load();
  return *signs_;
}

// One line a sign: button, name, 1 while it is shown.

std::vector<OnceButtons::Sign> OnceButtons::Load() {
  std::vector<Sign> signs;
  for (const std::string& line : StringUtil::Split(PlayerPrefs::GetString(ONCEBUTTON_PREF_KEY), "\n", true)) {
    const Array<std::string> fields = StringUtil::Split(line, ",");
    // A name must be free of commas and line breaks, or its line won't have three fields and is
    // left out here.
    if (fields.Length() != 3) continue;
    Sign sign{0, fields[1], fields[2] == "1"};
    const std::string& number = fields[0];
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), sign.button);
    // The number must fill its field: "12x" stops at the x and is left out. Reading at end is
    // allowed because a string's data closes with a zero.
    if (error == std::errc() && *end == 0) signs.push_back(std::move(sign));
  }
  return signs;
}

void OnceButtons::Save() {
  std::string text;
  for (const Sign& sign : Signs()) {
    StringUtil::Join(&text, "\n", StringUtil::Join(",", sign.button, sign.key, sign.visible ? 1 : 0));
  }
  PlayerPrefs::SetString(ONCEBUTTON_PREF_KEY, text);
  PlayerPrefs::Save();
}

void OnceButtons::Reset() {
  PlayerPrefs::DeleteKey(ONCEBUTTON_PREF_KEY);
  PlayerPrefs::Save();
  // Without this the next Save would write the hidden signs back.
  signs_.reset();
}

bool OnceButtons::Show(int button, const std::string& key) {
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const Ref<FormBase> form = manager ? manager->GetCurrentForm() : nullptr;
  // The same key on two screens makes two signs, each hidden on its own.
  const std::string name = (form ? form->GetTypeName() : "") + "_" + key;
  auto sign = std::ranges::find_if(Signs(), [&](const Sign& s) { return s.button == button && s.key == name; });
  if (sign == Signs().end()) {
    Signs().push_back({button, name});
    Save();
    // push_back may move the elements, so the iterator from the search no longer holds.
    sign = Signs().end() - 1;
  }
  if (!sign->visible) return false;
  sign->form = form;
  sign->lastDrawFrame = IApplication::TotalFrames();
  return true;
}

bool OnceButtons::WasSeen(const Sign& sign) {
  // A sign loaded from the prefs can't count as seen until it is drawn in this run.
  if (!sign.visible || sign.lastDrawFrame == NEVER) return false;
  const std::shared_ptr<FormBase> form = sign.form.lock();
  // The list holds screens weakly and doesn't keep them alive. When the screen of a drawn sign is
  // gone, the sign counts as seen at once.
  if (!form || !form->IsAlive()) return true;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const bool isUsed = manager && manager->GetTopForm() == form && !manager->IsWait() && form->CheckMainWindow();
  return isUsed && IApplication::TotalFrames() > sign.lastDrawFrame;
}

void OnceButtons::Update() {
  bool changed = false;
  for (Sign& sign : Signs()) {
    if (!WasSeen(sign)) continue;
    sign.visible = false;
    changed = true;
  }
  if (changed) Save();
}
