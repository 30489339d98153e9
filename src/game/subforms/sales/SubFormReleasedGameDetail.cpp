/*
 * Shows one entry of the company's game records as a page of header, ideas, platform, parameters
 * and results. Init copies the record list and cuts it to the same limit as the released games
 * list does, so an index handed over from there means the same title here. Updates move that index
 * or close the page, and each draw looks up the record under it and hands it to the helpers. The
 * record itself is only read.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaTypes.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

/// All that the company remembers of one title; left and right turn to the others.
class SubFormReleasedGameDetail final : public SubForm {
 public:
  // select_ belongs to the base class, so it can't stand in the initializer list and is set in the
  // body.
  explicit SubFormReleasedGameDetail(int index) : SubForm(TYPE_RELEASED_GAME_DETAIL) { select_ = index; }

 private:
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int POLICY_X = 27;

  void InitMode() override { InitReleasedGameDetail(); }
  void UpdateMode() override { UpdateReleasedGameDetail(); }
  void DrawMode(Graphics& g) override { DrawReleasedGameDetail(g); }

  void InitReleasedGameDetail() {
    games_ = apdat_->player_->gameRecordList_.ToArray();
    // std::min keeps resize from growing the array, which would add empty references when fewer
    // records exist than the limit allows.
    games_.resize(std::min(games_.Length(), Player::GAME_RECORD_MAX));
    // An empty list or an index outside it closes the page, since the draw methods index games_
    // without a check of their own.
    if (!Lib::CheckLength(games_, select_)) Pop();
  }

  void UpdateReleasedGameDetail() {
    const int count = games_.Length();
    StepSelection(*canvas_, select_, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    // Select takes precedence: if both keys come in the same frame, the page stays open.
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT) && AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void DrawReleasedGameDetail(Graphics& g) {
    const GameRecord& game = *games_[select_];
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 203);
    DrawHeader(g, game);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 9, 38, 205, 128, true);
    DrawIdeas(g, game);
    DrawPlatform(g, game);
    DrawParams(g, game);
    DrawResults(g, game);
  }

  void DrawHeader(Graphics& g, const GameRecord& game) {
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // This policy needs two short lines, at y 4 and 18; the others get one line halfway between,
    // at y 11.
    if (game.developPolicy_ == Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH) {
      g.DrawString(LT("無料"), POLICY_X, 4, CENTER);
      g.DrawString(LT("運営"), POLICY_X, 18, CENTER);
    } else {
      g.DrawString(LT(game.developPolicy_ == Proposal::DEVELOP_POLICY_FREE ? "無料" : "有料"), POLICY_X, 11, CENTER);
    }
    if (game.IsHallOfFame()) CommonSeb(RESCOM_SEB_HALL_OF_FAME).Draw(g, 44, 1);
    const std::string position = std::to_string(select_ + 1) + "/" + std::to_string(games_.Length());
    // The name gives way to the counter. With a counter 30 pixels wide, the name gets 114 pixels
    // from x 47 to 161, and the counter starts at 165, so a gap of 4 remains at any width.
    g.DrawText(game.GetName(), 47, 11, 144 - g.StringWidth(position), CENTER);
    g.DrawString(position, 195, 11, RIGHT);
    if (games_.Length() > 1) AppData::DrawWindowLRArrow(g, 110, 10, 204);
  }

  void DrawIdeas(Graphics& g, const GameRecord& game) {
    for (int type = IdeaTypes::TYPE_GENRE; type < IdeaTypes::TYPE_ALL; ++type) {
      const int idea = game.GetIdeaDataId(type);
      g.DrawString(LT(IdeaTypes::IDEA_TYPE_STR[type]), 49, 46 + 40 * type, LEFT, AppData::DEF_COLOR_YELLOW);
      AppData::DrawIdeaCard(g, idea, 14, 42 + 36 * type);
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawText(dataMan_->ideaData_.NameOf(idea), 49, 62 + 40 * type, 85);
    }
  }

  void DrawPlatform(Graphics& g, const GameRecord& game) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(dataMan_->platformData_[game.platformId_]->GetName(), 90, 46, 118, RIGHT);
    g.DrawText(LT("<0>向け", LT(dataMan_->hardwareData_[game.hardwareId_]->name_)), 136, 62, 72, RIGHT);
  }

  void DrawParams(Graphics& g, const GameRecord& game) {
    for (int param = 0; param < game.params_.Length(); ++param) {
      const int y = 86 + 16 * param, value = game.params_[param];
      // The parameter's index also picks its icon, so the order of params_ has to match the images
      // of that sheet.
      apdat_->resCom_->DrawSeb(g, 136, y - 4, RESCOM_SEB_GAME_PARAM_ICON, param);
      AppData::DrawNumImage(g, value, RESCOM_SEB_NUM3, 199, y - 1, -1, RIGHT);
      apdat_->resCom_->DrawSeb(g, 201, y, RESCOM_SEB_GRADE, Develop::GetRankByParam(value));
    }
  }

  void DrawResults(Graphics& g, const GameRecord& game) {
    AppData::DrawInfoBar(g, -3, 167, 230, 39);
    Seb& reviewLabel = *apdat_->resGame_->seb[RESGAME_SEB_REVIEW_REST_STR];
    reviewLabel.Draw(g, 10, 189, 0, Seb::ALL_LAYERS);
    // The label starts at x 10, so its width plus 13 leaves 3 pixels before the number.
    DrawReviewNumber(g, game.review_, reviewLabel.GetSprite(0, 0).W + 13, 189, LEFT);

    Seb& downloadLabel = CommonSeb(RESCOM_SEB_DOWNLOAD);
    downloadLabel.DrawAnchor(g, 214, Jp() ? 174 : 175, RIGHT);
    DrawGroupedNumber(g, game.downloads_, RESCOM_SEB_NUM_BLUE, 213 - downloadLabel.GetSprite(0, 0).W, 174, RIGHT);
    g.DrawString(LT("歴代ﾗﾝｷﾝｸﾞ"), 171, 189, RIGHT, AppData::DEF_COLOR_YELLOW);
    // The rank is written into the record only when the sale's closing report ends, in
    // SubFormSellingEnd::CloseProject.
    g.DrawString(LT("<0>位", game.rank_), 214, 189, RIGHT, AppData::DEF_COLOR_YELLOW);
  }

  Array<Ref<GameRecord>> games_;
};

Ref<SubForm> SubFormFactories::CreateReleasedGameDetail(int select) { return New<SubFormReleasedGameDetail>(select); }
