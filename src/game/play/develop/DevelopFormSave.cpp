#include <ranges>

#include "game/data/SaveContext.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/office/Room.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"

// A suspended battle, in the company's block:
//   step; arrays of five: parameters, stocks, parameters at the last clear, launched pieces, clear bonuses
//   floor; count and staff blocks; state; bonus boxes to come; count and treasure records; array of the bug counter's
//   fields; debug phases
//   bools: idea chosen; from version 43 meeting found, résumé found; from version 60 idea piece found
//   from version 252 the aura of each member
//   from version 254 count and ids of the helpers who help when the step begins again
// The enemy and the time are not stored: the step starts again.

namespace {

constexpr int VERSION_FOUND_PEOPLE = 43, VERSION_FOUND_IDEA_PIECE = 60, VERSION_AURAS = 252, VERSION_STEP_HELPERS = 254;
/// The board has no more desks.
constexpr int SAVED_TEAM_MAX = 12;

/// Whatever count is stored.
Array<int> ReadBattleArray(SaveReader& in, int length = DevelopForm::PARAM_END) {
  Array<int> values = in.ReadIntArray();
  values.resize(length);
  return values;
}

/// The name until the first completion, in the present language.
void NameAfterGenre(Proposal& project, int debugCount) {
  if (project.IsSeries() || project.Check(Proposal::FLAG_NAME_CHANGED) || debugCount > 1) return;
  project.gameName_ = project.GetName(Proposal::NAME_TYPE_PROPOSAL);
}

}  // namespace

void DevelopForm::Serialize(SaveWriter& out) const {
  out.WriteInt(step_);
  for (const Array<int>* values : {&params_, &paramStocks_, &oldParams_, &paramFrames_, &totalClearBonuses_}) {
    out.WriteIntArray(*values);
  }
  out.WriteInt(GetTeamFloor());
  out.WriteInt(staffs_.Length());
  for (const Ref<Staff>& staff : staffs_) staff->Serialize(out);
  out.WriteInt(state_);
  out.WriteInt(treasuresNum_);
  out.WriteInt(treasureStock_.Size());
  for (const Array<int>& record : treasureStock_) out.WriteIntArray(record);
  out.WriteIntArray(std::array{bug_.now, bug_.frame, bug_.swing});
  out.WriteInt(debugCount_);

  out.WriteBool(isIdeaSelected_);
  out.RaiseVersion(VERSION_FOUND_PEOPLE);
  out.WriteBool(IsInStep() ? beforeStep_.meeting : isGottenMeeting_);
  out.WriteBool(IsInStep() ? beforeStep_.resume : isGottenResume_);
  out.RaiseVersion(VERSION_FOUND_IDEA_PIECE);
  out.WriteBool(IsInStep() ? beforeStep_.ideaPiece : isGottenIdeaPiece_);
  out.RaiseVersion(VERSION_AURAS);
  for (const Ref<Staff>& staff : staffs_) out.WriteInt(staff->auraType_);
  out.RaiseVersion(VERSION_STEP_HELPERS);
  out.WriteInts(stepHelpers_ | std::views::transform(&HelperData::id_));
}

void DevelopForm::Deserialize(SaveReader& in) {
  auto saved = std::make_unique<Develop>();
  saved->step_ = in.ReadIntIn(STEP_GENRE, STEP_DEBUG_END);
  for (Array<int>* values :
       {&saved->params_, &saved->paramStocks_, &saved->oldParams_, &saved->paramFrames_, &saved->totalClearBonuses_}) {
    *values = ReadBattleArray(in);
  }
  saved->floor_ = in.ReadInt();
  for (int count = in.ReadIntIn(0, SAVED_TEAM_MAX); count > 0; --count) {
    saved->staffs_.emplace_back(New<Staff>())->Deserialize(in);
  }
  saved->state_ = in.ReadIntIn(STATE_WIPE, STATE_WAITING_FOR_ADD_BONUS_PARAM);
  saved->treasuresNum_ = in.ReadInt();
  for (int count = in.ReadInt(); count > 0; --count) saved->treasureStock_.AddElement(in.ReadIntArray());
  const Array<int> bug = ReadBattleArray(in, 3);
  saved->bug_ = {bug[0], bug[1], bug[2]};
  saved->debugCount_ = in.ReadInt();

  saved->isIdeaSelected_ = in.ReadBool();
  if (in.Version() >= VERSION_FOUND_PEOPLE) {
    saved->isGottenMeeting_ = in.ReadBool();
    saved->isGottenResume_ = in.ReadBool();
  }
  if (in.Version() >= VERSION_FOUND_IDEA_PIECE) saved->isGottenIdeaPiece_ = in.ReadBool();
  if (in.Version() >= VERSION_AURAS) {
    for (const Ref<Staff>& staff : saved->staffs_) staff->auraType_ = in.ReadIntIn(0, Staff::AURA_TYPE_END - 1);
  }
  if (in.Version() >= VERSION_STEP_HELPERS) {
    for (int count = in.ReadInt(); count > 0; --count) {
      saved->stepHelpers_.push_back(in.ReadRow(battling::Tables().helperData_));
    }
  }

  develop_ = std::move(saved);
  Restore(*develop_);  // a save before the battle is entered again writes it from these fields
  for (int type = 0; type < PARAM_END; ++type) battling::Trace("param[", type, "] = ", params_[type]);
}

void DevelopForm::DeserializeFinal() {
  room_ = battling::Company().GetRoom(floor_);
  battling::Trace("state = ", state_);
  battling::Trace("step = ", step_);
  if (!develop_) return;
  if (!room_) SaveReader::Fail("a battle on a floor that doesn't exist");
  if (!AppData::GetInstance()->proposal_) SaveReader::Fail("a battle without a project");
  develop_->room_ = room_;
  for (const Ref<Staff>& staff : develop_->staffs_) staff->DeserializeFinal();
  NameAfterGenre(battling::Project(), develop_->debugCount_);
}

void DevelopForm::Restore(const Develop& saved) {
  step_ = saved.step_;
  state_ = saved.state_;
  floor_ = saved.floor_;
  room_ = saved.room_;
  staffs_ = saved.staffs_;
  for (int position = 0; position < staffs_.Length(); ++position) staffs_[position]->developStaffId_ = position;

  params_ = saved.params_;
  paramStocks_ = saved.paramStocks_;
  oldParams_ = saved.oldParams_;
  paramFrames_ = saved.paramFrames_;
  totalClearBonuses_ = saved.totalClearBonuses_;
  bug_ = saved.bug_;
  debugCount_ = saved.debugCount_;
  isIdeaSelected_ = saved.isIdeaSelected_;
  stepHelpers_ = saved.stepHelpers_;

  treasuresNum_ = saved.treasuresNum_;
  treasureStock_ = saved.treasureStock_;
  isGottenResume_ = saved.isGottenResume_;
  isGottenMeeting_ = saved.isGottenMeeting_;
  isGottenIdeaPiece_ = saved.isGottenIdeaPiece_;
}
