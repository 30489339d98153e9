#pragma once

#include <vector>

#include "framework/resources/ResourceManager.h"

class Graphics;

/// An office floor with furniture and people who walk and work there.
class Office {
 public:
  Office();
  void Update() { ++tick_; }
  /// `top`: the upper corner of the floor, which is 240 units wide.
  void Draw(Graphics& g, float top) const;

 private:
  /// Something that stands on the floor: what is further down covers the others.
  struct Thing {
    Ref<Seb> seb;
    Ref<Image> image;  // in place of the sprite's own; may be null
    int frame;
    float x, y;  // of the drawing position
    float foot;  // where it stands
  };

  std::vector<Thing> CollectThings() const;
  void AddWalkers(std::vector<Thing>& things) const;
  void DrawFloor(Graphics& g) const;
  void DrawWalls(Graphics& g) const;

  ResourceManager chip_, human_;
  int tick_ = 0;
};
