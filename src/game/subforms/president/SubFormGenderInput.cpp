/*
 * Overrides only the drawing of a question screen: the title carries the president's name,
 * DrawChoices supplies the answers, and the footer warns that the choice is final.
 */
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/ProfileQuestion.h"

/// Asks for the president's gender.
class SubFormGenderInput final : public ProfileQuestion {
 public:
  SubFormGenderInput() : ProfileQuestion(TYPE_GENDER_INPUT, Avatar::PROFILE_TYPE_GENDER) {}

 private:
  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 198, 159, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    DrawTitle(g, LT("名前  <0> 社長", President().name_), 12);
    DrawChoices(g, 36, 30);
    DrawFooter(g, LT("変更できないから注意してね"), 138);
  }
};

Ref<SubForm> NewSubFormGenderInput() { return New<SubFormGenderInput>(); }
