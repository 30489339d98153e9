/*
 * Runs the dialog that confirms a development and lets the player add knowledge points to it.
 * Clicks on plus and minus change knowledgePutIn_ in OnTouchEvent, and the drawing shows its
 * effect and the points left. The avatar's knowledge is read once and not reduced here; the opener
 * asks for the amount after the dialog closes.
 */
#include "game/subforms/platform/SubFormPlatformContentDialog.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/DialogBase.h"
#include "resources/ResCom.h"

void SubFormPlatformContentDialog::InitPlatformContentDialog() {
  knowledge_ = apdat_->player_->avatar_->GetPlatformKnowledge();
  knowledgePutIn_ = 0;
  // The button index is popped as the result, so the label to start must stay first.
  selectButtons_ = StringUtil::Split(LT("決定\t戻る"), "\t");
}

void SubFormPlatformContentDialog::UpdatePlatformContentDialog() {
  CommonSeb(RESCOM_SEB_FINGER).Frame();
  StepDialogButtons(select_, selectButtons_.Length());
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    Pop(select_);
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop(AppData::NO);
  }
}

bool SubFormPlatformContentDialog::OnTouchEvent(const TouchEvent& e) {
  constexpr int EFFECT_MAX = 100;
  // Caps the effect at 100 percent: a rate of 5 would allow 20 points.
  const int putInMax = EFFECT_MAX / Balance::PLATFORM_KNOWLEDGE_EFFECT_RATE;
  const int id = e.component->id;
  const int step = id == GameView::ID_PLUS ? 1 : id == GameView::ID_MINUS ? -1 : 0;
  if (step == 0 || e.type != TouchEvent::TYPE_CLICK) return SubForm::OnTouchEvent(e);
  // The smaller of the points owned and the cap limits the input. std::clamp needs that limit to
  // be at least 0, so knowledge_ must not be negative.
  knowledgePutIn_ = std::clamp(knowledgePutIn_ + step, 0, std::min(knowledge_, putInMax));
  return false;
}

void SubFormPlatformContentDialog::DrawPlatformContentDialog(Graphics& g) const {
  constexpr int PITCH = 35;
  AppData::DrawWindow(g, LT("ﾌﾟﾗｯﾄﾌｫｰﾑ開発ｽﾀｰﾄ"), WIDTH, 162);
  AppData::DrawBox(g, 7, 22, 201, 118);
  for (int i = 0; i < contents_.Length(); ++i) {
    // Centres slots of 35: three contents start at 106 - 52 = 54, followed by 89 and 124.
    const int x = CENTER - PITCH * contents_.Length() / 2 + PITCH * i;
    DrawItemBox(g, x, 28, false);
    contents_[i]->DrawIcon(g, x + 9, 35);
  }
  g.SetColor(AppData::DEF_COLOR_BLACK);
  DrawDevelopMinutes(g, GetDevelopMinutes(contents_), CENTER, 62, Graphics::ANCHOR_CENTER);
  DrawDevelopCost(g, cost_, CENTER, 78, Graphics::ANCHOR_CENTER);
  DrawKnowledgeInput(g);
  DrawDialogButtons(g, selectButtons_, select_, CENTER, 145, true);
}

void SubFormPlatformContentDialog::DrawKnowledgeInput(Graphics& g) const {
  DrawBorderString(g, LT("投入効果  +<0>％", knowledgePutIn_ * Balance::PLATFORM_KNOWLEDGE_EFFECT_RATE), CENTER, 96,
                   AppData::Rgb(0, 84, 255), AppData::Rgb(215, 243, 255), Graphics::ANCHOR_CENTER);
  // Shows what would remain after the input, not the stored amount.
  DrawPlatformKnowledgeBox(g, 10, 112, knowledge_ - knowledgePutIn_);
  DrawBox2(g, 89, 112, 115, 24, AppData::Rgb(65, 193, 86), AppData::DEF_COLOR_WHITE, AppData::Rgb(132, 254, 160));
  DrawBorderString(g, LT("投入"), 95, 124, AppData::DEF_COLOR_WHITE, AppData::Rgb(66, 66, 67), Graphics::ANCHOR_MIDDLE);
  GameView::AddTouch(g, GameView::ID_MINUS, 98, 117, 50, 16);
  AppData::DrawNumImage(g, knowledgePutIn_, RESCOM_SEB_NUM3, 162, 118, Graphics::ANCHOR_CENTER);
  GameView::AddTouch(g, GameView::ID_PLUS, 174, 117, 240, 16);
}

Ref<SubForm> SubFormFactories::CreatePlatformContentDialog(Array<PlatformContentData*> contents, int cost) {
  return New<SubFormPlatformContentDialog>(std::move(contents), cost);
}
