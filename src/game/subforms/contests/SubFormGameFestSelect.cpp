/*
 * Lets the player scroll through the booths, pay for one or turn the exhibition down. An update
 * first deals with the answer to the give-up question, then with a booking already made, and only
 * then with scrolling and keys. ScrollHorizontalList settles the scroll position from which CardX
 * places cards, cursor and touch areas alike. A booking marks the invitation as answered and
 * queues the exhibition day as an event form, and the next update closes this one.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// The booths on offer at the game exhibition, side by side. Choosing one pays for it. Until then, or until the player
/// passes, the title's invitation stands.
class SubFormGameFestSelect final : public SubForm {
 public:
  SubFormGameFestSelect() : SubForm(TYPE_GAME_FEST_SELECT) {}

 private:
  static constexpr int CENTER = Graphics::ANCHOR_CENTER, MIDDLE = CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int PANEL_W = 230, PANEL_H = 169, BAR_H = 39;
  // A pitch of 76 puts three cards and the two gaps between them into a list 201 wide.
  static constexpr int CARDS_IN_VIEW = 3, CARD_W = 49, CARD_H = 75, GAP = 27, PITCH = CARD_W + GAP;
  static constexpr int LIST_X = 14, LIST_Y = 48, LIST_W = PITCH * CARDS_IN_VIEW - GAP;
  // Marks the give-up question, so that a yes to another dialog isn't taken for a refusal.
  static constexpr int DIALOG_GIVE_UP = 99;

  void InitMode() override { InitGameFestSelect(); }
  void UpdateMode() override { UpdateGameFestSelect(); }
  void DrawMode(Graphics& g) override { DrawGameFestSelect(g); }

  // touchScroll_ is 0 or negative after each update: scrolled by one card, to -76, card 3 lies at
  // 14 + 228 - 76 = 166.
  int CardX(int index) const { return LIST_X + PITCH * index + touchScroll_; }

  void InitGameFestSelect() {
    // The table needs at least one booth, because the drawing reads the entry at select_ unasked.
    numElements_ = numMaxElements_ = dataMan_->gameFestData_.Length();
    numMaxViewW_ = CARDS_IN_VIEW;
    numMaxViewH_ = 1;
    isBooked_ = false;
  }

  void UpdateGameFestSelect() {
    formMan_->DrawAllForms();
    // Taking the dialog out of dialog_ means that its answer is handled once.
    const Ref<SubForm> question = std::exchange(dialog_, nullptr);
    if (question && question->dialogId_ == DIALOG_GIVE_UP && question->GetResult() == AppData::YES) {
      AnswerInvitation();
      StartEvent(EventIds::EV_GIVE_UP_GAME_FEST);
      Pop();
      return;
    }
    // Comes before the key check, so a further press can't pay for a second booth.
    if (isBooked_) {
      Pop();
      return;
    }

    // Runs before the select key is read, so Book gets the card that the cursor has just reached.
    ScrollHorizontalList(CARD_W, GAP);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Book(*dataMan_->gameFestData_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Push(LT("今回のゲームフェスタの\n出展を見送りますか?"), LT("はい\tいいえ"));
      // The Push above leaves the new question in dialog_, where the next update looks for this
      // id.
      dialog_->dialogId_ = DIALOG_GIVE_UP;
    }
    CommonSeb(RESCOM_SEB_TRUCK).Frame();
    CommonSeb(RESCOM_SEB_COIN).Frame();
  }

  // Keys move the cursor, wrapping at both ends, and pull the list along just far enough. With
  // five booths and no scroll, going from card 2 to 3 sets touchScroll_ to (3 - 1 - 3) * 76 = -76,
  // and a step left from card 0 lands on card 4 at -152. Without keys the list coasts.
  void ScrollHorizontalList(int w, int space) {
    constexpr float FRICTION = 1.2f;
    listBoxWidth_ = w;
    space_ = space;
    const int pitch = w + space, last = numElements_ - 1, lastFirst = std::max(numElements_ - numMaxViewW_, 0);
    const ListKeys keys = ReadListKeys();
    if (keys.right || keys.left) {
      const int first = -touchScroll_ / pitch;
      const int cursor = cursorPos_.x = Lib::Wrap(cursorPos_.x + (keys.right ? 1 : -1), 0, last);
      if (cursor >= first + numMaxViewW_ || cursor == last) touchScroll_ = (numMaxViewW_ - 1 - cursor) * pitch;
      if (cursor * pitch < -touchScroll_) touchScroll_ = -cursor * pitch;
      // Stops a swipe that is still running, which would otherwise carry the list away from the
      // cursor.
      touchScrollSpeed_ = 0;
    } else {
      CoastList(FRICTION);
    }
    SelectAtCursor();
    // Needed for short lists as well: with two booths, reaching the last one gives +76 above, and
    // this brings it back to 0. lastFirst is never negative, so the lower bound can't exceed the
    // upper.
    touchScroll_ = std::clamp(touchScroll_, -lastFirst * pitch, 0);
    // The number of whole cards scrolled past: -100 gives 1. It has to follow the clamp.
    scrollValue_ = -touchScroll_ / pitch;
    FadeScrollBar(keys.right || keys.left);
  }

  void AnswerInvitation() const {
    if (apdat_->proposal_) apdat_->proposal_->isGameFestExecuted_ = true;
  }

  // Payment comes first. When it fails, the invitation stands and nothing is queued.
  void Book(GameFestData& booth) {
    if (!Pay(booth)) return;
    isBooked_ = true;
    AnswerInvitation();
    AppData::AddEventForm(CreateGameFest(&booth));
    if (!StartEvent(EventIds::EV_FIRST_GAME_FEST)) StartEvent(EventIds::EV_SECOND_GAME_FEST);
  }

  // A refused payment starts the event for the currency that is short. A currency of neither kind
  // returns false without one.
  bool Pay(const GameFestData& booth) {
    if (booth.currency_ == AppData::CURRENCY_MONEY) {
      if (apdat_->player_->UseMoney(booth.cost_)) return true;
      StartEventNoMoney(booth.cost_);
    } else if (booth.currency_ == AppData::CURRENCY_COIN) {
      if (apdat_->player_->UseCoin(booth.cost_)) return true;
      StartEvent(EventIds::EV_NO_COIN);
    }
    return false;
  }

  void DrawGameFestSelect(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, PANEL_H);
    DrawTitle(g);
    AppData::DrawMiniStatus(g, PANEL_W);
    for (const int x : {-5, 55, 115, 175}) g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_GAME_FEST_SELECT_BG], x, 45);
    AppData::DrawHorizontalScrollBar(g, 0, 125, PANEL_W, 5, numElements_, numMaxViewW_, scrollValue_, scrollBarAlpha_);
    DrawCards(g);
    DrawCursor(g);

    Avatar& boss = *apdat_->player_->avatar_;
    // The avatar is the player's own object, so the flips are set for each drawing and don't
    // depend on what was there before.
    boss.headFlip_ = boss.bodyFlip_ = 0;
    boss.Draw(g, 79, 127);
    // Runs through 0 to 3, five frames each, and moves the two arrows apart by as many pixels.
    const int outward = frame_ % 20 / 5;
    DrawArrowPair(g, GameView::ID_ARROW, 5 - outward, PANEL_W - 7 + outward, 74, {}, {});
    AppData::DrawInfoBar(g, 0, 130, PANEL_W, BAR_H);
    g.DrawString(dataMan_->gameFestData_[select_]->name_, PANEL_W / 2, 150, MIDDLE, AppData::Rgb(254, 255, 172));
  }

  void DrawTitle(Graphics& g) {
    constexpr int TRUCK_X = 9;
    Seb& truck = CommonSeb(RESCOM_SEB_TRUCK);
    const int textX = TRUCK_X + truck.GetSprite(0, 0).W;
    // One string with a tab between its parts fills both <0> and <1>.
    const std::string position = std::to_string(select_ + 1) + '\t' + std::to_string(numElements_);
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, BAR_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("ゲームフェスタへの出展 <0>/<1>\n出展内容を選択", position), textX, 0, PANEL_W - textX,
                     BAR_H, MIDDLE, 5);
    truck.Draw(g, TRUCK_X, 14);
  }

  // The margin of 3 leaves room for the cursor frame, which starts 2 pixels outside the card. The
  // clip lasts as long as the caller keeps the guard.
  static ClipGuard ClipList(Graphics& g, int extraWidth = 0) {
    return ClipGuard(g, LIST_X - 3, LIST_Y - 3, LIST_W + 6 + extraWidth, CARD_H + 6);
  }

  void DrawCards(Graphics& g) {
    const ClipGuard clip = ClipList(g);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, LIST_W, CARD_H);
    // One card before the view and two after it are included, for cards that a drag leaves half in
    // view. The clip cuts off the rest.
    const int end = std::min(scrollValue_ + numMaxViewW_ + 2, numElements_);
    for (int index = std::max(scrollValue_ - 1, 0); index < end; ++index) {
      DrawGameFestSelectBox(g, *dataMan_->gameFestData_[index], CardX(index), LIST_Y, index == select_);
      AddScrollListHorizontalTouch(g, index);
    }
  }

  /// The finger reaches beyond the list, unless its card has been dragged out.
  void DrawCursor(Graphics& g) const {
    constexpr int FINGER_ROOM = 20;
    // The card in the third place ends at 215, exactly the list's edge, and keeps the finger room.
    // One pixel further it is lost.
    const bool isDraggedOut = CardX(select_) + CARD_W > LIST_X + LIST_W;
    const ClipGuard clip = ClipList(g, isDraggedOut ? 0 : FINGER_ROOM);
    DrawCursorRect(g, CardX(select_) - 2, LIST_Y - 2, CARD_W + 3, CARD_H + 3);
  }

  /// The part of the card that is in view. The first tap marks it.
  void AddScrollListHorizontalTouch(Graphics& g, int index) {
    constexpr int RIM = 2;
    if (IsMenuSliding() || !listTouchComponentEnable_) return;
    // At a scroll of -100, card 1 spans -10 to 39 and gets a touch area from 12 to 39. Card 0 ends
    // left of the rim and gets none.
    const int left = std::max(CardX(index), LIST_X - RIM);
    const int right = std::min(CardX(index) + CARD_W, LIST_X + LIST_W + RIM);
    if (right <= left) return;
    GameView::AddTouch(g, GameView::ID_LIST, left, LIST_Y, right - left, CARD_H, GameView::VALUE_SELECT | index,
                       TouchOption::Create(TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
  }

  void DrawGameFestSelectBox(Graphics& g, const GameFestData& booth, int x, int y, bool isSelect) {
    {
      // The block ends the additive mode before the icons and the price are drawn.
      const RenderModeGuard mode(g);
      AppData::SetRenderMode(g, Graphics::OP_ADD, 192, 63);
      DrawBox(g, x, y, CARD_W, CARD_H, AppData::Rgb(169, 209, 254), AppData::Rgb(166, 225, 248));
    }
    CommonSeb(RESCOM_SEB_RANK).DrawAnchor(g, x + 28, y + 3, Graphics::ANCHOR_RIGHT);
    apdat_->resCom_->DrawSeb(g, x + 32, y + 1, RESCOM_SEB_GRADE, booth.rank_);
    booth.DrawIcon(g, x + 9, y + 16);

    const bool isCoin = booth.currency_ == AppData::CURRENCY_COIN;
    Seb& currency = CommonSeb(isCoin ? RESCOM_SEB_COIN : RESCOM_SEB_ROLL_MONEY);
    // Only the coin on the selected card turns. The others stay at frame 0.
    currency.DrawAnchor(g, x + 25, y + 48, isCoin && isSelect ? currency.GetCurFrame() : 0, CENTER);
    AppData::DrawPrice(g, booth.cost_, x + 25, y + 63, CENTER, booth.currency_);
  }

  bool isBooked_ = false;
};

Ref<SubForm> NewSubFormGameFestSelect() { return New<SubFormGameFestSelect>(); }
