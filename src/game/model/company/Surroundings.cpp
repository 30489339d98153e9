/*
 * Passes requests from the company's rules on to the AppData singleton, its forms, the form
 * manager and the event starter. The functions keep no state of their own.
 */
#include "game/model/company/Surroundings.h"

#include "framework/service/client/Attempt.h"
#include "game/data/tables/events/EventIds.h"
#include "game/play/RealTimeForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"

namespace surroundings {

bool IsOfficeOnTop() {
  // The top form may be null, which counts as the office not being on top.
  const Ref<FormBase> top = FormManager::FindTopForm();
  return top && top->GetId() == AppData::FORMID_GAME;
}

bool IsOfficeRunning() {
  // The check on the left comes first, so frmGame_ is read only once the office is known to be the
  // top form.
  return IsOfficeOnTop() && AppData::GetInstance()->frmGame_->GetState() == GameForm::STATE_NORMAL;
}

bool IsDeveloperBattle() {
  const Ref<GameForm>& office = AppData::GetInstance()->frmGame_;
  // Without an office form the answer is false.
  return office && office->Check(GameForm::FLAG_FROM_DEBUG);
}

void Announce(std::optional<std::string_view> text) { AppData::GetInstance()->AddAnnounce(text); }

void ClearAnnounce() { AppData::GetInstance()->ClearAnnounce(); }

void ShowRecoveredStamina() { AppData::GetInstance()->frmRealTime_->OnRecoveredStamina(); }

void PlaySe(int se) { AppData::GetInstance()->PlaySe(se); }

void AddEffect(const effects::Record& effect) { AppData::GetInstance()->AddEffect(effect, AppData::FORMID_GAME); }

void AddJumpItemEffect(int x, int y, int floor) {
  AppData::GetInstance()->AddJumpItemEffect(x, y, floor, AppData::FORMID_GAME);
}

void AddInspirationPoint(int point, int x, int y, int floor) {
  AppData::GetInstance()->AddInspirationPoint(point, x, y, floor);
}

void StartHint(int id) {
  service::Attempt("event " + std::to_string(id), [id] { StartEvent(id); });
}

}  // namespace surroundings
