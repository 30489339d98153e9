/*
 * Decides an advertising campaign for the president and then reveals it in two steps. InitAdvert
 * settles all media at once; the rest is presentation, first the media that caught on sliding in
 * one by one, then a summary with the total rise. stepFrame_ drives both steps and starts again at
 * the second. Presses count only when a step's animation is over, and the title's downloads are
 * raised by the last press, just before the form closes.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/Advert.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

namespace {

constexpr int PARAM_RANGE = 999;

/// Percent, at a parameter of 0 and of PARAM_RANGE.
struct Range {
  int least, most;
  int At(int param) const { return Graph::Easing(least, most, PARAM_RANGE, param, 0); }
};

struct Medium {
  std::string_view name;
  int avatarParam;
  Range chance, downloadRise;
};

// A medium's index also picks its picture in RESCOM_SEB_ADVERT, so the order must match that
// sheet. The web has a chance of 100 at both ends and does not depend on the parameter to catch
// on.
constexpr std::array<Medium, 4> MEDIA{{
    {"webｻｲﾄに広告を出した!", Avatar::PARAM_INTELLIGENCE, {100, 100}, {1, 40}},
    {"雑誌に広告を掲載!", Avatar::PARAM_STAMINA, {5, 90}, {2, 25}},
    {"ﾗｼﾞｵｼﾞｬｯｸ!", Avatar::PARAM_LV, {5, 85}, {3, 20}},
    {"ﾃﾚﾋﾞCMを放送!", Avatar::PARAM_CHARISMA, {1, 80}, {5, 70}},
}};

int ParamFor(const Medium& medium) { return AppData::GetInstance()->player_->avatar_->GetParam(medium.avatarParam); }

}  // namespace

int GetSureAdvertRise() {
  int rise = 0;
  for (const Medium& medium : MEDIA) {
    const int param = ParamFor(medium);
    // Only media with a full chance count. In the present table that is the web alone, as the
    // others end at 90, 85 and 80, so the result runs from 1 to 40.
    if (medium.chance.At(param) >= 100) rise += medium.downloadRise.At(param);
  }
  return rise;
}

/// An advertising campaign. The president's parameters decide which media catch on and how much each brings.
class SubFormAdvert final : public SubForm {
 public:
  SubFormAdvert() : SubForm(TYPE_ADVERT) {}

 private:
  enum Step { ADVERT_STEP_RESULT1, ADVERT_STEP_RESULT2 };
  struct Advert {
    // `medium` is an index into MEDIA. `response` comes from the parameter alone and only chooses
    // the verdict text; it does not change the rise.
    int medium, downloadRise, response;  // in percent
  };

  static constexpr std::array<std::string_view, 3> ADVERT_RESULT_TEXTS{"いまいちだった…", "なかなかの高評価!!",
                                                                       "大反響の効果!!"};
  static constexpr int GOOD_RESPONSE = 30, GREAT_RESPONSE = 70;

  static constexpr int ROW_FRAMES = 5, ZOOM_FRAMES = 4, TEXT_DELAY = 10, TEXT_FRAMES = 40;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int ROWS_Y = 24, ROW_PITCH = 51, SUMMARY_W = 228, SUMMARY_H = 64;

  void InitMode() override { InitAdvert(); }
  void UpdateMode() override { UpdateAdvert(); }
  void DrawMode(Graphics& g) override { DrawAdvert(g); }

  void InitAdvert() {
    processStep_ = ADVERT_STEP_RESULT1;
    stepFrame_ = totalRise_ = 0;
    adverts_.clear();
    for (int medium = 0; medium < std::ssize(MEDIA); ++medium) TryMedium(medium);

    CreateOffScreen(SUMMARY_W, SUMMARY_H);
    // Drawn once, without the text, so that DrawSummary can scale the finished picture while it
    // zooms in.
    Offscreen::Render(imgOffScreen_, [](Graphics& g, Offscreen&) {
      Lib::FillGradationRect2(g, 0, 0, SUMMARY_W, SUMMARY_H, AppData::Rgb(255, 245, 239), AppData::Rgb(255, 208, 61),
                              AppData::Rgb(255, 131, 61));
      DrawTalkChara(g, 217, 61, TalkData::TYPE_OPERATOR, 0, 0);
      return true;
    });
  }

  void TryMedium(int index) {
    const Medium& medium = MEDIA[index];
    const int param = ParamFor(medium);
    const int chance = medium.chance.At(param);
    Log::Info("広告: " + std::string(medium.name) + " ---");
    Log::Info("出現率: " + std::to_string(chance) + "%");
    const int draw = Lib::Random(101);
    // A draw equal to the chance still succeeds. Media that fail leave no entry and get no row.
    if (draw > chance) return;

    const Advert advert{index, medium.downloadRise.At(param), Range{0, 100}.At(param)};
    Log::Info("DL数上昇率: " + std::to_string(advert.downloadRise) + "%");
    Log::Info("結果率: " + std::to_string(advert.response) + "%");
    adverts_.push_back(advert);
    // Rises are added, not multiplied: 40 and 25 make 65.
    totalRise_ += advert.downloadRise;
  }

  void UpdateAdvert() { processStep_ == ADVERT_STEP_RESULT1 ? UpdateRows() : UpdateSummary(); }

  void UpdateRows() {
    formMan_->DrawAllForms();
    // Row i has arrived at frame 5 * (i + 1). With two adverts the chime sounds at frames 5 and
    // 10, and from frame 11 the press is awaited. With none, one frame passes before that.
    if (stepFrame_ <= ROW_FRAMES * adverts_.Length()) {
      const bool rowArrives = stepFrame_ > 0 && stepFrame_ % ROW_FRAMES == 0;
      if (rowArrives) apdat_->PlayChime();
      ++stepFrame_;
    } else if (TakeNextPress()) {
      processStep_ = ADVERT_STEP_RESULT2;
      stepFrame_ = 0;
    }
  }

  // Below zero for the first 14 frames, while the box zooms in and then rests.
  int TextFrame() const { return stepFrame_ - ZOOM_FRAMES - TEXT_DELAY; }

  void UpdateSummary() {
    wipeRatio_ = Graph::Easing(50, 100, ZOOM_FRAMES, stepFrame_, 90);
    // The text is complete at step frame 54, where the chime sounds. The counter stops one later,
    // so it sounds only once.
    if (TextFrame() <= TEXT_FRAMES) {
      if (TextFrame() == TEXT_FRAMES) apdat_->PlayChime();
      ++stepFrame_;
    } else if (TakeNextPress()) {
      // The call takes the new level in percent, not the rise: a total of 65 is passed as 165.
      // Without a proposal there is nothing to raise and the form just closes.
      if (apdat_->proposal_) apdat_->proposal_->BoostDownloads(100 + totalRise_);
      Pop();
    }
  }

  void DrawAdvert(Graphics& g) {
    // The height follows the number of rows, so the block stays centered: three adverts give 24 +
    // 51 * 3 = 177. The summary is centered in the same block.
    const int height = ROWS_Y + ROW_PITCH * adverts_.Length();
    AppData::SetOffsetPosCenter(g, VIEW_W, height, 0, VIEW_H);
    processStep_ == ADVERT_STEP_RESULT1 ? DrawRows(g) : DrawSummary(g, VIEW_W / 2, height / 2);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawRows(Graphics& g) {
    const int middle = VIEW_W / 2;
    AppData::DrawInfoBar(g, middle - 78, 0, 157, 23);
    g.DrawString(LT("宣伝結果"), middle, 11, CENTERED, AppData::Rgb(231, 243, 255));
    DrawNextMark(g, middle + 78, 23);
    for (int i = 0; i < adverts_.Length(); ++i) {
      const int slide = Graph::Easing(VIEW_W, 0, ROW_FRAMES, stepFrame_ - ROW_FRAMES * i, 80);
      // A row still at its starting offset of VIEW_W has not begun to move and is left out.
      if (slide < VIEW_W) DrawAdvertResultBox(g, adverts_[i], middle - 112 + slide, ROWS_Y + ROW_PITCH * i);
    }
  }

  void DrawAdvertResultBox(Graphics& g, const Advert& advert, int x, int y) {
    Lib::FillGradationRect2(g, x, y, 224, 50, AppData::Rgb(255, 251, 242), AppData::Rgb(250, 215, 146),
                            AppData::Rgb(251, 199, 95));
    apdat_->resCom_->DrawSeb(g, x + 3, y + 5, RESCOM_SEB_ADVERT, advert.medium);
    g.DrawString(LT(MEDIA[advert.medium].name), x + 47, y + 8, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_DARK_RED);
    // Adds two comparisons to get an index: a response of 45 passes 30 but not 70 and gives 1, the
    // middle text.
    const int verdict = (advert.response >= GOOD_RESPONSE) + (advert.response >= GREAT_RESPONSE);
    g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
    g.DrawString(LT(ADVERT_RESULT_TEXTS[verdict]), x + 65, y + 27);
    g.DrawString(LT("+<0>％", advert.downloadRise), x + 220, y + 27, Graphics::ANCHOR_RIGHT);
  }

  void DrawSummary(Graphics& g, int middleX, int middleY) {
    const int width = SUMMARY_W * wipeRatio_ / 100, height = SUMMARY_H * wipeRatio_ / 100;
    const int x = middleX - width / 2, y = middleY - height / 2;
    if (wipeRatio_ < 100) {
      const int weight = 64 * wipeRatio_ / 100;
      // The two weights add up to 255. At a ratio of 50 they are 32 and 223; at 100 this branch
      // ends and the picture is drawn opaque.
      const RenderModeGuard blend(g, Graphics::OP_ADD, weight, 255 - weight);
      return g.DrawScaledImage(imgOffScreen_, x, y, width, height, 0, 0, SUMMARY_W, SUMMARY_H);
    }
    g.DrawImage(imgOffScreen_, x, y);
    DrawNextMark(g, x + SUMMARY_W - 24, y + SUMMARY_H);
    // The clip grows from 0 to the full 64 in 40 frames and so uncovers the text from the top. The
    // next mark is drawn before it, as it lies at the lower edge.
    const ClipGuard clip(g, x, y, SUMMARY_W, Graph::Easing(0, SUMMARY_H, TEXT_FRAMES, TextFrame(), 0));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("<bo=421a00>宣伝の効果があり\nしばらくの間\nDL数が +<0>％ ｱｯﾌﾟ!!</bo>", totalRise_), x, y,
                     SUMMARY_W, SUMMARY_H, CENTERED, 5);
  }

  Array<Advert> adverts_;  // those that caught on
  int totalRise_ = 0;
  Step processStep_ = ADVERT_STEP_RESULT1;
  int stepFrame_ = 0;
};

Ref<SubForm> NewSubFormAdvert() { return New<SubFormAdvert>(); }
