/*
 * Drains the stream to its end, then hands the bytes to another overload of LoadStringArray.
 */
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"

Array<std::string> StringUtil::LoadStringArray(InputStream& stream, bool zeroSkip) {
  return LoadStringArray(StreamUtil::Read(stream), zeroSkip);
}
