/*
 * Lists topics and lets the player answer the question behind one of them again. A topic opens up
 * when the profile item it refers to is marked as found; until then it is drawn with the unknown
 * caption and pressing it does nothing. Confirming an open topic looks up its question in the
 * history table and replaces this menu with the answer screen.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/AvatarTalkData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/PresidentSubForm.h"
#include "game/subforms/widgets/MenuEntries.h"

/// Topics to talk about with the president. Each asks a profile question again.
class SubFormAvatarTalkMenu final : public PresidentSubForm {
 public:
  SubFormAvatarTalkMenu() : PresidentSubForm(TYPE_AVATAR_TALK_MENU) {}

 private:
  static constexpr int ROWS = 5, ROW_PITCH = 30, LIST_Y = 28, LIST_H = 147;

  void InitMode() override {
    numMaxViewW_ = 1, numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = dataMan_->avatarTalkData_.Length();
  }

  void UpdateMode() override {
    AnimateWindow();
    ScrollList(PLATE_H, ROW_PITCH - PLATE_H);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return AskAgain(*dataMan_->avatarTalkData_[select_]);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  bool IsUnlocked(const AvatarTalkData& topic) const { return dataMan_->profileData_[topic.profileType_]->find_; }

  void AskAgain(const AvatarTalkData& topic) {
    if (!IsUnlocked(topic)) return;
    int historyId = -1;
    for (const HistoryData* question : dataMan_->historyData_) {
      // The search doesn't stop at a match, so if several questions belong to one profile item,
      // the last in the table is asked.
      if (question->profileId_ == topic.profileType_) historyId = question->id_;
    }
    if (historyId == -1) return Lib::Log("[updateAvatarTalkMenu] historyId == -1");
    // The menu goes first, so the answer screen takes its place and isn't stacked on top of it.
    Pop();
    Push(CreateSelectAnswer(historyId, topic.profileType_, true, select_));
  }

  int RowY(int row) const { return LIST_Y + ROW_PITCH * row + touchScroll_; }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 198, 199, wipeRatio_);
    // Takes away the clip that belongs to the window. The list's ClipGuard is declared later and
    // so ends earlier, which keeps the clips in reverse order.
    const Finally endWindow([&] { g.PopClip(); });
    DrawTitle(g, LT("社長にはなしかける"), 9);
    DrawFooter(g, LT("話したい内容を選んでください"), 181);
    AppData::DrawScrollBar(g, 188, LIST_Y, 5, LIST_H, numElements_, ROWS, scrollValue_, scrollBarAlpha_);

    const ClipGuard clip(g, 0, LIST_Y - 2, 198, LIST_H + 4);
    AddScrollListAreaTouch(g, PLATE_X, LIST_Y, PLATE_W, LIST_H);
    // One row more on each side of the view covers rows that show in part: scroll row 2 draws rows
    // 1 to 7.
    const int end = std::min(scrollValue_ + ROWS + 1, numElements_);
    for (int row = std::max(scrollValue_ - 1, 0); row < end; ++row) {
      const AvatarTalkData& topic = *dataMan_->avatarTalkData_[row];
      DrawPlate(g, RowY(row), IsUnlocked(topic) ? LT(topic.name_) : LT(UNKNOWN_MENU_STR));
      AddScrollListTouch(g, PLATE_X, RowY(row), PLATE_W, PLATE_H, LIST_Y, LIST_H, row);
    }
    DrawPlateCursor(g, RowY(select_));
  }
};

Ref<SubForm> NewSubFormAvatarTalkMenu() { return New<SubFormAvatarTalkMenu>(); }
