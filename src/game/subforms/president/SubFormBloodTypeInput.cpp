/*
 * Supplies the frame, title and footer of a question about one profile item; the choices
 * themselves are drawn by DrawChoices, and the type passed to the constructor tells the base class
 * which item is asked.
 */
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/ProfileQuestion.h"

/// Asks for the president's blood type.
class SubFormBloodTypeInput final : public ProfileQuestion {
 public:
  SubFormBloodTypeInput() : ProfileQuestion(TYPE_BLOOD_TYPE_INPUT, Avatar::PROFILE_TYPE_BLOOD_TYPE) {}

 private:
  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 198, 199, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    DrawTitle(g, LT("血液型の質問"), 9);
    DrawChoices(g, 28, 31);
    DrawFooter(g, LT("選んでください"), 182);
  }
};

Ref<SubForm> NewSubFormBloodTypeInput() { return New<SubFormBloodTypeInput>(); }
