/*
 * Creates images, registers them in a process-wide list and gives them their textures. Images with
 * a source only note where the picture comes from and how it is wanted; the others get a texture
 * at once. Work on textures is handed to the UI thread through Host, either directly or by
 * OnUiThread, which needs an image that is already held by a Ref. SetTexture is the common way in
 * for a new texture, as it brings size and alpha in line with it. An atlas region lives outside of
 * ImageContent and is moved separately.
 */
#include "framework/graphics/images/Image.h"

#include <bit>
#include <mutex>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"

// Making images, and what they are.

namespace {

/// Milliseconds of a frame that asynchronous creations may take together.
constexpr int ASYNC_MILLIS = 9;

struct ImageList {
  std::mutex lock;
  std::vector<Image*> images;
};

ImageList& AllImages() {
  // Never destroyed: static images unregister during exit.
  static ImageList& all = *new ImageList;
  return all;
}

std::shared_ptr<engine::Texture2D> MakeBlankTexture(int width, int height, Image::Format format, Image::Filter filter) {
  return Host::Get().AskOnUiThread([=] {
    // Default means RGB24 for blank textures, whereas ToEngine would turn it into ARGB32.
    const engine::Format pixels = format == Image::Format::Default ? engine::Format::RGB24 : Image::ToEngine(format);
    const auto texture = std::make_shared<engine::Texture2D>(width, height, pixels);
    texture->SetFilter(Image::ToEngine(filter));
    return texture;
  });
}

}  // namespace

// The other constructors delegate to this one, directly or in steps. Once it has finished, an
// exception in a later constructor body runs the destructor, so the list keeps no dangling
// pointer.
Image::Image() {
  const std::lock_guard guard(AllImages().lock);
  AllImages().images.push_back(this);
}

Image::Image(std::shared_ptr<engine::Texture> texture) : Image() { SetTexture(std::move(texture)); }

// The temporary image and this one hold the same texture, so what is written through the first
// appears in both.
Image::Image(std::span<const int> rgb, int width, int height, Format format, Filter filter)
    : Image(MakeBlankTexture(width, height, format, filter)) {
  // Through a temporary shared image: this one has no shared owner yet.
  New<Image>(image_)->SetRGBPixels(0, 0, width, height, rgb);
}

Image::Image(SharedBytes source, Format format, Filter filter) : Image() {
  // The size has to be read before the bytes are moved into src_. It is known from here on,
  // without decoding the picture.
  const AreaSize size = GetAreaSize(source);
  width_ = size.width;
  height_ = size.height;
  src_ = std::move(source);
  requestFormat_ = format;
  requestFilter_ = filter;
}

Image::Image(std::string file, std::string paletteFile, Format format, Filter filter)
    : Image(-1, -1, std::move(file), std::move(paletteFile), format, filter) {}

Image::Image(int rsId, int rcId, std::string file, std::string paletteFile, Format format, Filter filter) : Image() {
  rsId_ = rsId;
  rcId_ = rcId;
  file_ = std::move(file);
  paletteFile_ = std::move(paletteFile);
  requestFormat_ = format;
  requestFilter_ = filter;
  width_ = height_ = 240;
}

Image::~Image() {
  {
    // The lock ends with this block and isn't held while the host is called.
    const std::lock_guard guard(AllImages().lock);
    std::erase(AllImages().images, this);
  }
  if (!atlasRegion_) return;
  // The last holder may be a worker.
  Host::Get().RunOnUiThread(
      [region = std::move(atlasRegion_)] {
        // The task owns the region, since the image is gone when it runs; the destructor doesn't
        // wait for it.
        if (region->atlas) region->atlas->Remove(region);
      },
      false);
}

Ref<Image> Image::CreateImage(int width, int height, Format format, Filter filter) {
  return Host::Get().AskOnUiThread([=] {
    const Ref<Image> image = New<Image>(MakeBlankTexture(width, height, format, filter));
    // A blank picture has no source from which its content could come back, so it starts out
    // locked against expiration.
    image->isCreateImage_ = image->lockExpiration_ = true;
    image->AddResident();
    return image;
  });
}

// Decodes on the calling thread and leaves only the making of the texture to the UI thread.
std::shared_ptr<engine::Texture2D> Image::DecodeByteArray(std::span<const std::uint8_t> data, Format format,
                                                          Filter filter) {
  // Shared with the UI thread's task, which may outlive the caller.
  const auto picture = std::make_shared<engine::Pixmap>(Decode(data));
  if (picture->width == 0) throw IllegalFileException("a picture that can't be decoded");
  // A copy of its own, because the caller's span may end before the task has run.
  const SharedBytes file = Bytes(data.begin(), data.end());
  return Host::Get().AskOnUiThread([=] {
    // Moves the pixels out of the shared pixmap instead of copying them, so the task can run only
    // once.
    const auto texture = std::make_shared<engine::Texture2D>(std::move(*picture), ToEngine(format));
    texture->KeepEncoded(file);
    texture->SetFilter(ToEngine(filter));
    return texture;
  });
}

Ref<Image> Image::Load(std::span<const std::uint8_t> data, Format format, Filter filter) {
  const Ref<Image> image = New<Image>(DecodeByteArray(data, format, filter));
  // Taken from the encoded bytes, which aren't kept in src_: HasSource remains false.
  image->alphaType_ = GetAlphaType(data);
  return image;
}

Ref<Image> Image::Load(InputStream& stream, Format format, Filter filter) {
  return Load(StreamUtil::Read(stream), format, filter);
}

Ref<Image> Image::Load(const std::string& packagedFile, Format format, Filter filter) {
  const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, packagedFile);
  if (!data) throw FileNotFoundException("no picture " + packagedFile);
  return Load(*data, format, filter);
}

Ref<Image> Image::LoadReceived(std::span<const std::uint8_t> data, Format format, Filter filter) {
  constexpr std::int64_t SCREEN_PIXELS = 3840 * 2160;
  const AreaSize size = GetAreaSize(data);
  // Checked before decoding, so that a small file announcing a huge picture costs no pixel memory.
  // The limit is an area of 8,294,400 pixels, not a side: 8000 x 1000 passes. The product is 64
  // bits wide because 65535 x 65535 doesn't fit into an int. Data of size 0 x 0 gets through here
  // and fails in Load.
  if (std::int64_t{size.width} * size.height > SCREEN_PIXELS) throw IllegalFileException("a picture too large to show");
  return Load(data, format, filter);
}

Ref<Image> Image::CreateAsyncImage(std::function<Ref<Image>()> method) {
  const Ref<Image> image = New<Image>();
  const auto make = [image, method = std::move(method)] {
    // The budget is tested before a creation starts, not during it. At 9 ms spent another one
    // still begins; if it takes 20, the sum is 29 and the rest are turned away until the counter
    // is reset. The worker then asks again every 10 ms.
    if (asyncImageTime_ > ASYNC_MILLIS) return false;
    const std::int64_t start = JSystem::CurrentTimeMillis();
    // `method` must return an image, as the result is dereferenced. The captured Ref keeps the
    // waiting image alive until then.
    image->TakeOver(*method());
    asyncImageTime_ += JSystem::CurrentTimeMillis() - start;
    return true;
  };
  JThread([make] {
    JThread::Sleep(50);
    while (!Host::Get().AskOnUiThread(make)) JThread::Sleep(10);
  }).Start();
  return image;
}

std::vector<Image*> Image::All() {
  const std::lock_guard guard(AllImages().lock);
  std::vector<Image*> living = AllImages().images;
  // The guard is still held: a destructor has to wait for it before it can unregister, so each
  // pointer here leads to a living image.
  std::erase_if(living, std::mem_fn(&Image::IsDisposed));
  return living;
}

void Image::TakeOver(Image& made) {
  if (isDisposed_) return;  // while it waited
  // Noted before `made` is unpacked, to pack this image into the same atlas at the end. Unpacking
  // gives `made` a texture of its own, which the assignment below can share.
  const int atlas = made.imageAtlasId_;
  ImageAtlasManager::GetInstance().AtlasToImage(made);
  // Copies the ImageContent part only; overlays, the frame limit for expiration and the place in
  // the list of all images remain this image's own.
  static_cast<ImageContent&>(*this) = made;
  // A picture from Load has neither a source nor the blank flag and stays out of the list.
  if (image_ && (HasSource() || isCreateImage_)) AddResident();
  if (atlas >= 0) SetImageAtlasId(atlas);
}

void Image::SetSource(SharedBytes picture, SharedBytes optionFile) {
  src_ = std::move(picture);
  optSrc_ = std::move(optionFile);
  // New bytes deserve a new attempt, even if the previous ones were no picture.
  isDamaged_ = false;
}

// The texture must not be null. The saved alpha values belong to the old pixels and are dropped
// before ApplyAlpha fades the new ones; the standard resolution is left alone.
void Image::SetTexture(std::shared_ptr<engine::Texture> texture) {
  image_ = std::move(texture);
  width_ = image_->Width();
  height_ = image_->Height();
  ownAlpha_.clear();
  if (alpha_ < 255) ApplyAlpha(alpha_);
}

std::string Image::GetFullName() const {
  const std::string folder = resource_ ? resource_->GetFolderName() : "";
  return folder.empty() ? name_ : folder + "/" + name_;
}

void Image::SetStandardResolution(int width, int height) {
  standardWidth_ = width;
  standardHeight_ = height;
}

void Image::SetDensity(int density) {
  // Read before SetTexture changes width_ and height_. A 100 x 50 image at density 2 gets 200 x
  // 100 pixels and is still drawn as 100 x 50; density 3 later starts from 100 x 50 again. What
  // was drawn before is lost. There is no switch of threads here, so this is for the UI thread.
  const int width = GetDesignWidth(), height = GetDesignHeight();
  if (!isCreateImage_ || !image_ || width_ == width * density) return;
  SetTexture(std::make_shared<engine::Texture2D>(width * density, height * density, image_->GetFormat()));
  image_->SetFilter(engine::Filter::Bilinear);
  SetStandardResolution(width, height);
}

engine::Texture2D* Image::GetTexture2D() const {
  if (!image_) return nullptr;
  const auto texture = dynamic_cast<engine::Texture2D*>(image_.get());
  if (!texture) throw InvalidOperationException("the pixels of " + ToString() + ", which is drawn into");
  return texture;
}

void Image::SetFilterMode(Filter filter) {
  OnUiThread(*this, [=](Image& image) {
    if (image.image_) image.image_->SetFilter(ToEngine(filter));
  });
}

void Image::SetWrapMode(bool repeat) {
  OnUiThread(*this, [=](Image& image) {
    if (image.image_) image.image_->SetRepeat(repeat);
  });
}

std::shared_ptr<Graphics> Image::GetGraphics() {
  return OnUiThread(*this, [](Image& image) {
    // The context receives an owning Ref, so the image lives at least as long as the context holds
    // it.
    return image.image_ ? std::make_shared<Graphics>(Ref<Image>(image.shared_from_this())) : nullptr;
  });
}

Image::Result Image::SetImageAtlasId(int id) {
  return OnUiThread(*this, [=](Image& image) {
    ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
    if (!manager.IsEnabled()) return Result::Failure;
    image.CheckUse();
    // Leaves the old atlas first, so that the image has its own texture to pack. The id is stored
    // even when packing then fails; GetAtlasRegion tells whether the image really lies in a page.
    manager.AtlasToImage(image);
    image.imageAtlasId_ = id;
    if (id < 0) return Result::Success;
    return image.image_ ? manager.ImageToAtlas(id, image.shared_from_this()) : Result::Failure;
  });
}

const AtlasRegion* Image::GetAtlasRegion() const {
  return atlasRegion_ && atlasRegion_->valid ? atlasRegion_.get() : nullptr;
}

int Image::GetPowerOf2Value(int value) {
  // 100 becomes 128 and 128 stays; zero and negative values come back unchanged. Above 2^30 the
  // result no longer fits into an int.
  return value <= 1 ? value : static_cast<int>(std::bit_ceil(static_cast<unsigned>(value)));
}

engine::Format Image::ToEngine(Format format) {
  // Converts by number, so the enumerators must keep the values of engine::Format. Default is
  // replaced first, as its -1 is only a marker.
  return static_cast<engine::Format>(format == Format::Default ? DEFAULT_FORMAT : format);
}

engine::Filter Image::ToEngine(Filter filter) {
  return static_cast<engine::Filter>(filter == Filter::Default ? DEFAULT_FILTER : filter);
}

// These three append without a lock or a switch to the UI thread, so no other thread may go
// through the lists meanwhile.
void Image::AddTextRenderTask(TextRenderTask task) { tasks_.texts.push_back(std::move(task)); }
void Image::AddBalloonRenderTask(std::unique_ptr<BalloonRenderTask> task) {
  tasks_.balloons.push_back(std::move(task));
}
void Image::AddTouchTask(TouchTask task) { tasks_.touches.push_back(std::move(task)); }
