/*
 * Checks how sub screens are removed, stocked, brought back and opened after a delay, by comparing
 * the stack of forms and the number of sub screens.
 */
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

TEST_F(GameTest, StockedSubScreensComeBackInTheirOrder) {
  Play([](Robot& robot) {
    robot.Start();
    AppData& world = *AppData::GetInstance();
    FormManager& forms = *FormManager::GetInstance();
    const std::array screens{SubForm::CreateWait(100), SubForm::CreateWait(100), SubForm::CreateWait(100)};
    for (const Ref<SubForm>& screen : screens) forms.Push(screen);
    robot.Step();
    const Array<Ref<FormBase>> stack = forms.EnumerateForms();

    // With true the removed screens go into stock, from which PushStockSubForms must rebuild the
    // same stack.
    world.RemoveAllSubForms(true);
    EXPECT_EQ(AppData::CountSubFormNum(), 0);
    world.PushStockSubForms();
    robot.Step();
    EXPECT_EQ(forms.EnumerateForms(), stack);

    // Removes one screen of this type and passes over the one given: screens[1] goes, while
    // screens[0] and screens[2] stay.
    AppData::RemoveSubForm(SubForm::TYPE_WAIT, screens[0].get());
    EXPECT_EQ(forms.GetFormIndex(*screens[1]), -1);
    EXPECT_EQ(AppData::CountSubFormNum(), 2);
    // With false nothing is stocked, so the push that follows brings nothing back and the kept
    // screen stays on top.
    world.RemoveAllSubForms(false, screens[0].get());
    world.PushStockSubForms();
    EXPECT_TRUE(AppData::IsTopForm(screens[0].get()));
  });
}

TEST_F(GameTest, DelayedScreensThatFallDueTogetherOpenInTurn) {
  Play([](Robot& robot) {
    robot.Start();
    AppData& world = *AppData::GetInstance();
    for (int i = 0; i < 2; ++i) world.AddDelayPushForm(SubForm::CreateWait(100), 1);
    // Both are due after the same delay, but each update opens only one.
    for (const int open : {0, 1, 2, 2}) {
      world.UpdateDelayPushForm();
      EXPECT_EQ(AppData::CountSubFormNum(), open);
    }
  });
}
