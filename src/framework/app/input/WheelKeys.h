#pragma once

#include <memory>

class FormBase;

/// The mouse wheel as arrow keys: up and down on screens that ask for these, else left and right.
class WheelKeys {
 public:
  /// Once a frame: `top` decides whether the wheel stays level.
  void Update(const FormBase* top);
  /// Whether the wheel presses the key of this code. With `combination` a chord is held, which the wheel serves level.
  bool Presses(int keyCode, bool combination, const FormBase* top);

  /// A screen asked for these keys.
  void CountQuery(int key);
  void EndFrame() { queries_ = 0; }

 private:
  bool IsUpright(bool combination) const;

  int queries_ = 0;        // of up and down since the last decision
  bool isLocked_ = false;  // stays level on one form until another device is used
  std::weak_ptr<const FormBase> lockForm_;
};
