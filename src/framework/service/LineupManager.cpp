#include "framework/service/LineupManager.h"

#include <algorithm>
#include <numeric>

#include "framework/graphics/images/Image.h"
#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/language/Language.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/math/JRandom.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/LineupList.h"

namespace {

constexpr const char *LINEUP_PACK = "lineup.dat", *LINEUP_CACHE = "lineup/";
constexpr const char *LIST_FILE = "list.bin", *UPDATE_TIME_FILE = "update.txt";
/// Added to the weight of a pushed game that was never shown.
constexpr std::int64_t PUSH_WEIGHT = 10'000'000;

std::string UpdateTimeOf(const JarInflater& pack) {
  const std::string cached = JString::New(LineupManager::GetPreferences(UPDATE_TIME_FILE).value_or(Bytes()));
  return cached.empty() ? JString::New(pack.GetData(UPDATE_TIME_FILE).value_or(SharedBytes())) : cached;
}

/// None when no weight is left.
std::optional<int> DrawByWeight(const Array<std::int64_t>& weights, JRandom& random) {
  const std::int64_t sum = std::accumulate(weights.begin(), weights.end(), std::int64_t{0});
  if (sum < 1) return std::nullopt;
  const int draw = random.NextInt(static_cast<int>(std::min<std::int64_t>(sum, JInteger::MAX_VALUE)));
  int index = 0;
  for (std::int64_t total = weights[0]; total <= std::abs(draw);) total += weights[++index];
  return index;
}

void FetchBanner(LineupData& entry, const JarInflater& pack) {
  if (const std::optional<SharedBytes> stored = entry.FindBanner(pack)) {
    entry.image_ = Image::LoadReceived(*stored);
    return;
  }
  const std::vector<Bytes> answer = NuvraBase::GetInstance().ConnectLineupImage(entry.GetFileName());
  if (answer.empty()) return;
  entry.image_ = Image::LoadReceived(answer.front());  // first: what is no picture must not stay in the cache
  LineupManager::PutPreferences(entry.GetFileName(), answer.front());
}

}  // namespace

void LineupManager::Start(int num) {
  service::Attempt("lineup", [&] {
    const std::optional<JarInflater> pack = OpenPack();
    if (!pack) return;
    service::Attempt("lineup update", [&] { UpdateList(*pack); });
    if (!LoadStoredList(*pack)) return;
    for (const Ref<LineupData>& entry : lineupList_) {
      showCount_.resize(std::max(showCount_.Length(), entry->gameId_ + 1));
    }
    const Lineups drawn = Draw(num, *pack);
    if (drawn.Length() < num) return UnloadImage();
    showLineups_ = drawn;
    for (const Ref<LineupData>& entry : drawn) ++showCount_[entry->gameId_];
  });
}

void LineupManager::UpdateList(const JarInflater& pack) {
  const Array<Bytes> answer = NuvraBase::GetInstance().ConnectLineupList(UpdateTimeOf(pack));
  if (answer.empty()) return;
  // Read before it is stored: a malformed list would count as the newest for good.
  const Bytes &compressed = answer[0], &updateTime = answer[1];
  const LineupList list(compressed);
  PutPreferences(LIST_FILE, compressed);
  PutPreferences(UPDATE_TIME_FILE, updateTime);
  if (Config::FENRO_EDITOR) list.CopyToProject(compressed, updateTime);
}

bool LineupManager::LoadStoredList(const JarInflater& pack) {
  std::optional<SharedBytes> list = GetPreferences(LIST_FILE);
  if (!list) list = pack.GetData(LIST_FILE);
  if (list) LoadLineupList(list->Copy());
  return list.has_value();
}

bool LineupManager::LoadLineupList(const Bytes& data) {
  return service::Attempt("lineup list", [&] { lineupList_ = LineupList(data).Choose(Language::Get()); });
}

Array<std::int64_t> LineupManager::Weights() const {
  Array<std::int64_t> weights;
  for (const Ref<LineupData>& entry : lineupList_) {
    const bool isPushed = entry->priority_ >= 1 && showCount_[entry->gameId_] == 0;
    weights.push_back(entry->GetRatio() + (isPushed ? PUSH_WEIGHT : 0));
  }
  return weights;
}

LineupManager::Lineups LineupManager::Draw(int num, const JarInflater& pack) const {
  Array<std::int64_t> weights = Weights();
  JRandom random(JSystem::CurrentTimeMillis());
  Lineups drawn;
  while (drawn.Length() < num) {
    const std::optional<int> index = DrawByWeight(weights, random);
    if (!index) break;
    weights[*index] = 0;
    const Ref<LineupData>& entry = lineupList_[*index];
    service::Attempt(entry->GetFileName(), [&] { FetchBanner(*entry, pack); });
    if (entry->image_) drawn.push_back(entry);
  }
  return drawn;
}

const LineupManager::Lineups& LineupManager::GetLineups() {
  if (!lineupList_.empty()) return lineupList_;
  service::Attempt("lineup", [this] {
    if (const std::optional<JarInflater> pack = OpenPack()) LoadStoredList(*pack);
  });
  return lineupList_;
}

void LineupManager::UnloadImage() {
  for (const Ref<LineupData>& entry : lineupList_) entry->UnloadImage();
}

void LineupManager::Load(const Bytes& data) {
  ByteArrayInputStream stream{std::span(data)};
  Array<int> counts(StreamUtil::ReadShort(stream));
  for (int& count : counts) count = StreamUtil::ReadByte(stream);
  showCount_ = std::move(counts);
}

Bytes LineupManager::Write() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteShort(stream, showCount_.Length());
  for (const int count : showCount_) StreamUtil::WriteByte(stream, count);
  return std::move(stream).ToByteArray();
}

// Files

void LineupManager::PutPreferences(const std::string& key, const Bytes& data) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, LINEUP_CACHE + key, data);
}

std::optional<Bytes> LineupManager::GetPreferences(const std::string& key) {
  return Storage::Read(Storage::MEDIA_DATAFOLDER, false, LINEUP_CACHE + key);
}

bool LineupManager::ExistPreferences(const std::string& key) {
  return Storage::Exists(Storage::MEDIA_DATAFOLDER, LINEUP_CACHE + key);
}

std::optional<JarInflater> LineupManager::OpenPack() {
  std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, LINEUP_PACK);
  if (!pack) return std::nullopt;
  return JarInflater(*std::move(pack));
}
