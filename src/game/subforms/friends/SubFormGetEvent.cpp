/*
 * Presents a reward from a mail: an idea card or a staff figure, with two cheering leaders and a
 * message box. The reward array decides everything: InitMode builds the text from it and DrawMode
 * chooses the picture by its kind. UpdateMode advances the unveiling of the text and closes the
 * screen on a press.
 */
#include "game/data/tables/DataManager.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// Shows the idea cards that came with a mail.
class SubFormGetEvent final : public SubForm2 {
 public:
  explicit SubFormGetEvent(Array<int> reward) : SubForm2(TYPE_GET_EVENT), reward_(std::move(reward)) {}

 private:
  /// Positions in `reward_`.
  static constexpr int KIND = 0, ID = 1, COUNT = 2;
  static constexpr int WIDTH = 240, REVEAL_FRAMES = 20;
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  bool IsIdea() const { return reward_[KIND] == GET_EVENT_TYPE_IDEA; }

  void InitMode() override {
    // Only an idea needs the third entry, COUNT. For another kind text_ stays empty and the ID
    // goes to DrawStaff, so two entries are enough.
    if (IsIdea())
      text_ = LT("アイデア\n<0> <1>枚を\n取得しました。",
                 dataMan_->ideaData_.NameOf(reward_[ID]) + "\t" + std::to_string(reward_[COUNT]));
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateMode() override {
    // Stops at REVEAL_FRAMES so that the easing stays at its end. The press below does not wait
    // for that and may close the screen earlier.
    revealFrame_ = std::min(revealFrame_ + 1, REVEAL_FRAMES);
    if (TakeNextPress()) Pop();
  }

  void DrawMode(Graphics& g) override {
    AppData::SetOffsetPosCenter(g, WIDTH, 193);
    AppData::DrawInfoBar(g, 5, 0, 230, 23);
    g.DrawString(LT("イベント"), WIDTH / 2, 11, CENTRED, AppData::DEF_COLOR_WHITE);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 0, 28, WIDTH);
    resEvents_->DrawSebAnchor(g, WIDTH / 2, 68, HAPPY_SEB_FRAME, CENTRED);
    if (IsIdea()) {
      AppData::DrawIdeaCard(g, reward_[ID], 104, 44);
    } else {
      Staff::DrawStaff(g, WIDTH / 2, 78, RESHUMAN_SEB_WAIT_DOWN, reward_[ID]);
    }
    apdat_->player_->DrawLeader(g, 45, 93, RESHUMAN_SEB_BANZAI_RIGHT, frame_);
    apdat_->player_->DrawLeader(g, 195, 93, RESHUMAN_SEB_BANZAI_DOWN, frame_);
    DrawMessage(g);
    GameView::AddTouch(GameView::ID_KEYCLICK);
  }

  void DrawMessage(Graphics& g) const {
    constexpr int X = 5, Y = 113, W = 230, H = 80;
    AppData::DrawInfoBar(g, X, Y, W, H);
    DrawNextMark(g, X + W, Y + H);
    // The easing gives a percentage of the height: 50 opens 50 * 80 / 100 = 40 pixels. The text is
    // laid out in the full box throughout, so its lines stay put while the clip grows.
    const ClipGuard revealed(g, X, Y, W, Graph::Easing(0, 100, REVEAL_FRAMES, revealFrame_, 0) * H / 100);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text_, X, Y, W, H, CENTRED, 5);
  }

  const Array<int> reward_;
  std::string text_;
  int revealFrame_ = 0;
};

Ref<SubForm> SubForm2::CreateGetEvent(Array<int> scr) { return New<SubFormGetEvent>(std::move(scr)); }
