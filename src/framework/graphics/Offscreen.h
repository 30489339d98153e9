#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/Ref.h"
#include "engine/Camera.h"
#include "framework/graphics/Image.h"
#include "framework/graphics/MeshManager.h"

class Graphics;

/// A picture that is drawn into and shown like any image. Each frame it asks for its size, then lets itself be drawn: the
/// static part once, the dynamic part when it says that it changed.
class Offscreen {
 public:
  /// True: a new picture was drawn.
  using RenderMethod = std::function<bool(Graphics&, Offscreen&)>;
  using MultiRenderMethod = std::function<bool(Graphics&, Offscreen&, int id)>;
  struct Layout {
    int width = 0, height = 0;
    Image::Format format = Image::Format::ARGB32;
    Image::Filter filter = Image::Filter::Default;
  };
  using GetLayoutMethod = std::function<Layout()>;

  /// `order` among all targets; `density` pixels for each unit.
  static Ref<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                        int order = 0, int density = 1);
  /// Draws once into an existing image.
  static void Render(const Ref<Image>& image, const RenderMethod& render);
  static void DisposeAll();

  ~Offscreen();
  void Dispose();

  /// Draws now instead of with the next frame.
  void Render();
  bool Resize(int width, int height, Image::Format format, Image::Filter filter, bool force = false);
  void Clear(int color);
  /// Draws what was collected so far, so that what follows lies above it.
  void Flush();

  // The static part
  void RenderStatics();
  void RenderAlterStatics(const RenderMethod& method);
  void RenderMultiStatics(int id, const MultiRenderMethod& method);
  void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
  void SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY);
  void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);

  const Ref<Image>& GetImage() const { return image_; }
  int GetWidth() const { return image_ ? image_->GetWidth() : 0; }
  int GetHeight() const { return image_ ? image_->GetHeight() : 0; }
  /// It holds no valid picture: the next dynamic render must draw.
  bool IsEmpty() const { return isEmpty_; }
  int Density() const { return density_; }
  int UseDensity() const { return useDensity_; }
  static int AdjustDensity(int width, int height, int density);

  bool Blur() const { return blur_; }
  void SetBlur(bool on);
  /// Unchanged frames after which the blur is no longer renewed.
  int blurCount_ = 2;

  /// A target's drawing runs now.
  static bool IsRendering();
  static int GetDepthBits();
  static void SetDepthBits(int bits);
  static void SetLowDepthScaling(float scale);
  static float GetLowDepthScaling();
  /// Once a frame, before the cameras render: sizes and layouts.
  static void LateUpdateAll();

  bool useLowDepthScaling_ = true;

 private:
  Offscreen(int order, int density);
  void LateUpdate();
  void PostRender();

  std::shared_ptr<engine::Camera> camera_;
  Ref<Image> image_;
  RenderMethod dynamicRender_, staticRender_;
  GetLayoutMethod getLayout_;
  std::unique_ptr<Graphics> graDynamics_, graStatics_;
  engine::Mat4 staticTransformGen_, dynamicTransform_;
  std::vector<engine::Mat4> staticTransform_;
  int density_, useDensity_ = 1;
  bool isEmpty_ = true, clear_ = true, dispose_ = false, staticRendered_ = false, postRenderLock_ = false;
  bool blur_ = false;
  int blurFrame_ = 0;
};
