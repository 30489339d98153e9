/*
 * Runs a meeting as a screen by passing init, update, draw and dispose on to a Meeting object. The
 * factories tie the two together: one creates the Meeting and hands it the new form, the other
 * adopts an existing Meeting and tells it which form shows it. Because InitMode uses meeting_ at
 * once, it must be set before the form starts.
 */
#include "game/subforms/ideas/SubFormMeeting.h"

#include "game/model/projects/Meeting.h"
#include "game/subforms/Screen.h"

void SubFormMeeting::InitMode() {
  meeting_->Init();
  wonIdeaId_ = 0;
}

void SubFormMeeting::UpdateMode() { meeting_->Update(); }

void SubFormMeeting::DrawMode(Graphics& g) { meeting_->Draw(g); }

bool SubFormMeeting::Finish() {
  meeting_->Dispose();
  return SubForm::Finish();
}

void SubFormMeeting::SetTouchValue(int type, int value) {
  // The base form handles the touch first; a select touch then also moves the selection that the
  // meeting keeps for itself.
  SubForm::SetTouchValue(type, value);
  if (GameView::TypeOf(type) == GameView::VALUE_SELECT) meeting_->select_ = value;
}

Ref<SubForm> SubFormFactories::CreateMeeting(int mode, bool skipBattle) {
  return CreateMeeting(mode, skipBattle, 0, false, true, true);
}

// Staff of all floors attend, whichever team asks for the meeting.
Ref<SubForm> SubFormFactories::CreateMeeting(int mode, bool skipBattle, int /*teamFloor*/, bool skipHopeJoin,
                                             bool useMeetingPoint, bool backToMain) {
  const Ref<SubFormMeeting> form = New<SubFormMeeting>();
  form->meeting_ = Meeting::CreateMeeting(mode, skipBattle, useMeetingPoint, backToMain, skipHopeJoin, form);
  return form;
}

Ref<SubForm> SubFormFactories::CreateMeeting(const Ref<Meeting>& meeting) {
  const Ref<SubFormMeeting> form = New<SubFormMeeting>();
  form->meeting_ = meeting;
  meeting->SetMeetingForm(form);
  return form;
}
