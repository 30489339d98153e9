#include "localservice/StateFile.h"

#include "engine/system/Files.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/Wire.h"
#include "localservice/Wire.h"

// The file is a checksum, an int32 version and the state. A number is an int64, a text a block, a container an int32
// count and its elements, and a record its Fields, one after another.

namespace localservice {
namespace {

constexpr int STATE_VERSION = 1;

template <class T>
concept StoredAsNumber = std::is_integral_v<T> || std::is_enum_v<T>;

template <class T>
void WriteStored(OutputStream& stream, const T& value) {
  if constexpr (StoredAsNumber<T>) {
    StreamUtil::WriteLong(stream, static_cast<std::int64_t>(value));
  } else if constexpr (std::same_as<T, std::string>) {
    StreamUtil::Write(stream, AsBytes(value), true);
  } else if constexpr (requires { T::Fields(value); }) {
    std::apply([&](const auto&... fields) { (WriteStored(stream, fields), ...); }, T::Fields(value));
  } else if constexpr (requires { value.second; }) {
    WriteStored(stream, value.first);
    WriteStored(stream, value.second);
  } else {
    StreamUtil::WriteInt(stream, static_cast<int>(value.size()));
    for (const auto& element : value) WriteStored(stream, element);
  }
}

template <class T>
T ReadStored(ByteArrayInputStream& stream) {
  T value{};
  if constexpr (StoredAsNumber<T>) {
    value = static_cast<T>(StreamUtil::ReadLong(stream));
  } else if constexpr (std::same_as<T, std::string>) {
    value = ReadValue(stream).value_or("");
  } else if constexpr (requires { T::Fields(value); }) {
    std::apply([&]<class... Field>(Field&... fields) { ((fields = ReadStored<Field>(stream)), ...); },
               T::Fields(value));
  } else if constexpr (requires { typename T::mapped_type; }) {
    for (int left = service::ReadCount(stream); left > 0; --left) {
      const auto key = ReadStored<typename T::key_type>(stream);
      value[key] = ReadStored<typename T::mapped_type>(stream);
    }
  } else {
    for (int left = service::ReadCount(stream); left > 0; --left) {
      value.insert(value.end(), ReadStored<typename T::value_type>(stream));
    }
  }
  return value;
}

}  // namespace

const ServiceState& StateFile::Get() {
  if (state_) return *state_;
  const std::optional<Bytes> file = engine::Files::Read(folder_ + "/" + NAME);
  if (!file) return state_.emplace();
  if (!service::Attempt(NAME, [&] { state_ = Parse(*file); })) {
    state_.emplace();
    service::Attempt(DAMAGED_NAME,
                     [this] { engine::Files::Rename(folder_ + "/" + NAME, folder_ + "/" + DAMAGED_NAME); });
  }
  return *state_;
}

ServiceState StateFile::Parse(const Bytes& file) {
  const std::optional<Bytes> content = CRC64::RemoveFrom(file);
  if (!content) throw IllegalFileException("wrong checksum");
  ByteArrayInputStream stream{std::span(*content)};
  if (StreamUtil::ReadInt(stream) != STATE_VERSION) throw IllegalFileException("unknown version");
  return ReadStored<ServiceState>(stream);
}

void StateFile::Set(ServiceState state) {
  if (isWritten_ && state == Get()) return;
  state_ = std::move(state);
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, STATE_VERSION);
  WriteStored(stream, *state_);
  isWritten_ =
      service::Attempt(NAME, [&] { engine::Files::Replace(folder_ + "/" + NAME, CRC64::AddTo(stream.Data())); });
}

}  // namespace localservice
