#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

#include "base/Ref.h"
#include "engine/render/Blur.h"
#include "engine/render/Camera.h"
#include "framework/graphics/images/Image.h"

class Graphics;

/// A picture that is drawn into and shown like any image. Each frame it asks for its size and then lets itself be
/// drawn: the static part once, the dynamic part when it says that it changed. Any thread can make, render, resize,
/// clear and dispose one, and waits; the rest is for the UI thread.
class Offscreen : public std::enable_shared_from_this<Offscreen> {
 public:
  /// True: a new picture was drawn. False leaves the old one.
  using RenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen)>;
  using MultiRenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen, int id)>;
  struct Layout {
    int width = 0, height = 0;
    Image::Format format = Image::Format::ARGB32;
    Image::Filter filter = Image::Filter::Default;
    int zoom = 100;  // percent at which it is shown; counts for DISPLAY_DENSITY
  };
  using GetLayoutMethod = std::function<Layout()>;

  /// As a density: whatever keeps the picture as sharp as the screen.
  static constexpr int DISPLAY_DENSITY = 0;

  /// Of two targets the one of lower `order` is drawn first. `density` is the number of pixels for each unit.
  static Ref<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                        int order = 0, int density = DISPLAY_DENSITY);
  /// Draws once into an existing image, whose old picture goes. It keeps its design size and gets the display's
  /// density.
  static void Render(const Ref<Image>& image, const RenderMethod& render);
  /// Runs `draw` with the image as the target, over what it shows.
  static void RenderOnto(const Ref<Image>& image, const std::function<void()>& draw);
  static void DisposeAll();

  ~Offscreen();
  Offscreen(const Offscreen&) = delete;
  Offscreen& operator=(const Offscreen&) = delete;
  /// Releases the picture, the contexts and the callbacks; nothing happens to it from then on.
  void Dispose();

  /// Draws now instead of with the next frame, also while forms change.
  void Render();
  /// Sides become powers of two. True when there is a new image, so never keep it.
  bool Resize(int width, int height, Image::Format format, Image::Filter filter, bool force = false);
  /// Takes over the picture of another one with the same layout, as ground of what is drawn now. Much quicker than
  /// drawing that one's image.
  void Copy(const Offscreen& source) { camera_.target->Copy(*source.camera_.target); }
  void Clear(int color);
  void Clear(int r, int g, int b, int a);
  /// Draws what the dynamic part collected so far.
  void Flush();

  // The static part
  void RenderStatics();
  /// Adds to it; records of what was drawn before can be deleted.
  void RenderAlterStatics(const RenderMethod& method);
  /// Draws the static part of that number anew, which the static context must hold already.
  void RenderMultiStatics(int id, const MultiRenderMethod& method);

  // Where the parts are shown, in units; scales are factors.
  void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
  void SetMultiStaticsTransform(int id, float x, float y, float depth, float scaleX, float scaleY);
  void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
  // The same as matrices, in pixels with y up
  void SetStaticsTransform(const engine::Mat4& transform);
  void SetMultiStaticsTransform(int id, const engine::Mat4& transform);
  void SetDynamicsTransform(const engine::Mat4& transform) { dynamicTransform_ = transform; }

  const Ref<Image>& GetImage() const { return image_; }
  int GetWidth() const { return image_ ? image_->GetWidth() : 0; }
  int GetHeight() const { return image_ ? image_->GetHeight() : 0; }
  int Width() const { return GetWidth(); }
  int Height() const { return GetHeight(); }
  /// It holds no valid picture: the next dynamic render must draw.
  bool IsEmpty() const { return isEmpty_; }
  bool IsDisposed() const { return dispose_; }
  int Density() const { return density_; }
  /// Lower than asked for when textures can't be that large.
  int UseDensity() const { return useDensity_; }
  static int DisplayDensity(int zoom = 100);
  static int AdjustDensity(int width, int height, int density);
  /// For effects on the finished picture.
  engine::Camera& GetCamera() { return camera_; }

  bool Blur() const { return blur_; }
  void SetBlur(bool on);
  /// Unchanged passes after which the blur is no longer renewed.
  int BlurCount() const { return blurCount_; }
  void SetBlurCount(int count) { blurCount_ = count; }

  /// Some target's drawing runs.
  static bool IsRendering() { return rendering_ > 0; }
  /// Forms change on another thread: pictures stay as they are meanwhile. The form manager tells.
  inline static std::atomic<bool> isFormChanging_ = false;

  /// Depth buffer precision: 24 bits, or 16 where a device can't.
  static int GetDepthBits() { return depthBits_; }
  static void SetDepthBits(int bits) { depthBits_ = bits; }
  /// With 16 bits depths are multiplied with this.
  static float GetLowDepthScaling() { return lowDepthScaling_; }
  static void SetLowDepthScaling(float scale) { lowDepthScaling_ = scale; }
  bool useLowDepthScaling_ = true;

 private:
  friend class MeshManager;

  Offscreen(int order, int density);
  /// For one picture, which the image then takes over.
  Offscreen(const Ref<Image>& image, RenderMethod render);
  void Release();
  /// Does what the camera asks for. Callbacks may end the target, which then waits until they have returned.
  void Run(void (Offscreen::*work)());

  void ApplyLayout();
  bool ResizeNow(int width, int height, Image::Format format, Image::Filter filter, bool force);
  void Aim(std::shared_ptr<engine::RenderTexture> target);
  /// Both parts must be drawn again.
  void BeginAnew();

  void DrawPicture();
  void UpdateStatics();
  bool RenderDynamics();
  void DrawMeshes();
  void MoveTasks();
  void UpdateBlur(bool changed);
  template <class Visit>
  void ForEachPart(Visit visit) const;
  int NextQueue(int drawn) const;
  engine::Mat4 MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const;

  engine::Camera camera_;
  Ref<Image> image_;
  RenderMethod dynamicRender_, staticRender_;
  GetLayoutMethod getLayout_;
  std::unique_ptr<Graphics> graDynamics_, graStatics_;
  engine::Mat4 dynamicTransform_, staticTransformGen_;
  Array<engine::Mat4> staticTransform_;  // by number; the others are shown under staticTransformGen_
  int density_, useDensity_;
  int layoutWidth_ = 0, layoutHeight_ = 0;  // that the picture was drawn for
  bool isEmpty_ = true, clear_ = true, dispose_ = false, staticRendered_ = false;
  bool onDemand_ = false;  // Render() runs
  int callbacks_ = 0;      // in progress
  RenderTasks lastTasks_;
  std::vector<std::weak_ptr<Image>> lastImages_;  // of which the picture consists

  std::shared_ptr<engine::Blur> blurEffect_;
  bool blur_ = false;
  int blurFrame_ = 0;  // unchanged passes since the blur came on
  int blurCount_ = 2;

  inline static int rendering_ = 0, depthBits_ = 24;
  inline static float lowDepthScaling_ = 1;
};
