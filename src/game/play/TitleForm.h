#pragma once

#include <memory>
#include <string>

#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/MusicWithOpening.h"

class Offscreen;
class TitleScene;

/// The title screen: plays the intro, then continues the saved game or starts a new one and hands over to the office.
class TitleForm : public MyFormBase {
 public:
  static constexpr int STATE_FADE_IN = 0, STATE_WAIT = 1, STATE_NORMAL = 2, STATE_FADE_OUT = 3, STATE_READY_TO_GAME = 4;
  static constexpr int MENU_START = 0, MENU_FRIEND = 1;
  /// For developers: a new game in spite of a save. It appears after a long press of the friend entry.
  static constexpr int MENU_RESTART = 3;
  /// The entries show from this frame of the intro on.
  static constexpr int MENU_HIDE_FRAME = 80;

  TitleForm();
  ~TitleForm() override;
  std::string GetTypeName() const override { return "TitleForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// Loads the game save or one of its copies. False after pushing a dialog that says why not.
  bool ContinueGame();

  int state_ = STATE_FADE_IN;
  int selMenu_ = MENU_START;

 private:
  // TitleForm.cpp. Those that answer have ended the update when they answer true.
  void ShowSoftLabels();
  void AdvanceIntro();
  bool UpdateFadeIn();
  void UpdateWait();
  bool UpdateNormal();
  void UpdateFadeOut();
  void EnterGame();
  bool WaitForTransfer();
  bool ChooseEntry();
  bool ReadDialog();
  bool AskToQuit();
  bool AskToOpenSite();
  void StartFadeOut();
  void WatchSupportKey();
  bool ShowsEntries() const { return state_ == STATE_NORMAL && frame2_ >= MENU_HIDE_FRAME; }

  // TitleFormDrawing.cpp
  void InitOffscreen();
  void DisposeOffscreen();
  bool RenderBackdrop(Graphics& g, Offscreen& offscreen);
  bool DynamicRender(Graphics& g, Offscreen& offscreen);
  void DrawEntry(Graphics& g, int entry);
  void DrawFriendId(Graphics& g);
  void DrawDebugTexts(Graphics& g);
  void DrawTranslatedName(Graphics& g);
  void DrawCornerButtons(Graphics& g);
  void FillFade(Graphics& g, int color);

  // Between Init and Finish
  std::unique_ptr<TitleScene> scene_;
  Ref<Offscreen> offscreen_, backdrop_;  // the whole picture, and what stands still in it
  Ref<SubForm> startGameForm_;

  int frame_ = 0;
  int frame2_ = 0;  // of the intro
  int wait_ = 0;
  int fadeRatio_ = 100, bgmVolume_ = 0;
  int cameraZoom_ = 100, cameraY_ = 0;
  int radius_ = 1000;        // by which the logo's tiles are scattered
  bool darken_ = false;      // a screen has opened over this one
  bool hidEntries_ = false;  // in the last picture
  MusicWithOpening music_;
  int poundPressCount_ = 0;
  int newGameCommandFrame_ = 0;
  bool newGameCommandEnable_ = false;
};
