/*
 * Builds one page per platform found so far and draws the chosen page as a card with figures,
 * neighbours and notices. ForFoundPlatforms fills the pages and their two ranks once, and the
 * drawing methods then read the platform's live numbers through platform_. Almost everything
 * branches on IsAvailable: an open platform shows its ages, its companies and the cost of
 * planning, a closed one its contract terms and the cost of the contract. Draw paints the still
 * parts from the card down to the bottom text, while the balloon and the command button are
 * separate calls that belong on top of it.
 */
#include "game/subforms/planning/PlatformPage.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/CursorFrame.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResWindow.h"

namespace {

// The strip of icons, the time bar and the bottom text are all laid out from the centre at 120.
// Icons sit with their middle on 136, which is also the middle of the cursor frame, 24 high from
// 124.
constexpr int PAGE_CENTER = 120, PAGE_STRIP_Y = 136;
constexpr int PAGE_CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

bool IsOwnPlatform(const PlatformData& platform) { return platform.Check(PlatformData::FLAG_MY_COMPANY); }
// The own platform counts as open without any contract. Pages and the small icons of the strip
// share this test, so a platform can't look open in one and closed in the other.
bool IsOpenPlatform(const PlatformData& platform) { return IsOwnPlatform(platform) || platform.IsContracted(); }

}  // namespace

Array<PlatformPage> PlatformPage::ForFoundPlatforms() {
  Array<PlatformPage> pages;
  for (PlatformData* platform : DataManager::GetInstance()->platformData_) {
    if (!platform->IsFind()) continue;
    // This reference is used only within the round that made it, because adding the next page may
    // move the earlier ones.
    PlatformPage& page = pages.emplace_back();
    page.platform_ = platform;
    for (const Ref<Company>& company : AppData::GetInstance()->companyList_) {
      if (company->platformId_ == platform->id_) page.companies_.push_back(company);
    }
  }

  // Ties keep the order of the ranking before.
  Array<PlatformPage*> ranking;
  // Pointers are collected only now that the array has stopped growing. Sorting them instead of
  // the pages leaves the pages in table order.
  for (PlatformPage& page : pages) ranking.push_back(&page);
  // Most users first. Equal numbers still get ranks of their own: users of 500, 900 and 500 give
  // the ranks 2, 1 and 3, the earlier page winning the tie.
  std::ranges::stable_sort(ranking, std::greater(), [](auto* page) { return page->platform_->GetUsersNum(); });
  for (int i = 0; i < ranking.Length(); ++i) ranking[i]->usersRank_ = i + 1;
  // This sort starts from the order by users, so users decide between equal company counts. If
  // those three pages have 4, 4 and 7 companies, the third gets rank 1, the second rank 2 for its
  // 900 users, and the first rank 3.
  std::ranges::stable_sort(ranking, std::greater(), [](auto* page) { return page->platform_->GetCompaniesNum(); });
  for (int i = 0; i < ranking.Length(); ++i) ranking[i]->companiesRank_ = i + 1;
  return pages;
}

bool PlatformPage::IsAvailable() const { return IsOpenPlatform(*platform_); }

void PlatformPage::Draw(Graphics& g, int frame) const {
  DrawCard(g);
  // Both panels take the same place to the right of the card, so exactly one of them is drawn.
  IsAvailable() ? DrawAges(g) : DrawTerms(g);
  DrawIconStrip(g, frame);
  DrawFigures(g);
  if (platform_->id_ == AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM]) DrawLastTimeTag(g, 113, 46);
  DrawPlanningTime(g);
  DrawNotices(g);
}

// The card and the panel beside it

void PlatformPage::DrawCard(Graphics& g) const {
  g.DrawRect2(15, 46, 97, 75, AppData::Rgb(166, 166, 166));
  g.DrawRect2(16, 47, 95, 73, AppData::Rgb(231, 231, 231));
  AppData::FillRect(g, 17, 48, 93, 55, AppData::Rgb(180, 232, 247), AppData::Rgb(112, 205, 243), 2);
  g.FillRect(17, 103, 93, 1, AppData::Rgb(77, 171, 157));
  g.FillRect(17, 104, 93, 15, AppData::Rgb(95, 212, 194));
  g.SetColor(0, 56, 30);
  g.DrawText(platform_->GetName(), 17, 111, 93, PAGE_CENTERED);
  // The shade covers the three fills above (55 + 1 + 15 = 71 high) together with the name. It
  // comes before the icon and the figure, so these keep their full brightness on a closed
  // platform.
  if (!IsAvailable()) Lib::FillRectAlpha(g, 17, 48, 93, 71, Lib::BLACK, 64);

  platform_->DrawIcon(g, 63, 78);
  // The own platform has the operator standing here, any other one the figure given by its
  // managerChara_.
  if (IsOwnPlatform(*platform_)) {
    DrawTalkChara(g, 31, 103, TalkData::TYPE_OPERATOR, 0, Graphics::FLIP_HORIZONTAL);
  } else {
    Staff::DrawStaff(g, 31, 103, RESHUMAN_SEB_WAIT_RIGHT, platform_->managerChara_);
  }
}

// Shows one of three states: own platform, contract with its intimacy as meter and number, or no
// contract. The whole balloon bobs through y, so everything inside it has to be placed from y as
// well.
void PlatformPage::DrawBalloon(Graphics& g, int frame) const {
  constexpr int X = 7, TAIL = 26, METER_W = 30;
  const int y = 73 + GetBalloonBob(frame);
  if (IsOwnPlatform(*platform_)) {
    DrawFukidashi3(g, AppData::LT("自社"), X, y, -10, Graphics::ANCHOR_CENTER, Graphics::FLIP_HORIZONTAL, TAIL);
  } else if (platform_->IsContracted()) {
    // The meter starts further right where the translated label needs more room.
    const int meterX = MyFormBase::En() ? 47 : MyFormBase::Ko() ? 32 : MyFormBase::Ch() ? 42 : 37;
    const std::string label = AppData::LT("親密");
    // Taking the label's width off makes label and addition come to meterX + 6 together, so the
    // balloon ends at the meter whatever the label measures. With meterX 37 and a label 20 wide,
    // addWidth is 67 - 7 - 17 - 20 = 23.
    const int addWidth = meterX + METER_W - X - 17 - g.StringWidth(label);
    DrawFukidashi3(g, label, X, y, addWidth, Graphics::ANCHOR_LEFT, Graphics::FLIP_HORIZONTAL, TAIL);
    AppData::DrawHorizontalMeter(g, RESCOM_SEB_HP_GAUGE, meterX, y - 25, platform_->intimacy_);
    AppData::DrawNumImage(g, platform_->intimacy_, RESCOM_SEB_NUM_MINI, meterX + 27, y - 19, Graphics::ANCHOR_RIGHT);
  } else {
    // The balloon is sized from the sprite that goes into it, so a sprite of another width needs
    // no change here.
    const int width = CommonSprite(RESCOM_SEB_NO_CONTRACT).W;
    DrawFukidashi3(g, "", X, y, width - 10, Graphics::ANCHOR_LEFT, Graphics::FLIP_HORIZONTAL, TAIL);
    CommonSet()->DrawSebAnchor(g, X + 6, y - 19, RESCOM_SEB_NO_CONTRACT, Graphics::ANCHOR_MIDDLE);
  }
}

// One sprite holds all headings: its first frames are the genders, and the age groups follow,
// hence GENDERS + group below. Rows are 11 apart, so group 1 has its label at 75 and its gauges at
// 76.
void PlatformPage::DrawAges(Graphics& g) const {
  constexpr int GENDERS = PlatformData::AGE_GROUP_GENDER_END;
  DrawBox(g, 112, 46, 113, 75, AppData::Rgb(79, 67, 13), AppData::Rgb(33, 88, 110));
  for (int gender = 0; gender < GENDERS; ++gender) {
    CommonSet()->DrawSeb(g, 174 + 31 * gender, 50, RESCOM_SEB_AGE_STR, gender);
  }
  for (int group = 0; group < PlatformData::AGE_GROUP_END; ++group) {
    CommonSet()->DrawSeb(g, 123, 64 + 11 * group, RESCOM_SEB_AGE_STR, GENDERS + group);
    for (int gender = 0; gender < GENDERS; ++gender) {
      AppData::DrawAgeGauge(g, platform_->GetAgeRatio()[group][gender], gender, 166 + 30 * gender, 65 + 11 * group);
    }
  }
}

void PlatformPage::DrawTerms(Graphics& g) const {
  constexpr int MOST_TERMS = 2;
  // The box ends at 121 and has room for two terms, whose bands end at 88 and 120. Further terms
  // aren't shown.
  const int terms = std::min(platform_->GetTermsNum(), MOST_TERMS);
  AppData::DrawGradationBox2(g, 112, 46, 122, 75, AppData::Rgb(110, 110, 110), {255, 255, 255}, {185, 200, 255});
  // Without terms the heading moves down from 47 to 61, closer to the single band that says anyone
  // will do.
  g.DrawString(AppData::LT("契約条件"), 173, terms == 0 ? 61 : 47, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  for (int index = 0; index < terms; ++index) DrawTerm(g, index);
  if (terms > 0) return;
  g.FillRect(113, 81, 120, 16, AppData::Rgb(73, 212, 255));
  g.DrawString(AppData::LT("誰でもOKです。"), 173, 83, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
}

void PlatformPage::DrawTerm(Graphics& g, int index) const {
  constexpr int MET = 1, NOT_MET = 3;
  // The first value of a term is its type, which also indexes TERM_NAMES. The name stands at y,
  // and the band with mark and value 13 below it.
  const int type = platform_->GetTerm(index)[0], y = 59 + 32 * index, bandY = y + 13;
  g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
  g.DrawString(AppData::LT(PlatformData::TERM_NAMES[type]), 115, y);
  g.FillRect(113, bandY, 120, 16, AppData::Rgb(73, 212, 255));
  CommonSet()->DrawSeb(g, 111, bandY, RESCOM_SEB_EVAL, platform_->CheckTerm(index) ? MET : NOT_MET);

  const std::string value = platform_->GetTermValueStr(index);
  g.DrawString(value, 230, bandY + 2, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_BLACK);
  if (type != PlatformData::TERM_TYPE_BEST_PROCEEDS) return;
  // Only proceeds are an amount of money. The coin is placed from the measured value, so it stays
  // just left of it at any number of digits.
  CommonSet()->DrawSebAnchor(g, 229 - g.StringWidth(value), bandY + 1, RESCOM_SEB_ROLL_MONEY, 0,
                             Graphics::ANCHOR_RIGHT);
}

// The platform among its neighbours in the table, found or not

void PlatformPage::DrawIconStrip(Graphics& g, int frame) const {
  constexpr int NEIGHBOURS = 3, PITCH = 28;
  const Table<PlatformData>& all = DataManager::GetInstance()->platformData_;
  const auto neighbour = [&](int step) {
    // The strip wraps around the table, with id_ serving as index. Adding three whole lengths
    // keeps the sum from going negative even in a tiny table: with 10 platforms, id 1 and step -3
    // give 28 % 10 = 8, and with 2 platforms, id 0 and step -3 give 3 % 2 = 1.
    return all[(platform_->id_ + step + NEIGHBOURS * all.Length()) % all.Length()];
  };
  for (int step = -NEIGHBOURS; step <= NEIGHBOURS; ++step)
    DrawSmallIcon(g, *neighbour(step), PAGE_CENTER + PITCH * step);
  // The cursor goes over the icons but under the marks. The marks need a loop of their own for
  // that, and no later icon can cover them this way.
  DrawCursorFrame(g, PAGE_CENTER - 12, 124, 24, 24, frame, false);
  for (int step = -NEIGHBOURS; step <= NEIGHBOURS; ++step) {
    DrawIconMark(g, *neighbour(step), PAGE_CENTER + PITCH * step, frame);
  }
}

void PlatformPage::DrawSmallIcon(Graphics& g, const PlatformData& platform, int x) {
  constexpr int SCALE = 50;
  platform.DrawScaledIcon(g, x, PAGE_STRIP_Y, SCALE);
  // Closed and unknown platforms get a second pass over the icon, with 128 for a found one and 32
  // for one not found yet, so the two can be told apart. The guard's block ends before the
  // question mark, which is drawn in the normal mode.
  if (!platform.IsFind() || !IsOpenPlatform(platform)) {
    const RenderModeGuard dark(g, Graphics::OP_REPL, platform.IsFind() ? 128 : 32, 255);
    platform.DrawScaledIcon(g, x, PAGE_STRIP_Y, SCALE);
  }
  if (!platform.IsFind())
    CommonSet()->DrawSebAnchor(g, x + 1, PAGE_STRIP_Y + 1, RESCOM_SEB_QUESTION_SMALL, PAGE_CENTERED);
}

void PlatformPage::DrawIconMark(Graphics& g, const PlatformData& platform, int x, int frame) {
  // A platform not found yet gives away neither a festival nor its being new.
  if (!platform.IsFind()) return;
  // A wanted festival takes precedence over the mark for new, as both use the same spot. Its mark
  // moves between 122 and 123 every 10 frames.
  if (FestivalManager::GetInstance()->GetWantedFestivalData(platform.id_)) {
    AppData::GetInstance()->resWindow_->DrawSebAnchor(g, x, 122 + frame / 10 % 2, RESWINDOW_SEB_FESTIVAL_MARK,
                                                      Graphics::ANCHOR_CENTER);
  } else if (platform.new_) {
    CommonSet()->DrawSebAnchor(g, x, 122, RESCOM_SEB_MENU_NEW, Graphics::ANCHOR_CENTER);
  }
}

// Members, costs and time

void PlatformPage::DrawFigures(Graphics& g) const {
  constexpr int ROW = 16;
  const bool isOpen = IsAvailable();
  AppData::DrawInfoBar(g, -2, 151, 244, 86, isOpen ? AppData::INFO_BAR_COLOR_BLUE : AppData::INFO_BAR_COLOR_BLUE4);

  // An open platform has three rows, at 157, 173 and 189. A closed one leaves out the companies
  // and starts lower, with rows at 163 and 179.
  int y = isOpen ? 157 : 163;
  DrawRankedLabel(g, "会員数", usersRank_, y);
  AppData::DrawNumImage(g, AppData::GetPeopleNumberString(platform_->GetUsersNum()), RESCOM_SEB_NUM3, 230, y + 1, 0,
                        Graphics::ANCHOR_RIGHT, AppData::WITH_COMMAS);
  if (isOpen) {
    y += ROW;
    DrawRankedLabel(g, "参加企業", companiesRank_, y);
    g.DrawString(AppData::LT("<0>社", platform_->GetCompaniesNum()), 214, y, Graphics::ANCHOR_RIGHT,
                 AppData::DEF_COLOR_WHITE);
  }
  y += ROW;
  const std::string label = AppData::LT("費用");
  g.DrawString(label, 53, y, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
  // The coin follows the measured label, whose width changes with the language.
  CommonSet()->DrawSeb(g, 56 + g.StringWidth(label), y - 1, RESCOM_SEB_ROLL_MONEY, 0);
  // The price belongs to what the command button offers: planning on an open platform, the
  // contract on a closed one.
  AppData::DrawPrice(g, isOpen ? platform_->GetPlanningCost() : platform_->GetCost(), 214, y + 1,
                     Graphics::ANCHOR_RIGHT);
}

// Callers pass the untranslated label, and it is translated here. The rank has a field of 27
// within its frame.
void PlatformPage::DrawRankedLabel(Graphics& g, std::string_view label, int rank, int y) {
  CommonSet()->DrawSeb(g, 20, y - 1, RESCOM_SEB_RANK_FRAME);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawText(AppData::LT("<0>位", rank), 22, y, 27,
             MyFormBase::En() ? Graphics::ANCHOR_CENTER : Graphics::ANCHOR_RIGHT);
  g.DrawString(AppData::LT(label), 53, y);
}

// The caption follows IsAvailable, as the cost in DrawFigures does. The button lies on the bar
// painted there, so it has to be drawn after Draw.
void PlatformPage::DrawCommand(Graphics& g, int index, bool touch) const {
  DrawMeetingButton(g, AppData::LT(IsAvailable() ? "開発スタート" : "契約する"), 128, 206, 90, index, true, true,
                    touch);
}

void PlatformPage::DrawPlanningTime(Graphics& g) const {
  constexpr int Y = 238, MIDDLE = 248;
  // The two fills, 65 and 123 wide, meet at 91 and together make up the 188 of the frame around
  // them.
  g.FillRect(PAGE_CENTER - 94, Y, 65, 19, AppData::Rgb(20, 97, 144));
  g.FillRect(PAGE_CENTER - 29, Y, 123, 19, AppData::Rgb(89, 219, 255));
  g.DrawRect2(PAGE_CENTER - 94, Y, 188, 19, AppData::Rgb(20, 97, 144));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawString(AppData::LT("企画"), PAGE_CENTER - 62, MIDDLE, PAGE_CENTERED);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawString(AppData::LT("所要時間"), PAGE_CENTER - 20, MIDDLE, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
  g.DrawString(AppData::LT("<0>分", platform_->planningTime_), PAGE_CENTER + 86, MIDDLE,
               Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void PlatformPage::DrawNotices(Graphics& g) const {
  const GameView& view = *GameView::GetInstance();
  const int viewW = view.GetGameWidth(), viewH = view.GetGameHeight(), keyW = view.GetSideSoftWidth();
  if (const FestivalData* festival = FestivalManager::GetInstance()->GetWantedFestivalData(platform_->id_)) {
    // The banner belongs to the bottom edge of the whole view, not to the page, and leaves keyW
    // free at both sides. The guard ends with this block, so the text box below counts from the
    // page again.
    const AbsoluteOriginGuard origin(g, 0, 0);
    Lib::FillRectAlpha(g, 0, viewH - 20, viewW, 20, AppData::Rgb(92, 201, 219), 192);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(AppData::LT("おまつり参加募集!"), keyW + 12, viewH - 9, AppData::Rgb(42, 118, 131),
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(festival->GetStrTimeToDeadLineStr(), viewW - keyW - 11, viewH - 9, AppData::DEF_COLOR_WHITE,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
  }
  constexpr int TEXT_Y = 258, WIDTH = 2 * PAGE_CENTER;
  const Player& player = *AppData::GetInstance()->player_;
  // Too little money on a contracted platform replaces the usual hint, since planning is possible
  // all the same. The own platform always gets the usual hint, and a closed one gets no text at
  // all.
  if (platform_->IsContracted() && player.GetMoney() < platform_->GetPlanningCost()) {
    DrawBottomTextBox(g, AppData::LT("赤字でも開発できます。"), TEXT_Y, WIDTH, AppData::DEF_COLOR_RED2);
  } else if (IsAvailable()) {
    const std::string text =
        AppData::LT(player.IsSelling() ? "企画が届くのは、販売のあとです" : "光った年代のファンが買います");
    DrawBottomTextBox(g, text, TEXT_Y, WIDTH, AppData::DEF_COLOR_BLACK);
  }
}
