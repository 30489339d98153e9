#pragma once

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/runtime/JThread.h"
#include "game/screens/MyFormBase.h"

class InterstitialAd;
class ResourceManager;

/// The first screen. It makes the system save usable, then animates a loading box while a worker loads the resources
/// and starts the service, and hands over to the title.
class BootForm : public MyFormBase, public JRunnable {
 public:
  static constexpr int STATE_BOOT = 0, STATE_DOWNLOAD = 1, STATE_LOAD = 2, STATE_REGIST = 3, STATE_ERROR = 4,
                       STATE_FINISH = 5, STATE_VERSIONUP = 6, STATE_FADE_OUT = 7, STATE_WAIT = 8, STATE_ADVERT = 9;
  static constexpr int FADE_OUT_SPEED = 16;

  BootForm();
  std::string GetTypeName() const override { return "BootForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  /// The worker.
  void Run() override;

  /// From any thread.
  void ChangeState(int state);
  /// Adds the records that the save store lacks.
  static void UpdateRecordStore();
  /// The resource sets and the master data.
  void Load();
  /// The icons of marked-up text.
  static void SetPic();
  void DisplayInterstitial();

  std::atomic<int> state_ = STATE_BOOT;
  std::atomic<int> loadCnt_ = 0, loadMax_ = 0;
  bool isFirstBoot_ = false;

 private:
  void StartService();
  void ChooseAdvert();

  // The worker's steps (BootFormLoading.cpp). False: the boot has ended.
  bool Prepare();
  void LoadSounds();
  void LoadAdvert();
  void ShowAdvert();
  void DropAdvert();
  void CountStart();
  bool Connect();
  void WaitAndClose();
  void Fail(std::string text);

  void ShowError();
  void CatchUpAnimation();
  /// One step of the animation, 50 ms.
  void _Update();

  void DrawBackground(Graphics& g);
  void SmartBeginPaint(Graphics& g);
  void LoadBox(Graphics& g, std::string_view text, int count, int max);
  void DrawVersion(Graphics& g);

  std::string error_;  // written before state_ becomes STATE_ERROR
  bool isErrorShown_ = false;
  std::atomic<int> bowWait_ = 0;  // remaining steps of the closing wait
  std::atomic<bool> skipsWait_ = false;

  Ref<ResourceManager> resLoad_;
  std::string stateStr_;
  int frame_ = 0, scrollFrame_ = 0;
  int fadeRatio_ = 0, wait_ = 0;
  std::int64_t oldUpdateTime_ = 0;

  Ref<InterstitialAd> interstitial_;
  bool interstitialAdEnabled_ = false, interstitialAdShows_ = false, gotoTitle_ = false;
};
