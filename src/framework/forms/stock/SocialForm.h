#pragma once

#include <optional>
#include <string>

#include "framework/forms/stock/LibraryFormBase.h"

class DialogForm;
class Image;

/// For developers: a menu that tries the leaderboards and achievements of the platform's game service.
class SocialForm : public LibraryFormBase {
 public:
  enum State : int { STATE_MAINSELECT, STATE_LEADERBOARD, STATE_ACHIEVEMENT, STATE_LEADERBOARD_RECV };
  enum Menu : int {
    MENU_SHOW_SCORES,
    MENU_LOAD_SCORES,
    MENU_SEND_SCORE,
    MENU_SHOW_ACHIEVEMENTS,
    MENU_LOG_ACHIEVEMENTS,
    MENU_UNLOCK_ACHIEVEMENT,
    MENU_RESET_ACHIEVEMENT,
    MENU_MAX
  };
  static constexpr const char* TITLE_SOCIAL_MENU = "Game Center";

  SocialForm();
  std::string GetTypeName() const override { return "SocialForm"; }
  std::string ToString() const override { return "SocialForm:" + std::to_string(state_); }

  void SetState(int state) { ChangeState(state); }
  void ChangeState(int state);
  static bool IsLogin();
  /// Tells how to sign in.
  static Ref<DialogForm> MakeInductionDialog();
  static bool IsEnabledMenu(int menuIndex);
  /// The key of the leaderboard or achievement on which the entry acts.
  std::optional<std::string> GetMenuStringID(int menuIndex) const;
  /// Centred on the place; larger and lighter with `focus`.
  static void DrawButtonImage(Graphics& g, const Ref<Image>& img, int buttonX, int buttonY, int buttonW, int buttonH,
                              bool focus);

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;

 private:
  void UpdateMainSelect();
  void Execute(int menuIndex);
  void LoadScores();
  void SendScore() const;
  void Run();

  void DrawMainSelect(Graphics& g, const Rect& area) const;
  void DrawMenuEntry(Graphics& g, int menuIndex, int x, int y) const;
  void DrawEmptyList(Graphics& g, const Rect& area) const;

  int state_ = STATE_MAINSELECT;
  int selectLDB_ = 0, selectACV_ = 0;  // leaderboard and achievement
  Ref<DialogForm> dialogForm_;         // with the ranks
};
