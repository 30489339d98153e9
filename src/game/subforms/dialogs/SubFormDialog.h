#pragma once

#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/DialogBase.h"

/// A message with one to three buttons. The result is the index of the chosen one.
class SubFormDialog final : public SubForm {
 public:
  SubFormDialog(std::string_view text, std::string_view buttons, int defaultSelect, std::optional<std::string> title);

  /// It was closed with the soft key. That gives the second button as the result, or the only one.
  bool WasCancelled() const { return cancelled_; }

  bool Finish() override;

 private:
  static constexpr int WIDTH = 212, HEIGHT = 113;

  void InitMode() override { InitDialog(); }
  void UpdateMode() override { UpdateDialog(); }
  void DrawMode(Graphics& g) override { window_.DrawDialogBase(g, select_); }

  void InitDialog();
  void UpdateDialog();

  DialogBase window_;
  bool cancelled_ = false;
};
