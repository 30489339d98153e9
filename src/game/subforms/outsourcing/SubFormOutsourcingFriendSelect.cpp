/*
 * Lets the player page through the companies that could take a job and pick one. `page_` is the
 * index of the shown company, or NO_COMPANY when there is nobody to show, and that value decides
 * both which keys work and which card is drawn. A finished search runs the set-up again with the
 * new list. Choosing a company stores it in the shared app data and opens the choice of idea
 * piece; stamina for the job is not touched here.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResMail.h"

/// A card for each company that would take a job, and a search when there is none.
class SubFormOutsourcingFriendSelect final : public SubForm2 {
 public:
  explicit SubFormOutsourcingFriendSelect(int index) : SubForm2(TYPE_OUTSOURCING_FRIEND_SELECT) { page_ = index; }

 private:
  // These values serve as `select_` and are also packed into the touch value of the search card.
  enum Command : int { REQUEST, SEARCH };
  static constexpr int NO_COMPANY = -1;
  static constexpr int CARD_X = 13, CARD_Y = 13, CARD_W = 208, CARD_H = 44;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override {
    piecesNum_ = apdat_->GetItemsNum(ItemData::TYPE_IDEA_PIECE);
    friendCompanyList_ = apdat_->friendCompanyList_;
    // Covers an empty list as well as an index that no longer fits, for instance page 2 after the
    // list has shrunk to two companies.
    if (!Lib::CheckLength(friendCompanyList_, page_)) page_ = NO_COMPANY;
    RefreshOutsourcingFriend();
    // DrawCard takes its box and friend mark from MailForm's resources, so they have to be loaded
    // before the first draw.
    MailForm::LoadResource();
    StartEvent(EventIds::EV_FIRST_OUTSOURCING);
  }

  // Null stands for the search card; callers test for it instead of indexing the list with -1.
  Ref<FriendCompany> ShownCompany() const { return page_ == NO_COMPANY ? nullptr : friendCompanyList_[page_]; }

  // Looks up the friend entry behind the shown company. It has to follow every change of `page_`,
  // or DrawCard would show another friend's time.
  void RefreshOutsourcingFriend() {
    const Ref<FriendCompany> company = ShownCompany();
    if (!company || !company->friend_) return;
    friend_ = MyFriend::GetInstance()->GetFriendByFriendId(company->friend_->friendId_);
  }

  void UpdateMode() override {
    // Handled before any key, and the update ends there, so no key press acts on the list that the
    // search has just replaced.
    if (TakeSearchEnd()) return ShowSearchResult();
    if (page_ != NO_COMPANY) {
      // Pages turn before the select key is read, so a press of both in one update requests the
      // company that has just come up.
      if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) TurnPage(1);
      if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) TurnPage(-1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
      // Only the search card offers two choices. With a company shown, up and down do nothing and
      // the request button stays the one selected.
      select_ = select_ == SEARCH ? REQUEST : SEARCH;
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == SEARCH ? StartSearch(Balance::SEARCH_OUTSOURCING_FRIEND_STAMINA) : Request();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      // Drops the company that Request may have stored on an earlier visit to the next screen.
      apdat_->friendCompany_ = nullptr;
      Pop();
    }
  }

  void TurnPage(int step) {
    // Wraps at both ends: with three companies, a step right from 2 gives 0 and a step left from 0
    // gives 2. The caller has ruled out NO_COMPANY, so the list has at least one entry.
    page_ = Lib::Wrap(page_ + step, 0, friendCompanyList_.Length() - 1);
    RefreshOutsourcingFriend();
  }

  void ShowSearchResult() {
    // Only a proposal: if the search found nobody, InitMode turns the 0 back into NO_COMPANY and
    // the search card returns.
    page_ = 0;
    select_ = REQUEST;  // else the select key would pay for another search
    InitCommon();
    InitMode();
  }

  // The missing company is reported before the missing piece. `piecesNum_` is the count taken in
  // InitMode, the same one the button shows.
  void Request() {
    if (page_ == NO_COMPANY) {
      Push(MakeDialog(LT("候補がいません。")));
    } else if (piecesNum_ < 1) {
      Push(MakeDialog(LT("アイデアのカケラがありません。")));
    } else {
      // The screens that follow are not handed the company; they find it through the app data, so
      // it must be set before the push.
      apdat_->friendCompany_ = ShownCompany();
      Push(CreateSubForm(TYPE_IDEA_PIECE_SELECT));
    }
  }

  void DrawMode(Graphics& g) override {
    PlaceTitledWindow(g, 235, 238, 15);
    AppData::DrawInfoBar(g, 0, 0, 235, 223);
    DrawBar(g, -15, LT("ﾌﾚﾝﾄﾞに外注依頼"));
    if (friendCompanyList_.Length() > 1) Lib::DrawLRArrow(g, 117, -9, 190);

    // A shared panel: DrawLeader puts the statistics on it, and DrawSearch its hint, in the same
    // rectangle.
    Lib::FillGradationRect3(g, 7, 60, 220, 101, Lib::WHITE, Lib::WHITE, 0xFFFFAD86, 0xFFF65100);
    if (const Ref<FriendCompany> company = ShownCompany()) {
      DrawCard(g, *company);
      DrawLeader(g, *company);
    } else {
      DrawSearch(g);
    }
    DrawButton(g, LT("依頼する"), 117, 163, 96, REQUEST, select_ == REQUEST, isTouchEnable_);
    // The number bobs by one pixel, changing every 10 frames.
    AppData::DrawNumberOverEllipse(g, piecesNum_, 66, 159 + frame_ / 10 % 2, 0, 0);
    DrawBar(g, 193, LT(frame_ / 20 % 2 == 0 ? "フレンドに頼むと効果2倍!!" : "PF知識が高いといい発見があるかも"));
  }

  static void DrawBar(Graphics& g, int y, std::string_view text) {
    AppData::DrawInfoBar(g, 3, y, 229, 27);
    g.DrawString(text, 117, y + 13, CENTERED, AppData::DEF_COLOR_WHITE);
  }

  void DrawSearch(Graphics& g) const {
    constexpr int LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    Lib::FillBox2(g, CARD_X, CARD_Y, CARD_W, CARD_H, 0xFFD6D7D6, Lib::WHITE);
    g.DrawString(LT("候補の会社を探す"), 38, 35, LEFT_MIDDLE, Graphics::BLACK);
    g.DrawString(LT("ｽﾀﾐﾅ <0>", Balance::SEARCH_OUTSOURCING_FRIEND_STAMINA), 162, 35, LEFT_MIDDLE,
                 AppData::DEF_COLOR_BLUE2);
    // The touch area is added only while this card is drawn, so a search cannot be started by
    // touch when a company is shown.
    GameView::AddTouch(g, GameView::ID_LIST, CARD_X, CARD_Y, CARD_W, CARD_H, GameView::VALUE_SELECT | SEARCH,
                       TouchOption::Create(TouchOption::FLAG_MARKER));
    if (select_ == SEARCH) DrawCursorRect(g, CARD_X - 2, CARD_Y - 2, CARD_W + 3, CARD_H + 3);

    g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
    Lib::DrawString2(g, LT("候補がいません。\n会社を探して\n外注をお願いしましょう。"), 7, 60, 220, 101, CENTERED, 5);
    DrawTalkChara(g, 210, 150, TalkData::TYPE_OPERATOR, 0, Graphics::FLIP_NONE);
  }

  void DrawCard(Graphics& g, const FriendCompany& company) const {
    constexpr int INK = 0xFF3F3F3F;
    ResourceManager& cards = *MailForm::resMail_;
    cards.DrawSeb(g, CARD_X, CARD_Y, RESMAIL_SEB_MAIL_LIST_BOX, company.isRegisteredFriend_ ? 1 : 0);
    DrawFriendPresident(g, company, 34, 53);
    g.SetColor(Graphics::BLACK);
    g.DrawStringBold(LT("Lv<0>", company.avatar_->GetLv()), 35, 14, 0xFFCAE2FF, Graphics::ANCHOR_CENTER);
    g.DrawString(LT("<0>さん", company.friend_->name_), 136, 27, CENTERED, INK);
    // For a stranger the note takes the row where a friend's knowledge and time would stand, hence
    // the early return.
    if (!company.isRegisteredFriend_) {
      return g.DrawString(LT("※ﾌﾚﾝﾄﾞではありません※"), 138, 41, Graphics::ANCHOR_CENTER, 0xFF3E6B85);
    }
    cards.DrawSeb(g, 2, 44, RESMAIL_SEB_FRIEND);
    g.SetColor(INK);
    g.DrawString(LT("PF知識") + " " + std::to_string(company.avatar_->GetPlatformKnowledge()), 69, 41);
    // A registered friend may still have no entry in the friend list; then only the time is left
    // out.
    if (friend_) g.DrawString(FriendForm::GetBootTime(friend_->updated_), 206, 41, Graphics::ANCHOR_RIGHT);
  }

  void DrawLeader(Graphics& g, const FriendCompany& company) const {
    constexpr int PARAMS = 5, ROW_PITCH = 19;
    g.DrawString(LT("会社のリーダー"), 67, 66, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_DARK_BROWN);
    // A company without a leader keeps the heading and leaves the rest of the panel blank.
    if (!company.leader_) return;

    const Staff& leader = *company.leader_;
    ResourceManager& common = *apdat_->resCom_;
    DrawFriendLeader(g, company, 61, 142, RESHUMAN_SEB_WAIT_RIGHT, frame_, 200);
    common.DrawSeb(g, 48, 149, RESCOM_SEB_LV);
    AppData::DrawNumImage(g, leader.level_, RESCOM_SEB_NUM3, 63, 147, Graphics::ANCHOR_LEFT);
    for (int type = 0; type < PARAMS; ++type) {
      // Five rows at 65, 84, 103, 122 and 141, which fill the panel from 60 to 161.
      const int y = 65 + ROW_PITCH * type;
      common.DrawSeb(g, 123, y, RESCOM_SEB_CHARA_PARAM_ICON, type);
      common.DrawSeb(g, 140, y, RESCOM_SEB_CHARA_PARAM_STR, type);
      AppData::DrawNumImage(g, leader.GetParam(type), RESCOM_SEB_NUM3, 212, y + 2, Graphics::ANCHOR_RIGHT);
    }
  }

  Array<Ref<FriendCompany>> friendCompanyList_;
  Ref<Friend> friend_;  // of the shown company; null for a stranger
  int piecesNum_ = 0;
};

Ref<SubForm> SubFormFactories::CreateOutsourcingFriendSelect(int index) {
  return New<SubFormOutsourcingFriendSelect>(index);
}
