#pragma once

#include <functional>
#include <map>
#include <vector>

#include "framework/app/screen/Canvas.h"
#include "game/screens/FormManager.h"
#include "game/screens/MyFormBase.h"
#include "robot/Robot.h"

/// A screen that draws what a test tells it to, and notes the keys and touch values that reach it.
class ProbeForm : public MyFormBase {
 public:
  /// Boots, and makes a new one the only screen.
  static Ref<ProbeForm> Open(Robot& robot) {
    robot.GoToTitle();
    FormManager::GetInstance()->ChangeCurrentForm(New<ProbeForm>());
    return robot.WaitFor<ProbeForm>();
  }

  ProbeForm() : MyFormBase(99) {}
  std::string GetTypeName() const override { return "ProbeForm"; }

  bool Update() override {
    if (onUpdate) onUpdate();
    for (int bit = Canvas::KEYID_LEFT; bit <= Canvas::KEYID_SOFT4; ++bit) {
      if (canvas_->CheckKeyPulse(1 << bit)) keys.push_back(1 << bit);
    }
    return true;
  }
  void Draw(Graphics& g) override {
    if (onDraw) onDraw(g);
  }
  int GetTouchValue(int type, int /*index*/) override { return values[type]; }
  void SetTouchValue(int type, int value) override { values[type] = value; }
  bool OnTouchEvent(const TouchEvent& /*e*/) override { return !vetoes; }

  std::function<void()> onUpdate;
  std::function<void(Graphics&)> onDraw;
  bool vetoes = false;
  std::vector<int> keys;
  std::map<int, int> values;
};
