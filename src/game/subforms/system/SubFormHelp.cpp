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

/// The way to the web page that explains the game, or without a site a handbook with a tip on each page. Below walk
/// passers-by.
class SubFormHelp final : public SubForm {
 public:
  SubFormHelp() : SubForm(TYPE_MANUAL) {}

 private:
  static constexpr int STILL_FRAMES = 5, RISE_FRAMES = 20, RISE = 28;
  static constexpr int WALK_START_X = -30, WALK_END_X = 172;
  static constexpr int WINDOW_W = 186, WINDOW_H = 172, CENTER_X = 93, SCENE_X = 12, SCENE_W = 162, SCENE_H = 54;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  struct Translation {
    std::string_view languagePrefix, pageSuffix;
  };
  static constexpr Translation TRANSLATIONS[] = {{"zh-cn", "_sc"}, {"zh", "_tc"}, {"ko", "_kr"}};

  void InitMode() override { InitHelp(); }
  void UpdateMode() override { UpdateHelp(); }
  void DrawMode(Graphics& g) override { DrawHelp(g); }

  void InitHelp() {
    sceneY_ = 0;
    riseFrame_ = -STILL_FRAMES;
    walkers_ = GetExtrasVector();
    if (!HasAppPage()) SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  }

  void UpdateHelp() {
    CommonSeb(RESCOM_SEB_FINGER_L).Frame();
    sceneY_ = Graph::Easing(0, -RISE, RISE_FRAMES, riseFrame_, 80);
    riseFrame_ = std::min(riseFrame_ + 1, RISE_FRAMES);
    for (const Ref<Staff>& walker : walkers_) {
      walker->x_ += walker->vx_;
      if (walker->x_ > WALK_END_X) walker->x_ = WALK_START_X;
    }
    AdvanceFigures(walkers_);

    const bool isSelected = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (HasAppPage()) {
      if (isSelected) canvas_->OpenBrowser(HowToPage() + ".html");
    } else if (isSelected) {
      select_ = (select_ + 1) % dataMan_->helpTexts_.Length();
    } else {
      StepSelection(*canvas_, select_, dataMan_->helpTexts_.Length(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    }
    if (AppData::IsPushSoftLabel(AppData::SOFT_KIYAKU)) Push(New<BillingForm>(BillingForm::TYPE_MARKET_NOTES));
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
    ++frame_;
  }

  static std::string HowToPage() {
    if (Jp()) return MyConfig::URL_HOWTO();
    const std::string language = StringEx::ToLowerCase(Language::GetLanguageCode());
    for (const auto& [prefix, suffix] : TRANSLATIONS) {
      if (language.starts_with(prefix)) return MyConfig::URL_HOWTO_EN().append(suffix);
    }
    return MyConfig::URL_HOWTO_EN() + "_en";
  }

  void DrawHelp(Graphics& g) const {
    GameView::AddTouch(GameView::ID_DLGCMD);  // first, so that the page arrows lie above it
    HasAppPage() ? DrawPrompt(g) : DrawTip(g);
  }

  void DrawPrompt(Graphics& g) const {
    AppData::DrawWindow(g, LT("遊び方"), WINDOW_W, WINDOW_H);
    AppData::DrawBox(g, 7, 25, 172, 141);
    DrawScene(g, 59);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("ヴァントレロ"), CENTER_X, 124, Graphics::ANCHOR_CENTER);
    g.DrawString(MyConfig::CREDIT_LINE, CENTER_X, 140, Graphics::ANCHOR_CENTER);

    const std::string prompt = LT("遊び方はここをタッチ!!");
    const int barWidth = g.StringWidth(prompt) + 10, barX = CENTER_X - barWidth / 2;
    g.FillRect(barX, 33, barWidth, 16, AppData::DEF_CURSOR_COLOR);
    g.DrawString(prompt, CENTER_X, 41, CENTERED, AppData::DEF_COLOR_BLACK);
    CommonSeb(RESCOM_SEB_FINGER_L).Draw(g, barX + barWidth + 5, 43);
  }

  void DrawTip(Graphics& g) const {
    const Array<std::string>& tips = dataMan_->helpTexts_;
    const std::string page = " " + std::to_string(select_ + 1) + "/" + std::to_string(tips.Length());
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_NORMAL, LT("遊び方") + page, WINDOW_W, WINDOW_H, 0, true, true);
    AppData::DrawBox(g, 7, 25, 172, 141);
    TextLayout::Draw(g, tips[select_], SCENE_X, 30, SCENE_W, 56, AppData::DEF_COLOR_BLACK, 1, CENTERED);
    DrawScene(g, 89);
    g.DrawString(LT("ヴァントレロ") + " " + MyConfig::CREDIT_LINE, CENTER_X, 148, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_BLACK);
  }

  void DrawScene(Graphics& g, int y) const {
    g.DrawRect2(SCENE_X, y, SCENE_W, SCENE_H, AppData::Rgb(43, 112, 154));
    const ClipGuard clip(g, SCENE_X + 1, y + 1, SCENE_W - 2, SCENE_H - 2);
    for (const int tileX : {13, 73, 133}) {
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], tileX, y + 1 + sceneY_);
    }
    DrawFigures(g, walkers_, SCENE_X, y + sceneY_);
  }

  Figures walkers_;
  int sceneY_ = 0, riseFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateHelp() { return New<SubFormHelp>(); }
