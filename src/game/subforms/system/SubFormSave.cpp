/*
 * Steps through three states, one update at a time: announce, save, then wait for the player to
 * close the message. The text and the button follow the state, and the news banner keeps running
 * beside them.
 */
#include "game/online/pages/NewsBanner.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/PlainMessage.h"

/// Saves the game at the player's request and says how that went.
class SubFormSave final : public SubForm {
 public:
  SubFormSave() : SubForm(TYPE_SAVE) {}

 private:
  enum class SaveState { Announcing, Saving, Done };

  void InitMode() override { InitSave(); }
  void UpdateMode() override { UpdateSave(); }
  void DrawMode(Graphics& g) override { DrawSave(g); }

  void InitSave() {
    text_ = LT("ゲームセーブ中");
    saveState_ = SaveState::Announcing;
    newsBanner_.emplace(80);
  }

  void UpdateSave() {
    if (saveState_ == SaveState::Announcing) {
      // This update does nothing else, so that the message can be drawn before SaveGame holds up
      // the program in the next one.
      saveState_ = SaveState::Saving;
    } else if (saveState_ == SaveState::Saving) {
      Save();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU) || canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Pop();
      // Leaves before the banner is updated, as the form has just been closed.
      return;
    }
    newsBanner_->Update();
  }

  void Save() {
    try {
      apdat_->SaveGame(false, true);
      text_ = LT("ゲームセーブ完了");
    } catch (const std::exception& failure) {
      text_ = AppData::SaveFailureText();
      Log::Info("save", failure);
    }
    // Reached after a failure too. Otherwise the next update would save again, and the player
    // could not leave.
    saveState_ = SaveState::Done;
  }

  void DrawSave(Graphics& g) {
    // The button appears only in the state in which UpdateSave listens for the keys.
    DrawPlainMessage(g, text_, saveState_ == SaveState::Done ? Array<std::string>{LT("了解")} : Array<std::string>());
    newsBanner_->Draw(g, g.GetOriginY());  // above the message
  }

  std::string text_;
  SaveState saveState_ = SaveState::Announcing;
  std::optional<NewsBanner> newsBanner_;
};

Ref<SubForm> NewSubFormSave() { return New<SubFormSave>(); }
