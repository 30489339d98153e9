/*
 * Writes and reads the president's block, where Serialize and Deserialize must keep exactly the
 * same order of fields. Looks, parameters and identifiers are checked or clamped on the way in,
 * and the tail is read only as far as the block version reaches. A friend's version comes with the
 * object, while the own president's is kept in the game save. The own president's answer texts
 * travel through the system save instead of the block, so that save must be loaded before
 * Deserialize runs.
 */
#include <algorithm>

#include "framework/runtime/text/StringUtil.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/model/people/Avatar.h"

// The president's block, in the game save and in the profile that friends receive. Numbers are int32.
//   head, body, ordered head, ordered body; array of parameters; array of answers
//   age, birthday, experience, its stock, its step; count, an array for each history entry; gender, age group
//   count, the free answers; from block version 101 platform knowledge and name; from 102 the talent
// The texts of the own president's answers stand in the system save, one a line.

namespace {

constexpr int SAVE_VERSION_PRESIDENT_NAME = 27;
constexpr int PART_GENDERS = 2;

// -1 stands for no part. The range covers both genders, so clothes go up to 111 and faces up to
// 167.
int ReadPart(SaveReader& in, int kind) { return in.ReadIntIn(-1, PART_GENDERS * Avatar::PARTS_NUM[kind] - 1); }

void ReadLooks(SaveReader& in, Avatar& avatar) {
  avatar.headIndex_ = ReadPart(in, Avatar::PART_FACE);
  const int body = in.ReadInt();
  // Unlike the other three parts, the body may not be -1. The small body indices of babies and
  // children, 0 to 3, fall within the clothes range and pass.
  const bool isClothes = body >= 0 && body < PART_GENDERS * Avatar::PARTS_NUM[Avatar::PART_CLOTHES];
  if (!isClothes && body != Avatar::CHILD_BODY_INDEX) SaveReader::Fail("no clothes " + std::to_string(body));
  avatar.bodyIndex_ = body;
  avatar.changeHeadIndex_ = ReadPart(in, Avatar::PART_FACE);
  avatar.changeBodyIndex_ = ReadPart(in, Avatar::PART_CLOTHES);
}

Array<int> ReadPresidentParams(SaveReader& in) {
  Array<int> params = in.ReadIntArray();
  // A list of another length is brought to five entries before clamping, so indexing by parameter
  // is valid and the level is at least 1.
  params.resize(Avatar::PARAM_END);
  for (int type = 0; type < Avatar::PARAM_END; ++type) {
    params[type] = std::clamp(params[type], Avatar::PARAM_MIN[type], Avatar::PARAM_MAX[type]);
  }
  return params;
}

void ReadHistory(SaveReader& in, Avatar& avatar) {
  avatar.history_.Clear();
  for (int count = in.ReadCount(sizeof(std::int32_t) * Avatar::HISTORY_END); count > 0; --count) {
    Array<int> entry = in.ReadIntArray();
    entry.resize(Avatar::HISTORY_END);
    // A friend's history is never shown, and may come from a game with more questions.
    if (!avatar.isFriendsData_)
      SaveReader::CheckId(DataManager::GetInstance()->historyData_, entry[Avatar::HISTORY_ID]);
    avatar.history_.AddElement(std::move(entry));
  }
}

void ReadFreeAnswers(SaveReader& in, Avatar& avatar) {
  avatar.freeAnswerStrList_.Clear();
  for (int count = in.ReadCount(sizeof(std::int32_t)); count > 0; --count) {
    avatar.freeAnswerStrList_.AddElement(in.ReadString());
  }
}

/// Old blocks count a woman's parts from 0.
void MoveToWomensParts(Avatar& avatar) {
  const auto move = [](int& part, int kind) {
    // Female clothes 3 becomes 59, while 59 is already past the first 56 and stays. Moving twice
    // therefore changes nothing, and -1 and the child body 303 are left alone.
    if (part != -1 && part < Avatar::PARTS_NUM[kind]) part += Avatar::PARTS_NUM[kind];
  };
  move(avatar.bodyIndex_, Avatar::PART_CLOTHES);
  move(avatar.changeBodyIndex_, Avatar::PART_CLOTHES);
  move(avatar.headIndex_, Avatar::PART_FACE);
  move(avatar.changeHeadIndex_, Avatar::PART_FACE);
}

void StoreTexts(const Avatar& avatar, Property& system) {
  Array<std::string> lines;
  // Line breaks inside an answer are escaped because the join below uses them to separate answers.
  for (const std::string& answer : avatar.profileStrings_) lines.push_back(StringUtil::Replace(answer, "\n", "\\n"));
  system.strs[GameWorld::SYSSAVES_PROFILE] = StringUtil::Join("\n", lines);
  // The full name goes into the last name's slot, and the first name is emptied so that no old one
  // remains beside it.
  system.strs[GameWorld::SYSSAVES_AVATAR_LAST_NAME] = avatar.name_;
  system.strs[GameWorld::SYSSAVES_AVATAR_FIRST_NAME].clear();
}

void RestoreTexts(Avatar& avatar, const Property& system) {
  // Cutting comes before unescaping; the other way round, an answer with a line break would split
  // in two and shift those after it.
  avatar.profileStrings_ = StringUtil::Cut(system.strs[GameWorld::SYSSAVES_PROFILE], "\n");
  for (std::string& answer : avatar.profileStrings_) answer = StringUtil::Replace(answer, "\\n", "\n");
  avatar.lastName_ = system.strs[GameWorld::SYSSAVES_AVATAR_LAST_NAME];
  avatar.firstName_ = system.strs[GameWorld::SYSSAVES_AVATAR_FIRST_NAME];
}

int BlockVersion(const Avatar& avatar, const SaveReader& in) {
  if (avatar.isFriendsData_) return avatar.saveDataVersion_;
  // Version 0 makes Deserialize skip knowledge, name and talent, which then keep the values the
  // object already has.
  if (in.Version() < SAVE_VERSION_PRESIDENT_NAME) return 0;
  return GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_AVATAR_SAVEDATA_VERSION];
}

}  // namespace

void Avatar::Serialize(SaveWriter& out) const {
  for (int part : {headIndex_, bodyIndex_, changeHeadIndex_, changeBodyIndex_}) out.WriteInt(part);
  out.WriteIntArray(params_);
  out.WriteIntArray(profiles_);
  for (int value : {age_, birthday_, exp_, expStock_, expendStep_}) out.WriteInt(value);
  out.WriteInt(history_.Size());
  for (const Array<int>& entry : history_) out.WriteIntArray(entry);
  out.WriteInt(gender_);
  out.WriteInt(ageGroup_);
  out.WriteInt(freeAnswerStrList_.Size());
  for (const std::string& answer : freeAnswerStrList_) out.WriteString(answer);
  // BlockVersion looks at the stored block version only from save version 27 on, so the fields
  // after this line depend on it.
  out.RaiseVersion(SAVE_VERSION_PRESIDENT_NAME);
  out.WriteInt(platformKnowledge_);
  out.WriteString(name_);
  out.WriteInt(type_);

  // The slots below belong to the own president; writing a friend's data there would replace them.
  if (isFriendsData_) return;
  GameWorld& world = *GameWorld::GetInstance();
  world.save_->ints[GameWorld::SAVEI_AVATAR_SAVEDATA_VERSION] = SAVEDATA_VERSION;
  StoreTexts(*this, *world.sysSave_);
}

void Avatar::Deserialize(SaveReader& in) {
  ReadLooks(in, *this);
  params_ = ReadPresidentParams(in);
  profiles_ = in.ReadIntArray();
  for (int* value : {&age_, &birthday_, &exp_, &expStock_, &expendStep_}) *value = in.ReadInt();
  ReadHistory(in, *this);
  gender_ = in.ReadIntIn(-1, GENDER_MYSTERY);
  ageGroup_ = in.ReadIntIn(AGE_GROUP_BABY, AGE_GROUP_ADULT);
  ReadFreeAnswers(in, *this);
  // The version decides how many fields follow, so it must be known before the tail is read.
  const int version = BlockVersion(*this, in);
  if (version >= VERSION_NAME) {
    platformKnowledge_ = std::clamp(in.ReadInt(), 0, PLATFORM_KNOWLEDGE_MAX);
    name_ = in.ReadString();
  }
  if (version >= VERSION_TALENT) type_ = in.ReadIntIn(0, TYPE_END - 1);

  if (!isFriendsData_) RestoreTexts(*this, *GameWorld::GetInstance()->sysSave_);
  const int questions = DataManager::GetInstance()->profileData_.Length();
  profiles_.resize(questions, -1);
  profileStrings_.resize(questions, std::string(NAME_DEFAULT));
  // Without a head she is still a baby or a child, whose body index is no clothing. A girl's body
  // 2 would otherwise turn into 58.
  if (gender_ == GENDER_FEMALE && headIndex_ != BABY_HEAD_INDEX) MoveToWomensParts(*this);
}
