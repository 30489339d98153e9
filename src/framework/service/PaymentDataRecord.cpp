#include "framework/service/PaymentDataRecord.h"

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/time/JCalendar.h"

std::string PaymentDataRecord::GetTimeStamp(bool dayOnly) const {
  if (timestamp_ < 1) return {};
  JCalendar calendar;
  calendar.SetTimeInMillis(timestamp_);
  return calendar.GetString(dayOnly ? "[YYYY]-[MM]-[DD]" : "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}

void PaymentDataRecord::Serialize(OutputStream& stream) const {
  StreamUtil::WriteString(stream, productId_);
  StreamUtil::WriteString(stream, orderId_);
  StreamUtil::WriteString(stream, purchaseToken_);
  StreamUtil::WriteLong(stream, timestamp_);
  StreamUtil::WriteBoolean(stream, send_);
  StreamUtil::WriteInt(stream, amount_);
  StreamUtil::WriteInt(stream, actCode_);
}

void PaymentDataRecord::Deserialize(InputStream& stream) {
  productId_ = StreamUtil::ReadText(stream);
  orderId_ = StreamUtil::ReadText(stream);
  purchaseToken_ = StreamUtil::ReadText(stream);
  timestamp_ = StreamUtil::ReadLong(stream);
  send_ = StreamUtil::ReadBoolean(stream);
  amount_ = StreamUtil::ReadInt(stream);
  actCode_ = StreamUtil::ReadInt(stream);
}

std::string PaymentDataRecord::ToString() const {
  return productId_ + "[" + std::to_string(timestamp_) + "]\n" + orderId_;
}
