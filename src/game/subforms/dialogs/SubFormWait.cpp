#include "game/subforms/SubForm.h"

/// Shows nothing and holds up the screens below it for some updates.
class SubFormWait final : public SubForm {
 public:
  explicit SubFormWait(int updates) : SubForm(TYPE_WAIT), updatesLeft_(updates) {}

 private:
  void UpdateMode() override {
    if (--updatesLeft_ <= 0) Pop();
  }

  int updatesLeft_;
};

Ref<SubForm> SubFormFactories::CreateWait(int updates) { return New<SubFormWait>(updates); }
