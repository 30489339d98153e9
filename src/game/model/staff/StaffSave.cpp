/*
 * Turns a staff member into a save block and back. The stream carries no field names, so each
 * reader must take the fields in exactly the order in which its writer put them. Serialize and
 * Deserialize run through the five pairs in the same sequence, and fields added by later versions
 * stand at the end behind version checks. Pointers are stored as ids or numbers; DeserializeFinal
 * turns them back into a room, an original and a tile reservation, and so needs the company and
 * its floors in place. Leader data is a separate, shorter form.
 */
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/StaffSupport.h"
#include "resources/ResHuman.h"

// A staff block is five runs of fields. Each run has its writer and its reader side by side.

namespace {

// The save versions that added fields
constexpr int VERSION_PLANNING_TIME = 4, VERSION_EVOLVED_COUNT = 5, VERSION_MOTIVATION = 13, VERSION_BATTLE = 19,
              VERSION_MEETING_GAUGE = 28, VERSION_COST_AND_SKILL = 34, VERSION_TARGET_QUALITY = 41;

constexpr int LAST_HUMAN_SPRITE = RESHUMAN_SEB_RELAX_DOWN;
// Four values of four bytes each, as WriteErrand stores them for one node.
constexpr int WAYPOINT_BYTES = 16;

void WriteEach(SaveWriter& out, std::initializer_list<int> values) {
  for (const int value : values) out.WriteInt(value);
}

void WriteEach(SaveWriter& out, std::initializer_list<float> values) {
  for (const float value : values) out.WriteFloat(value);
}

// The fold reads from left to right, so the order of the arguments is the order in the save. A
// field of another type does not compile, which keeps integers and floats from being mixed up.
void ReadInto(SaveReader& in, std::same_as<int> auto&... fields) { ((fields = in.ReadInt()), ...); }

void ReadInto(SaveReader& in, std::same_as<float> auto&... fields) { ((fields = in.ReadFloat()), ...); }

/// One for each parameter, whatever count is stored.
Array<int> ReadParamValues(SaveReader& in) {
  // GetBaseParam indexes such a row by parameter type without asking for its length, so it has to
  // reach up to PARAM_END.
  Array<int> values = in.ReadInts();
  values.resize(Staff::PARAM_END);
  return values;
}

FastVector<int> ReadMasteredJobs(SaveReader& in) {
  const Array<int> ids = in.ReadInts();
  FastVector<int> jobs(ids.Length());
  // The ids are checked here because GetBaseParam later uses them directly as indexes into
  // jobData_.
  for (const int id : ids) jobs.AddElement(SaveReader::CheckId(DataManager::GetInstance()->jobData_, id));
  return jobs;
}

void WriteLevelAndMotion(SaveWriter& out, const Staff& staff) {
  out.WriteInt(staff.id_);
  out.WriteRow(staff.staffData_);
  out.WriteInts(staff.params_);
  WriteEach(out, {staff.level_, staff.exp_, staff.expStock_});
  WriteEach(out, {staff.x_, staff.y_, staff.vx_, staff.vy_});
  WriteEach(out, {staff.expendStep_, staff.nextLvExp_});
  WriteEach(out, {staff.ofx_, staff.ofy_, staff.dx_, staff.dy_, staff.speed_});
  WriteEach(out, {staff.sebFrame_, staff.sebFrameInterval_, staff.state_, staff.sebId_, staff.frame_});
}

void ReadLevelAndMotion(SaveReader& in, Staff& staff) {
  staff.id_ = in.ReadInt();
  // The row has to come early: ReadPerson takes the fallback names from it, and Deserialize the
  // fallback cost and skill.
  staff.staffData_ = in.ReadRow(DataManager::GetInstance()->staffData_);
  staff.params_ = ReadParamValues(in);
  staff.level_ = in.ReadIntIn(1, Staff::LEVEL_MAX);
  ReadInto(in, staff.exp_, staff.expStock_);
  ReadInto(in, staff.x_, staff.y_, staff.vx_, staff.vy_);
  ReadInto(in, staff.expendStep_, staff.nextLvExp_);
  ReadInto(in, staff.ofx_, staff.ofy_, staff.dx_, staff.dy_, staff.speed_);
  ReadInto(in, staff.sebFrame_, staff.sebFrameInterval_);
  staff.state_ = in.ReadIntIn(Staff::STATE_NORMAL, Staff::STATE_STAY_HOME);
  // The id is later an index into the human sprites, hence the range.
  staff.sebId_ = in.ReadIntIn(0, LAST_HUMAN_SPRITE);
  staff.frame_ = in.ReadInt();
}

void WriteErrand(SaveWriter& out, const Staff& staff) {
  out.WriteInt(staff.route_.Length());
  for (const Node& node : staff.route_) {
    WriteEach(out, {node.position_.x, node.position_.y, node.rowIndex_, node.columnIndex_});
  }
  // The floor is taken from the room, or is -1 without one. It is read back into floor_, from
  // which DeserializeFinal finds the room again.
  WriteEach(out, {staff.GetFloor(), staff.objIndex_.x, staff.objIndex_.y, staff.moveMode_});
  WriteEach(out, {staff.flag_, staff.deskId_, staff.colleagueId_, staff.alpha_});
}

void ReadErrand(SaveReader& in, Staff& staff) {
  staff.route_ = Array<Node>(in.ReadCount(WAYPOINT_BYTES));
  for (Node& node : staff.route_) ReadInto(in, node.position_.x, node.position_.y, node.rowIndex_, node.columnIndex_);
  ReadInto(in, staff.floor_, staff.objIndex_.x, staff.objIndex_.y);
  staff.moveMode_ = in.ReadIntIn(Staff::MOVE_MODE_STAY, Staff::MOVE_MODE_GO_HOME);
  ReadInto(in, staff.flag_, staff.deskId_, staff.colleagueId_, staff.alpha_);
}

void WritePerson(SaveWriter& out, const Staff& staff) {
  out.WriteString(staff.firstName_);
  out.WriteString(staff.lastName_);
  WriteEach(out, {staff.typingFrame_, staff.hp_, staff.jobId_});
  WriteEach(out, {staff.frameToStartRecovery_, staff.frameToHideHpGauge_, staff.recoveryHpStock_});
  WriteEach(out, {staff.planningEndDelayFrame_, staff.auraGauge_, staff.planningRate_, staff.evolutionItemStates_});
  WriteEach(out, {staff.planQuality_, staff.oldPlanningRate_, staff.recoveryEffectFrame_});
  out.WriteInts(staff.masterJobIdList_.Elements());
  out.WriteInt(staff.uniqueId_);
  out.WriteInts(staff.itemEffectParams_);
}

void ReadPerson(SaveReader& in, Staff& staff) {
  staff.firstName_ = in.ReadName(staff.staffData_->firstName_);
  staff.lastName_ = in.ReadName(staff.staffData_->lastName_);
  ReadInto(in, staff.typingFrame_, staff.hp_);
  // Written in one run with the two fields before it, but read alone so that the id is checked
  // against the job table. The bytes are the same either way.
  staff.jobId_ = in.ReadId(DataManager::GetInstance()->jobData_);
  ReadInto(in, staff.frameToStartRecovery_, staff.frameToHideHpGauge_, staff.recoveryHpStock_);
  ReadInto(in, staff.planningEndDelayFrame_, staff.auraGauge_, staff.planningRate_, staff.evolutionItemStates_);
  ReadInto(in, staff.planQuality_, staff.oldPlanningRate_, staff.recoveryEffectFrame_);
  staff.masterJobIdList_ = ReadMasteredJobs(in);
  staff.uniqueId_ = in.ReadInt();
  staff.itemEffectParams_ = ReadParamValues(in);
}

void WriteBalloon(SaveWriter& out, const Staff::TextBalloon& balloon) {
  out.WriteString(balloon.text_);
  out.WriteIntArray(std::array{balloon.frame_, balloon.color_});
}

void ReadBalloon(SaveReader& in, Staff::TextBalloon& balloon) {
  balloon.text_ = in.ReadString();
  Array<int> numbers = in.ReadIntArray();
  // Makes sure that both indexes below exist, even if fewer numbers were stored.
  numbers.resize(2);
  balloon.frame_ = numbers[0];
  balloon.color_ = numbers[1];
}

void WriteLaterFields(SaveWriter& out, const Staff& staff) {
  const std::shared_ptr<Staff> original = staff.original_.lock();
  out.RaiseVersion(VERSION_TARGET_QUALITY);
  out.WriteLong(staff.planningElapsedTime_);
  out.WriteLong(staff.planningTotalElapsedTime_);
  WriteEach(out, {staff.evolvedCount_, staff.proposalChoiceCount_});
  WriteEach(out, {staff.attackCharge_, staff.developState_, staff.auraTime_, staff.bodyStateTime_, staff.power_});
  // A copy whose original is gone is stored with -1, just like a member that never had one.
  WriteEach(out, {original ? original->uniqueId_ : -1, staff.developStateBackup_, staff.developStaffId_});
  WriteEach(out, {staff.meetingPointGauge_, staff.cost_, staff.skillId_, staff.targetQualityPoint_});
}

// The checks ascend with the versions and follow the order of WriteLaterFields. A save of version
// 20 is read up to the battle fields, and the rest keep the values that the member already had. A
// new field therefore belongs at the end of both functions, with a version of its own that the
// writer raises to.
void ReadLaterFields(SaveReader& in, Staff& staff) {
  const auto readDevelopState = [&] { return in.ReadIntIn(0, Staff::DEVELOP_STATE_ENEMY_ATTACK_WAIT); };
  if (in.Version() >= VERSION_PLANNING_TIME) {
    staff.planningElapsedTime_ = in.ReadLong();
    staff.planningTotalElapsedTime_ = in.ReadLong();
  }
  if (in.Version() >= VERSION_EVOLVED_COUNT) staff.evolvedCount_ = in.ReadInt();
  if (in.Version() >= VERSION_MOTIVATION) staff.proposalChoiceCount_ = in.ReadInt();
  if (in.Version() >= VERSION_BATTLE) {
    staff.attackCharge_ = in.ReadInt();
    staff.developState_ = readDevelopState();
    ReadInto(in, staff.auraTime_, staff.bodyStateTime_, staff.power_, staff.originalUnipueId_);
    staff.developStateBackup_ = readDevelopState();
    staff.developStaffId_ = in.ReadInt();
  }
  if (in.Version() >= VERSION_MEETING_GAUGE) staff.meetingPointGauge_ = in.ReadInt();
  if (in.Version() >= VERSION_COST_AND_SKILL) {
    staff.cost_ = in.ReadInt();
    staff.skillId_ = in.ReadOptionalId(DataManager::GetInstance()->skillData_);
  }
  if (in.Version() >= VERSION_TARGET_QUALITY) staff.targetQualityPoint_ = in.ReadInt();
}

// Tells from the state alone whether the member has a claim on the tile at objIndex_: on the way
// to or into equipment, using it, or waiting behind the door.
bool HoldsReservation(const Staff& staff) {
  if (staff.state_ == Staff::STATE_MOVE) {
    return staff.moveMode_ == Staff::MOVE_MODE_GOTO_EQUIPMENT || staff.moveMode_ == Staff::MOVE_MODE_INTO_EQUIPMENT;
  }
  return staff.state_ == Staff::STATE_USE_EQUIPMENT || staff.state_ == Staff::STATE_WAIT_BACK_OF_DOOR;
}

}  // namespace

void Staff::Serialize(SaveWriter& out) const {
  WriteLevelAndMotion(out, *this);
  WriteErrand(out, *this);
  WritePerson(out, *this);
  WriteBalloon(out, fukidashi_);
  WriteLaterFields(out, *this);
}

void Staff::Deserialize(SaveReader& in) {
  ReadLevelAndMotion(in, *this);
  ReadErrand(in, *this);
  ReadPerson(in, *this);
  ReadBalloon(in, fukidashi_);
  ReadLaterFields(in, *this);
  // SubCost never goes below 1, so 0 can stand for a cost that the save did not hold. A skill of
  // -1 likewise falls back to the table.
  if (cost_ == 0) cost_ = staffData_->cost_;
  if (skillId_ == -1) skillId_ = staffData_->skill_;
}

// Runs once the company's floors and staff can be looked up. The room comes first, because
// GoalTile finds nothing without it. A member whose floor is missing is only marked as waiting for
// a room, and neither its original nor its reservation is restored.
void Staff::DeserializeFinal() {
  if (IsSubStaff()) return;
  const Player& company = *GameWorld::GetInstance()->player_;
  room_ = company.GetRoom(floor_);
  if (!room_) return BitOn(FLAG_WAITING_ROOM);

  if (originalUnipueId_ != -1) original_ = company.GetStaffByUniqueId(originalUnipueId_);
  // A tile may only point at a member that the floor keeps alive.
  const bool isOnFloor = room_->SearchStaff(this) != -1;
  ObjChip* goal = staffing::GoalTile(*this);
  if (goal && isOnFloor && HoldsReservation(*this)) goal->ReserveUse(this);
}

// Carries what a leader's strength is built from: row, level, job, mastered jobs, item effects and
// motivation. There is no version check in this form, so both functions must change together, and
// a changed layout cannot read data stored in the old one.
void Staff::SerializeLeaderData(SaveWriter& out) const {
  out.WriteRow(staffData_);
  WriteEach(out, {level_, jobId_});
  out.WriteInts(masterJobIdList_.Elements());
  out.WriteInts(itemEffectParams_);
  out.WriteInt(proposalChoiceCount_);
}

void Staff::DeserializeLeaderData(SaveReader& in) {
  staffData_ = in.ReadRow(DataManager::GetInstance()->staffData_);
  level_ = in.ReadIntIn(1, LEVEL_MAX);
  jobId_ = in.ReadId(DataManager::GetInstance()->jobData_);
  masterJobIdList_ = ReadMasteredJobs(in);
  itemEffectParams_ = ReadParamValues(in);
  proposalChoiceCount_ = in.ReadInt();
}
