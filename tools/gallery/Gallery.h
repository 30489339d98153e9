#pragma once

#include "engine/Application.h"
#include "tools/gallery/Sheet.h"

/// Shows a sheet on the screen, scrolled by wheel and finger.
class Gallery : public engine::Application {
 public:
  explicit Gallery(const Sheet& sheet) : sheet_(sheet) {}

  void ScrollTo(float top);
  void HostUpdate() override;
  void HostGui(engine::GuiEvent event) override;

 private:
  /// Pixels for each design unit.
  float GetScale() const;

  const Sheet& sheet_;
  float top_ = 0;
  int tick_ = 0;
};
