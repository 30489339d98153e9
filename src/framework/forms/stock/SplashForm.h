#pragma once

#include <optional>
#include <utility>

#include "framework/forms/stock/LibraryFormBase.h"

class DialogForm;

/// A first screen for games without a boot screen of their own: shows the mascot, asks about saves that need a decision
/// and changes to the game's first form.
class SplashForm : public LibraryFormBase {
 public:
  enum State : int {
    STATE_SPLASHWAIT,
    STATE_FADEIN,
    STATE_CHECKBROKEN,
    STATE_TROPHYINIT,
    STATE_CHECKSPACE,
    STATE_CHECKSPACE_C,
    STATE_RESTART,
    STATE_RESTORE,
    STATE_AUTOSAVE,
    STATE_READY,
    STATE_EXITGAME,
    STATE_ARCADESPLASH,
    STATE_CLOUDLOAD,
    STATE_CLOUDWAIT,
    STATE_RESUMECHECK
  };
  static constexpr const char* PREF_ARCADE_DISP = "_arcade_disp";

  SplashForm() : LibraryFormBase(FORMID_SPLASH) {}
  std::string GetTypeName() const override { return "SplashForm"; }
  std::string ToString() const override { return "SplashForm:" + std::to_string(state_); }

  void SetNextForm(Ref<FormBase> form) { nextForm_ = std::move(form); }
  /// Init goes back to the first state.
  void SetState(int state) { state_ = state, frame_ = 0; }
  int GetState() const { return state_; }
  /// With -1 a debug build doesn't start the achievements.
  void SetTrophyData(int trophyMax);
  /// Another device has saved to the cloud: STATE_RESUMECHECK asks which save goes on.
  void SetCloudChanged(bool changed) { tagChange_ = changed; }
  static void SetiCloudDataNum(int dataNum) { iCloudDataNum_ = dataNum; }
  void SetNuvraRating(int /*pattern*/) {}
  void SetReserveSaveSize(int /*reserveSize*/) {}

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;

 private:
  static constexpr int FADE_MAX = 8;

  void UpdateState();
  void UpdateSplashWait();
  void UpdateTrophyInit();
  void UpdateRestart(std::optional<int> answer);
  void UpdateReady();
  void UpdateExitGame(std::optional<int> answer);
  void UpdateArcadeSplash();
  void UpdateResumeCheck(std::optional<int> answer);
  void Ask(int type, const std::string& message, const std::optional<std::string>& column = {});

  static inline int iCloudDataNum_ = 3;

  int state_ = STATE_SPLASHWAIT;
  int frame_ = 0;  // updates in the state
  Ref<FormBase> nextForm_;
  Ref<DialogForm> dialogForm_;
  bool trophySkip_ = false, tagChange_ = false;
  std::optional<bool> saveAutoTextLayout_;  // from Init to Finish
};
