#include "framework/app/IApplication.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubFormWorker.h"
#include "game/subforms/widgets/ConnectWindow.h"

/// Holds up the game while a worker fetches the time.
class SubFormGetServerTime final : public SubForm, private SubFormWorker {
 public:
  explicit SubFormGetServerTime(bool isBoot) : SubForm(TYPE_GET_SERVER_TIME), isBoot_(isBoot) {}

 private:
  enum class Step { Opening, Fetching, Closing };
  static constexpr int PAUSE_FRAMES = 10;  // before and after the fetch
  static constexpr int DIALOG_FATAL = 99;

  void InitMode() override { Enter(Step::Opening); }
  void UpdateMode() override { UpdateGetServerTime(); }
  void DrawMode(Graphics& g) override { DrawGetServerTime(g); }

  void Enter(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  void UpdateGetServerTime() {
    formMan_->DrawAllForms();
    if (dialog_ && dialog_->dialogId_ == DIALOG_FATAL) return app_->Terminate();
    switch (processStep_) {
      case Step::Opening:
        if (++stepFrame_ > PAUSE_FRAMES) StartFetch();
        break;
      case Step::Fetching:
        if (!th_) EndFetch();
        break;
      case Step::Closing:
        if (++stepFrame_ > PAUSE_FRAMES) Close();
        break;
    }
  }

  void StartFetch() {
    Enter(Step::Fetching);
    networkInfo_ = false;
    StartWorker(shared_from_this(), [this, player = apdat_->player_] { networkInfo_ = player->RefreshServerInfo(); });
  }

  void EndFetch() {
    if (networkInfo_ || !isBoot_) return Enter(Step::Closing);
    if (apdat_->player_->IsFailedToGetTime()) {
      // Without any clock the company can't run.
      dialog_ = CreateDialog(AppData::GetHttpErrorText());
      dialog_->dialogId_ = DIALOG_FATAL;
      Push(dialog_);
      return;
    }
    apdat_->isFailedToGetTime_ = true;
    Push(LT("通信に失敗しました\nﾛｸﾞｲﾝできていません"));
    Enter(Step::Closing);
  }

  void Close() {
    // A pause since the fetch began has stopped the company, and only another fetch starts it again.
    if (apdat_->player_->suspend_) {
      isBoot_ = false;
      return Enter(Step::Opening);
    }
    Pop();
  }

  void DrawGetServerTime(Graphics& g) const {
    if (processStep_ != Step::Fetching) return;
    const bool isTransmitting = apdat_->player_->getTimeStep_ == Player::GET_TIME_STEP_GET_TIME;
    DrawConnect(g, LT(isTransmitting ? "時刻取得中" : "データ展開中"), isTransmitting, frame_);
  }

  bool isBoot_;  // a failure is reported
  Step processStep_ = Step::Opening;
  int stepFrame_ = 0;
  bool networkInfo_ = false;  // the fetch succeeded; the worker's while `th_` is set
};

Ref<SubForm> SubFormFactories::CreateGetServerTime(bool isBoot) { return New<SubFormGetServerTime>(isBoot); }
