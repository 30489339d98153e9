#include "game/online/pages/NewsForm.h"

#include <algorithm>
#include <map>

#include "framework/graphics/images/Image.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"

// The list is UTF-8 text: entries "picture#introduction#caption#address", joined by "|". The device keeps it, and each
// picture under its name, as they came.

namespace {

constexpr const char *NEWS_FOLDER = "news/", *NEWS_LIST_FILE = "news.bin";
constexpr int NEWS_PLATFORM = 0;

/// What `step` gives; nothing when it fails.
template <class Step>
auto OrNothing(const char* complaint, Step step) -> decltype(step()) {
  try {
    return step();
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& failure) {
    Log::Info(complaint, failure);
    return {};
  }
}

std::string NewsServer() { return (Config::DEBUG ? Config::HOST_COMMON_TEST : Config::HOST_COMMON) + "/"; }

Bytes FetchNewsList() {
  const std::string address =
      NewsServer() + "com/cgi/getCommonNews.php?lang=" + StringUtil::Replace(Language::GetLanguageCode(), "-", "") +
      "&platform=" + std::to_string(NEWS_PLATFORM) + "&gid=" + std::to_string(Config::PID);
  return OrNothing("サーバ取得に失敗したため、端末からお知らせ情報を復帰します。",
                   [&] { return NuvraBase::Connect(address); });
}

Bytes FetchNewsPicture(const std::string& name) {
  const std::string address = NewsServer() + "com/news/android/res/getImgData.php?img=" + URLEncoder::Encode(name);
  return OrNothing("バナー画像の取得に失敗しました。", [&] { return Http::Connect(address, std::nullopt, false); });
}

Bytes ReadNewsFile(const std::string& name) {
  return Storage::Read(Storage::MEDIA_DATAFOLDER, true, NEWS_FOLDER + name).value_or(Bytes());
}

void WriteNewsFile(const std::string& name, const Bytes& data) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, true, NEWS_FOLDER + name, data);
}

Ref<Image> DecodeNewsPicture(const Bytes& data) {
  if (data.empty()) return nullptr;
  return OrNothing("news picture", [&] { return Image::LoadReceived(data); });
}

/// It becomes the name of a file.
bool IsSafePictureName(const std::string& name) {
  const auto isPlain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '_' || c == '-' || c == '.'); };
  return !name.empty() && name.front() != '.' && name != NEWS_LIST_FILE && std::ranges::all_of(name, isPlain);
}

/// A bad entry stays as an empty one, so that no banner is taken for the last entry.
Array<NewsForm::Entry> ParseNewsList(const Bytes& list) {
  Array<NewsForm::Entry> entries;
  for (const std::string& text : StringUtil::Split(JString::New(list), "|")) {
    const Array<std::string> parts = StringUtil::Cut(text, "#");
    const bool isUsable = parts.Length() >= 4 && IsSafePictureName(parts[0]);
    entries.push_back(isUsable ? NewsForm::Entry{parts[0], parts[1], parts[2], parts[3]} : NewsForm::Entry{});
  }
  return entries;
}

/// Those that came from the server and are sound join `fetched`. False: it stopped at one that is nowhere to be had.
bool LoadNewsPictures(Array<NewsForm::Entry>& entries, std::map<std::string, Bytes>& fetched) {
  for (NewsForm::Entry& entry : entries) {
    if (entry.pictureName.empty()) continue;
    const Bytes stored = ReadNewsFile(entry.pictureName);
    entry.picture = DecodeNewsPicture(stored);
    if (entry.picture) continue;

    Bytes data = FetchNewsPicture(entry.pictureName);
    if (data.empty() && stored.empty()) return false;
    entry.picture = DecodeNewsPicture(data);
    if (entry.picture) fetched[entry.pictureName] = std::move(data);
  }
  return true;
}

}  // namespace

NewsForm* NewsForm::GetInstance() {
  static NewsForm* const news = new NewsForm;  // never destroyed: its pictures would outlive the window
  return news;
}

Array<NewsForm::Entry> NewsForm::GetEntries() const {
  const std::lock_guard lock(lock_);
  return entries_;
}

void NewsForm::GetNewsData() {
  active_ = OrNothing("news", [this] { return Load(); });
}

bool NewsForm::Load() {
  const Bytes serverList = FetchNewsList();
  Array<Entry> entries = ParseNewsList(serverList.empty() ? ReadNewsFile(NEWS_LIST_FILE) : serverList);
  if (entries.empty()) {
    Log::Info("表示できるお知らせ情報がありません。");
    return false;
  }
  std::map<std::string, Bytes> fetched;
  const bool isComplete = LoadNewsPictures(entries, fetched);
  {
    const std::lock_guard lock(lock_);
    entries_ = std::move(entries);
  }
  if (isComplete && !serverList.empty()) {
    for (const auto& [name, data] : fetched) WriteNewsFile(name, data);
    WriteNewsFile(NEWS_LIST_FILE, serverList);
  }
  return isComplete;
}
