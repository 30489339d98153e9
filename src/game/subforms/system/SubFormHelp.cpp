/*
 * Explains the game in one of two ways, chosen by HasAppPage: a prompt that opens the web page, or
 * a handbook built from the help texts. InitHelp reads the tips for the handbook alone, and
 * UpdateHelp then moves the scene and passes the select key to the browser or to Leaf. page_
 * steers the handbook: 0 is the contents, where select_ marks a chapter, and page n shows tips_[n
 * - 1]. Both ways share the animated scene.
 */
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "game/data/MyConfig.h"
#include "game/data/tables/DataManager.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// The way to the web page that explains the game, or without a site a handbook: page_ 0 lists its chapters, each other
/// one has a tip. Below walk passers-by.
class SubFormHelp final : public SubForm {
 public:
  SubFormHelp() : SubForm(TYPE_MANUAL) {}

 private:
  static constexpr int STILL_FRAMES = 5, RISE_FRAMES = 20, RISE = 28, DOUBLE_CLICK_FRAMES = 10;
  static constexpr int WALK_START_X = -30, WALK_END_X = 172;
  static constexpr int WINDOW_W = 186, WINDOW_H = 172, CENTER_X = 93, SCENE_X = 12, SCENE_W = 162, SCENE_H = 54;
  // DrawContents puts chapter / CHAPTER_ROWS in the column, so twelve chapters fit. A thirteenth
  // would start a third column, outside the box.
  static constexpr int CHAPTER_ROWS = 6;  // in each of the two columns
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;

  struct Translation {
    std::string_view languagePrefix, pageSuffix;
  };
  struct Tip {
    std::string chapter, text;
  };
  struct Chapter {
    std::string name;
    // The page of the chapter's first tip, counted from 1 because page 0 is the contents.
    int page;
  };
  // The first match wins, so "zh-cn" has to stand before the shorter "zh", which would match it
  // too.
  static constexpr Translation TRANSLATIONS[] = {{"zh-cn", "_sc"}, {"zh", "_tc"}, {"ko", "_kr"}};

  void InitMode() override { InitHelp(); }
  void UpdateMode() override { UpdateHelp(); }
  void DrawMode(Graphics& g) override { DrawHelp(g); }

  void InitHelp() {
    sceneY_ = 0;
    // Starts below zero, so the scene rests for a few frames before UpdateHelp lifts it.
    riseFrame_ = -STILL_FRAMES;
    walkers_ = GetExtrasVector();
    if (HasAppPage()) return;
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    ReadTips();
  }

  // Splits each line at its first tab into chapter and text. A line without a tab serves as both,
  // because npos + 1 wraps to 0.
  void ReadTips() {
    tips_.clear();
    chapters_.clear();
    for (const std::string& line : dataMan_->helpTexts_) {
      const std::size_t tab = line.find('\t');
      tips_.push_back({line.substr(0, tab), line.substr(tab + 1)});
      const std::string& chapter = tips_.back().chapter;
      // Lines of a chapter must stand together, as a name is compared with the last chapter alone.
      // The tip is already added, so the length is its page: for tips of A, A and B, A starts at
      // page 1 and B at page 3.
      if (chapters_.empty() || chapters_.back().name != chapter) chapters_.push_back({chapter, tips_.Length()});
    }
  }

  void UpdateHelp() {
    CommonSeb(RESCOM_SEB_FINGER_L).Frame();
    sceneY_ = Graph::Easing(0, -RISE, RISE_FRAMES, riseFrame_, 80);
    riseFrame_ = std::min(riseFrame_ + 1, RISE_FRAMES);
    for (const Ref<Staff>& walker : walkers_) {
      walker->x_ += walker->vx_;
      // Walkers are brought back at the right edge alone, so vx_ has to be positive. Both ends lie
      // outside the clipped scene, which hides the jump.
      if (walker->x_ > WALK_END_X) walker->x_ = WALK_START_X;
    }
    AdvanceFigures(walkers_);

    const bool isSelected = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (HasAppPage()) {
      if (isSelected) canvas_->OpenBrowser(HowToPage() + ".html");
    } else {
      Leaf(isSelected);
    }
    if (AppData::IsPushSoftLabel(AppData::SOFT_KIYAKU)) Push(New<BillingForm>(BillingForm::TYPE_MARKET_NOTES));
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) GoBack();
    ++frame_;
  }

  // From a tip this leads to the contents, and from there out of the screen.
  void GoBack() {
    if (page_ == 0) return static_cast<void>(Pop());
    page_ = 0;
  }

  void Leaf(bool isSelected) {
    if (page_ == 0) return ChooseChapter(isSelected);
    // One more than the tips, for the contents. With 5 tips a click on page 5 gives 6 % 6 = 0 and
    // so returns to the contents.
    const int pages = tips_.Length() + 1;
    // The second click of a double click on a chapter doesn't turn its first page.
    if (isSelected && frame_ - chapterFrame_ > DOUBLE_CLICK_FRAMES) page_ = (page_ + 1) % pages;
    StepSelection(*canvas_, page_, pages, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
  }

  // Needs at least one chapter, since it indexes the list and divides by its length.
  void ChooseChapter(bool isSelected) {
    if (isSelected) {
      page_ = chapters_[select_].page;
      // Remembered for Leaf, which ignores another select within DOUBLE_CLICK_FRAMES of this one.
      chapterFrame_ = frame_;
      return;
    }
    StepSelection(*canvas_, select_, chapters_.Length(), Canvas::KEY_UP, Canvas::KEY_DOWN);
    const bool changesColumn = canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT);
    // Adding a column's rows leads to the same row of the other column, and the modulo leads back:
    // with twelve chapters, 2 goes to 8 and then to 2 again.
    if (changesColumn) select_ = (select_ + CHAPTER_ROWS) % chapters_.Length();
  }

  // Gives the address without ".html", which UpdateHelp adds. The code is lowered first because
  // the prefixes are in lower case: "ko-KR" gets "_kr", "zh-TW" gets "_tc", and a language outside
  // the table "_en".
  static std::string HowToPage() {
    if (Jp()) return MyConfig::URL_HOWTO();
    const std::string language = StringEx::ToLowerCase(Language::GetLanguageCode());
    for (const auto& [prefix, suffix] : TRANSLATIONS) {
      if (language.starts_with(prefix)) return MyConfig::URL_HOWTO_EN().append(suffix);
    }
    return MyConfig::URL_HOWTO_EN() + "_en";
  }

  // The contents page gets no general touch area, because a press there must come from one of its
  // rows.
  void DrawHelp(Graphics& g) const {
    // First, so that the page arrows lie above it
    if (HasAppPage() || page_ != 0) GameView::AddTouch(GameView::ID_DLGCMD);
    HasAppPage() ? DrawPrompt(g) : DrawHandbook(g);
  }

  void DrawPrompt(Graphics& g) const {
    AppData::DrawWindow(g, LT("遊び方"), WINDOW_W, WINDOW_H);
    AppData::DrawBox(g, 7, 25, 172, 141);
    DrawScene(g, 59);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("ヴァントレロ"), CENTER_X, 124, Graphics::ANCHOR_CENTER);
    g.DrawString(MyConfig::CREDIT_LINE, CENTER_X, 140, Graphics::ANCHOR_CENTER);

    const std::string prompt = LT("遊び方はここをタッチ!!");
    // Measured from the translated prompt, so the bar and the finger beside it fit whatever its
    // length.
    const int barWidth = g.StringWidth(prompt) + 10, barX = CENTER_X - barWidth / 2;
    g.FillRect(barX, 33, barWidth, 16, AppData::DEF_CURSOR_COLOR);
    g.DrawString(prompt, CENTER_X, 41, CENTERED, AppData::DEF_COLOR_BLACK);
    CommonSeb(RESCOM_SEB_FINGER_L).Draw(g, barX + barWidth + 5, 43);
  }

  void DrawHandbook(Graphics& g) const {
    // Counts through the whole handbook, not within the chapter: the third of 12 tips reads 3/12.
    const std::string page = " " + std::to_string(page_) + "/" + std::to_string(tips_.Length());
    const std::string title = page_ == 0 ? LT("遊び方") : tips_[page_ - 1].chapter + page;
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_NORMAL, title, WINDOW_W, WINDOW_H, 0, true, page_ != 0);
    AppData::DrawBox(g, 7, 25, 172, 141);
    page_ == 0 ? DrawContents(g) : DrawTip(g, tips_[page_ - 1].text);
    g.DrawString(LT("ヴァントレロ") + " " + MyConfig::CREDIT_LINE, CENTER_X, 148, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_BLACK);
  }

  void DrawContents(Graphics& g) const {
    constexpr int W = SCENE_W / 2, H = 18;
    for (int chapter = 0; chapter < chapters_.Length(); ++chapter) {
      // Fills the left column first: chapter 7 is in column 1, row 1, at x = 12 + 81 = 93 and y =
      // 32 + 18 = 50.
      const int x = SCENE_X + W * (chapter / CHAPTER_ROWS), y = 32 + H * (chapter % CHAPTER_ROWS);
      if (chapter == select_) g.FillRect(x, y, W, H, AppData::DEF_CURSOR_COLOR);
      g.DrawString(chapters_[chapter].name, x + 5, y + H / 2, LEFT_MIDDLE, AppData::DEF_COLOR_BLACK);
      // The rows touch one another, so the areas get no margin; with one they would overlap.
      GameView::AddTouch(g, GameView::ID_LIST, x, y, W, H, GameView::VALUE_SELECT | chapter,
                         TouchOption::Create().Margin(0, 0, 0, 0));
    }
  }

  void DrawTip(Graphics& g, std::string_view text) const {
    TextLayout layout;
    // The text starts at y 30 and so ends at 86, just above the scene at 89.
    layout.SetSize(SCENE_W, 56);
    layout.SetLineSpace(1);
    layout.SetColor(AppData::DEF_COLOR_BLACK);
    layout.SetAnchor(CENTERED);
    layout.SetEvenLines(true);
    layout.SetText(text);
    layout.Flush();
    layout.Draw(g, SCENE_X, 30);
    DrawScene(g, 89);
  }

  void DrawScene(Graphics& g, int y) const {
    g.DrawRect2(SCENE_X, y, SCENE_W, SCENE_H, AppData::Rgb(43, 112, 154));
    // One pixel inside the frame, so neither the tiles nor the walkers paint over its line. The
    // guard holds to the end of the method.
    const ClipGuard clip(g, SCENE_X + 1, y + 1, SCENE_W - 2, SCENE_H - 2);
    for (const int tileX : {13, 73, 133}) {
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], tileX, y + 1 + sceneY_);
    }
    // Moved by the same sceneY_ as the tiles, which keeps the walkers on their ground while the
    // scene rises.
    DrawFigures(g, walkers_, SCENE_X, y + sceneY_);
  }

  Figures walkers_;
  int sceneY_ = 0, riseFrame_ = 0, chapterFrame_ = 0;
  Array<Tip> tips_;
  Array<Chapter> chapters_;
};

Ref<SubForm> SubFormFactories::CreateHelp() { return New<SubFormHelp>(); }
