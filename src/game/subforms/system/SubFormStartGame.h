#pragma once

#include "framework/graphics/Graphics.h"
#include "game/subforms/SubForm.h"

class IdeaData;

/// The choices for a new game. The result is 1 when the player confirmed them, 0 for back.
class SubFormStartGame final : public SubForm {
 public:
  static constexpr int RESULT_BACK = 0, RESULT_START = 1;

  SubFormStartGame() : SubForm(TYPE_START_GAME) {}

  const std::string& CompanyName() const { return companyName_; }
  /// The id of an IdeaData.
  int FirstGenre() const;
  const Array<Ref<Staff>>& FirstStaff() const { return staffs_; }

  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

 private:
  /// Values of `select_`.
  enum Row : int { ROW_NAME, ROW_GENRE, ROW_START, ROW_RANDOM_NAME };
  static constexpr int WINDOW_W = 200, WINDOW_H = 185;
  static constexpr int PLATE_X = 16, PLATE_W = 169, PLATE_H = 27, NAME_Y = 51, START_Y = 184;
  static constexpr int RANDOM_X = 137, RANDOM_Y = 55, RANDOM_W = 43, RANDOM_H = 19;
  static constexpr int OFFICE_W = 192, OFFICE_H = 42, OPERATOR_X = 148;
  static constexpr int CARDS_Y = 107;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitStartGame(); }
  void UpdateMode() override { UpdateStartGame(); }
  void DrawMode(Graphics& g) override { DrawStartGame(g); }

  void InitStartGame();
  void ChooseFirstStaff();
  void CreatePictures();

  void UpdateStartGame();
  void StepRow();
  void AskForName();
  void ChooseCard(int index);
  void WalkIn(Staff& staff) const;

  void DrawStartGame(Graphics& g);
  void DrawOffice(Graphics& g) const;
  void DrawNameRow(Graphics& g) const;
  void DrawGenreRow(Graphics& g) const;
  void DrawCards(Graphics& g) const;
  void DrawChosenCard(Graphics& g) const;
  void DrawStartButton(Graphics& g) const;
  void DrawRandomButton(Graphics& g) const;
  void DrawCursor(Graphics& g) const;
  static void DrawCard(Graphics& g, const IdeaData& genre, int x, int y);
  int CardX(int index) const { return 10 + 180 / genres_.Length() * index; }

  // `renderTargets_` holds the office, then the cards.
  const Ref<Image>& OfficePicture() const { return renderTargets_[0]; }
  const Ref<Image>& CardPicture(int index) const { return renderTargets_[1 + index]; }

  std::string companyName_;
  Array<Ref<Staff>> staffs_;
  Array<IdeaData*> genres_;
  int chosen_ = 0;       // in genres_
  int chosenFrame_ = 0;  // updates since it was chosen: the card turns over and hops
};
