/*
 * Plays the scene of a friend's company working on an idea piece while a counter climbs to the
 * job's downloads. InitMode queues a script of pauses and inputs. Each Advance runs the command at
 * the front, moves the tokens launched so far, and lets LandToken raise the counter and shake the
 * piece; drawing reads that state without moving it on. Once the script ends, the view fades to
 * white and the result-ready screen is pushed with the same item and company.
 */
#include <deque>

#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/subforms/Screen.h"
#include "game/subforms/outsourcing/OutsourcingRewards.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The other company's leader at work: tokens of each parameter fly into the piece, and the downloads climb.
class SubFormOutsourcing final : public OutsourcingScreen {
 public:
  SubFormOutsourcing(ItemData* ideaPiece, const Ref<FriendCompany>& company)
      : OutsourcingScreen(TYPE_OUTSOURCING, ideaPiece, company) {}

 private:
  enum Step : int { OUTSOURCING_STEP_DEVELOP, OUTSOURCING_STEP_FADE_OUT };
  enum Action : int { OUTSOURCING_SCR_WAIT, OUTSOURCING_SCR_INPUT, OUTSOURCING_SCR_END };
  // One script entry. `frames` is counted down in place while the entry runs, so a script can be
  // played once and InitMode has to build a fresh one. Only INPUT reads `param`.
  struct Command {
    Action action;
    int frames = 0, param = 0;
  };
  struct Token {
    int param, frame = 0;
  };

  static constexpr int PARAMS = 5, PAUSE_FRAMES = 10, INPUT_FRAMES = 20, LAST_PAUSE_FRAMES = 50;
  // An input launches tokens at 20, 16, 12, 8 and 4 frames left, so the five parameters give 5 *
  // 20 / 4 = 25. LandToken knows the last token by this total, so INPUT_FRAMES must stay a
  // multiple of TOKEN_INTERVAL.
  static constexpr int TOKEN_INTERVAL = 4, TOKENS = PARAMS * INPUT_FRAMES / TOKEN_INTERVAL, FLIGHT_FRAMES = 20;
  static constexpr int BOUNCE_FRAMES = 30, COUNT_FRAMES = 20, FADE_FRAMES = 10, HELD_PASSES = 8;
  static constexpr int SCENE_H = 265;  // the counter's top above the bottom

  void InitMode() override {
    friendCompany_->avatar_->ResetFrame();
    // The result screen calls the same function for its own total, which is how the counter's last
    // value and the announced figure agree.
    downloads_ = GetOutsourcingDownloads(*friendCompany_);
    SetEvent(EVENT_TYPE_SAD);
    script_.clear();
    for (int param = 0; param < PARAMS; ++param) {
      script_.push_back({OUTSOURCING_SCR_WAIT, PAUSE_FRAMES});
      script_.push_back({OUTSOURCING_SCR_INPUT, INPUT_FRAMES, param});
    }
    // Long enough for the last token to finish: it lands 20 passes after its launch and its bounce
    // ends 30 later, while this pause ends 54 passes after that launch.
    script_.push_back({OUTSOURCING_SCR_WAIT, LAST_PAUSE_FRAMES});
    script_.push_back({OUTSOURCING_SCR_END});
  }

  void UpdateMode() override {
    // The script, tokens, bounce and counter all move in Advance alone, so they keep step with
    // each other however many passes one update runs.
    RunPasses(HELD_PASSES, [this] { Advance(); });
  }

  void Advance() {
    friendCompany_->avatar_->Frame();
    if (processStep_ == OUTSOURCING_STEP_DEVELOP) {
      RunScript();
    } else if (++fadeFrame_ > FADE_FRAMES) {
      Push(CreateOutsourcingResultReady(item_, friendCompany_));
      return;
    }
    // Tokens age together and join at the back, so checking the front is enough to find those due.
    // A token is aged in the pass that launches it and lands on its 21st.
    for (Token& token : tokens_) ++token.frame;
    while (!tokens_.empty() && tokens_.front().frame > FLIGHT_FRAMES) LandToken();
    if (bounce_ >= 0) {
      --bounce_;
      bouncePhase_ = (bouncePhase_ + 15) % 360;
    }
    countFrame_ = std::min(countFrame_ + 1, COUNT_FRAMES);
  }

  // Needs a command at the front. END removes the last one but also changes the step, so Advance
  // does not call this again with an empty script.
  void RunScript() {
    Command& command = script_.front();
    switch (command.action) {
      case OUTSOURCING_SCR_WAIT:
        // Returns while the count is 0 or more, so a pause of 10 holds for 10 passes and is
        // removed on the eleventh.
        if (--command.frames >= 0) return;
        isTyping_ = true;
        break;
      case OUTSOURCING_SCR_INPUT:
        if (command.frames % TOKEN_INTERVAL == 0) tokens_.push_back({command.param});
        if (--command.frames > 0) return;
        isTyping_ = false;
        break;
      case OUTSOURCING_SCR_END:
        processStep_ = OUTSOURCING_STEP_FADE_OUT;
        break;
    }
    script_.pop_front();
  }

  void LandToken() {
    tokens_.pop_front();
    bounce_ = BOUNCE_FRAMES;
    bouncePhase_ = countFrame_ = 0;
    // Starts from the former target, not from the number on show: tokens of one input land 4
    // passes apart, sooner than the 20 frames a count takes.
    countFrom_ = countTo_;
    // The division drops the remainder, and the last token makes up for it. With 1010 downloads,
    // 24 tokens add 40 each to reach 960, then the 25th sets 1010.
    countTo_ = ++landed_ == TOKENS ? downloads_ : countTo_ + downloads_ / TOKENS;
    apdat_->AddEffect(effects::FireFlower{VIEW_W / 2, GetPieceBase() - 177, RESEFFECT_SEB_EFFECT00},
                      AppData::FORMID_SUB);
    apdat_->PlayChime();
  }

  void DrawMode(Graphics& g) override {
    DrawBackdrop(g);
    DrawPiece(g);
    DrawTokens(g);
    DrawCounter(g);
    DrawPeople(g);
    // Drawn last, to cover the whole scene. It ends in white, the colour the next screen starts
    // on.
    Lib::FillView(g, Lib::WHITE, Graph::Easing(0, 255, FADE_FRAMES, fadeFrame_, 80));
    GameView::AddTouch(GameView::ID_KEYPRESS);
  }

  /// The piece stands above this line: the bottom, or lower when the counter needs its room.
  int GetPieceBase() const { return VIEW_H + std::max(SCENE_H - VIEW_H, 0) / 2; }

  void DrawPiece(Graphics& g) const {
    const int middle = VIEW_W / 2, base = GetPieceBase();
    // The swing shrinks as `bounce_` runs out: six passes after a landing it is 24 at 90 degrees,
    // 12 pixels down; at 270 degrees it is 12, 6 pixels up. The max keeps the resting -1 from
    // counting.
    const int y = base + ToInt(FastMath::Sin(bouncePhase_) * static_cast<float>(std::max(bounce_, 0)) / 2);
    AppData::DrawSebScale(g, middle - 67, base - 240, resEvents_->seb[HAPPY_SEB_FRAME], 0, 134, 134);
    AppData::DrawSebScale(g, middle - 33, y - 205, apdat_->resCom_->seb[RESCOM_SEB_POINT_FRAME], 1, 66, 64);
    item_->DrawScaledIcon(g, middle - 36, y - 207, 72, 72);
  }

  void DrawTokens(Graphics& g) const {
    const Ref<Seb>& icons = apdat_->resCom_->seb[RESCOM_SEB_CHARA_PARAM_ICON];
    const auto draw = [&](int param, int x, int y) { AppData::DrawSebScale(g, x, y, icons, param, 30, 30); };
    const auto homeX = [this](int param) { return VIEW_W / 2 - 88 + 36 * param; };
    for (int param = 0; param < PARAMS; ++param) draw(param, homeX(param), VIEW_H - 100);
    for (const auto& [param, frame] : tokens_) {
      draw(param, Graph::Easing(homeX(param), VIEW_W / 2 - 15, FLIGHT_FRAMES, frame, 80),
           Graph::Easing(VIEW_H - 70, GetPieceBase() - 190, FLIGHT_FRAMES, frame, 80));
    }
  }

  void DrawCounter(Graphics& g) const {
    const int middle = VIEW_W / 2, y = std::max(VIEW_H - SCENE_H, 0);
    Lib::FillGradationRect3(g, middle - 115, y, 230, 44, 0xFFAFAFAF, 0xFFE9EAEA, 0xFF989E98, 0xFF494D49);
    apdat_->resCom_->DrawSebAnchor(g, middle + 112, y + 32, RESCOM_SEB_DOWNLOAD, Graphics::ANCHOR_RIGHT);
    AppData::DrawNumImage(g, Graph::Easing(countFrom_, countTo_, COUNT_FRAMES, countFrame_, 80), RESCOM_SEB_NUM6,
                          middle + 110, y + 9, Graphics::ANCHOR_RIGHT);
  }

  void DrawPeople(Graphics& g) const {
    constexpr int DESK_ID = 3, FACING_AWAY = 1, CHAIR_SEAT = 1, CHAIR_BACK = 2;
    const FurnitureData& desk = *dataMan_->furnitureData_[DESK_ID];
    DrawFurniture(g, desk.seb_, FACING_AWAY, desk.img_);
    // Seat, leader, chair back: this order puts the leader, seen from behind, between the two
    // parts of the chair.
    DrawFurniture(g, desk.subSeb_, CHAIR_SEAT);
    DrawFriendLeader(g, *friendCompany_, VIEW_W / 2, VIEW_H - 19,
                     isTyping_ ? RESHUMAN_SEB_TYPING_UP : RESHUMAN_SEB_WAIT_UP, isTyping_ ? 4 * frame_ : frame_, 200);
    DrawFurniture(g, desk.subSeb_, CHAIR_BACK);

    DrawFriendPresident(g, *friendCompany_, VIEW_W / 2 - 92, VIEW_H, 200);
    Avatar& boss = *apdat_->player_->avatar_;
    // This is the player's own avatar object, not a copy, so the flips are undone after drawing or
    // other screens would show it mirrored.
    boss.headFlip_ = boss.bodyFlip_ = Graphics::FLIP_HORIZONTAL;
    boss.Draw(g, VIEW_W / 2 + 91, VIEW_H, 200);
    boss.headFlip_ = boss.bodyFlip_ = Graphics::FLIP_NONE;
  }

  /// At twice its size, around the leader. `image` -1 is the sprite's own.
  void DrawFurniture(Graphics& g, int seb, int frame, int image = -1) const {
    const ResourceManager& chips = *apdat_->resChip_;
    const Sprite part = chips.seb[seb]->GetSprite(frame, 0);
    g.DrawScaledImage(chips.img[image == -1 ? part.TexId : image], VIEW_W / 2 - 40 + 2 * part.X,
                      VIEW_H - 35 + 2 * part.Y, 2 * part.W, 2 * part.H, part.U, part.V, part.W, part.H);
  }

  Step processStep_ = OUTSOURCING_STEP_DEVELOP;
  std::deque<Command> script_;
  std::deque<Token> tokens_;  // in flight, the oldest first
  bool isTyping_ = false;
  int landed_ = 0, fadeFrame_ = 0;
  int bounce_ = -1, bouncePhase_ = 0;  // frames left, degrees
  std::int64_t downloads_ = 0, countFrom_ = 0, countTo_ = 0;
  int countFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateOutsourcing(ItemData* ideaPiece, const Ref<FriendCompany>& friendCompany) {
  return New<SubFormOutsourcing>(ideaPiece, friendCompany);
}
