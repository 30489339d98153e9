/*
 * Shows one skill in a small window, its name on a title plate and its explanation in a panel
 * underneath. The screen keeps no state but the skill pointer, and the select key or SOFT_MODORU
 * pops it.
 */
#include "game/data/tables/people/SkillData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"

/// A skill's name and what it does.
class SubFormSkillInfo final : public SubForm {
 public:
  explicit SubFormSkillInfo(const SkillData* skill) : SubForm(TYPE_SKILL_INFO), skill_(skill) {}

 private:
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void UpdateMode() override { UpdateSkillInfo(); }
  void DrawMode(Graphics& g) override { DrawSkillInfo(g); }

  void UpdateSkillInfo() {
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void DrawSkillInfo(Graphics& g) const {
    GameView::AddTouch(GameView::ID_DLGCMD);
    AppData::SetOffsetPosCenter(g, 230, 101);
    DrawBox(g, 0, 21, 230, 80, AppData::Rgb(23, 23, 23), AppData::Rgb(119, 169, 255));
    Lib::FillGradationRectV(g, 6, 26, 217, 70, AppData::Rgb(143, 156, 255), AppData::Rgb(89, 109, 255), 2);
    Lib::FillGradationRect3(g, 17, 0, 197, 25, AppData::Rgb(22, 79, 45), AppData::DEF_COLOR_WHITE,
                            AppData::Rgb(101, 255, 98), AppData::Rgb(17, 235, 14));
    // Without a skill the empty boxes still appear; the two texts below need the record.
    if (!skill_) return;
    g.SetColor(AppData::DEF_COLOR_BLACK);
    // The middle of the title plate: 17 + 197 / 2 is 115 and 25 / 2 is 12.
    g.DrawString(skill_->name_, 115, 12, CENTERED);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, "<bo=00062f>" + LT(skill_->explain_) + "</bo>", 16, 26, 197, 70, CENTERED, 5);
  }

  // Borrowed, so the record must outlive the screen.
  const SkillData* const skill_;
};

Ref<SubForm> SubFormFactories::CreateSkillInfo(SkillData* skill) { return New<SubFormSkillInfo>(skill); }
