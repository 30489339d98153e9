#pragma once

#include <memory>

#include "engine/audio/Audio.h"
#include "framework/forms/FormBase.h"
#include "tour/Office.h"

struct TouchEvent;

/// A screen to look at before the game has one: an office, a window with texts and icons, and a tone at each touch.
class TourForm : public FormBase {
 public:
  TourForm();

  std::string GetTypeName() const override { return "TourForm"; }
  bool Update() override;
  void Draw(Graphics& g) override;

 private:
  void DrawSky(Graphics& g) const;
  void DrawWindow(Graphics& g) const;
  void DrawIcons(Graphics& g) const;
  void DrawNews(Graphics& g) const;
  void DrawButton(Graphics& g);
  static void DrawFingers(Graphics& g);
  void PlayTone(const TouchEvent& event) const;

  Office office_;
  ResourceManager com_;
  std::unique_ptr<engine::AudioSource> sound_;
  int tick_ = 0;
};
