/*
 * Offers two actions for one plan: take it into development, or move it into the stock,
 * respectively delete it from there. An update reads the answer to an earlier question, then
 * closes if the plan has left the stock, and only then looks at the keys. Stocking and deleting
 * end in CloseWithNewList, whose result tells the list below to rebuild. Adopting instead stores
 * the plan as the current one and pushes the next form on top, so this menu remains underneath.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/ProposalCard.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"

/// What to do with one plan: take it, or put it into the stock or out of it. The result is 1 when a list has changed.
class SubFormProposalSelectMenu final : public SubForm {
 public:
  SubFormProposalSelectMenu(const Ref<Proposal>& proposal, bool fromStock)
      : SubForm(TYPE_PROPOSAL_SELECT_MENU), proposal_(proposal), fromStock_(fromStock) {}

 private:
  enum Button : int { BUTTON_ADOPT, BUTTON_STOCK, BUTTONS_NUM };
  static constexpr int LIST_CHANGED = 1;
  static constexpr int HIGH_BOOM = 4, HIGH_RANK = 3;  // from which on the assistant remarks on them
  static constexpr int WIDTH = 230, HEIGHT = 181, CENTER = WIDTH / 2, BANNER_H = 53;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  // page_ is the special development type: the banner shows its name, and Adopt writes it into the
  // plan.
  void InitMode() override { page_ = Proposal::SPECIAL_DEVELOP_TREASURE_FEVER; }
  void UpdateMode() override { UpdateProposalSelectMenu(); }
  void DrawMode(Graphics& g) override { DrawProposalSelectMenu(g); }

  Player& Company() const { return *apdat_->player_; }
  const IdeaData& Genre() const { return *proposal_->GetGenre(); }
  bool IsSpecial() const { return proposal_->Check(Proposal::FLAG_SPECIAL_DEVELOP); }
  bool IsFestival() const { return proposal_->Check(Proposal::FLAG_FESTIVAL_DEVELOP); }

  void UpdateProposalSelectMenu() {
    StepSelection(*canvas_, select_, BUTTONS_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    // Taken out of dialog_ so that an answer counts once. What a yes means follows from
    // fromStock_: for a fresh plan it is leave to stock it, for a stocked one leave to delete it.
    const Ref<SubForm> question = std::exchange(dialog_, nullptr);
    if (question && question->GetResult() == AppData::YES) {
      if (!fromStock_) return PutIntoStock();
      // There is no return here, since the check below finds the plan gone and closes the menu.
      Company().RemoveProposalStock(proposal_);
    }
    // A list that was opened further up may have deleted it, too.
    if (fromStock_ && !Company().proposalStock_.Contains(proposal_)) {
      CloseWithNewList();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (select_ == BUTTON_ADOPT) return Adopt();
      fromStock_ ? AskToDelete() : TryToStock();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  // Only asks; the deletion happens in UpdateProposalSelectMenu after a yes. The stock has to hold
  // at least two plans, so this menu can't empty it.
  void AskToDelete() {
    if (Company().GetProposalStocksNum() > 1) {
      Push(LT("この企画書をｽﾄｯｸから削除します。\nよろしいですか？"), LT("はい\tいいえ"));
    } else {
      Push(LT("最後の１つは削除できません。"));
    }
  }

  /// Null when the plan can be stocked.
  const char* FindStockRefusal() const {
    // The first reason that applies is the one shown. The list may also hold plans that count as
    // stock, so only the fresh ones are counted.
    const auto isFresh = [](const Ref<Proposal>& proposal) { return !proposal->IsStock(); };
    const auto isSequel = [](const Ref<Proposal>& proposal) { return proposal->IsSeries(); };
    // One fresh plan has to remain: of two, the first can be stocked and the second is then
    // refused.
    if (std::ranges::count_if(Company().proposalList_.Elements(), isFresh) < 2)
      return "最後の１つは\nストックできません。";
    if (Company().GetProposalStocksNum() >= Company().GetProposalStockMaxNum()) return "ストックの空きがありません。";
    // The stock takes a single sequel, however much room is left.
    if (isSequel(proposal_) && std::ranges::any_of(Company().proposalStock_.Elements(), isSequel)) {
      return "続編は、1つだけ保存できます";
    }
    return nullptr;
  }

  void TryToStock() {
    if (const char* refusal = FindStockRefusal()) {
      Push(LT(refusal));
    } else if (IsSpecial() || IsFestival()) {
      Push(LT("ストックすると、ふつうの\n企画になります。\nよろしいですか？"), LT("はい\tいいえ"), AppData::NO);
    } else {
      PutIntoStock();
    }
  }

  // Expects that FindStockRefusal found nothing, as it doesn't check again. The plan gets the last
  // used platform, which DrawStage shows once it is in stock, and loses its special type.
  void PutIntoStock() {
    proposal_->platformId_ = apdat_->save_->ints[AppData::SAVEI_LAST_PLATFORM];
    if (IsSpecial()) {
      proposal_->BitOff(Proposal::FLAG_SPECIAL_DEVELOP);
      proposal_->specialDevelopType_ = -1;
    } else {
      // An ordinary plan comes through here too, and clearing a flag it doesn't have changes
      // nothing.
      proposal_->BitOff(Proposal::FLAG_FESTIVAL_DEVELOP);
    }
    Company().proposalList_.RemoveElement(proposal_);
    Company().AddProposalStock(proposal_);
    StartEvent(EventIds::EV_FIRST_STOCK);
    CloseWithNewList();
  }

  // The value given to Pop is what SubFormProposalSelect reads as its sign to rebuild, so every
  // change to a list has to leave through here.
  void CloseWithNewList() {
    ReserveAutoSave();
    Pop(LIST_CHANGED);
  }

  // The checks come before anything is written, so a refusal leaves the plan and the current
  // proposal as they were. The cost of a special development is only compared with the money here,
  // not deducted.
  void Adopt() {
    // A genre in limited supply needs at least one piece left; an infinite one passes whatever its
    // number.
    if (!Genre().IsInfinity() && Genre().GetNum() == 0) {
      Push(LT("<0>を持っていません", Genre().name_));
      return;
    }
    if (IsSpecial()) {
      const std::int64_t cost = proposal_->GetSpecialDevelopCost();
      if (!Company().CheckMoney(cost)) return StartEventNoMoney(cost);
      proposal_->specialDevelopType_ = page_;
    }
    apdat_->proposal_ = proposal_;
    Advise();
    Push(CreateProposalDecide(fromStock_));
  }

  // One remark at most out of the first three, in order of weight: missing stamina hides a boom,
  // and a boom hides a high rank. The sequel remark comes on top. Low stamina is only mentioned
  // and doesn't stop the adoption.
  void Advise() const {
    if (Company().GetStamina() < proposal_->GetStaminaCost()) {
      StartEvent(EventIds::EV_STAMINA_OVER_SELECT);
    } else if (Genre().GetBoom() >= HIGH_BOOM) {
      StartEvent(EventIds::EV_BOOM_HIGH_SELECT);
    } else if (Genre().GetRank() >= HIGH_RANK) {
      StartEvent(EventIds::EV_IDEA_OVER_3_STARS_SELECT);
    }
    if (proposal_->IsSeries()) StartEvent(EventIds::EV_SERIES_PROPOSAL_SELECT);
  }

  void DrawProposalSelectMenu(Graphics& g) {
    // The panel sits in the middle but never higher than 53, the room the banner needs above it.
    // With a view height of 240 the middle would be 29, so 53 is used; with 320 it is 69.
    g.SetOrigin((VIEW_W - WIDTH) / 2, std::max((VIEW_H - HEIGHT) / 2, BANNER_H));
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 23);
    // A plan with both flags is shown as special.
    if (IsSpecial() || IsFestival()) {
      apdat_->resCom_->DrawSeb(g, -5, -BANNER_H, RESCOM_SEB_SPECIAL_BANNER);
      IsSpecial() ? DrawSpecialBanner(g) : DrawFestivalBanner(g);
      DrawStockNote(g, LT("ｽﾄｯｸすると<0>効果は消えます。", LT(IsSpecial() ? "ｽﾍﾟｼｬﾙ" : "まつり")));
    } else {
      g.DrawString(LT("企画書の選択"), CENTER, 11, CENTERED, AppData::DEF_COLOR_WHITE);
      if (!fromStock_) DrawStockNote(g, LT("ほかはストックしないと消えます。"));
    }
    DrawStage(g);
    AppData::DrawInfoBar(g, 0, 115, WIDTH, 66);
    DrawEntry(g, BUTTON_STOCK, fromStock_ ? "ｽﾄｯｸから削除する" : "ストックしておく");
    DrawEntry(g, BUTTON_ADOPT, "これにする");
  }

  static void DrawStockNote(Graphics& g, std::string_view text) {
    DrawBox(g, 11, 190, 209, 34, AppData::Rgb(127, 127, 127), AppData::Rgb(47, 47, 47));
    g.SetColor(225, 223, 255);
    g.DrawText(text, 13, 207, 205, CENTERED);
  }

  static void DrawBannerHeading(Graphics& g, std::string_view text) {
    g.SetColor(251, 225, 191);
    g.DrawStringBold(LT(text), CENTER, -37, AppData::Rgb(134, 97, 5), Graphics::ANCHOR_CENTER);
  }

  static void DrawBannerLine(Graphics& g, std::string_view text, int y) {
    g.SetColor(255, 252, 16);
    g.DrawStringBold(LT(text), CENTER, y, AppData::Rgb(107, 5, 5), Graphics::ANCHOR_CENTER);
  }

  void DrawSpecialBanner(Graphics& g) const {
    constexpr int OUTLINE = AppData::Rgb(133, 38, 9), ANCHOR = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    DrawBannerLine(g, Proposal::SPECIAL_DEVELOP_STRS.at(page_), -20);
    // Set after the type name is drawn, so that only the texts from here on use the small font.
    const FontGuard small(g, 10);
    DrawBannerHeading(g, "チャレンジ開発!  (1日1回)");
    Genre().DrawIcon(g, 43, -5);
    apdat_->resDevelop_->DrawSeb(g, 133, -5, RESDEVELOP_SEB_BUG_BACK);
    apdat_->resDevelop_->DrawSebAnchor(g, 145, -4, RESDEVELOP_SEB_BUG, Graphics::ANCHOR_CENTER);
    g.SetColor(251, 234, 205);
    g.DrawStringBold(LT("ｱｲﾃﾞｱ強化"), 67, 8, OUTLINE, ANCHOR);
    g.DrawStringBold("UP", 160, 8, OUTLINE, ANCHOR);
  }

  static void DrawFestivalBanner(Graphics& g) {
    DrawBannerHeading(g, "おまつり開発");
    DrawBannerLine(g, "レア宝箱が出現するかも!?", -16);
    DrawBannerLine(g, "挑戦してみよう!", 2);
  }

  void DrawStage(Graphics& g) const {
    // The origin lies at the panel's corner, so its negative is the screen's left edge and the
    // stripes run across the full width.
    const int left = -g.GetOriginX(), cardX = CENTER - PROPOSAL_BOX_W / 2;
    g.FillRect(left, 27, VIEW_W, 83, AppData::Rgb(229, 187, 135));
    g.FillRect(left, 29, VIEW_W, 79, AppData::Rgb(255, 240, 146));
    AppData::FillRect(g, left, 31, VIEW_W, 75, AppData::Rgb(255, 255, 254), AppData::Rgb(255, 251, 179), 2);
    DrawProposalBox(g, cardX, 39, *proposal_, frame_);
    DrawSpecialProposalMark(g, cardX, 40, *proposal_, frame_);
    if (IsSpecial()) DrawSpecialCost(g);
    // Fresh plans show no platform, and -1 stands for none, which must not be used as an index.
    if (fromStock_ && proposal_->platformId_ != -1) {
      const PlatformData& platform = *dataMan_->platformData_[proposal_->platformId_];
      platform.DrawScaledIcon(g, 81, 95, 50);
      g.SetColor(83, 85, 88);
      g.DrawText(LT("<0>向け", platform.GetName()), 97, 92, 104);
    }
    Company().DrawAvatar(g, 28, 107);
    DrawTalkChara(g, 212, 107, TalkData::TYPE_OPERATOR, 0, 0);
  }

  // Centres icon and number as one piece, with 22 for the icon and its gap. A number 40 wide gives
  // half = 31: the icon starts at 84, and the number fills 106 to 146.
  void DrawSpecialCost(Graphics& g) const {
    const std::int64_t cost = proposal_->GetSpecialDevelopCost();
    const int half = (AppData::NumImageWidth(cost, RESCOM_SEB_NUM4) + 22) / 2;
    apdat_->resCom_->DrawSeb(g, CENTER - half, 88, RESCOM_SEB_ROLL_MONEY, 0);
    AppData::DrawPrice(g, cost, CENTER + half, 90, Graphics::ANCHOR_RIGHT);
  }

  void DrawEntry(Graphics& g, int button, std::string_view caption) const {
    constexpr int X = 12, W = 207, H = 26;
    // Adopt lies at 121 and stock at 150, which leaves 3 between the two buttons of height 26.
    const int y = 121 + 29 * button;
    const bool isSelected = button == select_;
    const int outline = isSelected ? AppData::COLOR_SELECT_DEVELOP_MENU_STR_BORDER : AppData::DEF_COLOR_WHITE;
    DrawMenuButton(g, X, y, W, H, isSelected);
    g.SetColor(isSelected ? AppData::COLOR_SELECT_DEVELOP_MENU_STR : AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(LT(caption), CENTER, y + H / 2, outline, CENTERED);
    if (button == BUTTON_STOCK) {
      const std::string use =
          std::to_string(Company().GetProposalStocksNum()) + "/" + std::to_string(Company().GetProposalStockMaxNum());
      g.DrawStringBold(use, 21, y + H / 2, outline, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    }
    if (isSelected) DrawCursorRect(g, X, y, W - 1, H - 1);
    GameView::AddTouch(g, GameView::ID_LIST, X, y, W, H, GameView::VALUE_SELECT | button,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  // Holding a reference of its own keeps the plan alive while it is out of one list and not yet in
  // the other.
  const Ref<Proposal> proposal_;
  const bool fromStock_;
};

Ref<SubForm> SubFormFactories::CreateProposalSelectMenu(const Ref<Proposal>& proposal, bool fromStockDevelop) {
  return New<SubFormProposalSelectMenu>(proposal, fromStockDevelop);
}
