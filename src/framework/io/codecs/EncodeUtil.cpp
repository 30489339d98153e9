/*
 * Reverses the front into a new array first, so data may then be replaced.
 */
#include "framework/io/codecs/EncodeUtil.h"

Bytes EncodeUtil::ConvertEndian(Bytes& data, int length) {
  const std::span front = Subspan(data, 0, length);
  const Bytes turned(front.rbegin(), front.rend());
  if (length == data.Length()) data = turned;
  return turned;
}
