/*
 * Draws the animations in seb by number. The Draw calls leave the context's depth alone and hand
 * over to Seb, with a given frame wrapped first; the Render calls set the depth and then go
 * through the Draw calls. A Render call without a layer walks the depth groups of its frame, so
 * parts of one animation can lie at different depths. One without a frame takes the current frame
 * and reports the animation as rendered.
 */
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"

// Unlike Seb's own operations these wrap every frame, also one from FLIP_FRAME on, and take an axis without an anchor
// as left or top.

namespace {

// With 10 frames, frame 23 shows frame 3.
int WrappedFrame(const Seb& seb, int frame) { return Rem(frame, seb.GetMaxFrame()); }

// Each axis is filled by itself: ANCHOR_RIGHT alone becomes right and top, 0 becomes left and top,
// and ANCHOR_CENTER with ANCHOR_BOTTOM stays as it is.
int OnBothAxes(int anchor) {
  if (!(anchor & (Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT))) anchor |= Graphics::ANCHOR_LEFT;
  if (!(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM))) anchor |= Graphics::ANCHOR_TOP;
  return anchor;
}

/// The frame that is shown now, which counts as drawn.
int TakeCurrentFrame(Seb& seb) {
  // This has to come before the frame is read: it can set the current frame back to 0 when the
  // animation was out of sight.
  seb.PushThisFrameRender();
  return seb.GetCurFrame();
}

/// Calls draw(layer) for each layer, with the context at the depth of the layer's group.
template <class Draw>
void DrawByDepth(Graphics& g, Seb& seb, float depth, int frame, Draw draw) {
  for (const DepthInfo& group : seb.GetDepthInfo(WrappedFrame(seb, frame), 1, 0)) {
    // A depth of 5 and a group depth of 2 give 7. The context keeps the last group's depth
    // afterwards.
    g.SetDepth(depth + static_cast<float>(group.depth));
    for (int layer = group.start; layer <= group.GetLast(); ++layer) draw(layer);
  }
}

}  // namespace

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number) { seb[number]->Draw(g, x, y); }

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame) {
  DrawSeb(g, x, y, number, frame, Seb::ALL_LAYERS);
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer) {
  seb[number]->Draw(g, x, y, WrappedFrame(*seb[number], frame), layer);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int anchor) {
  seb[number]->DrawAnchor(g, x, y, OnBothAxes(anchor));
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int anchor) {
  DrawSebAnchor(g, x, y, number, frame, Seb::ALL_LAYERS, anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int layer, int anchor) {
  seb[number]->DrawAnchor(g, x, y, WrappedFrame(*seb[number], frame), layer, OnBothAxes(anchor));
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number) {
  RenderSeb(g, x, y, depth, number, TakeCurrentFrame(*seb[number]));
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame) {
  // The frame goes on unwrapped, as DrawSeb wraps it to the same frame that the groups were taken
  // from.
  DrawByDepth(g, *seb[number], depth, frame, [&](int layer) { DrawSeb(g, x, y, number, frame, layer); });
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame, int layer) {
  // With a given layer the depth counts as it is; the depth of the layer's group isn't added.
  g.SetDepth(depth);
  DrawSeb(g, x, y, number, frame, layer);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int anchor) {
  RenderSebAnchor(g, x, y, depth, number, TakeCurrentFrame(*seb[number]), anchor);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int anchor) {
  DrawByDepth(g, *seb[number], depth, frame, [&](int layer) { DrawSebAnchor(g, x, y, number, frame, layer, anchor); });
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int layer,
                                      int anchor) {
  g.SetDepth(depth);
  DrawSebAnchor(g, x, y, number, frame, layer, anchor);
}

std::array<float, 2> ResourceManager::GetSebAnchorPosition(float x, float y, int number, int frame, int anchor) const {
  return seb[number]->GetAnchorPosition(x, y, frame, OnBothAxes(anchor));
}
