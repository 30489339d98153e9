#include "game/play/TitleScene.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResHuman.h"
#include "resources/ResTitle.h"

namespace {

struct Seat {
  int x, y, scale;
};
constexpr Seat STAFF_POSITIONS[] = {{23, 184, 100}, {83, 184, 100},  {143, 184, 100}, {203, 184, 100},
                                    {35, 226, 200}, {113, 226, 200}, {200, 226, 200}};
constexpr int STUDIO_HEIGHT = 360, SEATS_TOP = 120;

constexpr int LOGO_WIDTH = 300, LOGO_HEIGHT = 180, LOGO_X = (TitleScene::WIDTH - LOGO_WIDTH) / 2, LOGO_Y = -13;
constexpr int LOGO_TILE = 8;

constexpr int FIRST_WALKER_TYPE = 20, WALKER_GAP = 30;
constexpr float WALK_LEFT = -20, WALK_RIGHT = 260, JUMP_SPEED = -2, WALKER_GRAVITY = 0.15f;
constexpr int LOOK_AHEAD = 10, HIGHEST_STEP = 3;
/// Between these the logo covers walkers who are behind it.
constexpr float HIDDEN_LEFT = 16, HIDDEN_RIGHT = 222;
/// The upper edge of the logo's picture by its column, counted from GROUND_TOP. Both ends lie behind the logo: there
/// the walkers climb up and hop down.
constexpr std::array<std::uint8_t, 240> HEIGHTS{
    101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101,
    101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101, 101,
    101, 101, 101, 99,  96,  94,  91,  89,  86,  84,  81,  79,  76,  74,  72,  69,  67,  64,  62,  59,  57,  54,
    52,  49,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,
    47,  47,  47,  47,  48,  48,  48,  48,  48,  48,  48,  49,  49,  49,  49,  49,  50,  50,  50,  50,  50,  50,
    51,  51,  51,  51,  51,  51,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,  52,
    52,  52,  52,  52,  52,  52,  52,  52,  52,  51,  51,  51,  51,  51,  50,  50,  50,  50,  50,  49,  49,  49,
    49,  48,  48,  48,  48,  48,  48,  47,  47,  47,  47,  47,  47,  47,  47,  47,  47,  46,  46,  46,  46,  46,
    46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,  46,
    47,  47,  47,  47,  47,  47,  47,  47,  48,  48,  48,  48,  48,  49,  49,  49,  49,  50,  50,  50,  50,  50,
    51,  51,  51,  51,  51,  51,  52,  52,  52,  52,  52,  101, 101, 101, 101, 101, 101, 101, 101, 101};
constexpr int GROUND_TOP = -11;

int LogoBob(int frame) { return ToInt(3 * std::sin(frame % 36 * 10 * std::numbers::pi / 180)); }

Ref<Staff> MakeTitleFigure(int staffDataId, int sprite) {
  const Ref<Staff> staff = Staff::CreateStaff(staffDataId);
  staff->state_ = Staff::STATE_NORMAL;
  staff->ChangeSeb(sprite);
  return staff;
}

void WalkOnLogo(Staff& staff, int bob) {
  staff.x_ += 1;
  staff.y_ += staff.vy_;
  if (staff.x_ > WALK_RIGHT) staff.x_ = WALK_LEFT;

  const auto groundAt = [&](int ahead) {
    const int column = std::clamp<int>(ToInt(staff.x_) - LOGO_X + ahead, 0, HEIGHTS.size() - 1);
    return static_cast<float>(bob + GROUND_TOP + HEIGHTS[column]);
  };
  if (staff.y_ - groundAt(LOOK_AHEAD) > HIGHEST_STEP) staff.vy_ = JUMP_SPEED;
  if (staff.y_ >= groundAt(0)) {
    staff.y_ = groundAt(0);
    staff.vy_ = 0;
  } else {
    staff.vy_ += WALKER_GRAVITY;
  }
}

}  // namespace

TitleScene::TitleScene() : resTitle_(New<ResourceManager>()) {
  resTitle_->Load(AppData::RS_RESOURCE, AppData::RSRES_TITLE);
  for (Ref<Staff>& staff : staffs_) staff = MakeTitleFigure(ChooseExtraStaffId(), RESHUMAN_SEB_TYPING_UP);
  for (int i = 0; i < STAFFS_NUM; ++i) {
    walkingStaffs_[i] = MakeTitleFigure(FIRST_WALKER_TYPE + i, RESHUMAN_SEB_WALK_RIGHT);
    walkingStaffs_[i]->SetPos(-50 - WALKER_GAP * i, 100);
  }
}

TitleScene::~TitleScene() { resTitle_->Dispose(); }

void TitleScene::UpdateStaffs(int frame) {
  for (const Ref<Staff>& staff : staffs_) staff->AdvanceSebFrame(1);
  for (const Ref<Staff>& staff : walkingStaffs_) {
    WalkOnLogo(*staff, LogoBob(frame));
    staff->AdvanceSebFrame(1);
  }
}

void TitleScene::DrawBackdrop(Graphics& g, int viewWidth, int viewHeight) {
  const OriginGuard origin(g, 0, viewHeight - STUDIO_HEIGHT);
  for (int x = WIDTH; 2 * x - WIDTH < viewWidth; x += WIDTH) {
    for (const int side : {-x, x}) g.DrawImage(resTitle_->img[RESTITLE_IMG_TITLE_SIDES], side, 0);
  }
  resTitle_->DrawSeb(g, 0, 0, RESTITLE_SEB_TITLE_BG);
}

void TitleScene::DrawStaffs(Graphics& g, int viewHeight) {
  const OriginGuard origin(g, 0, viewHeight - STUDIO_HEIGHT);
  for (int i = 0; i < STAFFS_NUM; ++i) {
    const auto [x, y, scale] = STAFF_POSITIONS[i];
    DrawStaff(g, *staffs_[i], x, y + SEATS_TOP, scale);
  }
}

void TitleScene::DrawStaff(Graphics& g, Staff& staff, int x, int y, int scale) {
  constexpr int backRest = 0, seat = 1;
  if (scale == 100) {
    resTitle_->DrawSeb(g, x - 7, y - 23, RESTITLE_SEB_CHAIR00, seat);
    Staff::DrawStaff(g, x, y, staff.sebId_, staff.staffData_->id_, staff.sebFrame_);
    resTitle_->DrawSeb(g, x - 15, y - 22, RESTITLE_SEB_CHAIR00, backRest);
    return;
  }
  const Ref<Seb>& chair = resTitle_->seb[RESTITLE_SEB_CHAIR00];
  const Ref<Image>& picture = resTitle_->img[RESTITLE_IMG_CHAIR00];
  AppData::DrawSeb(g, x - 7, y - 23, scale, chair, picture, seat);
  Staff::DrawStaffScale(g, x - 13, y - 3, staff.sebId_, scale, staff.staffData_->id_, staff.sebFrame_);
  AppData::DrawSeb(g, x - 18, y - 23, scale, chair, picture, backRest);
}

void TitleScene::DrawTitleLogo(Graphics& g, int frame, int radius) {
  const int bob = LogoBob(frame);
  if (radius > 0) return DrawLogoTiles(g, bob, radius);
  for (const Ref<Staff>& staff : walkingStaffs_) {
    if (staff->x_ > HIDDEN_LEFT && staff->x_ < HIDDEN_RIGHT) staff->Draw(g);
  }
  g.DrawImage(resTitle_->img[RESTITLE_IMG_TITLE_LOGO], LOGO_X, LOGO_Y + bob);

  const std::string version =
      std::to_string(AppData::APPLI_VERSION / 100) + "\t" + MyFormBase::Format(AppData::APPLI_VERSION % 100, 2, '0');
  const LocalizeSettingGuard fullSize(false);
  const FontGuard font(g, 6);
  g.SetColor(Graphics::WHITE);
  g.DrawStringBold(AppData::LT("ﾊﾞｰｼﾞｮﾝ<0>.<1>", version), LOGO_X + LOGO_WIDTH - 70, bob + LOGO_HEIGHT - 46,
                   AppData::Rgb(30, 139, 215), Graphics::ANCHOR_CENTER);
}

void TitleScene::DrawLogoTiles(Graphics& g, int bob, int radius) {
  constexpr int lastRow = 21 * LOGO_TILE, lastColumn = 36 * LOGO_TILE;
  const auto scattered = [&](int place) { return place - radius + scatter_.NextInt(2 * radius + 1); };
  for (int row = lastRow; row >= 0; row -= LOGO_TILE) {
    for (int column = lastColumn; column >= 0; column -= LOGO_TILE) {
      const int x = scattered(LOGO_X + column);
      const int y = scattered(LOGO_Y + row);
      if (bob + row < 0) continue;
      g.DrawImage(resTitle_->img[RESTITLE_IMG_TITLE_LOGO], x, y, column, bob + row, LOGO_TILE, LOGO_TILE);
    }
  }
}

void TitleScene::DrawEntryPlate(Graphics& g, int x, int y, bool selected) {
  resTitle_->DrawSeb(g, x, y, RESTITLE_SEB_TITLE_MENU, selected ? 0 : 1);
}
