/*
 * Lets the player pick one of a profile item's choices and asks for confirmation. A yes found in a
 * later update raises the parameters, stores the choice and closes the form in favour of the
 * reaction.
 */
#include "game/subforms/president/ProfileQuestion.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Confirm.h"

const Array<std::string>& ProfileQuestion::Choices() const { return dataMan_->profileData_[profileType_]->choices_; }

void ProfileQuestion::UpdateMode() {
  AnimateWindow();
  // Handled before the row keys, so that `select_` is still the row the question was about when it
  // is stored.
  if (TakeYes()) {
    UpParamByAnswerQuestion(profileType_);
    Pop();
    President().SetProfile(profileType_, select_);
    return ShowAnswer(profileType_, "");
  }
  StepRows(Choices().Length());
  if (TakeConfirmPress(*canvas_)) Ask(LT("<0>\nこれでよろしいですか？", Choices()[select_]));
}

void ProfileQuestion::DrawChoices(Graphics& g, int firstTop, int pitch) const {
  for (int row = 0; row < Choices().Length(); ++row) {
    DrawPlate(g, firstTop + pitch * row, LT(Choices()[row]));
    AddPlateTouch(g, firstTop + pitch * row, row);
  }
  DrawPlateCursor(g, firstTop + pitch * select_);
}

Ref<SubForm> SubFormFactories::CreateQuestionForm(int type, int profileDataId) {
  const Ref<SubForm> form = CreateSubForm(type);
  // Forms of another class are returned as they are, and the id is not used.
  if (const Ref<ProfileQuestion> question = RefCast<ProfileQuestion>(form)) question->profileType_ = profileDataId;
  return form;
}
