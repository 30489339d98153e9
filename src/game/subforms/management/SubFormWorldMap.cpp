/*
 * Shows a map on which the player picks an area, pays to open it and later pays to raise the level
 * of its fans. SelectArea keeps select_, area_ and requireItemsNum_ in step, and payment, drawing
 * and the reveal read them. A press leads through Pay either to LevelUp, which finishes in the
 * same update, or to Advance, which runs the reveal through two further states before keys are
 * read again. The area counts as open only when its picture has grown and its glow has faded, and
 * its fans are added after the map has brightened.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/play/RealTimeForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/management/RequireItems.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResSound.h"

/// The areas abroad. The company first opens an area, then raises the level of its fans.
class SubFormWorldMap final : public SubForm {
 public:
  SubFormWorldMap() : SubForm(TYPE_WORLD_MAP) {}

  /// From the payment to the new area.
  bool HoldsSaves() const override { return state_ != WORLD_MAP_STATE_SELECT; }

  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    // SelectArea has to run here, since a new select_ alone would leave area_ and the item counts
    // at the old area.
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) SelectArea(value);
  }

 private:
  enum State { WORLD_MAP_STATE_SELECT, WORLD_MAP_STATE_ADVANCE, WORLD_MAP_STATE_ADVANCE_COMPLETE };
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int PANEL_W = 240, PANEL_H = 237, MAP_Y = 35, MAP_H = 111, NAME_Y = 152;
  static constexpr int DARKEST = 128, FADE_FRAMES = 20, GLOW_STEPS = 40, REVEAL_SPEED = 4;
  /// A level costs the area's price times the present level, divided by this.
  static constexpr int LEVEL_PRICE_DIVISOR = 4;
  /// The corners of the areas' pictures on the map.
  static constexpr std::array<Lib::Position, 6> AREA_OFFSETS{
      {{32, 27}, {4, 43}, {0, 3}, {148, 7}, {204, 59}, {92, 71}}};

  /// A newly opened area grows into view from its corner, glowing.
  struct Reveal {
    int frame = 0, darkness = 0;
    int width = 0, height = 0;
    int glowStep = 0, glow = 255;
  };

  void InitMode() override { InitWorldMap(); }
  void UpdateMode() override { UpdateWorldMap(); }
  void DrawMode(Graphics& g) override { DrawWorldMap(g); }

  // An area needs both a table row and a place on the map. With 8 rows and 6 places, 6 areas show.
  int GetAreasNum() const { return std::min<int>(dataMan_->areaData_.Length(), AREA_OFFSETS.size()); }

  Rect GetAreaRect(int index) const {
    const Sprite picture = resEvents_->seb[RESEVENT_WORLD_MAP_AREA]->GetSprite(index, 0);
    return {AREA_OFFSETS.at(index).x, AREA_OFFSETS.at(index).y + MAP_Y, picture.W, picture.H};
  }

  /// The selected area's fans of that gender; null at their top level.
  Fan* FindGrowingFans(int gender) const {
    for (Fan& fan : apdat_->player_->fans_) {
      if (fan.areaDataId_ == area_->id_ && fan.gender_ == gender && !fan.IsLvMax()) return &fan;
    }
    return nullptr;
  }
  // One gender at its top level ends levelling for the whole area. Past this check both searches
  // find a fan, which is why LevelUp may dereference them.
  bool IsAreaLvMax() const { return !FindGrowingFans(Fan::GENDER_MALE) || !FindGrowingFans(Fan::GENDER_FEMALE); }
  std::int64_t GetLevelPrice(const Fan& fan) const {
    // Widened to 64 bits so that the product cannot overflow an int, and divided last to lose
    // little to rounding. A cost of 1000 at level 3 gives 3000 / 4 = 750.
    return std::int64_t{area_->cost_} * fan.lv_ / LEVEL_PRICE_DIVISOR;
  }

  void InitWorldMap() {
    state_ = WORLD_MAP_STATE_SELECT;
    SelectArea(0);
    StartEvent(EventIds::EV_FIRST_OVERSEAS_SELECT);
    SetEvent(EVENT_TYPE_WORLD_MAP);
  }

  void SelectArea(int index) {
    select_ = index;
    area_ = dataMan_->areaData_[index];
    WorldMapRefreshRequireItemsNum();
  }

  // Pay uses these counts up and DrawCost shows them. They are a copy, so they have to be taken
  // again whenever the selection or the level changes or an area has opened.
  void WorldMapRefreshRequireItemsNum() { requireItemsNum_ = GetRequireItemsNum(*area_); }

  void UpdateWorldMap() {
    switch (state_) {
      case WORLD_MAP_STATE_SELECT:
        return UpdateSelect();
      case WORLD_MAP_STATE_ADVANCE:
        return UpdateAdvance();
      case WORLD_MAP_STATE_ADVANCE_COMPLETE:
        return UpdateAdvanceComplete();
    }
  }

  void UpdateSelect() {
    const ListKeys keys = ReadListKeys();
    const int step = keys.down || keys.right ? 1 : keys.up || keys.left ? -1 : 0;
    if (step != 0) SelectArea(Lib::Wrap(select_ + step, 0, GetAreasNum() - 1));
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      area_->isAdvanced_ ? LevelUp() : Advance();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  /// Takes the money and the items, or neither and says what is short.
  bool Pay(std::int64_t price) {
    // The items are checked before the money is taken and used up only after it. A lack of items
    // thus costs no money, and a lack of money costs no items.
    if (!area_->CheckTermRequireItem()) {
      Push(LT(REQUIRE_ITEMS_SHORT_STR));
      return false;
    }
    if (!apdat_->player_->UseMoney(price)) {
      StartEventNoMoney(price);
      return false;
    }
    UseRequireItems(area_->requireItems_, requireItemsNum_);
    // When an area is being opened, Advance leaves the selecting state right after this, so
    // HoldsSaves covers the time in which the price is paid but isAdvanced_ is still false.
    ReserveAutoSave();
    return true;
  }

  void Advance() {
    if (!Pay(area_->cost_)) return;
    // Clears the size and glow of an earlier opening, which would otherwise show the new area
    // whole at once.
    reveal_ = {};
    state_ = WORLD_MAP_STATE_ADVANCE;
    apdat_->PlayJingle(RESSOUND_SND_SE_FANFALE);
  }

  void LevelUp() {
    if (IsAreaLvMax()) return;
    Fan& men = *FindGrowingFans(Fan::GENDER_MALE);
    Fan& women = *FindGrowingFans(Fan::GENDER_FEMALE);
    if (!Pay(GetLevelPrice(men))) return;
    // Worked out before LvUp, while the fans still have their old level. The men's gain is counted
    // twice, once for each gender: 50 shows as 100.
    const std::string won = Comma(std::int64_t{men.GetPlusFansByLv()} * 2);
    Push(CreateManagementLvUpPopup(LT("<0>のユーザ層拡大!\nファンが<1>人増えた!", area_->name_ + '\t' + won),
                                   AppData::DEF_COLOR_WHITE));
    men.LvUp();
    women.LvUp();
    WorldMapRefreshRequireItemsNum();
  }

  void UpdateAdvance() {
    const int frame = reveal_.frame++;
    reveal_.darkness = Graph::Easing(0, DARKEST, FADE_FRAMES, frame, 80);
    // Frames 0 to 20 only darken the map. Growth then runs on even frames, first at 22. A picture
    // of 40 x 30 gains 4 pixels each way per step, so its height is full after 8 steps and its
    // width after 10, at frame 40.
    if (frame <= FADE_FRAMES || frame % 2 != 0) return;

    const Rect whole = GetAreaRect(select_);
    reveal_.width = std::min(reveal_.width + REVEAL_SPEED, whole.Width);
    reveal_.height = std::min(reveal_.height + REVEAL_SPEED, whole.Height);
    if (reveal_.width < whole.Width || reveal_.height < whole.Height) return;
    reveal_.glow = Graph::Easing(255, 0, GLOW_STEPS, reveal_.glowStep, -100);
    // The step is used before it is raised, so steps 0 to 40 each get their turn before the area
    // opens.
    if (++reveal_.glowStep <= GLOW_STEPS) return;

    // Until this point DrawMap blends the area in as a closed one. From here on it draws the area
    // plainly, already under the last fade.
    area_->isAdvanced_ = true;
    for (Fan& fan : apdat_->player_->fans_) {
      if (fan.areaDataId_ == area_->id_) fan.find_ = true;
    }
    reveal_.frame = 0;
    state_ = WORLD_MAP_STATE_ADVANCE_COMPLETE;
  }

  void UpdateAdvanceComplete() {
    reveal_.darkness = Graph::Easing(DARKEST, 0, FADE_FRAMES, reveal_.frame, 80);
    if (++reveal_.frame <= FADE_FRAMES) return;
    WorldMapRefreshRequireItemsNum();
    for (const int gender : {Fan::GENDER_MALE, Fan::GENDER_FEMALE}) {
      if (Fan* fan = FindGrowingFans(gender)) fan->PlusFansNum();
    }
    state_ = WORLD_MAP_STATE_SELECT;
  }

  void DrawWorldMap(Graphics& g) {
    DrawSpaceBg(g);
    apdat_->frmRealTime_->DrawTopBarAlways(g);
    if (VIEW_H < PANEL_H) {
      // On a low screen the panel keeps its bottom edge in view and loses its top. At a VIEW_H of
      // 220 the origin is at 220 - 237 = -17.
      g.SetOrigin(VIEW_W / 2 - PANEL_W / 2, VIEW_H - PANEL_H);
    } else {
      AppData::SetOffsetPosCenter(g, PANEL_W, PANEL_H, 0, VIEW_H);
    }
    {
      const ClipGuard clip(g, 0, 0, PANEL_W, PANEL_H);
      DrawHeader(g);
      DrawMap(g);
      state_ == WORLD_MAP_STATE_SELECT ? DrawSelection(g) : DrawReveal(g);
    }
    // Drawn outside the clip, because the guide of an open area stands below the panel, at PANEL_H
    // + 22.
    AppData::DrawInfoBar(g, 0, MAP_Y + MAP_H, PANEL_W, PANEL_H - MAP_Y - MAP_H);
    area_->isAdvanced_ ? DrawOpenArea(g) : DrawClosedArea(g);
  }

  void DrawHeader(Graphics& g) const {
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, MAP_Y);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("海外進出"), 10, 5, LEFT);
    g.DrawString(area_->name_, PANEL_W / 2, 5, CENTER);
    g.DrawString(LT("全世界ﾌｧﾝ <0>人", Comma(apdat_->GetGlobalMembersNum())), PANEL_W / 2, 19, CENTER);
    AppData::DrawStar(g, 232, 3, area_->difficulty_, 1, RIGHT);
  }

  void DrawMap(Graphics& g) {
    resEvents_->DrawSeb(g, 0, MAP_Y, RESEVENT_WORLD_MAP_WORLD_MAP);
    for (int index = 0; index < GetAreasNum(); ++index) {
      const bool isOpen = dataMan_->areaData_[index]->isAdvanced_;
      // A closed area shows only while it is selected, as an additive layer. The guard sits inside
      // the loop so that this mode does not reach the next area.
      if (!isOpen && index != select_) continue;
      const RenderModeGuard mode(g);
      if (!isOpen) AppData::SetRenderMode(g, Graphics::OP_ADD, 128, 127);
      DrawArea(g, index);
    }
  }

  void DrawArea(Graphics& g, int index) {
    const Rect area = GetAreaRect(index);
    resEvents_->DrawSeb(g, area.X, area.Y, RESEVENT_WORLD_MAP_AREA, index);
  }

  void DrawSelection(Graphics& g) {
    for (int index = 0; index < GetAreasNum(); ++index) {
      const Rect area = GetAreaRect(index);
      // Registered only in the selecting state, because the reveal needs select_ and area_ to stay
      // those of the paid area.
      GameView::AddTouch(g, GameView::ID_LIST, area.X, area.Y, area.Width, area.Height, GameView::VALUE_SELECT | index,
                         TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
    }
    const Rect area = GetAreaRect(select_);
    DrawCursorRect(g, area.X, area.Y, area.Width, area.Height, false);
    AppData::AddShortcut(g, AppData::SHORTCUT_KETTEI, area.X + area.Width / 2, area.Y + area.Height / 2, false,
                         CENTER | Graphics::ANCHOR_MIDDLE);
  }

  void DrawReveal(Graphics& g) {
    constexpr int COATS = 5;
    Lib::FillRectAlpha(g, 0, MAP_Y, PANEL_W, MAP_H, Lib::BLACK, reveal_.darkness);
    if (reveal_.width == 0) return;
    const Rect area = GetAreaRect(select_);
    // The picture is drawn whole from its corner and the clip uncovers it. The coats add up on one
    // another, which makes it shine, less and less as glow falls.
    const ClipGuard clip(g, area.X, area.Y, reveal_.width, reveal_.height);
    const RenderModeGuard mode(g);
    AppData::SetRenderMode(g, Graphics::OP_ADD, 255, reveal_.glow);
    for (int coat = 0; coat < COATS; ++coat) DrawArea(g, select_);
  }

  void DrawClosedArea(Graphics& g) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("まだ進出していません"), PANEL_W / 2, NAME_Y, CENTER);
    DrawCost(g, area_->cost_, 204);
  }

  void DrawOpenArea(Graphics& g) {
    const Fan* men = IsAreaLvMax() ? nullptr : FindGrowingFans(Fan::GENDER_MALE);
    const std::string name = LT("<0>  Lv <1>", area_->name_ + '\t' + (men ? std::to_string(men->lv_) : "MAX"));
    const std::string fans = LT("<0>人", Comma(area_->GetMembersNum()));
    // Long texts move apart.
    const int outward = std::max(g.StringWidth(name) + g.StringWidth(fans) - 155, 0) / 2;
    g.SetColor(223, 245, 255);
    g.DrawString(name, 36 - outward, NAME_Y, LEFT);
    g.DrawString(fans, 199 + outward, NAME_Y, RIGHT);
    if (!men) return DrawGuide(g, 204, LT("最大レベルに達しています。"));
    DrawCost(g, GetLevelPrice(*men), 199);
    // The items fill the rest of the panel.
    DrawGuide(g, PANEL_H + 22, LT("タッチでレベルアップします。"));
  }

  /// The money, which ends at `right`, and the items.
  void DrawCost(Graphics& g, std::int64_t price, int right) {
    constexpr int COST_Y = 167;
    g.DrawString(LT("費用"), 36, COST_Y, LEFT);
    CommonSeb(RESCOM_SEB_ROLL_MONEY).Draw(g, 62, COST_Y - 2);
    AppData::DrawPrice(g, price, right, COST_Y, RIGHT);
    DrawRequireItems(g, area_->requireItems_, requireItemsNum_, 5, 179, 230, frame_, false);
  }

  static void DrawGuide(Graphics& g, int y, std::string_view text) {
    {
      const ClipGuard face(g, 30, y, 19, 14);
      DrawTalkChara(g, 40, y + 20, TalkData::TYPE_OPERATOR, 0, 1);
    }
    g.SetColor(AppData::DEF_COLOR_BLACK);
    AppData::DrawFukidashi2(g, text, PANEL_W / 2, y + 8, 40, CENTER, Graphics::FLIP_NONE, -67);
  }

  State state_ = WORLD_MAP_STATE_SELECT;
  AreaData* area_ = nullptr;
  Array<int> requireItemsNum_;
  Reveal reveal_;
};

Ref<SubForm> NewSubFormWorldMap() { return New<SubFormWorldMap>(); }
