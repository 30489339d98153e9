/*
 * Fills the banner strip with pictures from a pack until an advert has loaded. Draw drives it all:
 * it unloads the picture when the strip isn't visible, otherwise lets Rotate start the advert or
 * change the picture, and then DrawBanner paints it and registers its touch area. That area
 * carries the banner's index, by which OnTouchEvent chooses between sharing and the browser.
 */
#include "game/store/service/GameBanner.h"

#include <cstdlib>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/AdMobView.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/storage/Storage.h"
#include "framework/platform/SNSShareUtil.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"

namespace {

constexpr const char* BANNER_PACK = "banner.dat";
// The order matters: positions here are compared with FRIEND_BANNER and travel as touch values.
constexpr const char* BANNER_FILES[] = {"friend_banner_00.png", "park_banner_00.png", "park_banner_01.png",
                                        "park_banner_02.png",   "park_banner_03.png", "park_banner_04.png"};
constexpr int ADVERT_DELAY_MILLIS = 10'000, BANNER_MILLIS = 20'000;
constexpr int BANNER_AREA = 0;

}  // namespace

GameBanner* GameBanner::GetInstance() {
  static GameBanner* const instance = new GameBanner;
  return instance;
}

// The advert's delay counts from the first GetInstance, not from the first drawing.
GameBanner::GameBanner() : showBeginTime_(JSystem::CurrentTimeMillis()) {}

bool GameBanner::Visible() const {
  const AdMobView* const advert = Canvas::GetInstance().GetAdMobView();
  return GetY() < IApplication::GetCurrentApp().GetHeight() && !(advert && advert->IsLoad());
}

void GameBanner::Load() {
  const bool wasShowing = image_ != nullptr;
  const bool isRead = service::Attempt(BANNER_PACK, [this] {
    const std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, false, BANNER_PACK);
    if (!file) throw FileNotFoundException(BANNER_PACK);
    const JarInflater pack(*file);
    friendBanner_ = StringUtil::Trim(JString::New(pack.GetData("friend_banner.txt").value_or(SharedBytes())));
    // Has to come before Unload, which resets the current_ and image_ that the choice depends on.
    const Array<int> candidates = FindCandidates(pack);
    Unload();
    if (candidates.empty()) return;
    const int draw = random_.NextInt();
    // The remainder is taken before abs, since abs of the smallest int would overflow. A draw of
    // -7 with 3 candidates gives -1, hence index 1.
    current_ = candidates[std::abs(draw % candidates.Length())];
    image_ = Image::Load(*pack.GetData(BANNER_FILES[current_]));
  });
  // Covers a missing pack as well as a failure halfway, so no old picture stays.
  if (!isRead) Unload();
  // When only the last banner is left, it comes back at once. Without any, the next try waits its turn.
  if (image_ || !wasShowing) currentBeginTime_ = JSystem::CurrentTimeMillis();
}

Array<int> GameBanner::FindCandidates(const JarInflater& pack) const {
  Array<int> candidates;
  for (int index = 0; index < std::ssize(BANNER_FILES); ++index) {
    // With no picture showing, only the friend banner may come, so each run starts with it. After
    // that, any banner but the current one may follow.
    const bool mayFollow = index != current_ && (index == FRIEND_BANNER || image_);
    if (mayFollow && pack.Exist(BANNER_FILES[index])) candidates.push_back(index);
  }
  return candidates;
}

void GameBanner::Unload() {
  if (image_) image_->Dispose();
  image_ = nullptr;
  current_ = NO_BANNER;
  currentBeginTime_.reset();
}

void GameBanner::Draw(Graphics& g) {
  if (Canvas::GetInstance().GetSurfaceManager()->IsRotating()) return;
  // Unload also clears the begin time, so Rotate loads again at once when the strip returns.
  if (!Visible()) return Unload();
  Rotate();
  g.SetColor(Graphics::BLACK);
  g.FillRect(GetX(), GetY(), GetWidth(), GetHeight());
  if (image_) DrawBanner(g);
}

void GameBanner::Rotate() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  AdMobView* const advert = Canvas::GetInstance().GetAdMobView();
  if (advert && !advert->IsStart() && now - showBeginTime_ >= ADVERT_DELAY_MILLIS) advert->Start();
  // Once the advert has been started the picture no longer changes, but it stays until the advert
  // has loaded and Visible turns false.
  if (advert && advert->IsStart()) return;
  // An empty begin time means that a picture is due now.
  if (!currentBeginTime_ || now - *currentBeginTime_ > BANNER_MILLIS) Load();
}

void GameBanner::DrawBanner(Graphics& g) {
  const int sourceWidth = image_->GetDesignWidth(), sourceHeight = image_->GetDesignHeight();
  // The strip's height sets the scale: a 640 x 100 picture in a strip 50 high becomes 320 wide,
  // and in a width of 480 it starts at 80.
  const float height = GetHeight(), width = height / sourceHeight * sourceWidth;
  const float x = (GetWidth() - width) / 2;
  {
    const RenderModeGuard mode(g);
    if (!CheckFirstTouch(BANNER_AREA)) g.SetRenderMode(Graphics::OP_ADD, 240, 15);
    g.DrawScaledImage(image_, x, GetY(), width, height, 0, 0, sourceWidth, sourceHeight);
  }
  AddTouchComponent(BANNER_AREA, ToInt(x) - GetX(), 0, ToInt(width), ToInt(height), current_);
}

void GameBanner::OnTouchEvent(const TouchEvent& event) {
  if (event.type != TouchEvent::TYPE_CLICK) return;
  if (event.component->value == FRIEND_BANNER) {
    const std::string link = Config::HOST_PORTAL + "/friend/?gm=" + std::to_string(Config::PID) + "&dl=store";
    SNSShareUtil::ShareText(friendBanner_, link);
  } else {
    Canvas::GetInstance().OpenBrowser(Config::URL_SITE);
  }
}
