/*
 * Loads strings from a stream through the overload for data already read.
 */
#include "framework/io/StreamUtil.h"
#include "framework/runtime/StringUtil.h"

Array<std::string> StringUtil::LoadStringArray(InputStream& stream, bool zeroSkip) {
  return LoadStringArray(StreamUtil::Read(stream), zeroSkip);
}
