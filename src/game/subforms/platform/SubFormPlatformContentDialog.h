/*
 * Declares the dialog that confirms a chosen set of contents at a cost fixed by its opener. The
 * opener should keep a reference, because the result tells just the button, and the knowledge put
 * in has to be read from the form afterwards.
 */
#pragma once

#include "game/subforms/SubForm.h"
#include "game/subforms/platform/PlatformBoxes.h"

/// Confirms the contents of the company's own platform. The result is 0 to start, 1 for back.
class SubFormPlatformContentDialog final : public SubForm {
 public:
  SubFormPlatformContentDialog(PlatformContents contents, int cost)
      : SubForm(TYPE_PLATFORM_CONTENT_DIALOG), contents_(std::move(contents)), cost_(cost) {}

  /// Points of the president's platform knowledge.
  int KnowledgePutIn() const { return knowledgePutIn_; }
  bool OnTouchEvent(const TouchEvent& e) override;

 private:
  static constexpr int WIDTH = 212, CENTER = WIDTH / 2;

  void InitMode() override { InitPlatformContentDialog(); }
  void UpdateMode() override { UpdatePlatformContentDialog(); }
  void DrawMode(Graphics& g) override { DrawPlatformContentDialog(g); }
  // The platform development menu is the one form below that does not count as covered.
  bool Covers(const SubForm& lower) const override { return lower.type_ != TYPE_PLATFORM_DEVELOP_MENU; }

  void InitPlatformContentDialog();
  void UpdatePlatformContentDialog();
  void DrawPlatformContentDialog(Graphics& g) const;
  void DrawKnowledgeInput(Graphics& g) const;

  const PlatformContents contents_;
  const int cost_;
  int knowledge_ = 0, knowledgePutIn_ = 0;
  Array<std::string> selectButtons_;
};
