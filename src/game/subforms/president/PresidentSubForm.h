#pragma once

#include <string_view>

#include "game/subforms/SubForm.h"

class Avatar;

/// What the president's screens have in common: a column of plates, and a question before an answer counts.
class PresidentSubForm : public SubForm {
 protected:
  using SubForm::SubForm;

  static constexpr int PLATE_X = 17, PLATE_W = 169, PLATE_H = 27, PLATE_CENTER = 99;
  static constexpr int SPEAKER_PRESIDENT = 1;

  Avatar& President() const;

  /// Opens the window further and moves the finger.
  void AnimateWindow();
  /// Down and up go round so many rows.
  void StepRows(int rows);
  /// A yes/no question, kept in `dialog_`.
  void Ask(std::string_view question, int dialogId = -1, int defaultAnswer = 0);
  /// Forgets the question that has closed. True when it was answered with yes.
  bool TakeYes();

  /// Has the home pay out what the first answer to this profile item is worth.
  void UpParamByAnswerQuestion(int profileType) const;
  /// Opens the profile, which reveals the item, under the president's reaction.
  void ShowAnswer(int profileType, const Replacement& replaceStr);

  void DrawPlate(Graphics& g, int top, std::string_view caption = {}) const;
  static void AddPlateTouch(Graphics& g, int top, int row, int flags = 0);
  void DrawPlateCursor(Graphics& g, int top) const;
  /// Arrows at both ends of a plate, which stand for the left and the right key.
  void DrawPlateArrows(Graphics& g, int top) const;
  static void DrawTitle(Graphics& g, std::string_view text, int y);
  static void DrawFooter(Graphics& g, std::string_view text, int y);
};
