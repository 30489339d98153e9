#pragma once

#include <array>

#include "base/Ref.h"
#include "framework/runtime/math/JRandom.h"

class Graphics;
class Image;
class ResourceManager;

/// The hall of the awards ceremony: stage, audience, and the screen that Zorta sometimes takes over.
class AwardHall {
 public:
  static constexpr int SIZE = 240;
  static constexpr int SCREEN_X = 57, SCREEN_Y = 53, SCREEN_W = 126, SCREEN_H = 71;
  /// The frame of the hijack at which the video is over.
  static constexpr int VIDEO_END = 190;

  /// Seats the audience and renders the video noise.
  AwardHall();
  ~AwardHall();
  AwardHall(const AwardHall&) = delete;
  AwardHall& operator=(const AwardHall&) = delete;

  /// One frame of the hijack, counted from 0.
  void UpdateHijack(int frame);
  /// How far the video has come out of the noise, 0 to 224.
  int GetVideoRatio() const { return videoRatio_; }
  /// `reach` is how far the view goes on at both sides.
  void Draw(Graphics& g, const Ref<ResourceManager>& pictures, int reach);

 private:
  static constexpr int SEATS = 30, NOISE_TILE = 8, NOISE_TILES_PER_SIDE = 12;
  static constexpr int INTRUDER_SPACING = 60;

  static void RenderNoise(Graphics& g);
  void DropIntruders(int frame);
  void DrawVideo(Graphics& g, ResourceManager& pictures);
  void DrawIntruders(Graphics& g) const;
  void DrawAudience(Graphics& g, int reach) const;

  std::array<int, SEATS> audience_{};  // StaffData ids
  int leftSeb_, rightSeb_;
  int audienceShift_ = 0;  // of each half, outward

  int hijackFrame_ = -1;  // -1: no hijack
  int videoRatio_ = 0;
  int intruderY_ = 0, intruderSpeed_ = 0, intruderSeb_;
  Ref<Image> noise_;    // a sheet of tiles
  JRandom flicker_{0};  // drawing must not use up the random numbers of the rules
};
