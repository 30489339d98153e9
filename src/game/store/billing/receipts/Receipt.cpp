/*
 * Keeps a store receipt in two forms: encoded texts for saving and comparing, and plain texts for
 * the getters. The constructor encodes what it is given and keeps the plain form beside it, while
 * Load reads the encoded texts and tries to decode them. If that fails, plain_ stays empty, Save
 * still writes the encoded texts back, and whatever goes through GetPlain throws. Save and Load
 * must treat the fields in the same order.
 */
#include "game/store/billing/receipts/Receipt.h"

#include <algorithm>

#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/StoredValues.h"
#include "game/store/billing/receipts/Json.h"

// Stored as: encoded product id; encoded receipt text; int32 state; int32 kind; bool booked; int64 purchase time.

namespace {

constexpr std::string_view RECEIPT_KEY = "receipt";

/// CRC64 puts the highest byte first.
void ReverseChecksum(Bytes& block) { std::reverse(block.begin(), block.begin() + CRC64::SIZE); }

}  // namespace

Receipt::Receipt(const StoreProduct& product, const std::optional<std::string>& receipt) : productType_(product.kind) {
  if (!receipt && !product.receipt) throw ArgumentNullException("no receipt for " + product.id);
  // A receipt that is passed in wins over the product's own, even if it is an empty text.
  const std::string& text = receipt ? *receipt : *product.receipt;
  productID_ = PasswordEncode(product.id);
  receipt_ = PasswordEncode(text);
  plain_ = Plain{product.id, text, Json::AdjustJson(text)};
  // Needs plain_ from the line above, since GetJsonParam reads through GetPlain and would throw
  // without it. A missing or non-numeric time becomes 0.
  purchaseTime_ = stored::ToNumber<std::int64_t>(GetJsonParam("purchaseTime").value_or("")).value_or(0);
}

const Receipt::Plain& Receipt::GetPlain() const {
  if (!plain_) throw IllegalFileException("damaged receipt");
  return *plain_;
}

std::optional<std::string> Receipt::GetJsonParam(std::string_view tag) const { return Json::ReadJSon(GetJson(), tag); }

bool Receipt::IsTicketProduct() const {
  if (!isTicketProduct_) isTicketProduct_ = StoreBase::IsPaymentProduct(GetProductID());
  return *isTicketProduct_;
}

bool Receipt::IsConsumable() const { return productType_ == StoreBase::TYPE_CONSUMABLE; }

void Receipt::Consume() {
  if (IsConsumable()) state_ = STATE_CONSUME;
}

void Receipt::Copy(const Receipt& other) {
  productID_ = other.productID_;
  receipt_ = other.receipt_;
  plain_ = other.plain_;
  state_ = other.state_;
  productType_ = other.productType_;
}

void Receipt::Save(OutputStream& stream) const {
  StreamUtil::WriteString(stream, productID_);
  StreamUtil::WriteString(stream, receipt_);
  StreamUtil::WriteInt(stream, state_);
  StreamUtil::WriteInt(stream, productType_);
  StreamUtil::WriteBoolean(stream, paymentComplete_);
  StreamUtil::WriteLong(stream, purchaseTime_);
}

Receipt Receipt::Load(InputStream& stream) {
  Receipt receipt;
  receipt.productID_ = StreamUtil::ReadText(stream);
  receipt.receipt_ = StreamUtil::ReadText(stream);
  receipt.state_ = StreamUtil::ReadInt(stream);
  receipt.productType_ = StreamUtil::ReadInt(stream);
  receipt.paymentComplete_ = StreamUtil::ReadBoolean(stream);
  receipt.purchaseTime_ = StreamUtil::ReadLong(stream);

  const std::optional<std::string> id = PasswordDecodeToString(receipt.productID_.Get());
  const std::optional<std::string> text = PasswordDecodeToString(receipt.receipt_.Get());
  // Both texts must decode. If just one is damaged, neither is offered, so a reader never gets
  // half a receipt.
  if (id && text) receipt.plain_ = Plain{*id, *text, Json::AdjustJson(*text)};
  return receipt;
}

// Equals compares these results, so a random element in any step would make equal receipts differ.
// Saved receipts also depend on the order of the steps.
std::string Receipt::PasswordEncode(std::string_view text) {
  Bytes block = CRC64::AddTo(Compressor::Compress(Bytes(text.begin(), text.end())));
  ReverseChecksum(block);
  Encrypter::Encode(block, Keys::Get(RECEIPT_KEY));
  return Base64::Encode(block);
}

std::optional<std::string> Receipt::PasswordDecodeToString(std::string_view encoded) {
  std::optional<Bytes> block = Base64::Decode(encoded);
  // The length is checked first because ReverseChecksum turns round the first CRC64::SIZE bytes
  // and would run past the end of a shorter block.
  if (!block || block->Length() < CRC64::SIZE) return std::nullopt;
  Encrypter::Decode(*block, Keys::Get(RECEIPT_KEY));
  ReverseChecksum(*block);
  const std::optional<Bytes> compressed = CRC64::RemoveFrom(*block);
  const std::optional<Bytes> text = compressed ? Compressor::Expand(*compressed) : std::nullopt;
  if (!text) return std::nullopt;
  return std::string(text->begin(), text->end());
}
