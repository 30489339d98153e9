#pragma once

#include <cstdint>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/forms/FormManagerBase.h"

class MenuForm;
class RealTimeForm;
class SubForm;

/// The game's form stack, with two overlays that never enter it: the menu and the top bar. After the updates of a frame
/// it advances the company's clock and plays the requested sound.
class FormManager : public FormManagerBase {
 public:
  static constexpr int GAME_FPS = 20;

  static FormManager* GetInstance();

  // The overlays. The old one gets Finish, the new one Init.
  void SetMenuForm(const Ref<MenuForm>& form);
  void SetRealTimeForm(const Ref<RealTimeForm>& form);

  // The stack
  /// Finishes and removes it at once. Always true.
  bool RemoveForm(const Ref<FormBase>& form);
  /// The lowest sub-screen of that mode; null when there is none.
  Ref<SubForm> GetSubForm(int type) const;
  int CountSubFormTypeOf(int type) const;
  /// From the bottom.
  Array<Ref<FormBase>> EnumerateForms() const;

  // Drawing
  /// The form below the top one.
  void DrawBackForm(Graphics& g);
  /// The menu, and the mark of a screen that waits for a press but has placed none.
  void DrawTop_(Graphics& g);
  void DrawTopBar(Graphics& g);

  void Resume() override;

  Ref<MenuForm> menuForm_;
  Ref<RealTimeForm> realTimeForm_;

 protected:
  void PreUpdate() override;
  void Updated() override;
  void PreDraw() override;
  void Drawn() override;
  /// Also ends the screen effects.
  void Insert(const FormBase* position, const Ref<FormBase>& form, bool before) override;

 private:
  FormManager();

  static inline FormManager* instance_ = nullptr;

  std::int64_t startTime_ = 0;
};
