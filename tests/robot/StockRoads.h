#pragma once

#include <string>

#include "base/Ref.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/AccountDeleteForm.h"
#include "framework/forms/stock/LanguageSelectForm.h"
#include "robot/Robot.h"

/// Roads through the framework's own screens.
namespace stock_road {

template <class Form, class... Arguments>
Ref<Form> Open(Robot& robot, Arguments... arguments) {
  FormManagerBase::GetInstance()->Push(New<Form>(arguments...));
  return robot.WaitFor<Form>();
}

void TapButton(Robot& robot, int index);

Ref<AccountDeleteForm> OpenAccountDeletion(Robot& robot);
void ToggleLocks(Robot& robot);
/// From the first page to the start of the request.
void ConfirmDeletion(Robot& robot);

/// From the title to the game's own list.
void TapLanguageButton(Robot& robot);
/// Of the first `count` of eight languages; English is the current one.
Ref<LanguageSelectForm> OpenLanguages(Robot& robot, int count);
/// The sheets of a debug build, whose server answers with `sheet` after a second; an empty one breaks the connection.
Ref<LanguageSelectForm> OpenSheets(Robot& robot, const std::string& sheet);

}  // namespace stock_road
