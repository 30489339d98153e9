#pragma once

#include "framework/app/IApplication.h"
#include "framework/io/streams/StreamUtil.h"

/// Objects of the game in a stream: an int32, the number that its CommonControl knows them by, or -1 for none.
namespace StreamUtil {

template <class T>
void WriteId(OutputStream& stream, const Ref<T>& object) {
  WriteInt(stream, object ? IApplication::GetCurrentApp().GetCommonControl().ToId(object) : -1);
}

template <class T>
Ref<T> ReadId(InputStream& stream) {
  const int id = ReadInt(stream);
  return id == -1 ? Ref<T>() : IApplication::GetCurrentApp().GetCommonControl().FromId<T>(id);
}

}  // namespace StreamUtil
