/*
 * Drives and draws a list of two or three entries about the company's own platform: develop it,
 * win partner companies and, once a development has been completed, rename it. InitMode() fetches
 * the platform record, and the update and draw passes then share it together with `select_`.
 * IsFound() settles the length of the list, the caption of the first row, and the place and
 * contents of the summary. Choosing an entry opens a further form or a message on top of this one,
 * while the back key closes the menu.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/platform/PlatformBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"

/// The menu of the company's own platform.
class SubFormPlatformDevelopMenu final : public SubForm {
 public:
  SubFormPlatformDevelopMenu() : SubForm(TYPE_PLATFORM_DEVELOP_MENU) {}

 private:
  // The values serve as row numbers, as indexes into both string arrays below and as touch values,
  // so all of these must keep the same order. ENTRY_RENAME has to stay last, because the short
  // menu is made by cutting the list off after ENTRY_PARTNERS.
  enum Entry : int { ENTRY_DEVELOP, ENTRY_PARTNERS, ENTRY_RENAME };
  static constexpr std::array PLATFORM_DEVELOP_MENU_STRS{"開発する", "参加企業を獲得", "名前を変える"};
  static constexpr std::array EXPLANATIONS{"自社のｵﾘｼﾞﾅﾙﾌﾟﾗｯﾄﾌｫｰﾑを開発するよ", "ﾕｰｻﾞｰ数が上昇するかも",
                                           "ﾌﾟﾗｯﾄﾌｫｰﾑ名を変更できるよ"};
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitPlatformDevelopMenu(); }
  void UpdateMode() override { UpdatePlatformDevelopMenu(); }
  void DrawMode(Graphics& g) override { DrawPlatformDevelopMenu(g); }

  Player& Company() const { return *apdat_->player_; }
  /// A development has been completed.
  bool IsFound() const { return platform_ && platform_->IsFind(); }
  // Counting from 0, the last entry shown plus one is the number of rows: 3 with a completed
  // platform, 2 without.
  int EntriesNum() const { return (IsFound() ? ENTRY_RENAME : ENTRY_PARTNERS) + 1; }

  // Read once, when the form is set up. A null result is allowed for: IsFound() tests the pointer
  // before it looks inside.
  void InitPlatformDevelopMenu() { platform_ = Company().GetMyPlatformData(); }

  void UpdatePlatformDevelopMenu() {
    CommonSeb(RESCOM_SEB_MENU_NEW).Frame();
    // The upper bound is inclusive. With two entries, down from row 1 asks for row 2 and comes
    // round to row 0, so `select_` stays a valid index for the string arrays.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = Lib::Wrap(select_ + 1, 0, EntriesNum() - 1);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = Lib::Wrap(select_ - 1, 0, EntriesNum() - 1);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return OpenEntry();
    if (!AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) return;
    // Reached by the back key alone. Opening an entry returns earlier and does not count as
    // leaving the menu.
    Company().NoteMenuLeft(Player::MENU_PLATFORM_DEV);
    Pop();
  }

  void OpenEntry() {
    // ENTRY_DEVELOP is what remains for the last two branches. While a development is running it
    // gets a message in place of the content selection, so a second one can't be begun from here.
    if (select_ == ENTRY_RENAME) {
      Rename();
    } else if (select_ == ENTRY_PARTNERS) {
      if (EnterMenu(Player::MENU_COMPANY)) Push(CreateSubForm(TYPE_COMPANY_LIST));
    } else if (Company().IsInPlatformDevelop()) {
      Push(LT("ﾌﾟﾗｯﾄﾌｫｰﾑを開発中です。"));
    } else {
      Push(CreateSubForm(TYPE_PLATFORM_CONTENT_SELECT));
    }
  }

  void Rename() {
    // The name is read when the callback runs, not when it is made, so the message shows the name
    // as it stands by then.
    AskForPlatformName(
        *this, [this] { Push(LT("ﾌﾟﾗｯﾄﾌｫｰﾑ名を\n<co=0066CC><0></co>に\n変更しました", Company().platformName_)); });
  }

  void DrawPlatformDevelopMenu(Graphics& g) {
    DrawDevelopMenuBg(g, 0, 0);
    // The background above is drawn before this shift. The positions that follow are relative to
    // the centred block, up to DrawFooter(), which sets an origin of its own.
    AppData::SetOffsetPosCenter(g, VIEW_W, 185);
    Lib::AddOriginY(g, -1);
    apdat_->resCom_->DrawSebAnchor(g, VIEW_W / 2, 15, RESCOM_SEB_DEVELOP_BAR, Graphics::ANCHOR_CENTER);
    DrawBorderString(g, LT("プラットフォームの開発"), VIEW_W / 2, 30, AppData::DEF_COLOR_WHITE,
                     AppData::DEF_COLOR_BLACK, CENTERED);
    AppData::DrawMiniStatus(g, VIEW_W);
    for (int entry = 0; entry < EntriesNum(); ++entry) DrawEntry(g, entry, VIEW_W / 2 - 84, 49 + 32 * entry);
    // The summary sits just under the last button. Two rows end at 49 + 32 + 1 + 28 = 110, hence
    // 112; three end at 142, hence 145. A change to the row pitch or the button height has to be
    // carried over here.
    DrawSummary(g, VIEW_W / 2, IsFound() ? 145 : 112);
    DrawFooter(g, VIEW_W / 2);
  }

  std::string GetCaption(int entry) const {
    if (entry == ENTRY_DEVELOP && IsFound()) return LT("<0>を強化", platform_->GetName());
    // The row stays in the list and can be selected while its name is withheld; EnterMenu() in
    // OpenEntry() decides whether it opens.
    if (entry == ENTRY_PARTNERS && !Company().CheckMenu(Player::MENU_COMPANY)) return LT(UNKNOWN_MENU_STR);
    return LT(PLATFORM_DEVELOP_MENU_STRS[entry]);
  }

  void DrawEntry(Graphics& g, int entry, int x, int y) const {
    constexpr int WIDTH = 169, HEIGHT = 28;
    const bool isSelected = entry == select_;
    DrawMenuButton(g, x, y + 1, WIDTH, HEIGHT, isSelected);
    g.SetColor(isSelected ? AppData::COLOR_SELECT_DEVELOP_MENU_STR : AppData::DEF_COLOR_BLACK);
    g.DrawTextBold(GetCaption(entry), x + 4, y + 15, WIDTH - 8,
                   isSelected ? AppData::COLOR_SELECT_DEVELOP_MENU_STR_BORDER : AppData::DEF_COLOR_WHITE, CENTERED);
    if (isSelected) DrawCursorRect(g, x, y, WIDTH - 1, HEIGHT);
    if (entry == ENTRY_PARTNERS && Company().IsMenuDrawNew(Player::MENU_COMPANY)) {
      apdat_->resCom_->DrawSeb(g, x - 17, y + 1, RESCOM_SEB_MENU_NEW);
    }
    // The row number travels in the touch value beside VALUE_SELECT. Buttons 28 high at a pitch of
    // 32 leave 4 pixels between them, and with no margin their touch areas don't overlap.
    GameView::AddTouch(g, GameView::ID_LIST, x, y + 1, WIDTH, HEIGHT, GameView::VALUE_SELECT | entry,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawSummary(Graphics& g, int center, int y) const {
    AppData::DrawInfoBar(g, center - 115, y, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (select_ == ENTRY_PARTNERS)
      return g.DrawString(LT("自社ﾌﾟﾗｯﾄﾌｫｰﾑを利用する企業を獲得"), center, y + 19, CENTERED);
    // The lines below use `platform_` unchecked, so this return has to stay ahead of them. The
    // partners text comes earlier still, as it needs no platform.
    if (!IsFound()) return g.DrawString(LT("まだ開発したことがありません"), center, y + 19, CENTERED);

    const std::int64_t users = platform_->GetUsersNum();
    g.DrawString(LT("ﾕｰｻﾞｰ数"), center - 84, y + 6);
    // Outside English the number is given in units of 10,000, rounded down: 1,234,567 users show
    // as 123, and fewer than 10,000 as 0.
    g.DrawString(En() ? Comma(users) : LT("<0>万人", Comma(users / 10'000)), center + 84, y + 6,
                 Graphics::ANCHOR_RIGHT);
    g.DrawString(LT("参加企業"), center - 84, y + 22);
    g.DrawString(LT("<0>社", platform_->GetCompaniesNum()), center + 84, y + 22, Graphics::ANCHOR_RIGHT);
  }

  void DrawFooter(Graphics& g, int center) const {
    // Puts the origin at the bottom edge of the view, so the negative heights below count upwards
    // from there.
    const AbsoluteOriginGuard foot(g, 0, VIEW_H);
    AppData::DrawPopupFukidashi(g, center - 110, -23, 210);
    g.DrawString(LT(EXPLANATIONS[select_]), center, -48, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    Company().DrawAvatar(g, center - 102, -4);
    DrawTalkChara(g, center + 102, -4, TalkData::TYPE_OPERATOR, 0, 0);
    DrawPlatformKnowledgeBox(g, center - 39, -27);
  }

  PlatformData* platform_ = nullptr;
};

Ref<SubForm> NewSubFormPlatformDevelopMenu() { return New<SubFormPlatformDevelopMenu>(); }
