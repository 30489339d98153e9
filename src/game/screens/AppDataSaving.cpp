/*
 * Decides whether the saving screen may open now, words the failures of a save, and answers the
 * save's questions about the screens. AutoSave asks IsAmidScene among others and leaves autoSave_
 * set when it has to wait. The state of a battle is written and read by the develop screen itself.
 */
#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/Log.h"
#include "game/model/company/Player.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"

void AppData::AutoSave(const FormBase* lower) {
  // Queued screens aren't stored, and a step of the battle starts again.
  autoSave_ = IsAmidScene() || (player_ && player_->HasWaitingScreens()) || frmDevelop_->IsInStep();
  // The assignment above also clears an older reservation once nothing holds the save back.
  if (autoSave_) return;
  const Ref<SubForm> save = SubForm::CreateSubForm(SubForm::TYPE_AUTO_SAVE);
  lower ? formMan_->Push(lower, save) : Push(save);
}

void AppData::SaveOrTell() {
  try {
    SaveGame(false, true);
  } catch (const std::exception& failure) {
    Push(SubForm::MakeDialog(Language::LT("セーブに失敗しました")));
    Log::Info("save", failure);
  }
}

/// Money that still flies to the company has already left the furniture's gauge.
void AppData::OnSaveGame(bool automatic) {
  // Goes before the base class's step, so that no effect is still in flight when that runs.
  RemoveAllEffects();
  GameWorld::OnSaveGame(automatic);
}

std::string AppData::SaveFailureText() {
  const auto with = [](const std::string& reason) { return Language::LT("セーブに失敗しました<0>", "\n" + reason); };
  const auto refused = [&] { return with(Language::LT("データフォルダに書き込めません。")); };
  try {
    // Throws the exception in hand again so that the clauses below can sort it by type. Without
    // one in hand this would end the program.
    throw;
  } catch (const DiskFullException&) {
    return with(Language::LT("ディスクがいっぱいです。\n空きを作って下さい。"));
  } catch (const UnauthorizedAccessException&) {
    return refused();
  } catch (const NotPermitException&) {
    return refused();
  } catch (const std::exception& failure) {
    return with(failure.what());
  }
}

bool AppData::IsDecidingOnProject() const { return formMan_->CountSubFormTypeOf(SubForm::TYPE_PROPOSAL_DECIDE) > 0; }

void AppData::OnProjectLoaded() { frmDevelop_->DeserializeFinal(); }

bool AppData::IsInBattle() const {
  const Ref<FormBase> bottom = formMan_->GetDownForm();
  // The bottom screen decides, so a battle still counts as one with dialogs above it.
  return bottom && bottom->GetId() == FORMID_DEVELOP;
}

bool AppData::IsAmidScene() const {
  if (frmDevelop_->OwesBoxes()) return true;
  const auto owes = [](const Ref<FormBase>& queued) {
    // Null for a queued form that isn't a SubForm; such a form doesn't hold the save back.
    const Ref<SubForm> screen = RefCast<SubForm>(queued);
    return screen && screen->HoldsSaves();
  };
  if (player_ && std::ranges::any_of(player_->eventFormStock_.Elements(), owes)) return true;
  return std::ranges::any_of(SubForm::OnStack(), [](const Ref<SubForm>& screen) {
    // A screen that is already closing no longer holds the save back.
    return screen->HoldsSaves() && !screen->closes_ && screen->CheckUsable();
  });
}

void AppData::WriteBattle(SaveWriter& out) const { frmDevelop_->Serialize(out); }

void AppData::ReadBattle(SaveReader& in) { frmDevelop_->Deserialize(in); }

int AppData::CountBoxesOfStep() const { return frmDevelop_->CountBoxesOfStep(); }
