#pragma once

#include <memory>
#include <string>

#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Gui.h"
#include "engine/Material.h"

/// Shows what the engine layer can draw and what the fingers do, with a tone for each: something to look at before
/// there is a game.
class Tour : public engine::Application {
 public:
  explicit Tour(const std::string& pictureFile);

  void HostUpdate() override;
  void HostGui(engine::GuiEvent event) override;

 private:
  void DrawGround() const;
  void DrawShapes() const;
  void DrawPictures() const;
  void DrawTexts() const;
  void DrawClipped() const;
  void DrawFingers() const;
  void Text(const std::string& text, float x, float y, int size, engine::Color color,
            engine::FontStyle style = engine::FontStyle::Normal) const;

  void PlayTones() const;

  std::shared_ptr<engine::Font> font_;
  std::shared_ptr<engine::Texture2D> person_;
  engine::Material shapes_;
  std::unique_ptr<engine::AudioSource> sound_;
  float scale_ = 1;  // of a design pixel, of which the screen is 240 wide
  int frame_ = 0;
};
