/*
 * Paints the title through two off-screen pictures: a backdrop rendered once, and the whole
 * picture, which copies the backdrop and adds the staff, the logo, the entries and the white fade.
 * Draw then scales that picture by the camera and lays over it what must keep its size, such as
 * the black fade, the corner buttons and the veil. Both render callbacks answer whether they
 * painted anything. They need the scene and the start form, so the pictures may live only between
 * Init and Finish.
 */
#include <algorithm>

#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/language/Language.h"
#include "framework/resources/ResourceManager.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/TitleForm.h"
#include "game/play/TitleScene.h"
#include "game/screens/AppData.h"
#include "game/screens/BootForm.h"
#include "game/screens/FormManager.h"
#include "game/screens/Main.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/support/LanguageForm.h"
#include "game/store/support/MyMigration.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/AppLinks.h"
#include "resources/ResCom.h"

namespace {

constexpr std::string_view ENTRY_TEXTS[] = {"ゲームスタート", "フレンド"};
// The two rows take up 88 pixels and leave 1 below: in a view 320 high they start at 231 and 275
// and end at 319.
constexpr int ENTRY_HEIGHT = 44, ENTRIES_ABOVE_BOTTOM = 89;
constexpr int SCENE_MIDDLE = TitleScene::WIDTH / 2;

}  // namespace

void TitleForm::InitOffscreen() {
  // Lets a repeated call replace the old pictures instead of adding to them.
  DisposeOffscreen();
  // Reads the view's size and the zoom when it is called, not when it is created. Both pictures
  // share it, so the copy of the backdrop fits.
  const auto layout = [this] {
    return Offscreen::Layout{view_->GetGameWidth(), view_->GetGameHeight(), Image::Format::RGB24, Image::Filter::Point,
                             cameraZoom_};
  };
  backdrop_ = Offscreen::CreateOffscreen(std::bind_front(&TitleForm::RenderBackdrop, this), nullptr, layout);
  offscreen_ = Offscreen::CreateOffscreen(std::bind_front(&TitleForm::DynamicRender, this), nullptr, layout);
}

void TitleForm::DisposeOffscreen() {
  // The whole picture copies from the backdrop and therefore goes first.
  offscreen_ = Lib::Dispose(offscreen_);
  backdrop_ = Lib::Dispose(backdrop_);
}

// On the screen

void TitleForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  g.SetOrigin(0, 0);
  const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
  if (offscreen_ && offscreen_->GetImage()) {
    // Scales about the middle of the view. With a width of 240 and a zoom of 1000 the picture is
    // 2400 wide from x -1080; at 100 it fits exactly. The camera's shift is scaled too, so -28
    // becomes -280.
    g.DrawScaledImage(offscreen_->GetImage(), width / 2 - width * cameraZoom_ / 200,
                      height / 2 - height * cameraZoom_ / 200 + cameraZoom_ * cameraY_ / 100, width * cameraZoom_ / 100,
                      height * cameraZoom_ / 100, 0, 0, width, height);
  }
  // Drawn on the view and not in the picture, so it covers the view whatever the zoom.
  if (state_ == STATE_FADE_OUT || state_ == STATE_READY_TO_GAME) FillFade(g, Graphics::BLACK);
  // Takes up the touch areas that were noted with AddTouchDelay while the pictures were rendered.
  GameView::AddDelayTouches(g);
  if (ShowsEntries()) {
    DrawTranslatedName(g);
    DrawCornerButtons(g);
    if (Migration::IsOffered() && MyMigration::GetInstance()->Draw(g)) Migration::DrawButton(g, 20, 20, 100);
  }
  // Last, so that the veil also dims the corner buttons.
  if (darken_) Lib::StretchOverView(g, apdat_->resCom_->img[RESCOM_IMG_VIEW_VEIL]);
}

// Turns the ratio of 0 to 100 into an opacity of 0 to 255; 50 gives 127.
void TitleForm::FillFade(Graphics& g, int color) { Lib::FillView(g, color, fadeRatio_ * 255 / 100); }

/// The logo exists in Japanese and English only.
void TitleForm::DrawTranslatedName(Graphics& g) {
  const std::string code = Language::GetLanguageCode();
  if (Language::Japanese() || code == "en-US" || code.starts_with("*")) return;

  constexpr int y = 152, size = 10;
  const std::string name = LT("ヴァントレロ");
  const FontGuard font(g, size);
  // Measured while the font guard holds, or the width would belong to another size. The band is at
  // least 82 wide.
  const int x = view_->GetGameWidth() / 2, width = std::max(g.StringWidth(name), 80) + 2;
  g.FillRect(x - width / 2, y - 1, width, size + 2, AppData::Rgb(0, 0, 0, 96));
  g.DrawString(name, x, y, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

void TitleForm::DrawCornerButtons(Graphics& g) {
  // Captures nothing, so it stays valid after this form is gone.
  const auto bootAgain = [] { AppData::formMan_->ChangeCurrentForm(AppData::GetInstance()->frmBoot_); };
  LanguageForm::DrawButton(g, bootAgain, Graphics::ANCHOR_TOP | Graphics::ANCHOR_RIGHT);
  if (HasAppPage()) {
    Nuvralib::DrawPrivacyPolicy(g, view_->GetSideSoftWidth() + 5, view_->GetGameHeight() - 5, Graphics::ANCHOR_BOTTOM);
  }
  // Moves further in when the language button shares this corner.
  const int right = view_->GetGameWidth() - (Language::IsLanguageSwitch() ? 40 : 5);
  AppData::AccountDeleteButton(g, right, 15, Graphics::ANCHOR_RIGHT);
}

// In the off-screen pictures

bool TitleForm::RenderBackdrop(Graphics& g, Offscreen& offscreen) {
  // Painted once; an existing picture is left alone.
  if (!offscreen.IsEmpty()) return false;
  const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
  g.FillRect(0, 0, width, height, Graphics::BLACK);
  // Set after the black fill, which has to cover the whole view. A view 80 pixels wider than the
  // scene moves the origin by 40.
  const AbsoluteOriginGuard centred(g, (width - TitleScene::WIDTH) / 2, 0);
  scene_->DrawBackdrop(g, width, height);
  return true;
}

bool TitleForm::DynamicRender(Graphics& g, Offscreen& offscreen) {
  const bool hidesEntries = formMan_->GetFormIndex(*startGameForm_) != -1;  // they would peek out below it
  // Under another form the last picture is kept. The comparison forces one more rendering when the
  // start form opens or closes; without it the entries would stay as they were.
  if (!offscreen.IsEmpty() && !Active() && hidesEntries == hidEntries_) return false;
  hidEntries_ = hidesEntries;

  offscreen.Copy(*backdrop_);
  const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
  {
    const AbsoluteOriginGuard centred(g, (width - TitleScene::WIDTH) / 2, 0);
    scene_->DrawStaffs(g, height);
    scene_->DrawTitleLogo(g, frame_, radius_);
    if (ShowsEntries() && !hidesEntries) {
      DrawEntry(g, MENU_START);
      DrawEntry(g, MENU_FRIEND);
      DrawFriendId(g);
      if (Config::DEBUG) DrawDebugTexts(g);
    }
  }
  // The guard's scope has ended, so the fade starts at the edge of the view and not at the
  // scene's.
  if (state_ == STATE_FADE_IN) FillFade(g, Graphics::WHITE);
  // Until the entries show, this area has the lowest priority, so another one under the finger
  // wins. It is left out during the fade out.
  if (state_ <= STATE_NORMAL && !ShowsEntries()) {
    GameView::AddTouchDelay(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY), true);
  }
  return true;
}

void TitleForm::DrawEntry(Graphics& g, int entry) {
  // Uses the entry's number as its row, which works for MENU_START and MENU_FRIEND; MENU_RESTART
  // has its own place in DrawDebugTexts.
  const int y = view_->GetGameHeight() - ENTRIES_ABOVE_BOTTOM + ENTRY_HEIGHT * entry;
  const bool selected = entry == selMenu_;
  scene_->DrawEntryPlate(g, 52, y, selected);
  {
    const LocalizeSettingGuard fullSize(false);
    const int border = selected ? AppData::DEF_COLOR_DARK_BROWN : AppData::DEF_COLOR_WHITE;
    const int color = selected ? AppData::DEF_COLOR_WHITE : AppData::DEF_COLOR_GRAY5;
    AppData::DrawBorderString(g, LT(ENTRY_TEXTS[entry]), SCENE_MIDDLE, y + 7, Graphics::ANCHOR_CENTER, border, color);
  }
  if (selected) {
    for (const int x : {55, 167}) apdat_->resCom_->DrawSeb(g, x, y + 5, RESCOM_SEB_TITLE_CURSOR);
  }
  if (entry == MENU_FRIEND && MyFriend::GetInstance()->IsFriendDataUpdated()) {
    apdat_->resCom_->DrawSeb(g, 142, y + 9, RESCOM_SEB_NEW);
  }
  // As high as the distance between rows, so the areas meet without a gap. The value is the number
  // that selMenu_ holds for this entry.
  GameView::AddTouchDelay(g, GameView::ID_TITLEMENU, 42, y, 156, ENTRY_HEIGHT, entry, {}, true);
}

void TitleForm::DrawFriendId(Graphics& g) {
  const std::string id = FriendData::GetFriendID();
  if (id.empty()) return;
  g.SetColor(Graphics::WHITE);
  g.DrawStringBold(LT("ID:<0>", AppData::CommaSeparate(id)), TitleScene::WIDTH - 2, view_->GetGameHeight() - 1,
                   AppData::Rgb(44, 44, 44), Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

void TitleForm::DrawDebugTexts(Graphics& g) {
  if (newGameCommandEnable_) {
    constexpr int width = 80, height = 20;
    // Ends where the first entry begins: in a view 320 high it runs from 211 to 231.
    const int y = view_->GetGameHeight() - ENTRIES_ABOVE_BOTTOM - height;
    AppData::DrawBorderString(g, LT("はじめから"), SCENE_MIDDLE, y, Graphics::ANCHOR_CENTER, Graphics::BLACK,
                              Graphics::WHITE);
    GameView::AddTouchDelay(g, GameView::ID_TITLEMENU, SCENE_MIDDLE - width / 2, y, width, height, MENU_RESTART, {},
                            true);
  }
  // The texts below also stay out of captured pictures and away while the game is paused.
  if (!Config::SHOW_DEBUG || Config::PTW || formMan_->IsCapturing() || formMan_->IsPause()) return;

  constexpr int right = TitleScene::WIDTH - 2;
  const std::string version = "ver [" + Lib::ConvertToPointNumberStr(AppData::APPLI_VERSION) + "]";
  g.DrawString(version, 2, 2, Graphics::ANCHOR_DEFAULT, Graphics::RED);
  g.DrawString("DEBUG MODE", right, 34, Graphics::ANCHOR_RIGHT, Graphics::RED);
  g.DrawString(BuildInfo::BUILD_TIMESTAMP, right, 51, Graphics::ANCHOR_RIGHT, Graphics::WHITE);
}
