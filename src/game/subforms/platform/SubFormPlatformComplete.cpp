/*
 * Presents the result of a platform development and applies it when the player closes the form.
 * InitPlatformComplete works out the gain, the new user total and the milestone for display
 * without changing the platform. The bands then slide in, the crowd starts to cheer, and Wait
 * handles closing, sharing and renaming. Closing leads to End, which writes the contents into the
 * player's data, starts an event, requests a save and pops. The drawing reads the figures computed
 * at the start and registers the touch area for renaming.
 */
#include "framework/platform/SNSShareUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/Cheering.h"
#include "game/subforms/platform/PlatformBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

/// Celebrates the end of a development of the company's own platform. Closing it writes the results.
class SubFormPlatformComplete final : public SubForm {
 public:
  explicit SubFormPlatformComplete(PlatformContents contents)
      : SubForm(TYPE_PLATFORM_COMPLETE), contents_(std::move(contents)) {}

 private:
  enum class Step { SlideIn, OpenCurtain, Wait, End };
  enum Button : int { BUTTON_CLOSE, BUTTON_TWEET, BUTTON_NAME_CHANGE };
  // Must stay in ascending order, since the search in InitPlatformComplete keeps the last border
  // that fits. The leading 0 gives small totals a match.
  static constexpr std::int64_t PLATFORM_COMPLETE_USER_NUM_BORDERS[] = {
      0, 10'000, 100'000, 1'000'000, 10'000'000, 100'000'000, 1'000'000'000, 10'000'000'000};
  static constexpr int SLIDE_FRAMES = 20, BAND_SLIDE_FRAMES = 5, CURTAIN_FRAMES = 15;
  static constexpr int JUMP_CHANCE = 3, AGE_GROUP_MAX = 3;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitPlatformComplete(); }
  void UpdateMode() override { UpdatePlatformComplete(); }
  void DrawMode(Graphics& g) override { DrawPlatformComplete(g); }

  Player& Company() const { return *apdat_->player_; }

  void InitPlatformComplete() {
    processStep_ = Step::SlideIn;
    slideFrame_ = curtainFrame_ = 0;
    gain_ = 0;
    for (const PlatformContentData* content : contents_) gain_ += content->GetPlusUsersNum();
    // The gain is added for display only; the contents are not counted into the platform before
    // End.
    users_ = Company().GetMyPlatformUsersNum() + gain_;
    crowd_ = GatherCrowd(Company().GetRoom(0));
    for (const std::int64_t border : PLATFORM_COMPLETE_USER_NUM_BORDERS) {
      // Later matches overwrite earlier ones: 250,000 users pass 0, 10,000 and 100,000, so 100,000
      // remains.
      if (border <= users_) milestone_ = border;
    }
    StartEvent(EventIds::EV_FIRST_PLATFORM_COMPLETE);
  }

  void UpdatePlatformComplete() {
    formMan_->DrawAllForms();
    RunPasses(4, [this] {
      switch (processStep_) {
        case Step::SlideIn:
          SlideIn();
          break;
        case Step::OpenCurtain:
          OpenCurtain();
          break;
        case Step::Wait:
          Wait();
          break;
        case Step::End:
          End();
          break;
      }
      AdvanceFigures(crowd_);
    });
  }

  void SlideIn() {
    if (++slideFrame_ > SLIDE_FRAMES) processStep_ = Step::OpenCurtain;
  }

  void OpenCurtain() {
    // The 16th pass starts the cheering and the jingle together and opens the form to input.
    if (++curtainFrame_ <= CURTAIN_FRAMES) return;
    StartCheering(crowd_);
    processStep_ = Step::Wait;
    apdat_->PlayJingle(RESSOUND_SND_SE_YOROKOBI);
  }

  void Wait() {
    VaryCheering(crowd_, JUMP_CHANCE);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT) || canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      // The arrow keys switch between closing and sharing. If the rename button was selected,
      // either arrow leads back to closing.
      select_ = select_ == BUTTON_CLOSE ? BUTTON_TWEET : BUTTON_CLOSE;
    }
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    // End runs on a later pass, so the results are written once, after the choice. Sharing and
    // renaming leave the step at Wait, and the player can go on choosing.
    if (select_ == BUTTON_CLOSE) processStep_ = Step::End;
    if (select_ == BUTTON_TWEET) Share();
    if (select_ == BUTTON_NAME_CHANGE) AskForPlatformName(*this);
  }

  void Share() const {
    // The tab separates the values for the two placeholders. The milestone is shared, not the
    // exact total.
    SNSShareUtil::ShareText(LT("<0>の会員数が<1>を突破したよ!",
                               Company().platformName_ + "\t" + AppData::GetPeopleNumberString(milestone_)));
  }

  // The contents are applied before the event starts and before the save is requested, so both
  // follow the updated data. Pop comes last.
  void End() {
    for (PlatformContentData* content : contents_) AddToPlatform(*content);
    dataMan_->eventData_[EventIds::EV_PLATFORM00]->StartEvent(EventData::NO_SPEAKER, EventData::NO_SPEAKER, {}, 0,
                                                              false);
    ReserveAutoSave();
    Pop();
  }

  void AddToPlatform(PlatformContentData& content) const {
    for (int group = 0; group < content.ageGroups_.Length(); ++group) {
      for (int gender = 0; gender < content.ageGroups_[group].Length(); ++gender) {
        int& share = Company().platformAgeGroup_[group][gender];
        // The limits apply after each content, so the order of contents can matter: a share of 2
        // with +2 and then -1 ends at 2, but with -1 first it ends at 3. The reference writes
        // straight into the player's table, which needs an entry for each group and gender of the
        // content.
        share = std::clamp(share + content.ageGroups_[group][gender], 0, AGE_GROUP_MAX);
      }
    }
    content.PlusTotalUsersNum();  // first: the gain shrinks with the count
    ++content.developCount_;
    Lib::Log("content.developCount_ = " + std::to_string(content.developCount_));
    // Without a platform of the company's own, the intimacy is dropped while the other results
    // still count.
    if (PlatformData* platform = Company().GetMyPlatformData()) platform->PlusIntimacy(content.myPlatformIntimacy_);
  }

  void DrawPlatformComplete(Graphics& g) {
    AppData::SetOffsetPosCenter(g, VIEW_W, 153, 0, VIEW_H);
    DrawNameBar(g, GetBandX(0));
    DrawStage(g, GetBandX(1));
    // The milestone band is skipped while it still waits at the right edge.
    if (GetBandX(2) < VIEW_W) DrawMilestone(g, GetBandX(2) + VIEW_W / 2);
    // The buttons appear only while Wait can answer them.
    if (processStep_ != Step::Wait) return;
    DrawMeetingButton(g, LT("閉じる"), VIEW_W / 2 - 55, 125, 96, BUTTON_CLOSE, select_ == BUTTON_CLOSE, false, -15);
    DrawMeetingButton(g, LT("つぶやく"), VIEW_W / 2 + 55, 125, 96, BUTTON_TWEET, select_ == BUTTON_TWEET, false, -15);
  }

  /// The bands slide in one after another.
  int GetBandX(int band) const {
    // Each band starts five frames after the one before. Band 2 gets -10 at slideFrame_ 0, begins
    // to move at 10 and has its full five frames at 15, well before SlideIn ends.
    return Graph::Easing(VIEW_W, 0, BAND_SLIDE_FRAMES, slideFrame_ - BAND_SLIDE_FRAMES * band, 80);
  }

  void DrawNameBar(Graphics& g, int x) const {
    constexpr int HEIGHT = 19, BUTTON_W = 43, BLUE = AppData::Rgb(35, 101, 173);
    const int buttonX = x + VIEW_W - BUTTON_W - 3;
    Lib::FillRectAlpha(g, x, 0, VIEW_W - x, HEIGHT, AppData::Rgb(132, 243, 255), 224);
    g.DrawString(Company().platformName_, x + VIEW_W / 2, 10, CENTERED, AppData::DEF_COLOR_BLACK);
    Lib::FillGradationRect3(g, buttonX, 0, BUTTON_W, HEIGHT, BLUE, AppData::Rgb(107, 178, 242),
                            AppData::Rgb(187, 223, 255), AppData::Rgb(147, 205, 253));
    g.DrawString(LT("入力"), buttonX + BUTTON_W / 2, 10, CENTERED, BLUE);
    // The area moves with the band. Its value carries the button number that Wait compares with
    // select_, and this is how renaming gets chosen, as the arrow keys skip it.
    GameView::AddTouch(g, GameView::ID_LIST, buttonX, 0, BUTTON_W, HEIGHT, GameView::VALUE_SELECT | BUTTON_NAME_CHANGE);
  }

  void DrawStage(Graphics& g, int x) const {
    const int center = x + VIEW_W / 2;
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], x, 19, VIEW_W - x);
    DrawFigures(g, crowd_, center - 120, 19);
    apdat_->resCom_->DrawSeb(g, center - 61, 22, RESCOM_SEB_DOWNLOAD_COMPLETE_FRAME);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(LT("ﾌﾟﾗｯﾄﾌｫｰﾑ開発完了!"), center - 61, 28, 122, Graphics::ANCHOR_CENTER);
    // The new total and the gain take turns, forty frames each.
    if (frame_ / 40 % 2 == 0) {
      DrawBorderString(g, AppData::GetPeopleNumberString(users_), center, 43, AppData::Rgb(249, 244, 0),
                       AppData::Rgb(169, 98, 9), Graphics::ANCHOR_CENTER);
    } else {
      g.DrawString2(LT("<co=51adf5>会員</co> +<0>", GetGainText()), center, 43, Graphics::ANCHOR_CENTER);
    }
    DrawContents(g, center);
  }

  // Splits the gain into units of 10,000 and a rest: 12,345 becomes 1 and 2,345, while 20,000
  // shows just the 2 with its unit. Below 10,000, and in English, the plain number is used.
  std::string GetGainText() const {
    const std::int64_t tenThousands = gain_ / 10'000, rest = gain_ % 10'000;
    if (tenThousands == 0 || En()) return Comma(gain_);
    return rest == 0 ? LT("<0>万", Comma(tenThousands)) : LT("<0>万<1>", Comma(tenThousands) + "\t" + Comma(rest));
  }

  void DrawContents(Graphics& g, int center) const {
    constexpr int PITCH = 31, GRADE_X = PlatformContentData::ICON_WIDTH, GRADE_W = 10, ALPHA = 232;
    {
      // The inner block ends the translucent mode before the icons and numbers are drawn.
      const RenderModeGuard translucent(g, Graphics::OP_ADD, ALPHA, 255 - ALPHA);
      DrawBox(g, center - 67, 64, 134, 31, AppData::Rgb(6, 161, 239), AppData::Rgb(61, 205, 254));
    }
    // Centres the whole row. The pitch counts between icons only, and the last one adds its own
    // width plus its grade, so three contents span 62 + GRADE_X + 10.
    int x = center - (PITCH * (contents_.Length() - 1) + GRADE_X + GRADE_W) / 2;
    for (const PlatformContentData* content : contents_) {
      content->DrawIcon(g, x, 76);
      AppData::DrawNumImage(g, content->param_, RESCOM_SEB_NUM_MINI, x + GRADE_X / 2, 66, Graphics::ANCHOR_CENTER);
      apdat_->resCom_->DrawSeb(g, x + GRADE_X, 78, RESCOM_SEB_GRADE, content->GetGrade());
      x += PITCH;
    }
  }

  void DrawMilestone(Graphics& g, int center) const {
    const bool isLit = frame_ / 10 % 2 == 0;
    DrawBox(g, center - 115, 100, 231, 23, AppData::Rgb(255, 241, 201), AppData::Rgb(238, 175, 0));
    DrawBorderString(g, LT("会員 <0>突破!", AppData::GetPeopleNumberString(milestone_)), center, 112,
                     isLit ? AppData::Rgb(249, 244, 0) : AppData::Rgb(255, 226, 150),
                     isLit ? AppData::Rgb(100, 28, 1) : AppData::Rgb(140, 70, 5), CENTERED);
  }

  const PlatformContents contents_;
  Figures crowd_;
  Step processStep_ = Step::SlideIn;
  int slideFrame_ = 0, curtainFrame_ = 0;
  std::int64_t gain_ = 0, users_ = 0, milestone_ = 0;  // `users_` includes the gain
};

Ref<SubForm> SubFormFactories::CreatePlatformComplete(Array<PlatformContentData*> contents) {
  return New<SubFormPlatformComplete>(std::move(contents));
}
