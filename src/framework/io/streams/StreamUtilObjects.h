#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/streams/GeometryStream.h"
#include "framework/io/streams/Serializable.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/NumberText.h"

/// Values of any type, arrays and versions in a stream. The type alone decides the form: numbers and texts as
/// StreamUtil.h tells, enumerations as int32, masked values like plain ones. An object that writes itself, a reference
/// to one, a geometry value, a colour and an array within an object have a byte in front: 1, or 0 for none. A
/// text or array that may be absent is a std::optional.
namespace StreamUtil {

/// Throws NullReferenceException for an empty geometry value.
template <class T>
void WriteObject(OutputStream& stream, const T& value);
/// Makes the value. What is 0 in the stream is an empty reference or one without content.
template <class T>
T ReadObject(InputStream& stream);
/// Lets `object` read itself. One that the data end before keeps what it has; false when the data say none.
bool ReadObject(InputStream& stream, ISerializable& object);

/// The count, in 1, 2, 4 or 8 bytes, and the elements. Throws ArgumentException, with nothing written, for too many.
template <class T>
void WriteArray(OutputStream& stream, const Array<T>& array, int arrayLengthBytes);
/// None has the count -1.
template <class T>
void WriteArray(OutputStream& stream, const std::optional<Array<T>>& array, int arrayLengthBytes);
/// None also when no data are left.
template <class T>
std::optional<Array<T>> ReadArray(InputStream& stream, int arrayLengthBytes);
/// Fills the front of `array`, which keeps its length, as far as both reach; false when the data say none.
template <class T>
bool ReadArray(InputStream& stream, Array<T>& array, int arrayLengthBytes);
/// A byte 1 for none; else 0 and both counts in 4 bytes. Nothing reads it back.
void WriteDoubleIntArray(OutputStream& stream, const std::optional<Array<Array<std::int32_t>>>& data);

/// The names of an enumeration, from its value 0 on. Those that are stored by name specialise it.
template <class T>
inline constexpr std::array<std::string_view, 0> enumNames{};

/// As the value's name, or as its number when it has none.
template <class T>
void WriteEnum(OutputStream& stream, T value);
/// Throws FormatException for an unknown name.
template <class T>
T ReadEnum(InputStream& stream);

/// Keeps a version pushed on its stream until it is disposed or gone.
class VersionObject {
 public:
  VersionObject() = default;
  VersionObject(InputStream& stream, int version) : stream_(&stream) { stream.PushVersion(version); }
  ~VersionObject() { Dispose(); }
  VersionObject(const VersionObject&) = delete;
  VersionObject& operator=(const VersionObject&) = delete;

  void Dispose();

 private:
  InputStream* stream_ = nullptr;
};

inline constexpr std::string_view VersionCodeMark = "VER";
/// The mark and the version, which older data don't have: they read as version 0.
VersionObject WriteVersion(OutputStream& stream, int code);
[[nodiscard]] VersionObject ReadVersion(InputStream& stream);

// Steps to run when a whole structure has been read, such as finding the objects that it names. One thread only.
using FinalDeserialize = std::function<void()>;
void AddFinalDeserialize(FinalDeserialize method);
void ClearFinalDeserialize();
/// In the order in which they were added, those that are added meanwhile too.
void ExecuteFinalDeserialize();
/// Begins a list of its own for a structure within another one; Pop runs it.
void PushFinalDeserialize();
void PopFinalDeserialize();

}  // namespace StreamUtil

#include "framework/io/streams/StreamUtilObjects.inl"
