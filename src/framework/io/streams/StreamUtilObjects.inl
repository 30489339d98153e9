// Templates of StreamUtilObjects.h.

namespace StreamUtil {

/// A holder that masks a plain value in memory.
template <class T>
concept MaskedValue = !std::derived_from<T, ISerializable> && requires(const T& holder) {
  T(holder.Get());
};

/// A value that consists of a few numbers.
template <class T>
concept NumbersValue = requires(const T& value) {
  value.Numbers();
};

template <class T>
inline constexpr bool IS_ARRAY = false;
template <class T>
inline constexpr bool IS_ARRAY<Array<T>> = true;

template <class T>
concept OptionalArray = std::same_as<T, std::optional<Array<typename T::value_type::value_type>>>;
template <class T>
concept OptionalText = std::same_as<T, std::optional<std::string>> || std::same_as<T, std::optional<SecureString>>;

void WriteArrayCount(OutputStream& stream, std::int64_t count, int arrayLengthBytes);
std::int64_t ReadArrayCount(InputStream& stream, int arrayLengthBytes);
/// For an array that must be there.
template <class T>
std::optional<Array<T>> ReadArrayElements(InputStream& stream, int arrayLengthBytes);

/// Where the type has no "none", none is an array without elements.
template <class T>
T ReadInnerArray(InputStream& stream, int arrayLengthBytes) {
  if constexpr (OptionalArray<T>) {
    return ReadArrayElements<typename T::value_type::value_type>(stream, arrayLengthBytes);
  } else {
    return ReadArrayElements<typename T::value_type>(stream, arrayLengthBytes).value_or(T());
  }
}

template <class T>
void WriteObject(OutputStream& stream, const T& value) {
  if constexpr (IS_ARRAY<T>) {
    WriteBoolean(stream, true);
    WriteArray(stream, value, 4);
  } else if constexpr (OptionalArray<T>) {
    value ? WriteObject(stream, *value) : WriteBoolean(stream, false);
  } else if constexpr (std::is_same_v<T, bool>) {
    WriteBoolean(stream, value);
  } else if constexpr (std::is_enum_v<T>) {
    WriteInt(stream, static_cast<std::int32_t>(value));
  } else if constexpr (std::is_arithmetic_v<T>) {
    stream.Write(EncodeUtil::Encode(value, true));
  } else if constexpr (std::is_same_v<T, std::string> || OptionalText<T>) {
    WriteString(stream, value);
  } else if constexpr (MaskedValue<T>) {
    WriteObject(stream, value.Get());
  } else if constexpr (std::is_same_v<T, FixedFloat>) {
    WriteFixedFloat(stream, value);
  } else if constexpr (NumbersValue<T>) {
    if constexpr (requires { value.IsEmpty(); }) {
      if (value.IsEmpty()) throw NullReferenceException("an empty value has no stored form here");
    }
    WriteBoolean(stream, true);
    WriteNumbers(stream, value);
  } else if constexpr (std::derived_from<T, ISerializable>) {
    WriteBoolean(stream, true);
    value.Serialize(stream);
  } else {
    WriteBoolean(stream, value != nullptr);
    if (value) value->Serialize(stream);
  }
}

template <class T>
T ReadObject(InputStream& stream) {
  if constexpr (IS_ARRAY<T> || OptionalArray<T>) {
    return ReadBoolean(stream) ? ReadInnerArray<T>(stream, 4) : T();
  } else if constexpr (std::is_same_v<T, bool>) {
    return ReadBoolean(stream);
  } else if constexpr (std::is_enum_v<T>) {
    return static_cast<T>(ReadInt(stream));
  } else if constexpr (std::is_arithmetic_v<T>) {
    std::array<std::uint8_t, sizeof(T)> bytes;
    Read(stream, bytes, sizeof(T));
    return EncodeUtil::Decode<T>(bytes, true);
  } else if constexpr (OptionalText<T>) {
    return ReadString(stream);
  } else if constexpr (std::is_same_v<T, std::string>) {
    return ReadText(stream);
  } else if constexpr (MaskedValue<T>) {
    return T(ReadObject<std::decay_t<decltype(std::declval<T>().Get())>>(stream));
  } else if constexpr (std::is_same_v<T, FixedFloat>) {
    return ReadFixedFloat(stream);
  } else if constexpr (NumbersValue<T>) {
    return ReadBoolean(stream) ? ReadNumbers<T>(stream) : T();
  } else if constexpr (std::derived_from<T, ISerializable>) {
    T object;
    if (ReadBoolean(stream)) object.Deserialize(stream);
    return object;
  } else {
    if (!ReadBoolean(stream)) return {};
    auto object = New<typename T::element_type>();
    object->Deserialize(stream);
    return object;
  }
}

template <class T>
void WriteArray(OutputStream& stream, const Array<T>& array, int arrayLengthBytes) {
  WriteArrayCount(stream, static_cast<std::int64_t>(array.size()), arrayLengthBytes);
  for (const T& element : array) {
    if constexpr (IS_ARRAY<T> || OptionalArray<T>) {
      WriteArray(stream, element, arrayLengthBytes);
    } else {
      WriteObject(stream, element);
    }
  }
}

template <class T>
void WriteArray(OutputStream& stream, const std::optional<Array<T>>& array, int arrayLengthBytes) {
  array ? WriteArray(stream, *array, arrayLengthBytes) : WriteArrayCount(stream, -1, arrayLengthBytes);
}

template <class T>
std::optional<Array<T>> ReadArrayElements(InputStream& stream, int arrayLengthBytes) {
  const std::int64_t count = ReadArrayCount(stream, arrayLengthBytes);
  if (count == -1) return std::nullopt;
  Array<T> array;
  for (std::int64_t i = 0; i < count; ++i) {
    if constexpr (IS_ARRAY<T> || OptionalArray<T>) {
      array.push_back(ReadInnerArray<T>(stream, arrayLengthBytes));
    } else {
      array.push_back(ReadObject<T>(stream));
    }
  }
  return array;
}

template <class T>
std::optional<Array<T>> ReadArray(InputStream& stream, int arrayLengthBytes) {
  return stream.Available() < 1 ? std::nullopt : ReadArrayElements<T>(stream, arrayLengthBytes);
}

template <class T>
bool ReadArray(InputStream& stream, Array<T>& array, int arrayLengthBytes) {
  if (stream.Available() < 1) return true;
  std::optional<Array<T>> stored = ReadArray<T>(stream, arrayLengthBytes);
  if (!stored) return false;
  const auto count = static_cast<std::ptrdiff_t>(std::min(array.size(), stored->size()));
  std::move(stored->begin(), stored->begin() + count, array.begin());
  return true;
}

template <class T>
void WriteEnum(OutputStream& stream, T value) {
  const auto number = static_cast<std::size_t>(value);
  if (number < enumNames<T>.size()) return WriteString(stream, enumNames<T>[number]);
  WriteString(stream, std::to_string(static_cast<int>(value)));
}

template <class T>
T ReadEnum(InputStream& stream) {
  const std::string text = ReadText(stream);
  const auto name = std::ranges::find(enumNames<T>, text);
  if (name == enumNames<T>.end()) return static_cast<T>(JInteger::ParseInt(text));
  return static_cast<T>(name - enumNames<T>.begin());
}

}  // namespace StreamUtil
