// What it takes to save a game of 100 KB in some 3,000 values, step by step, and to load it again.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <filesystem>

#include "engine/system/Files.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/saves/Property.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace {

// The values hold 2000 * 4 + 300 * 8 + 400 * 27 + 30 * 2400 = 93,200 bytes, as each of the nine
// characters of the text takes three bytes in UTF-8. All thirty optionals are filled, which the
// loop below relies on.
Property MakeSave() {
  Property save({}, Array<std::int32_t>(2000), Array<std::int64_t>(300), Array<std::string>(400, "レトロゲーム開発部"),
                Array<std::optional<Bytes>>(30, Bytes(2400)));
  for (int i = 0; i < save.ints.Length(); ++i) save.ints[i] = i * i % 5000;
  for (std::optional<Bytes>& bin : save.bins) {
    // Three bytes of four are 0 and the fourth stays below 90: 21, 49, 77, then 105 % 90 = 15. The
    // pattern repeats every 180 bytes, so it compresses well.
    for (int i = 0; i < bin->Length(); ++i) (*bin)[i] = static_cast<std::uint8_t>(i % 4 == 3 ? i * 7 % 90 : 0);
  }
  return save;
}

/// The device's own store without a disk.
class MemoryHost : public Host {
 public:
  MemoryHost() {
    // Memory is kept from round to round: getting it from the system costs more than what is measured.
    mallopt(M_MMAP_THRESHOLD, 1 << 28);
    mallopt(M_TRIM_THRESHOLD, 1 << 28);
    Config::PRINT = Config::DEBUG = Config::FENRO_EDITOR = false;
    Host::Set(this);
    RecordStore::SetPreferenceMode(true);
  }
  // Takes the pointer back that the constructor gave out, so Host does not keep one to a dead
  // object.
  ~MemoryHost() override { Host::Set(nullptr); }
  // The name is ignored: there is one record, and the last write wins. Before the first write the
  // answer is an empty array, not an empty optional.
  std::optional<Bytes> GetPreference(const std::string&) override { return record_; }
  void PutPreference(const std::string&, const Bytes& value) override { record_ = value; }

 private:
  Bytes record_;
};

// These three are initialised in the order they stand here: the host first, so its settings apply
// when the save is built, then the save, then its bytes.
const MemoryHost host;
const Property save = MakeSave();
const Bytes bytes = save.ToByteArray();

// The rate is based on the unpacked size in each benchmark, also for Compress and Expand, so the
// steps can be compared directly.
void SetRate(benchmark::State& state) {
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations()) * bytes.Length());
}

void PropertyToBytes(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(save.ToByteArray());
  SetRate(state);
}
BENCHMARK(PropertyToBytes);

void BytesToProperty(benchmark::State& state) {
  Property loaded = save;
  for (auto _ : state) loaded.Load(bytes);
  SetRate(state);
}
BENCHMARK(BytesToProperty);

void Checksum(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(CRC64::GetValue(bytes));
  SetRate(state);
}
BENCHMARK(Checksum);

void Scramble(benchmark::State& state) {
  // 44 bytes of value 7. Braces would make an array of two elements instead.
  const Bytes key(44, 7);
  Bytes data = bytes;
  for (auto _ : state) Encrypter::Encode(data, key);
  SetRate(state);
}
BENCHMARK(Scramble);

void Compress(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Compressor::Compress(bytes));
  SetRate(state);
}
BENCHMARK(Compress);

void Expand(benchmark::State& state) {
  const Bytes compressed = Compressor::Compress(bytes);
  for (auto _ : state) benchmark::DoNotOptimize(Compressor::Expand(compressed));
  SetRate(state);
}
BENCHMARK(Expand);

void SaveWithoutDisk(benchmark::State& state) {
  // Turning the save into bytes is inside the loop and counts as part of saving.
  for (auto _ : state) RecordStore::WriteRecord(0, 0, save.ToByteArray());
  SetRate(state);
}
BENCHMARK(SaveWithoutDisk);

void LoadWithoutDisk(benchmark::State& state) {
  // Writes its own record first, so it does not depend on SaveWithoutDisk having run.
  RecordStore::WriteRecord(0, 0, bytes);
  Property loaded = save;
  for (auto _ : state) loaded.Load(RecordStore::ReadRecord(0, 0));
  SetRate(state);
}
BENCHMARK(LoadWithoutDisk);

void WriteToDisk(benchmark::State& state) {
  const std::string file = (std::filesystem::temp_directory_path() / "saving-bench").string();
  // From the second round on there is already a file to replace; it is removed only after the
  // timing.
  for (auto _ : state) engine::Files::Replace(file, bytes);
  engine::Files::Remove(file);
  SetRate(state);
}
BENCHMARK(WriteToDisk);

}  // namespace
