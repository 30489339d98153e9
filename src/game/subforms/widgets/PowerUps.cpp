/*
 * Supplies the screens that raise staff with item lists, the member who boosts a floor's
 * power-ups, and the drawing of bonus rates, hearts, sparkles and item slots. The drawing
 * functions keep no state: animation follows from the `frame` passed in. Only the sparkles outlive
 * their call, as effects handed to AppData.
 */
#include "game/subforms/widgets/PowerUps.h"

#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"

Array<ItemData*> GetItemList(int listType) {
  Array<ItemData*> items = DataManager::GetInstance()->itemData_.ToArray();
  if (listType == ITEM_LIST_TYPE_HAVE) std::erase_if(items, [](const ItemData* item) { return item->num_ == 0; });
  // Both filters leave other list types alone, so ITEM_LIST_TYPE_ALL, like an unknown value,
  // returns the whole table. The pointers lead to the table's own rows.
  if (listType == ITEM_LIST_TYPE_SALE) std::erase_if(items, [](const ItemData* item) { return !item->CheckTerms(); });
  return items;
}

Ref<Staff> FindPowerUpBoost(Room* room) {
  if (!room) return nullptr;
  for (const Ref<Staff>& staff : room->staffs_) {
    // Entries of `staffs_` may be null. The first member with the skill is taken, so several of
    // them don't add up here.
    const SkillData* skill = staff ? staff->GetSkill() : nullptr;
    if (skill && skill->type_ == SkillData::TYPE_POWER_UP_BOOST) return staff;
  }
  return nullptr;
}

void DrawExpBonusRate(Graphics& g, int expRate, int x, int y, int frame) {
  constexpr int TIMES_SIGN = 0, TIMES_WORD = 1, OVERLAP = 19;
  const int width = CommonSprite(RESCOM_SEB_BONUS, TIMES_SIGN).W + CommonSprite(RESCOM_SEB_BONUS, TIMES_WORD).W +
                    AppData::PointNumImageWidth(expRate / 10, RESCOM_SEB_NUM_YELLOW_2) - OVERLAP;
  const int left = x - width / 2;
  // Moves down a pixel for ten frames, then back for ten. Changing `y` itself keeps balloon, signs
  // and digits together.
  y += frame / 10 % 2;
  AppData::DrawFukidashi2(g, x, y + 4, width, Graphics::ANCHOR_CENTER, Graphics::FLIP_NONE, 0);
  CommonSet()->DrawSeb(g, left, y - 21, RESCOM_SEB_BONUS, TIMES_SIGN);
  AppData::DrawPointNumImage(g, expRate, RESCOM_SEB_NUM_YELLOW_2, left + 11, y - 20, Graphics::ANCHOR_LEFT);
  CommonSet()->DrawSebAnchor(g, x + width / 2 + 1, y - 21, RESCOM_SEB_BONUS, TIMES_WORD, Graphics::ANCHOR_RIGHT);
}

void DrawMiniHearts(Graphics& g, int num, int max, int x, int y) {
  constexpr int FULL = 3, EMPTY = 4;
  // Hearts are 10 apart; a `num` above `max` simply fills them all.
  for (int i = 0; i < max; ++i) CommonSet()->DrawSeb(g, x + 10 * i, y, RESCOM_SEB_HEART01, i < num ? FULL : EMPTY);
}

void ScatterSuccessSparkles(int x, int y, int frame) {
  constexpr int INTERVAL = 10, SPARKLES = 10, PIXEL = effects::PIXEL;
  // Frame 0 counts too. Calling twice with the same frame scatters twice, so call this once per
  // frame.
  if (frame % INTERVAL != 0) return;
  AppData& world = *AppData::GetInstance();
  for (int i = 0; i < SPARKLES; ++i) {
    const float angle = AppData::Random(360);
    // Separate speeds for the two axes make the burst uneven instead of a neat circle.
    const float speedX = 3 * PIXEL + AppData::Random(2 * PIXEL);
    const float speedY = 3 * PIXEL + AppData::Random(2 * PIXEL);
    // Different starting frames keep the sparkles from flashing in step.
    const int firstFrame = AppData::Random(world.resEffect_->seb[RESEFFECT_SEB_BRIGHT_EFFECT]->GetMaxFrame());
    // Position and speed are both in units of PIXEL, and rounding to int comes last, so slow
    // directions keep their fractions.
    world.AddPowerUpSuccessEffect(x * PIXEL, y * PIXEL, ToInt(FastMath::Cos(angle) * speedX),
                                  ToInt(FastMath::Sin(angle) * speedY), firstFrame, AppData::FORMID_SUB);
  }
}

void DrawItemSlot(Graphics& g, const ItemData& item, int x, int y) {
  DrawItemBox(g, x, y, false);
  item.DrawIcon(g, x - 2, y - 2);
  DrawItemMiniStar(g, x + 2, y + 25, item.rank_);
}

void DrawEvolutionSlot(Graphics& g, const Staff& staff, int index, int x, int y) {
  // `index` must be a valid position in the member's evolution list, as the item is dereferenced
  // at once.
  const ItemData& item = *staff.GetEvolutionItemList().ElementAt(index);
  DrawItemSlot(g, item, x, y);
  // Tested before the stock, so an item already given shows its stamp even when the company has
  // none left.
  if (staff.IsEvolutionItemThrown(index)) {
    CommonSet()->DrawSeb(g, x + 17, y + 15, RESCOM_SEB_COMPLETE);
  } else if (item.num_ < 1) {
    Lib::FillRectAlpha(g, x, y, 33, 32);
  }
}
