/*
 * Lays the whole article out once, on construction, and works out the number of pages from its
 * height. After that the keys only change page_, and drawing shows the slice of the same layout
 * that belongs to that page.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/NewsData.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// An article of the town paper, page by page.
class SubFormNews final : public SubForm {
 public:
  SubFormNews(std::string headline, std::string_view article) : SubForm(TYPE_NEWS), headline_(std::move(headline)) {
    textLay_.SetSize(146, 106);
    textLay_.SetLineSpace(LINE_SPACE);
    textLay_.SetColor(AppData::DEF_COLOR_BLACK);
    textLay_.SetText(article);
    textLay_.Flush();
    // A height of 120 gives (120 + 6) / 18 = 7 lines, and (7 + 5) / 6 = 2 pages. The lower limit
    // of 1 also covers an article without lines, so that the remainders in UpdateNews never divide
    // by zero.
    const int lines = (textLay_.GetHeight() + LINE_SPACE) / LINE_STEP;
    pagesNum_ = std::max((lines + NEWS_LINES - 1) / NEWS_LINES, 1);
  }

 private:
  static constexpr int NEWS_LINES = 6, LINE_STEP = 18, LINE_SPACE = 6;

  void UpdateMode() override { UpdateNews(); }
  void DrawMode(Graphics& g) override { DrawNews(g); }

  void UpdateNews() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      // Adding pagesNum_ first keeps the sum from going below zero: of three pages, page 0 goes to
      // (0 + 2) % 3 = 2.
      page_ = (page_ + pagesNum_ - 1) % pagesNum_;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
      page_ = (page_ + 1) % pagesNum_;
    }
    const bool readsOn = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    // The arrows go round from the last page to the first, but select doesn't: there it closes the
    // paper.
    if (readsOn && page_ + 1 < pagesNum_) {
      ++page_;
    } else if (readsOn || AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void DrawNews(Graphics& g) {
    GameView::AddTouch(GameView::ID_DLGCMD);  // first, so that the page arrows lie above it
    const bool hasPages = pagesNum_ > 1;
    std::string title = LT("zaru新聞");
    if (hasPages) title += " " + std::to_string(page_ + 1) + "/" + std::to_string(pagesNum_);
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_NEWS, title, 188, 181, 0, true, hasPages);
    g.DrawString(headline_, 94, 36, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    AppData::DrawBox(g, 11, 58, 169, 117);
    // The offset is in pixels: page 1 starts 6 * 18 = 108 below the top of the text.
    textLay_.Draw(g, 23, 66, page_ * NEWS_LINES * LINE_STEP);
    apdat_->resCom_->DrawSeb(g, 169, 162, RESCOM_SEB_MOUSE);
  }

  const std::string headline_;
  TextLayout textLay_{false, false};
  int pagesNum_ = 1;
};

Ref<SubForm> SubFormFactories::CreateNews(int id, const Replacement& arg) {
  const NewsData* news = DataManager::GetInstance()->newsData_[id];
  // The replacements go in before the layout, since the page count depends on the final text.
  return New<SubFormNews>(news->headline_, AppData::Replace(news->text_, arg));
}
