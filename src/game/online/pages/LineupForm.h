#pragma once

#include <string>

#include "framework/graphics/text/TextLayout.h"
#include "game/screens/MyFormBase.h"
#include "game/store/service/MyLineup.h"

class ResourceManager;

/// Recommends one of our other games, between the boot and the title.
class LineupForm : public MyFormBase {
 public:
  static constexpr int FORMID_LINEUP = 903;
  static constexpr int TYPE_MAIN = 0;

  /// The first of `lineups` is shown; it must have its picture.
  explicit LineupForm(int type = TYPE_MAIN,
                      LineupManager::Lineups lineups = MyLineup::GetInstance()->GetShowableLineups());
  std::string GetTypeName() const override { return "LineupForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  bool CheckMainWindow() const override { return false; }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  const int type_;

 private:
  void LayOutExplanation();
  /// Negative before the text begins to show.
  int GetRevealStep() const;
  /// The selection that follows those of the entries.
  int GetTitleButton() const { return linups_.Length(); }
  void Choose();
  void DrawExplanation(Graphics& g, int x, int y);
  void DrawTitleButton(Graphics& g, int left, int top) const;

  const LineupManager::Lineups linups_;
  Ref<ResourceManager> resLineupLayout_;
  TextLayout lay_;
  Array<int> clip_;    // how much of the text each step of the reveal shows
  bool push_ = false;  // the reveal is over, and input counts
  int select_ = 0, frame_ = 0;
};
