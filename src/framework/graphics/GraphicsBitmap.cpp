/*
 * Turns a source rectangle in design units into pixels, cuts it to the image and finds the texture
 * that holds it: the image itself, its atlas page or a cached grey copy. The four corners are then
 * transformed, joined to neighbouring tiles while a fill is open, and sent as one face. On the
 * screen the image's own texts, touches and balloons follow. Stamps of the current check round
 * record which images were in use.
 */
#include <algorithm>
#include <cmath>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/images/ImageAtlas.h"
#include "framework/runtime/Config.h"

// Draws one rectangle of one texture; all image drawing ends here.

using engine::Vec2;

namespace {

/// From the design size to pixels.
void ScaleToTexture(float& position, float& length, int pixels, int standard) {
  // Without a design size the values are pixels already. With 200 pixels for a standard of 100,
  // position 10 and length 30 become 20 and 60.
  if (standard < 1) return;
  const float scale = static_cast<float>(pixels) / static_cast<float>(standard);
  position *= scale;
  length *= scale;
}

void Clamp(float& position, float& length, int end) {
  // The part before 0 is taken off the length while position is still negative: -5 with length 20
  // and end 10 becomes 15 long, then 0 with length 10. A span wholly outside ends with a length of
  // 0 or less, which DrawBitmap tests for.
  length += std::min(position, 0.f);
  position = std::max(position, 0.f);
  length = std::min(length, static_cast<float>(end) - position);
}

/// Whole pixels; a little more, so that 12.999999 is 13.
Rect ToPixels(const RectF& area) {
  const auto whole = [](float value) { return ToInt(value + 0.1f); };
  return {whole(area.X), whole(area.Y), whole(area.Width), whole(area.Height)};
}

int ToGray(int argb) {
  // The plain mean of the three channels, so pure red 255 becomes 85. Alpha is kept.
  const int gray = ((argb >> 16 & 0xFF) + (argb >> 8 & 0xFF) + (argb & 0xFF)) / 3;
  return (argb & static_cast<int>(0xFF000000)) | gray << 16 | gray << 8 | gray;
}

Ref<Image> MakeGrayCopy(const Image& image, const Rect& area) {
  std::vector<int> pixels = image.GetARGBPixels(area.X, area.Y, area.Width, area.Height);
  std::ranges::transform(pixels, pixels.begin(), ToGray);
  const Ref<Image> copy = Image::CreateImage(area.Width, area.Height, Image::Format::ARGB32);
  copy->SetARGBPixels(0, 0, area.Width, area.Height, pixels);
  copy->SetExpiration(true, 20);
  // A name without a dot is kept whole, because substr then gets npos as its length.
  copy->SetName(image.GetName().substr(0, image.GetName().rfind('.')) + "_grayscale");
  return copy;
}

/// What is read of a source in one direction, counted from where it begins: not quite to its edges, so that what lies
/// beside it in the texture never shows. Smooth textures mix in half a pixel more.
struct ReadSpan {
  float from = 0.005f, to;

  ReadSpan(float position, float length, int textureLength, bool smooth) : to(length - 0.01f) {
    constexpr float half = 0.5f;
    // Below one pixel, half a pixel from both sides would turn the span inside out.
    if (!smooth || length < 1) return;
    // Only sides with neighbours in the texture move in. A smooth span at 10 with length 20 in a
    // texture of 64 reads 0.5 to 19.5; at position 0 it would begin at 0.005.
    if (position > 0) from = half;
    if (position + length < static_cast<float>(textureLength)) to = length - half;
  }
};

/// The corners of a box, clockwise from the top left.
std::array<Vec2, 4> Corners(float left, float top, float right, float bottom) {
  return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
}

/// Whether the corners, clockwise and perhaps mirrored, put each block of 2 x 2 of the area onto one pixel.
bool IsAtHalfSize(std::span<const engine::Vec3> corners, const RectF& area) {
  constexpr float SLACK = 0.25f;  // pixels; the image expand lies within it
  const auto spans = [](float from, float to, float position, float length) {
    const float first = std::round(from), last = std::round(to);
    // The area must start on an even pixel for its blocks to line up: 4 with length 32 fits a
    // target from 10 to 26, while 5 does not. The absolute length lets mirrored corners pass.
    return std::abs(from - first) < SLACK && std::abs(to - last) < SLACK && std::fmod(position, 2.f) == 0 &&
           std::abs(last - first) * 2 == length;
  };
  const engine::Vec3 &first = corners[0], &second = corners[1], &opposite = corners[2];
  // The first two comparisons rule out a turned or slanted box, for which the spans would say
  // nothing.
  return second.y == first.y && second.x == opposite.x && spans(first.x, opposite.x, area.X, area.Width) &&
         spans(first.y, opposite.y, area.Y, area.Height);
}

}  // namespace

void Graphics::DrawBitmap(const Ref<Image>& image, RectF target, RectF source) {
  image->CheckUse();
  const bool blocks = image->GetOptions() && image->GetOptions()->IsGrid();
  if (!blocks) {
    ScaleToTexture(source.X, source.Width, image->GetWidth(), image->StandardWidth());
    ScaleToTexture(source.Y, source.Height, image->GetHeight(), image->StandardHeight());
  }
  // `source` itself stays uncut, as ShowTasks places its texts by the whole of it.
  RectF area = source;
  Clamp(area.X, area.Width, image->GetWidth());
  Clamp(area.Y, area.Height, image->GetHeight());
  if (area.Width <= 0 || area.Height <= 0) return;
  const TextureArea texture =
      blendMode_.Get().mode == BLEND_GRAYSCALE ? FindGrayTexture(image, area) : FindTexture(image, area);
  if (!texture.image->GetImage()) return;

  // Changes target.X and target.Y themselves, so all that uses `target` has to stay within the
  // life of this guard.
  const LocalCoordinationGuard place(*this, target.X, target.Y);
  {
    // The image's queue counts on top of the current one, 5 and 2 giving 7. The inner scope ends
    // it before the tasks are shown.
    const RenderQueueGuard queue(*this, GetRenderQueue() + image->GetRenderQueue());
    DrawTexture(texture, target);
  }
  if (isGUI_) ShowTasks(*image, target, source);
  CountImage(*image, ToInt(area.Width * area.Height));
  texture.image->checkCount_ = Config::checkCount_;  // grey copies stay while they are drawn
}

void Graphics::DrawTexture(const TextureArea& texture, const RectF& target) {
  engine::Texture& pixels = *texture.image->GetImage();
  const bool smooth = pixels.GetFilter() != engine::Filter::Point;
  const ReadSpan across(texture.area.X, texture.area.Width, pixels.Width(), smooth);
  const ReadSpan down(texture.area.Y, texture.area.Height, pixels.Height(), smooth);
  const std::array<Vec2, 4> sources = Corners(across.from, down.from, across.to, down.to);
  // Half of the growth goes to each side, so the image stays centered on its target.
  const float grown = GetImageExpand() / 2;
  const std::array<Vec2, 4> corners = Corners(target.X, target.Y, target.Right(), target.Bottom());
  const std::array<Vec2, 4> outer =
      Corners(target.X - grown, target.Y - grown, target.Right() + grown, target.Bottom() + grown);
  for (std::size_t i = 0; i < corners.size(); ++i) {
    Vec2 point = GetTransPoint(outer[i].x, outer[i].y);
    // Corners are looked up by their place without the growth, which adjacent tiles share; the
    // grown point is what they then have in common.
    if (fillCount_ > 0) point = SnapToGravity(GetTransPoint(corners[i].x, corners[i].y), point);
    faces_.Add({point.x, point.y, 0}, texture.PointAt(sources[i].x, sources[i].y));
  }
  // Judged by the transformed corners, so that scaling through the context counts as well as the
  // size of the target.
  pixels.NoteDraw(IsAtHalfSize(faces_.Points(), texture.area));
  DrawFaces(texture.image, "");
}

Vec2 Graphics::TextureArea::PointAt(float x, float y) const {
  const float width = static_cast<float>(image->GetImage()->Width());
  const float height = static_cast<float>(image->GetImage()->Height());
  // Texture coordinates run from 0 to 1 with v counted from the bottom: in a texture 100 high, y
  // 10 of an area at 20 gives (100 - 20 - 10) / 100 = 0.7.
  return {(area.X + x) / width, (height - area.Y - y) / height};
}

std::optional<Vec2> Graphics::FindGravity(Vec2 from) const {
  // Less than a unit, or a tile that is one unit wide would lose its width.
  const float reach = 0.99f * scale_ / 100;
  // The earliest point within reach wins. At a scale_ of 200 the reach is 1.98 in each direction.
  const auto found = std::ranges::find_if(gravityPoints_, [&](const GravityPoint& point) {
    return std::abs(point.from.x - from.x) < reach && std::abs(point.from.y - from.y) < reach;
  });
  return found == gravityPoints_.end() ? std::nullopt : std::optional(found->to);
}

// The first image to use a corner decides where it lies. If one tile's right edge at 100 grew to
// 100.5, the next tile's left edge, which would have grown to 99.5, takes 100.5 too, so there is
// neither a gap nor an overlap.
Vec2 Graphics::SnapToGravity(Vec2 from, Vec2 to) {
  if (const std::optional<Vec2> found = FindGravity(from)) return *found;
  gravityPoints_.push_back({from, to});
  return to;
}

Graphics::TextureArea Graphics::FindTexture(const Ref<Image>& image, const RectF& area) const {
  const AtlasRegion* region = image->GetAtlasRegion();
  if (!region) return {image, area};
  // The page is drawn as the image would be.
  region->Page()->SetAlphaType(image->GetAlphaType());
  const RectF place = region->place;
  // The area moves by the region's place on the page: x 5 in a region at 64 is read at 69.
  return {region->Page(), {area.X + place.X, area.Y + place.Y, area.Width, area.Height}};
}

Graphics::TextureArea Graphics::FindGrayTexture(const Ref<Image>& image, const RectF& area) {
  const TextureArea texture = FindTexture(image, area);
  // Textures of another kind are drawn in their own colors.
  if (!dynamic_cast<engine::Texture2D*>(texture.image->GetImage().get())) return texture;

  const Rect pixels = ToPixels(area);
  const RectF whole(0, 0, static_cast<float>(pixels.Width), static_cast<float>(pixels.Height));
  // Disposed copies go first, so that the search below cannot return one.
  std::erase_if(grayscaleImages_, [](const GrayscaleImage& gray) { return gray.copy->IsDisposed(); });
  for (const GrayscaleImage& gray : grayscaleImages_) {
    // A copy holds just one area, so another area of the same image gets its own. The source is
    // not kept alive by this list, and once it is gone its entry matches no image.
    if (gray.area == pixels && gray.source.lock() == image) return {gray.copy, whole};
  }
  grayscaleImages_.push_back({image, pixels, MakeGrayCopy(*image, pixels)});
  return {grayscaleImages_.back().copy, whole};
}

void Graphics::ShowTasks(Image& image, const RectF& target, const RectF& source) {
  const RenderTasks& tasks = image.Tasks();
  if (tasks.texts.empty() && tasks.balloons.empty() && tasks.touches.empty()) return;
  // The smaller ratio keeps texts in proportion: 100 x 100 shown at 200 x 100 gives min(2, 1) = 1.
  const float scale = std::min(target.Width / source.Width, target.Height / source.Height);
  const float density = static_cast<float>(image.GetWidth()) / static_cast<float>(image.GetDesignWidth());
  const ShownPicture picture{target, source.X, source.Y, scale, density};
  for (const TouchTask& touch : tasks.touches) touch.Show(picture);

  const ClipGuard clip(*this, target.X, target.Y, target.Width, target.Height);
  // Turned off while the texts are drawn, since their size has to follow the picture's scale;
  // Finally restores it even if drawing throws.
  Font::PushLocalizeSetting(false);
  const Finally restore([] { Font::PopLocalizeSetting(); });
  for (const TextRenderTask& text : tasks.texts) {
    const FontGuard font(*this, text.font.Scaled(scale));
    const Vec2 position = picture.Place(text.x, text.y);
    DrawString(text.text, position.x, position.y, text.anchor, text.color);
  }
  if (!image.IsRenderBalloon) return;
  for (const auto& task : tasks.balloons) task->Show(*this, picture);
}

void Graphics::MaskBalloon(int x, int y, int width, int height) {
  const Ref<Image> image = GetRenderImage();
  if (!image) return;
  for (const auto& task : image->Tasks().balloons) task->Mask({x, y, width, height});
}

void Graphics::CountImage(Image& image, int pixels) {
  if (Config::COUNT_ENABLE) {
    ++Config::drawImageCount_;
    Config::drawImageArea_ += pixels;
    // The full size counts once per check round: an image of 100 x 100 drawn three times adds
    // 10000 here but 3 to drawImageCount_. The stamp below must therefore come after this test.
    if (image.checkCount_ != Config::checkCount_) {
      Config::drawSourceImageArea_ += image.GetWidth() * image.GetHeight();
    }
  }
  image.checkCount_ = Config::checkCount_;
}
