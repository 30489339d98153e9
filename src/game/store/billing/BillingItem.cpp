/*
 * Derives a product's goods, test mark and series from the words of its id, and streams the part
 * of its state that is saved. Init sets a product up from a table row as unsold and undelivered.
 * Deserialize lays the saved state over that, so it has to come after Init.
 */
#include "game/store/billing/BillingItem.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/store/billing/BillingManager.h"
#include "game/store/billing/StoredValues.h"

Provision Provision::OfWords(const Array<std::string>& words) {
  Provision goods;
  if (words.Length() > 0) goods.type = words[0];
  if (words.Length() > 1) {
    goods.valueText = words[1];
    goods.value = words[1] == "on" ? 1 : stored::ToNumber<int>(words[1]).value_or(0);
  }
  return goods;
}

void BillingItem::Init(int id, int flag, std::string_view productId, std::string_view name, std::string_view price,
                       int type, std::string_view explain) {
  constexpr int seriesWords = 3;
  id_ = id;
  flag_ = flag;
  productId_ = productId;
  name_ = name;
  type_ = type;
  price_ = price;
  explain_ = explain;
  state_ = STATE_SALE;
  provision_ = consuming_ = false;

  const Array<std::string> words = StringUtil::Split(productId, "_");
  // "coin_10_case_2" stops at "case": the goods are "coin" and 10, the series is "coin_10_case"
  // and the number 2. Without such a word the whole id goes to OfWords, which uses its first two
  // words.
  const auto marker = std::ranges::find_if(
      words, [](const std::string& word) { return word.starts_with("base") || word.starts_with("case"); });
  testProduct_ = marker != words.end() && marker->starts_with("base");
  goods_ = Provision::OfWords(Array<std::string>(words.begin(), marker));

  const bool inSeries = words.Length() > seriesWords;
  seriesName_ = inSeries ? StringUtil::Join("_", words[0], words[1], words[2]) : "";
  seriesNumber_ = inSeries ? stored::ToNumber<int>(words[seriesWords]).value_or(-1) : -1;
}

bool BillingItem::CheckProvision(bool force) const {
  return provision_ && (force || !Check(FLAG_GAMEONLY) || BillingManager::GetInstance()->CheckPlayingGame());
}

void BillingItem::Serialize(OutputStream& stream) const {
  StreamUtil::WriteByte(stream, state_);
  StreamUtil::WriteByte(stream, flag_);
  StreamUtil::WriteBoolean(stream, provision_);
  StreamUtil::WriteBoolean(stream, consuming_);
}

void BillingItem::Deserialize(InputStream& stream) {
  state_ = StreamUtil::ReadByte(stream);
  // The other flags stay as the table set them, whatever an old save holds: 3 from the table and
  // 12 from the save give 11.
  flag_ = (flag_ & ~FLAG_NEW) | (StreamUtil::ReadByte(stream) & FLAG_NEW);
  provision_ = StreamUtil::ReadBoolean(stream);
  consuming_ = StreamUtil::ReadBoolean(stream);
}
