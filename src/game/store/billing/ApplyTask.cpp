/*
 * Turns a product or a gift text into a delivery task, compares tasks and streams them.
 * Constructors and Deserialize all go through Init, which copies from the product or else has
 * ReadTalk or ReadGoods take the gift text apart. Only product id, gift text, type and notice are
 * streamed; the rest is derived again on reading, so the catalogue must be filled by then.
 */
#include "game/store/billing/ApplyTask.h"

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/store/billing/BillingManager.h"
#include "game/store/billing/StoredValues.h"

void ApplyTask::Init(Ref<BillingItem> item, std::string_view gift, int type, bool notice) {
  item_ = std::move(item);
  gift_ = gift;
  type_ = type;
  notice_ = notice;
  lock_ = false;
  name_ = item_ ? item_->GetName() : "";
  productId_ = item_ ? item_->GetProductId() : "";
  goods_ = item_ ? item_->goods_ : Provision();
  talkText_.reset();

  if (item_ || gift.empty()) return;
  // The tab is looked for first, so commas in a talk's text don't make it goods.
  if (gift.find('\t') != gift.npos) return ReadTalk(gift);
  if (!IsGiftScript()) ReadGoods(gift);
}

void ApplyTask::ReadTalk(std::string_view gift) {
  const Array<std::string> parts = StringUtil::Split(gift, "\t");
  const int character = stored::ToNumber<int>(parts[0]).value_or(-1);
  // "3" gives character 3, while "19" or "x" gives 5.
  talkCharaId_ = character >= 0 && character <= LAST_TALK_CHARA ? character : DEFAULT_TALK_CHARA;
  talkText_ = parts.Length() > 1 ? parts[1] : "";
}

void ApplyTask::ReadGoods(std::string_view gift) {
  const Array<std::string> parts = StringUtil::Split(gift, ",");
  productId_ = parts[0];
  // For "coin_5,Bonus" the type is "coin", the amount 5 and the name "Bonus"; for "coin_5" alone
  // the catalogue supplies the name.
  goods_ = Provision::OfWords(StringUtil::Split(parts[0], "_"));
  name_ = parts.Length() > 1 && !parts[1].empty() ? parts[1] : FindNameOfGoods();
}

/// Of the last product of the same type that fits best: by the same amount, else by being a pack of several too.
std::string ApplyTask::FindNameOfGoods() const {
  const BillingManager* const store = BillingManager::GetInstance();
  if (!store) return "";
  std::string name;
  int bestFit = 0;
  for (const Ref<BillingItem>& product : store->GetItemListAll()) {
    if (product->goods_.type != goods_.type) continue;
    const bool bothSeveral = goods_.value > 1 && product->goods_.value > 1;
    const int fit = product->goods_.valueText == goods_.valueText ? 2 : bothSeveral ? 1 : 0;
    // An equal fit passes, so the later product wins; a lesser one can't displace a better.
    if (fit < bestFit) continue;
    bestFit = fit;
    name = product->GetName();
  }
  return name;
}

bool ApplyTask::Equals(const ApplyTask& other) const {
  if (item_ && other.item_) return item_ == other.item_ && type_ == other.type_;
  if (IsGift()) return gift_ == other.gift_;
  // Two empty tasks are equal; a product never equals a gift or an empty task.
  return !item_ && !other.Enable();
}

void ApplyTask::Serialize(OutputStream& stream) const {
  StreamUtil::WriteInt(stream, item_ ? item_->GetId() : -1);
  StreamUtil::WriteString(stream, gift_);
  StreamUtil::WriteByte(stream, type_);
  StreamUtil::WriteBoolean(stream, notice_);
}

void ApplyTask::Deserialize(InputStream& stream) {
  const int index = StreamUtil::ReadInt(stream);
  const std::string gift = StreamUtil::ReadText(stream);
  const int type = StreamUtil::ReadByte(stream);
  const bool notice = StreamUtil::ReadBoolean(stream);
  Init(BillingManager::GetInstance()->GetItem(index), gift, type, notice);
}
