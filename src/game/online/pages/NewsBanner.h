#pragma once

class Graphics;

/// The strip of news banners that rotates above some menus.
class NewsBanner {
 public:
  enum class Anchor { CenterTop, CenterBottom };

  /// Takes the news as they are loaded now. `drawingScale` in percent.
  explicit NewsBanner(int drawingScale = 80);

  /// Once in each update of the screen that shows it.
  void Update();
  /// At the top or the bottom of the view, whatever the origin. Never throws.
  void Draw(Graphics& g, Anchor anchor);
  void Draw(Graphics& g, int x, int y);

  /// In percent; smaller in a view that isn't tall.
  int GetScale() const;
  int Width() const;
  int Height() const;
};
