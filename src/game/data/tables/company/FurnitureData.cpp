/*
 * Keeps count of the office's furniture, prices and rates it for the shop, and draws it. PlusNum
 * and MinusNum move num_, from which GetPrice derives the next price. The save holds just placed_
 * and new_, so num_ must be counted again after loading. Pictures come from the chip set, while
 * parameter icons come from the common set.
 */
#include "game/data/tables/company/FurnitureData.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/screens/toolkit/Sprites.h"
#include "resources/ResChip.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

namespace {

// Serialize and Deserialize must agree on this number, as it decides whether the mark follows
// placed_ in an entry.
constexpr int VERSION_FURNITURE_NEW_MARK = 10;
constexpr int RATING_MAX = 3, RECOVERY_PER_RATING = 5, PARAM_PER_RATING = 10;

/// Where the shop draws a piece, and which frame.
struct ShopPose {
  int x, y, frame;
};
// By category.
constexpr std::array<ShopPose, 5> POSE_OF_SPRITE{{{11, 20, 2}, {5, 20, 2}, {5, 20, 2}, {5, 20, 2}, {5, 40, 0}}};
// Both pose tables are indexed by category_, so a new category needs an entry in each and a wider
// range check in Draw.
constexpr std::array<ShopPose, 5> POSE_WITH_IMAGE{{{-2, 25, 1}, {5, 20, 0}, {5, 20, 0}, {5, 20, 0}, {5, 20, 0}}};

constexpr int SPECIAL_EFFECT_ICON = RESCOM_SEB_STAMINA_STR;

// Types below this limit double as the frame number of the parameter icon; those from it on share
// a single icon.
bool IsSpecialEffect(int paramType) { return paramType >= StaffData::PARAM_HP; }

}  // namespace

void FurnitureData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, category_, type_, price_, priceRise_, explain_, terms_, seb_, subSeb_, img_, paramType_,
               paramValue_, paramTarget_, flag_, recovery_, buildTime_, useBonus_, passMap_, costMaxUpValue_,
               stockMaxUpValue_);
}

void FurnitureData::NewGame() {
  num_ = 0;
  placed_ = false;
  new_ = true;
  newDelete_ = false;
}

void FurnitureData::Serialize(SaveWriter& out) const {
  out.WriteBool(placed_);
  out.RaiseVersion(VERSION_FURNITURE_NEW_MARK);
  out.WriteMark(new_);
}

void FurnitureData::Deserialize(SaveReader& in) {
  placed_ = in.ReadBool();
  // Saves from before this version have no mark here, and reading one would shift everything after
  // it.
  if (in.Version() >= VERSION_FURNITURE_NEW_MARK) new_ = in.ReadMark();
}

void FurnitureData::PlusNum() {
  num_ = std::min(num_ + 1, NUM_MAX);
  // Desks and doors never set placed_. For other types it stays set after MinusNum, so it tells
  // that a piece was once placed, not that one stands there now.
  if (type_ != ObjChip::OBJ_TYPE_DESK && type_ != ObjChip::OBJ_TYPE_DOOR) placed_ = true;
}

void FurnitureData::MinusNum() { num_ = std::max(num_ - 1, 0); }

// Both the company's rank and the date must fit.
bool FurnitureData::CheckTerms() const {
  return rows::Company().rank_ >= terms_[TERM_RANK] && GameWorld::CheckDateTerms(terms_[TERM_DATE]);
}

std::int64_t FurnitureData::GetPrice() const {
  if (category_ == CATEGORY_DESK) return price_;
  // The last factor is at least 1, so the second piece already costs more. With price 100 and rise
  // 10, owning 0, 1, 2, 3 or 4 pieces gives 100, 110, 120, 160 or 220. Widening priceRise_ first
  // keeps the whole product in 64 bits.
  return price_ + std::int64_t{priceRise_} * num_ * std::max(num_ - 1, 1);
}

// A recovery of 4 rates 0, 5 rates 1, 12 rates 2, and 15 or more rates 3.
int FurnitureData::GetRecoveryRating() const { return std::min(recovery_ / RECOVERY_PER_RATING, RATING_MAX); }

// The added 1 makes values below 10 rate 1; 10 rates 2, and 20 or more rates 3.
int FurnitureData::GetParamRating() const { return std::min(paramValue_ / PARAM_PER_RATING + 1, RATING_MAX); }

std::string FurnitureData::GetTargetName() const {
  // The user flag wins when both are set; paramTarget_ counts only when neither is.
  if (Check(FLAG_USER)) return Language::LT("利用者");
  if (Check(FLAG_EVERYONE)) return Language::LT("全員");
  return JobData::ATTRIBUTE_STRS[paramTarget_];
}

void FurnitureData::Draw(Graphics& g, int x, int y, int frame) const {
  rows::World().resChip_->DrawSeb(g, x, y, Check(FLAG_ANIME_USE) ? subSeb_ : seb_, frame);
}

// An int as fourth argument picks the overload above and a bool this one, so passing 0 for false
// would draw an animation frame instead.
void FurnitureData::Draw(Graphics& g, int x, int y, bool isDrawCursor) const {
  // Keeps category_ within the five entries of the pose tables.
  if (category_ < CATEGORY_DESK || category_ > CATEGORY_RECOMMENDED) return;
  ResourceManager& chips = *rows::World().resChip_;
  if (img_ == -1) {
    const ShopPose& pose = POSE_OF_SPRITE[category_];
    chips.DrawSeb(g, x + pose.x, y + pose.y, seb_, pose.frame);
  } else {
    const ShopPose& pose = POSE_WITH_IMAGE[category_];
    // Drawn first, so that the piece covers the cursor. Pieces without an image of their own get
    // no cursor.
    if (isDrawCursor) rows::World().resGame_->DrawSeb(g, x + pose.x, y + pose.y, RESGAME_SEB_CURSOR_SMALL, 0);
    Sprites::DrawSeb(g, x + pose.x, y + pose.y, chips.seb[seb_], chips.img[img_], pose.frame);
  }
  // The rocket is a separate sprite and goes on top of its pad. It uses the sprite pose even if
  // the pad was drawn with an image.
  if (category_ == CATEGORY_HIGH_TECH && seb_ == RESCHIP_SEB_LAUNCH_PAD) {
    const ShopPose& pose = POSE_OF_SPRITE[category_];
    chips.DrawSeb(g, x + pose.x, y + pose.y, RESCHIP_SEB_ROCKET, pose.frame);
  }
}

void FurnitureData::DrawParamIcon(Graphics& g, int x, int y) const {
  ResourceManager& common = *rows::World().resCom_;
  if (IsSpecialEffect(paramType_)) {
    common.DrawSeb(g, x - 3, y + 2, SPECIAL_EFFECT_ICON, 0);
  } else {
    common.DrawSeb(g, x, y, RESCOM_SEB_CHARA_PARAM_ICON, paramType_);
  }
}

void FurnitureData::DrawParamIconAnchor(Graphics& g, int x, int y, int anchor) const {
  ResourceManager& common = *rows::World().resCom_;
  if (IsSpecialEffect(paramType_)) {
    common.DrawSebAnchor(g, x - 1, y + 3, SPECIAL_EFFECT_ICON, 0, anchor);
  } else {
    common.DrawSebAnchor(g, x, y, RESCOM_SEB_CHARA_PARAM_ICON, paramType_, anchor);
  }
}

// Must choose the icon as DrawParamIcon does, or text set beside it would be misplaced.
int FurnitureData::ReturnWidthOfParamIcon(int paramType) {
  const Array<Ref<Seb>>& sprites = rows::World().resCom_->seb;
  if (IsSpecialEffect(paramType)) return sprites[SPECIAL_EFFECT_ICON]->GetBRect(0).Width;
  return sprites[RESCOM_SEB_CHARA_PARAM_ICON]->GetBRect(paramType).Width;
}
