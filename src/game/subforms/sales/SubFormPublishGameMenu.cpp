/*
 * Offers to replace, inspect or clear the title in one publishing slot. Choose opens the form for
 * the selected entry, or a message if the entry has nothing to work on. Clearing takes two passes:
 * Choose asks first, and UpdatePublishGameMenu handles the answer from dialog_ in a later update.
 * Only a yes removes the title, reserves a save and closes the menu.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// What can be done with one publishing slot, which is `focus_`.
class SubFormPublishGameMenu final : public SubForm {
 public:
  SubFormPublishGameMenu(int slot, bool isAuto) : SubForm(TYPE_PUBLISH_GAME_MENU), isAuto_(isAuto) { focus_ = slot; }

 private:
  enum Entry { ENTRY_REPLACE, ENTRY_DETAILS, ENTRY_EMPTY, ENTRY_END };
  static constexpr std::array<std::string_view, ENTRY_END> PUBLISH_GAME_MENU_STR{"作品入替え", "作品の情報",
                                                                                 "空にする"};
  static constexpr std::array<std::string_view, ENTRY_END> PUBLISH_GAME_MENU_EXPLAIN_STR{
      "公開する作品を入れ替えます", "作品の詳細を確認します", "作品の公開を終了します"};
  static constexpr int WINDOW_W = 198, ROW_Y = 29, ROW_PITCH = 31;

  void InitMode() override { InitPublishGameMenu(); }
  void UpdateMode() override { UpdatePublishGameMenu(); }
  void DrawMode(Graphics& g) override { DrawPublishGameMenu(g); }

  void InitPublishGameMenu() { game_ = apdat_->player_->GetPublishGame(focus_); }

  void UpdatePublishGameMenu() {
    StepWipe();
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // A report counts the titles that are still in their slots, so a missed one has to come before
    // a removal. dialog_ is left in place here, and a later update finds the answer again.
    if (dialog_ && apdat_->player_->OpenMissedPublishGameReport()) return;  // the answer waits
    // Taking the dialog out of dialog_ makes sure one answer is used once. Any answer but yes
    // falls through to the normal selection.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr);
        question && question->GetResult() == AppData::YES) {
      apdat_->player_->RemovePublishGame(focus_);
      ReserveAutoSave();
      // game_ was read when the menu opened and would still name the removed title, so the menu
      // closes.
      Pop();
      return;
    }
    StepSelection(*canvas_, select_, ENTRY_END, Canvas::KEY_UP, Canvas::KEY_DOWN);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Choose();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Choose() {
    const FastVector<Ref<GameRecord>>& released = apdat_->player_->gameRecordList_;
    // The detail form takes a position in the list, not a record. -1 means the slot's title isn't
    // in it.
    const int index = released.IndexOf(game_);
    if (select_ == ENTRY_REPLACE && !released.IsEmpty()) {
      Push(CreateReleasedGameList(RELEASED_GAME_LIST_MODE_PUBLISH, focus_, isAuto_));
    } else if (select_ == ENTRY_DETAILS && index != -1) {
      Push(CreateReleasedGameDetail(index));
    } else if (select_ == ENTRY_EMPTY) {
      // Needs no title, so the question comes up for an empty slot too.
      StartEvent(EventIds::EV_PUBLISH_GAME_EMPTY);
      Push(LT("空にしますか？"), LT("はい\tいいえ"));
    } else {
      // Reached by replacing when nothing has been released, or by asking for details without a
      // title.
      Push(LT("作品がありません。"));
    }
  }

  void DrawPublishGameMenu(Graphics& g) {
    AppData::DrawMiniWindow(g, WINDOW_W, 146, wipeRatio_);
    // Takes off the clip that DrawMiniWindow leaves on g, at whatever point the drawing ends.
    const Finally unclip([&] { g.PopClip(); });
    DrawLine(g, game_ ? game_->GetName() : LT("空き"), 10);
    for (int entry = 0; entry < ENTRY_END; ++entry) {
      // The buttons start at 29, 60 and 91. The explanation at 122 takes the place of a fourth.
      const int y = ROW_Y + ROW_PITCH * entry;
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 17, y);
      DrawLine(g, LT(PUBLISH_GAME_MENU_STR[entry]), y + 8);
      GameView::AddTouch(g, GameView::ID_LIST, 17, y, 169, 27, GameView::VALUE_SELECT | entry,
                         TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
    }
    DrawSubMenuCursor(g, 15, ROW_Y + ROW_PITCH * select_, drawsFinger_);
    DrawLine(g, LT(PUBLISH_GAME_MENU_EXPLAIN_STR.at(select_)), 122);
  }

  static void DrawLine(Graphics& g, std::string_view text, int y) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(text, 4, y, WINDOW_W - 8, Graphics::ANCHOR_CENTER);
  }

  const bool isAuto_;
  Ref<GameRecord> game_;  // null for an empty slot
};

Ref<SubForm> SubFormFactories::CreatePublishGameMenu(int focus, bool isAuto) {
  return New<SubFormPublishGameMenu>(focus, isAuto);
}
