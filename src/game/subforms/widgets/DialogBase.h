#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class Graphics;
class Image;

/// The left and right keys go round a row of buttons.
void StepDialogButtons(int& select, int buttons);
/// A row of plates around `centerX`, the selected one with a bar. A single button takes a tap anywhere.
void DrawDialogButtons(Graphics& g, const Array<std::string>& labels, int select, int centerX, int y,
                       bool finger = false);

/// A window that zooms in and shows a message over a row of buttons. A member of the screen that shows it.
class DialogBase {
 public:
  /// Labels are separated by tabs; none gives one button that says OK.
  void SetButtons(std::string_view buttons);

  /// Draws the window's frame into a picture.
  void InitDialogBase(int width, int height);
  /// Zooms by the screen's `frame`; left and right move `select`.
  void UpdateDialogBase(int frame, int& select);
  /// Leaves the origin at the window's corner.
  void DrawDialogBase(Graphics& g, int select) const;
  /// To be called by the screen's Finish.
  void Dispose();

  /// The zoom has ended: answers count.
  bool IsOpen() const { return wipeRatio_ >= 100; }

  std::optional<std::string> title_;
  std::string text_;  // marked up; "[m]" is the money icon
  Array<std::string> selectButtons_;

 private:
  void DrawMessage(Graphics& g) const;

  int width_ = 0, height_ = 0;
  int wipeRatio_ = 0;
  Ref<Image> window_;
};
