/*
 * Loads a roulette slot and words its prize for display.
 */
#include "game/data/tables/company/RouletteData.h"

#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"

void RouletteData::Load(StringArrayStream& columns) { columns.Read(id_, rareLevel_, type_, prize_); }

// The type decides how prize_ is read: as an amount for money, coins and points, as a table row
// for ideas, helpers and items, and as an index into SPECIAL_COMMAND_STR, so 0 to 3, for commands.
// An unknown type gets a fixed text.
std::string RouletteData::GetPrizeName() const {
  const auto fill = [](const std::string& text, const std::string& value) {
    // The text is translated before the value goes in, so the lookup sees the constant pattern.
    return StringUtil::Replace(Language::LT(text), value);
  };
  switch (type_) {
    case TYPE_MONEY:
      return GameWorld::CommaSeparate(prize_);
    case TYPE_COIN:
      return fill("コイン <0>枚", std::to_string(prize_));
    case TYPE_GENRE_IDEA:
      return fill("ｼﾞｬﾝﾙ「<0>」", rows::Tables().ideaData_.NameOf(prize_));
    case TYPE_HELPER:
      return fill("助っ人 <0>", rows::Tables().helperData_.NameOf(prize_));
    case TYPE_MEETING_POINT:
      return fill("会議ﾎﾟｲﾝﾄ <0>pt", std::to_string(prize_));
    case TYPE_SPECIAL_COMMAND:
      return fill("特殊ｺﾏﾝﾄﾞ <0>", SPECIAL_COMMAND_STR[prize_]);
    case TYPE_ITEM:
      return fill("ｱｲﾃﾑ <0>", rows::Tables().itemData_.NameOf(prize_));
    default:
      return Language::LT("(未定義)");
  }
}
