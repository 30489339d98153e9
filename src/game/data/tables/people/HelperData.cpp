/*
 * Keeps how many calls the player holds for one guest, prices them and spends them in battle. Add
 * marks the guest as found, and that mark stays when Sub brings the count down to zero. When a
 * save is loaded, Deserialize must run before DeserializeFinal, which also needs the company's
 * helper list to be in place.
 */
#include "game/data/tables/people/HelperData.h"

#include <algorithm>
#include <utility>

#include "framework/graphics/images/Image.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/projects/Battlefield.h"

namespace {

constexpr int VERSION_HELPER_PROGRESS = 11, VERSION_HELPER_RECORD = 12;
constexpr int HELPER_RECORD_CONVERTED = 100;

}  // namespace

void HelperData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, explain_, term_, rate_, rank_, costType_, cost_, img_, bigImg_, helloTalk_, goodbyeTalk_,
               execTalk_, effectType_, effect_, flag_);
}

void HelperData::NewGame() {
  num_ = 0;
  find_ = used_ = false;
  new_ = true;
  ver_ = -1;
}

void HelperData::Serialize(SaveWriter& out) const {
  out.RaiseVersion(VERSION_HELPER_RECORD);
  out.WriteMark(find_);
  out.WriteMark(used_);
  out.WriteInt(num_);
  out.WriteMark(new_);
  out.WriteInt(ver_);
}

void HelperData::Deserialize(SaveReader& in) {
  if (in.Version() < VERSION_HELPER_PROGRESS) return;
  find_ = in.ReadMark();
  used_ = in.ReadMark();
  num_ = in.ReadInt();
  new_ = in.ReadMark();
  // A save of version 11 lacks this number, so ver_ stays at the -1 from NewGame and
  // DeserializeFinal converts the record.
  if (in.Version() >= VERSION_HELPER_RECORD) ver_ = in.ReadInt();
}

void HelperData::DeserializeFinal() {
  if (ver_ != -1) return;
  // Set at once, so that a second call can't add the company's entries again. Two entries with
  // this id add 2.
  ver_ = HELPER_RECORD_CONVERTED;
  for (const auto& entry : rows::Company().helpers_) {
    if (entry[Player::HELPER_ID] == id_) Add(1);
  }
}

void HelperData::Add(int num) {
  num_ += num;
  find_ = true;
}

void HelperData::Sub(int num) { num_ = std::max(num_ - num, 0); }

bool HelperData::GameFestTermIsOk() const { return !Check(FLAG_PRESIDENT) && GameWorld::CheckDateTerms(term_); }

int HelperData::GetCost() const {
  if (costType_ == COST_TYPE_COIN) return cost_;
  const int step = rows::Company().rank_ / 4;
  // Rank counts in steps of four: cost 100 at rank 20 gives 100 * 5 * 5 / 8 = 312. Below rank 4
  // the product is 0, so the minimum applies.
  return std::max<int>(cost_ * step * step / 8, Balance::HELPER_COST_MIN);
}

void HelperData::LoadImage(const JarInflater& jar) {
  DisposeImage();
  if (img_ != -1) image_ = rows::LoadPicture(jar, "helper" + std::to_string(bigImg_) + ".png");
}

void HelperData::DisposeImage() {
  if (image_) image_->Dispose();
  image_ = nullptr;
}

bool HelperData::CanExeEffect() const {
  rows::Trace("canExeEffect kita");
  return surroundings::IsDeveloperBattle() || Battlefield::Get().NeedsHelp(*this);
}

void HelperData::ExeEffect() {
  if (surroundings::IsDeveloperBattle()) return;
  // The exchange runs first, so the president is marked as used too but costs no call. A repeat
  // before ResetUsed is free.
  if (!std::exchange(used_, true) && !Check(FLAG_PRESIDENT)) Sub(1);
  Battlefield::Get().TakeHelp(*this);
}
