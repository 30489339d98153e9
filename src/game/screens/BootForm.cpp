/*
 * Runs the UI thread's half of the start: Init prepares the records, the service and the loading
 * pictures, starts the worker, and Update then follows state_ until the title takes over.
 * ChangeState may be called from another thread, since it hands the change to the UI thread. The
 * way out leads from the fade through a short white wait, or from the advert once gotoTitle_ is
 * set. The animation has its own clock of 50 ms a step, independent of the frame rate.
 */
#include "game/screens/BootForm.h"

#include <algorithm>

#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/platform/InterstitialAd.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/JSystem.h"
#include "framework/service/HostSettings.h"
#include "framework/service/client/Attempt.h"
#include "game/data/MyConfig.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/TitleForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/SubForm.h"
#include "resources/ResLoad.h"

// The UI thread's half of the boot. The worker's is in BootFormLoading.cpp.

namespace {

constexpr int SYSTEM_RECORD_SIZE = 4096, GAME_RECORD_SIZE = 100352;
// Indexed by record number. A missing size would become 0 without a complaint from the compiler,
// while one too many doesn't compile.
constexpr std::array<int, AppData::RSSYS_END> RECORD_SIZES{SYSTEM_RECORD_SIZE, GAME_RECORD_SIZE,   GAME_RECORD_SIZE,
                                                           GAME_RECORD_SIZE,   GAME_RECORD_SIZE,   SYSTEM_RECORD_SIZE,
                                                           GAME_RECORD_SIZE,   SYSTEM_RECORD_SIZE, GAME_RECORD_SIZE};
constexpr int NETWORK_LEVEL = 2;  // the game doesn't start without the service
constexpr int ADVERT_PERCENT = 66;

// At 50 ms a step, the limit of 20 steps a frame equals one second of animation.
constexpr int BOOT_FPS = 120, STEP_MILLIS = 50, MOST_STEPS_A_FRAME = 20;
constexpr int WHITE_FRAMES = 7;
constexpr int STEPS_A_DOT = 4, DOT_CYCLE = 16;

// States without a caption give an empty text, to which _Update adds no dots.
std::string_view StateCaption(int state) {
  if (state == BootForm::STATE_DOWNLOAD) return "初回起動中";
  if (state == BootForm::STATE_LOAD) return "ｱﾌﾟﾘ起動中";
  return state == BootForm::STATE_REGIST ? "認証中" : "";
}

}  // namespace

BootForm::BootForm() : MyFormBase(AppData::FORMID_BOOT) {}

// Start

bool BootForm::Init() {
  MyFormBase::Init();
  // Has to come first: StartService reads the loaded system save, and ChooseAdvert needs to know
  // whether this is the first boot.
  isFirstBoot_ = !apdat_->LoadSystem();
  if (isFirstBoot_) RecordStore::CreateRecordStore();
  service::Attempt("record store", UpdateRecordStore);  // the worker saves again and reports a full disk
  StartService();

  canvas_->SetKeyRepeatInterval(10);
  canvas_->SetKeyDoubleInterval(4);
  Graphics::SetOutlineQuality(1);
  Graphics::SetOutlineWidth(0.5f);

  const std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, "load.dat");
  // Nothing can be drawn without this pack, so its absence ends Init with an exception.
  if (!pack) throw FileNotFoundException("load.dat");
  resLoad_ = New<ResourceManager>();
  resLoad_->Load(*pack);

  // A change of the language boots again.
  fadeRatio_ = wait_ = frame_ = 0;
  bowWait_ = loadMax_ = loadCnt_ = 0;
  skipsWait_ = interstitialAdShows_ = isErrorShown_ = false;
  state_ = STATE_BOOT;
  stateStr_.clear();

  // Needs the service, which StartService has set up by now.
  ChooseAdvert();
  canvas_->SetLinearFilterEnable(engine::Screen::Width() <= 480 || engine::Screen::Height() <= 480);
  // Started after the fields above are reset, so the worker can't meet values of an earlier boot.
  // It gets a shared pointer and not a bare one.
  JThread(std::static_pointer_cast<BootForm>(shared_from_this())).Start();
  return true;
}

void BootForm::UpdateRecordStore() {
  RecordStore store = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
  // Adds only what is missing: a store with five records gets those numbered 5 to 8, and a full
  // one is left alone. Existing records keep their size.
  for (std::size_t record = store.GetNumRecords(); record < RECORD_SIZES.size(); ++record) {
    store.AddRecord(RECORD_SIZES[record]);
  }
}

void BootForm::StartService() {
  // A save without this block yields empty bytes.
  const Bytes state = apdat_->sysSave_->bins[AppData::SYSSAVEB_NUVRA_SERVICE].value_or(Bytes());
  NuvraService::GetInstance()->Init(AppData::APPLI_VERSION, Config::HOST_SERVICE_TEST, Config::HOST_SERVICE, state,
                                    NETWORK_LEVEL);
  Lib::SetHost(HostSettings::WithoutScheme(Config::DEBUG ? Config::HOST_SERVICE_TEST : Config::HOST_SERVICE));
}

void BootForm::ChooseAdvert() {
  interstitialAdEnabled_ = false;
  if (!isFirstBoot_ && MyFriend::GetInstance()->CheckRegistFriend()) {
    // With draws from 0 to 99, those from 0 to 65 choose the advert, provided that a unit id is
    // set.
    const int draw = Lib::Random(100);
    interstitialAdEnabled_ = draw < ADVERT_PERCENT && !MyConfig::INTERSTITIAL_UNIT_ID.empty();
  }
  // Exactly one of the two is enabled, never both.
  NuvraService::GetInstance()->SetLineupEnabled(!interstitialAdEnabled_);
}

void BootForm::DisplayInterstitial() {
  interstitialAdShows_ = interstitial_ && interstitial_->IsLoaded();
  if (interstitialAdShows_) return interstitial_->Show();
  // With no advert to show, this lets STATE_ADVERT go on to the title at its next update.
  gotoTitle_ = true;
}

bool BootForm::Finish() {
  MyFormBase::Finish();
  // The member is emptied before Dispose, so a second Finish finds null and does nothing.
  if (const Ref<ResourceManager> set = std::exchange(resLoad_, nullptr)) set->Dispose();
  return true;
}

// Update

void BootForm::ChangeState(int state) {
  // The captured shared pointer keeps the form alive until the change has run. State and frame
  // change together there, so the dots start afresh with each state.
  const auto change = [self = std::static_pointer_cast<BootForm>(shared_from_this()), state] {
    self->SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    self->state_ = state;
    self->frame_ = 0;
  };
  app_->RunOnUiThread(change, true);
}

bool BootForm::Update() {
  MyFormBase::Update();
  // A press lasts one frame: the worker would miss it.
  if (bowWait_ > 0 && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) skipsWait_ = true;

  switch (state_) {
    case STATE_ERROR:
      ShowError();
      return true;
    case STATE_FINISH:
      formMan_->ChangeCurrentForm(apdat_->frmTitle_);
      break;
    case STATE_FADE_OUT:
      fadeRatio_ += FADE_OUT_SPEED;
      if (fadeRatio_ <= 100) break;
      // Draw turns the ratio into an opacity of ratio * 255 / 100, so anything above 100 would
      // exceed 255.
      fadeRatio_ = 100;
      wait_ = WHITE_FRAMES;
      ChangeState(STATE_WAIT);
      break;
    case STATE_WAIT:
      // From 7 the counter passes 6 to 0 in seven updates that stay here; the eighth makes it -1
      // and moves on.
      if (--wait_ >= 0) break;
      if (isFirstBoot_) Lib::Log("初回起動なので、全画面広告出さない");
      ChangeState(STATE_FINISH);
      break;
    case STATE_ADVERT:
      if (gotoTitle_) ChangeState(STATE_FINISH);
      break;
  }
  // The title begins within this frame, at the game's rate.
  if (CheckUsable()) formMan_->SetTargetFps(BOOT_FPS);
  CatchUpAnimation();
  return true;
}

void BootForm::ShowError() {
  // The first call shows the error. A later one ends the program if the game's own dialog was
  // used; the other dialog does that in its callback.
  if (std::exchange(isErrorShown_, true)) {
    if (dialog_) app_->Terminate();
  } else if (apdat_->resCom_) {
    // The game's own dialog is used only once resCom_ exists; an error before that goes to the
    // framework's dialog.
    dialog_ = SubForm::CreateDialog(error_);
    Push(dialog_);
    // Runs the dialog's Init at once, so that the label set on the next line isn't overwritten by
    // it.
    formMan_->ExecuteInitAndFinish();  // its Init sets both labels
    dialog_->SetSoftLabel(dialog_->GetLeftSoftLabel(), AppData::softLabels_[AppData::SOFT_NONE]);
  } else {
    Dialog dialog(Dialog::DIALOG_INFO, LT("ｴﾗｰ"));
    dialog.SetText(error_);
    dialog.Show([](int) { IApplication::GetCurrentApp().Terminate(); });
  }
}

void BootForm::CatchUpAnimation() {
  const std::int64_t steps = (JSystem::CurrentTimeMillis() - oldUpdateTime_) / STEP_MILLIS;
  // Advances by whole steps only, so the remainder counts next time: after 130 ms two steps run
  // and 30 ms are carried over.
  oldUpdateTime_ += steps * STEP_MILLIS;
  // The clock has already moved by all steps, so those beyond the limit are dropped: of 100 steps
  // after a pause of five seconds, 20 run.
  for (int step = 0; step < std::min<std::int64_t>(steps, MOST_STEPS_A_FRAME); ++step) _Update();
}

void BootForm::_Update() {
  for (const int sprite : {RESLOAD_SEB_EARTH, RESLOAD_SEB_CHARA, RESLOAD_SEB_RADIO_WAVE})
    resLoad_->seb[sprite]->Frame();
  CountUp(scrollFrame_);
  stateStr_ = LT(StateCaption(state_));
  // Frames 0 to 4 show no dot, 5 to 8 one, 9 to 12 two and 13 to 15 three.
  if (!stateStr_.empty() && bowWait_ == 0) stateStr_.append(std::max(frame_ - 1, 0) / STEPS_A_DOT, '.');
  frame_ = (frame_ + 1) % DOT_CYCLE;
}

// Drawing

void BootForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  g.SetSharpnessEnable(true, 1, 48, 48);
  g.SetOrigin(0, 0);
  DrawBackground(g);

  SmartBeginPaint(g);
  // Read once, so that the choices below agree with each other throughout this drawing.
  const int state = state_;
  const bool isLoading = state == STATE_DOWNLOAD || state == STATE_LOAD;
  const bool isLeaving =
      state == STATE_FINISH || state == STATE_FADE_OUT || state == STATE_WAIT || state == STATE_ADVERT;
  if (isLoading) LoadBox(g, stateStr_, loadCnt_, loadMax_);
  // A maximum of 0 draws the box without its gauge.
  if (isLeaving || state == STATE_REGIST) LoadBox(g, stateStr_, 0, 0);

  // LoadBox needs the centred origin, but the white and the version belong to the whole view.
  g.SetOrigin(0, 0);
  if (isLeaving) Lib::FillView(g, Lib::WHITE, fadeRatio_ * 255 / 100);
  g.SetSharpnessEnable(false);
  DrawVersion(g);
}

void BootForm::DrawBackground(Graphics& g) {
  constexpr int tileWidth = 32, tileHeight = 64;
  // A unit more, for a view that isn't a whole number of them.
  const int width = view_->GetGameWidth() + 1, height = view_->GetGameHeight() + 1;
  // At scroll frame 40 the shift is 8: the tiles start at x -8 and y -56, so the left and top
  // edges stay covered while the pattern moves left and down.
  const int shift = scrollFrame_ % tileWidth;
  for (int y = shift - tileHeight; y < height; y += tileHeight) {
    for (int x = -shift; x < width; x += tileWidth) {
      g.DrawImage(resLoad_->img[RESLOAD_IMG_BACK00], x, y, 0, 0, tileWidth, tileHeight);
    }
  }
  Lib::StretchOverView(g, resLoad_->img[RESLOAD_IMG_ADD_ALPHA]);
}

void BootForm::SmartBeginPaint(Graphics& g) {
  // Centres the fixed layout in the view: a view 60 units wider than SCREEN_WIDTH puts the origin
  // at x 30.
  g.SetOrigin((view_->GetGameWidth() - MyConfig::SCREEN_WIDTH) / 2,
              (view_->GetGameHeight() - MyConfig::SCREEN_HEIGHT) / 2);
}

void BootForm::LoadBox(Graphics& g, std::string_view text, int count, int max) {
  constexpr int gaugeWidth = 106, gaugeHeight = 7;
  resLoad_->DrawSeb(g, 83, 80, RESLOAD_SEB_EARTH);
  g.DrawImage(resLoad_->img[RESLOAD_IMG_BOX], 54, 104);
  // The test keeps a maximum of 0 out of the division. Multiplying first keeps the fraction: 3 of
  // 12 gives 318 / 12, a width of 26, where 3 / 12 would already be 0.
  if (max > 0 && count > 0) {
    g.DrawImage(resLoad_->img[RESLOAD_IMG_GAUGE], 68, 127, 0, 0, count * gaugeWidth / max, gaugeHeight);
  }
  {
    // Holds for the caption only, as the guard ends with this block.
    const LocalizeSettingGuard fullSize(false);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(text, En() ? 94 : Ko() ? 96 : 84, 109);
  }
  AppData::DrawSebLine(g, 66, 84, resLoad_->seb[RESLOAD_SEB_CHARA], resLoad_->img, 0);
  AppData::DrawSebLine(g, 165, 84, resLoad_->seb[RESLOAD_SEB_CHARA], resLoad_->img, 1);
  resLoad_->DrawSeb(g, 66, 73, RESLOAD_SEB_RADIO_WAVE);
  resLoad_->DrawSeb(g, 163, 73, RESLOAD_SEB_RADIO_WAVE);
  g.DrawImage(resLoad_->img[RESLOAD_IMG_COPY], 98, 224);
}

void BootForm::DrawVersion(Graphics& g) {
  // Version 205 becomes "2.05"; without the padding it would read "2.5".
  const std::string version =
      std::to_string(AppData::APPLI_VERSION / 100) + "." + Format(AppData::APPLI_VERSION % 100, 2, '0');
  const FontGuard font(g, 8);
  g.SetColor(Graphics::WHITE);
  g.DrawStringBold(version, 3, 3, AppData::Rgb(30, 139, 215));
}
