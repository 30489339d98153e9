/*
 * Follows an order through its states with one stamp in seconds for each. ChangeState sets the
 * stamps and raises send_ when one has changed; the texts and the saved record are made from the
 * same fields.
 */
#include "game/store/billing/PurchaseRecord.h"

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"
#include "game/store/billing/receipts/Purchase.h"

void PurchaseRecord::ChangeState(int state, const std::optional<Purchase>& purchase) {
  // Repeating the present state keeps its first stamp.
  if (state == state_) return;
  // PURCHASE without a purchase at hand falls back to the clock.
  const std::int64_t millis = state == PURCHASE && purchase ? purchase->GetPurchaseTime() : ClockTime::GetTime();
  const auto seconds = static_cast<std::int32_t>(millis / 1000);
  // NONE has no slot: as an index, -1 becomes huge and at() throws before state_ changes.
  if (std::exchange(timestamp_.at(static_cast<std::size_t>(state)), seconds) != seconds) send_ = true;
  state_ = state;
}

std::string PurchaseRecord::FormatStamp(int state, std::string_view format) const {
  // Widened to 64 bits, since the milliseconds below would overflow an int32.
  const std::int64_t seconds = timestamp_.at(static_cast<std::size_t>(state));
  // Covers NEVER and also a stamp of 0, which HasReached does count.
  if (seconds < 1) return "";
  JCalendar calendar;
  calendar.SetTimeInMillis(seconds * 1000);
  return calendar.GetString(format);
}

std::string PurchaseRecord::ToString() const {
  return productId_ + " (" + std::to_string(state_) + ") [" + GetTimeStamp(PURCHASE) + "][" + GetTimeStamp(CONSUME) +
         "][" + GetTimeStamp(PROVISION) + "]\n" + orderId_;
}

std::string PurchaseRecord::ToLine() const { return StringUtil::Join(",", productId_, orderId_, state_, timestamp_); }

void PurchaseRecord::Serialize(OutputStream& stream) const {
  StreamUtil::WriteString(stream, productId_);
  StreamUtil::WriteString(stream, orderId_);
  // Deserialize reads in this same order, so a change here needs one there.
  for (const std::int32_t stamp : timestamp_) StreamUtil::WriteInt(stream, stamp);
  StreamUtil::WriteByte(stream, state_);
  StreamUtil::WriteBoolean(stream, send_);
}

void PurchaseRecord::Deserialize(InputStream& stream) {
  productId_ = StreamUtil::ReadText(stream);
  orderId_ = StreamUtil::ReadText(stream);
  for (std::int32_t& stamp : timestamp_) stamp = StreamUtil::ReadInt(stream);
  state_ = StreamUtil::ReadByte(stream);
  send_ = StreamUtil::ReadBoolean(stream);
}
