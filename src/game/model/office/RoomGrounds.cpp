/*
 * Draws what surrounds the ground floor, such as the president, the friends, the boards and the
 * helpers, and lays touch buttons over them. A GroundsPainter lives for one draw: Paint runs its
 * parts in a fixed order, each adding its own offset to the picture's origin, and later parts
 * cover earlier ones. The room signs come last and work differently, since their frame counters
 * stay in the Room between draws. Drawing them is what moves their fade along.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/OfficeScene.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/bonus/AppLinks.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"

namespace office {
namespace {

constexpr int HELPERS_IN_A_LINE = 7;
// Frames of a room sign's life, which ends with ROOM_SIGN_DRAW_FRAME
constexpr int SIGN_FADE_IN_FRAMES = 20, SIGN_FADE_OUT_START = 70, SIGN_EDGING = 80;

/// Draws who and what stands around the ground floor, and makes it touchable. Places count from the floor's picture.
class GroundsPainter {
 public:
  GroundsPainter(Graphics& g, Vector2D origin, int frame) : g_(g), origin_(origin), frame_(frame) {}

  void Paint() {
    const int pieces = world_.GetItemsNum(ItemData::TYPE_IDEA_PIECE);
    President();
    Friends();
    // Without idea pieces the visitors are neither drawn nor touchable, since Visitors does both.
    if (pieces > 0) Visitors();
    FriendsSign();
    IdeaPieceBoard(pieces);
    // Once the company has all its floors, the gift board goes away together with its button.
    if (company_.GetRoomsNum() < Room::FLOOR_MAX) GiftBoard();
    Helpers();
    Roulette();
    Put({253, 83}, RESGAME_SEB_SITE_BOARD);
    // The board itself is drawn in any case; only the button depends on there being a page to
    // open.
    if (HasAppPage()) Button({253, 83}, 60, 60, GameForm::DLGCMD_VALUE_SITE);
  }

 private:
  void Put(Vector2D at, int sprite) { set_.DrawSeb(g_, origin_.x + at.x, origin_.y + at.y, sprite); }
  void Put(Vector2D at, int sprite, int frame) { set_.DrawSeb(g_, origin_.x + at.x, origin_.y + at.y, sprite, frame); }
  void PutCentered(Vector2D at, int sprite) {
    set_.DrawSebAnchor(g_, origin_.x + at.x, origin_.y + at.y, sprite, Graphics::ANCHOR_CENTER);
  }
  void Number(Vector2D at, int value, int digits, int anchor) {
    AppData::DrawNumImage(g_, value, digits, origin_.x + at.x, origin_.y + at.y, anchor);
  }
  void Button(Vector2D at, int width, int height, int value) {
    world_.frmGame_->AddMapButton(g_, origin_.x + at.x, origin_.y + at.y, width, height, value);
  }
  // A square of 30 that stands on the feet and is centred on them: the president's feet at (359,
  // 110) give a button from (344, 80) to (374, 110).
  void PersonButton(Vector2D feet, int value) { Button(feet + Vector2D(-15, -30), 30, 30, value); }

  void President() {
    constexpr Vector2D feet{359, 110};
    company_.DrawAvatar(g_, origin_.x + feet.x, origin_.y + feet.y);
    PersonButton(feet, GameForm::DLGCMD_VALUE_AVATAR);
  }

  /// The president of the friend company at `index` of the world's list.
  void Guest(Vector2D feet, int index) {
    Avatar& president = *world_.friendCompanyList_[index]->avatar_;
    // Turns the company's own avatar, not a copy, so it stays turned after this draw. Callers must
    // have checked that the entry and its avatar exist.
    president.headFlip_ = president.bodyFlip_ = Graphics::FLIP_HORIZONTAL;
    president.Draw(g_, origin_.x + feet.x, origin_.y + feet.y);
    // The index travels inside the button's value, so it has to be the place in the world's list
    // and not the place in the line.
    PersonButton(feet, GameForm::DLGCMD_VALUE_OUTSOURCING + index);
  }

  /// -1 when the friend has no company with a president yet.
  int GuestIndexOf(const Friend& entry) const {
    const Array<Ref<FriendCompany>>& companies = world_.friendCompanyList_;
    const int friendId = entry.GetFriendIdInt();
    const auto found = std::ranges::find_if(companies, [&](const Ref<FriendCompany>& company) {
      return company && company->isRegisteredFriend_ && company->friend_->friendId_ == friendId;
    });
    // Only the first company that matches the friend is looked at; if it has no avatar, the search
    // doesn't go on.
    return found != companies.end() && (*found)->avatar_ ? static_cast<int>(found - companies.begin()) : -1;
  }

  void Friends() {
    const MyFriend& service = *MyFriend::GetInstance();
    const FriendData::Friends friends = service.GetFriendList();
    // Row 1 lies 17 pixels higher, so it is drawn first and row 0 can overlap it.
    for (const int row : {1, 0}) {
      for (int column = 0; column < service.FRIEND_MAX / 2; ++column) {
        const Vector2D spot(685 + 20 * column + 36 * row, 58 + 10 * column - 17 * row);
        Put(spot, RESGAME_SEB_FRIEND_SPOT);
        // Friends fill the spots in pairs, column by column: column 2, row 1 is friend 5, at (761,
        // 61). A spot without a guest still gets its mark.
        const int position = row + 2 * column;
        const int guest = position < friends.Length() ? GuestIndexOf(*friends[position]) : -1;
        if (guest != -1) Guest(spot + Vector2D(-2, 0), guest);
      }
    }
  }

  /// Presidents who are no friends wait in a line.
  void Visitors() {
    const auto feetOf = [](int place) { return Vector2D(655 - 30 * place, 158 + 15 * place); };
    int waiting = 0;
    for (int index = 0; index < world_.friendCompanyList_.Length(); ++index) {
      const Ref<FriendCompany>& company = world_.friendCompanyList_[index];
      // `waiting` moves on only for those who are drawn, so the line has no gaps.
      if (company && !company->isRegisteredFriend_ && company->avatar_) Guest(feetOf(waiting++), index);
    }
    // A second pass, so that nobody further down the line covers a mark.
    for (int place = 0; place < waiting; ++place)
      PutCentered(feetOf(place) + Vector2D(0, -2), RESGAME_SEB_VISITOR_MARK);
  }

  void FriendsSign() {
    constexpr Vector2D at{754, 28};
    Put(at, RESGAME_SEB_FRIEND_ROOM);
    const Rect bounds = set_.seb[RESGAME_SEB_FRIEND_ROOM]->GetBoundingRect();
    // The picture need not begin at its drawing point, so the button takes its corner and size
    // from the bounding box.
    Button(at + Vector2D(bounds.X, bounds.Y), bounds.Width, bounds.Height, GameForm::DLGCMD_VALUE_FRIEND_ROOM);
  }

  void IdeaPieceBoard(int pieces) {
    constexpr Vector2D at{680, 103};
    Put(at, RESGAME_SEB_GIFT_BOARD, 0);
    Number({722, 123}, pieces, RESCOM_SEB_NUM_YELLOW_2, Graphics::ANCHOR_RIGHT);
    Button(at, 73, 36, GameForm::DLGCMD_VALUE_OUTSOURCING);
  }

  void GiftBoard() {
    constexpr Vector2D at{754, 103};
    Put(at, RESGAME_SEB_GIFT_BOARD, 1);
    for (int slot = 0; slot < company_.giftStates_.Length(); ++slot) {
      const int state = company_.GetGiftState(slot);
      // Gifts in any other state leave their slot on the board bare, and the later slots don't
      // close up.
      if (state != Player::GIFT_STATE_RECEIVED && state != Player::GIFT_STATE_USED) continue;
      Put({761 + 21 * slot, 117}, RESGAME_SEB_GIFT_STATE, state == Player::GIFT_STATE_USED ? 1 : 0);
    }
    Button(at, 73, 36, GameForm::DLGCMD_VALUE_GIFT);
  }

  void Helpers() {
    // One frame for all helpers, so they move in step.
    const int frame = Rem(frame_, world_.resHuman_->seb[RESHUMAN_SEB_WAIT_RIGHT]->GetMaxFrame());
    int place = 0;
    for (const HelperData* helper : world_.dataMan_->helperData_) {
      // Those skipped take no place in the line.
      if (helper->Check(HelperData::FLAG_PRESIDENT) || helper->GetNum() <= 0) continue;
      const int line = place / HELPERS_IN_A_LINE;
      const Vector2D feet(400 + 129 * line - 16 * place, 24 + 8 * place - 42 * line);
      Staff::DrawStaff(g_, origin_.x + feet.x, origin_.y + feet.y, RESHUMAN_SEB_WAIT_RIGHT, helper->img_, frame);
      Number(feet + Vector2D(9, 0), helper->GetNum(), RESCOM_SEB_NUM_MINI,
             Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
      PersonButton(feet, GameForm::DLGCMD_VALUE_HELPER + helper->id_);
      ++place;
    }
  }

  void Roulette() {
    const bool isReady = company_.GetLoginRouletteCount() > 0;
    Put({437, 29}, RESGAME_SEB_ROULETTE, isReady ? 0 : 1);
    if (isReady) {
      // Hops by one pixel every 10 frames.
      Put({455, 36 + frame_ / 10 % 2}, RESGAME_SEB_ROULETTE_MARK);
      PutCentered({455, -2}, RESGAME_SEB_ROULETTE_STR);
    }
    // The button reaches up over the sign when there is one, and its lower edge stays at 81: the
    // height is 83 with the sign and 50 without.
    const int top = isReady ? -2 : 31;  // with the sign
    Button({434, top}, 40, 81 - top, GameForm::DLGCMD_VALUE_ROULETTE);
  }

  Graphics& g_;
  const Vector2D origin_;
  const int frame_;
  AppData& world_ = *AppData::GetInstance();
  Player& company_ = Company();
  // Must stay declared after world_, because members are initialised in the order of their
  // declaration.
  ResourceManager& set_ = *world_.resGame_;
};

int SignAlpha(int frame) {
  if (frame < SIGN_FADE_IN_FRAMES) return Graph::Easing(0, 255, SIGN_FADE_IN_FRAMES, frame, SIGN_EDGING);
  const int fadeOutFrames = Room::ROOM_SIGN_DRAW_FRAME - SIGN_FADE_OUT_START;
  // From frame 20 to 69 the time passed is negative, for instance -40 at frame 30, so the full
  // sign between the fades rests on how Easing treats a time before its start.
  return Graph::Easing(255, 0, fadeOutFrames, frame - SIGN_FADE_OUT_START, SIGN_EDGING);
}

void DrawSign(Graphics& g, Vector2D at, int sign, int alpha) {
  if (alpha == 0) return;
  // Undoes the alpha on return, so that it doesn't spill over to what is drawn next.
  const RenderModeGuard restore(g);
  if (alpha < 255) Lib::SetAlpha(g, alpha);
  World().resGame_->DrawSeb(g, at.x, at.y, RESGAME_SEB_ROOM_SIGN, sign);
}

}  // namespace
}  // namespace office

void Room::DrawGrounds(Graphics& g, Vector2D origin) {
  office::GroundsPainter(g, origin, frame_).Paint();
  DrawRoomSign(g, origin.x, origin.y);
}

// A counter of -1 waits for the sign to come into view, lower values than ROOM_SIGN_DRAW_FRAME
// play, and that value means it has finished. A playing sign runs on even while it is out of view.
void Room::DrawRoomSign(Graphics& g, int ofx, int ofy) {
  const Vector2D view = office::ViewSize();
  for (int sign = 0; sign < ROOM_SIGN_END; ++sign) {
    const Vector2D at = Vector2D(ofx, ofy) + ROOM_SIGN_POSITIONS[sign];
    // At the left the whole width must have gone, but at the top the sign counts as away as soon
    // as its upper edge leaves.
    const bool isAway = at.y < 0 || at.x + ROOM_SIGN_WIDTH < 0 || at.x > view.x || at.y > view.y;
    int& frame = roomSignFrames_[sign];
    if (frame == -1) {
      // Nothing is drawn in this call; the next one begins with frame 1.
      if (!isAway) frame = 0;
    } else if (frame >= ROOM_SIGN_DRAW_FRAME) {
      if (isAway) frame = -1;  // it plays again when it comes back into view
    } else {
      // Counting before drawing lets the last picture use ROOM_SIGN_DRAW_FRAME itself, where the
      // fade-out reaches its end.
      office::DrawSign(g, at, sign, office::SignAlpha(++frame));
    }
  }
}
