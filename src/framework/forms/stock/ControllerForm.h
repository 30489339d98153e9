#pragma once

#include "framework/forms/stock/LibraryFormBase.h"

/// Explains the cursor that a controller moves over the screen. It closes when that mode ends.
class ControllerForm : public LibraryFormBase {
 public:
  ControllerForm() : LibraryFormBase(FORMID_CONTROLLER) {}
  std::string GetTypeName() const override { return "ControllerForm"; }
  /// Only the first call in a run opens it.
  static void Start();

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool OnTouchEvent(const TouchEvent& e) override;

 private:
  static constexpr int FRAME_MAX = 24;
  static inline bool disp_ = false;

  int frame_ = 0;
};
