#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/model/office/Vector2D.h"
#include "game/screens/MyFormBase.h"

/// A developer's overlay that nothing in the game opens: frame rate, free memory and the times of the last frame. Each
/// box shows its label first and its value afterwards.
class PrintForm : public MyFormBase {
 public:
  static constexpr int MODE_HIDDEN = 0, MODE_VALUES = 1, MODE_LABELS = 2;

  PrintForm();
  std::string GetTypeName() const override { return "PrintForm"; }

  bool Init() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }

  int mode_ = MODE_VALUES;

 private:
  /// A tall screen has a strip for the boxes below the game; a small one lists them down its side.
  bool IsTall() const { return screenHeight_ > 240; }
  void DrawInfo(Graphics& g, std::int64_t value, int width, int color, std::string_view label);
  void DrawNum(Graphics& g, std::int64_t value, int right, int y);

  int screenHeight_ = 0;
  int loop_ = 0;  // frames drawn
  Vector2D pos_;  // of the next box
};
