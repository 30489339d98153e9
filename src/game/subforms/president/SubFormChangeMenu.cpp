/*
 * Offers two entries side by side and opens the parts list for the chosen kind, handing on the
 * slot and the activity. This menu stays beneath that list and looks at its result in later
 * updates. RESULT_STARTED closes the menu with the same result, so whoever opened it can tell too;
 * after any other result the menu goes on and another choice can be made.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/president/ScheduleSubForm.h"
#include "resources/ResCom.h"

/// Asks whether a change of clothes is for the president's face or outfit.
class SubFormChangeMenu final : public ScheduleSubForm {
 public:
  SubFormChangeMenu(int scheduleId, int slot) : ScheduleSubForm(TYPE_CHAGE_MENU), scheduleId_(scheduleId) {
    focus_ = slot;
  }

 private:
  struct Entry {
    std::string_view caption, explanation;
    int partKind;
  };
  static constexpr int ENTRIES_NUM = 2, PITCH = 78;
  static constexpr std::array<Entry, ENTRIES_NUM> ENTRIES{{
      {"顔を変更", "顔を変更できます", AVATAR_PARTS_LIST_MODE_FACE},
      {"服を変更", "服装を変更できます", AVATAR_PARTS_LIST_MODE_CLOTHES},
  }};

  void UpdateMode() override {
    if (form_ && form_->GetResult() == RESULT_STARTED) {
      Pop(RESULT_STARTED);
      return;
    }
    AnimateWindow();
    // The top form is at the number of forms less 1, so less 2 is the one directly beneath this
    // menu. Its cursor is hidden to leave one on the screen.
    if (const Ref<SubForm> below = RefCast<SubForm>(formMan_->GetForm(formMan_->GetFormsNum() - 2)))
      below->drawCursor_ = false;
    const ListKeys keys = ReadListKeys();
    // With two entries, a step in whichever direction leads to the other one.
    if (keys.right || keys.down || keys.left || keys.up) select_ = (select_ + 1) % ENTRIES_NUM;

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      drawsFinger_ = false;
      // The last two arguments open the list for choosing: nothing is being found, so there is no
      // found part.
      form_ = CreateAvatarPartsList(ENTRIES.at(select_).partKind, focus_, scheduleId_, false, -1);
      Push(form_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void DrawMode(Graphics& g) override {
    ResourceManager& common = *apdat_->resCom_;
    AppData::DrawMiniWindow(g, 200, 151, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawImage(common.img[RESCOM_IMG_MENU_BUTTON], 16, 15);
    g.DrawString(LT("着替える"), 100, 22, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (int i = 0; i < ENTRIES_NUM; ++i) {
      // The middle of entry i, 60 or 138. The boxes begin 35 to the left, at 25 and 103, and the
      // cursor frame 2 before them, at 23 and 101.
      const int x = 60 + PITCH * i;
      common.DrawSeb(g, x - 35, 56, RESCOM_SEB_ROOM_MENU_BOX);
      common.DrawSeb(g, x - 11, 66, RESCOM_SEB_CHANGE_CLOTHES_ICON, i);
      g.DrawString2(LT(ENTRIES[i].caption), x, 93, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
      GameView::AddTouch(g, GameView::ID_LIST, x - 35, 56, 70, 58, GameView::VALUE_SELECT | i);
    }
    DrawCursorRect(g, 23 + PITCH * select_, 54, 73, 61, drawsFinger_);
    g.DrawString(LT(ENTRIES.at(select_).explanation), 100, 129, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE2);
  }

  const int scheduleId_;
};

Ref<SubForm> SubFormFactories::CreateChangeMenu(int scheduleDataId, int focus) {
  return New<SubFormChangeMenu>(scheduleDataId, focus);
}
