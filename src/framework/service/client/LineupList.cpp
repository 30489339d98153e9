/*
 * Unpacks the advert list into one list of entries per language and picks those to show. The
 * constructor expands the text and gives each line to ReadRow, which puts the field after the
 * product id into language 0, the next into language 1 and so on. Choose and CopyToProject only
 * read the result; the latter uses the entries' file names in paths, so ReadRow keeps just the
 * names that pass IsPlainName.
 */
#include "framework/service/client/LineupList.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

#include "engine/system/Files.h"
#include "framework/app/IApplication.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"

namespace {

/// The record of the show counters counts them in an int16.
constexpr int MOST_PRODUCT_ID = 32'766;

/// The name becomes that of a file in the cache folder.
bool IsPlainName(const std::string& name) {
  // The length 3 makes the zero character part of the set; without it the view would end before
  // that character.
  return name.find("..") == name.npos && name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

std::string StoreLinkOf(const std::string& package) {
  const std::string own = IApplication::GetPackageName();
  // The inner = and & are escaped, as a bare & would end the referrer; an own package a.b.game
  // adds game_title.
  const std::string pattern =
      "market://details?id=<0>&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
      own.substr(own.rfind('.') + 1) + "_title%26utm_campaign%3Dbanner";
  return StringUtil::Replace(pattern, package);
}

void CopyFileToProject(const std::string& path, const Bytes& content) {
  engine::Files::Replace(path, content);
  Log::Info("<color=#00FFFF>[COPY] " + path + "</color>");
}

}  // namespace

LineupList::LineupList(const Bytes& compressed) {
  const std::optional<Bytes> text = Compressor::Expand(compressed);
  if (!text) throw IllegalFileException("the lineup is damaged");
  for (const std::string& row : StringUtil::Split(JString::New(*text), "\n")) ReadRow(row);
}

void LineupList::ReadRow(const std::string& row) {
  const Array<std::string> fields = StringUtil::Split(row, "\t");
  const int product = JInteger::ParseInt(fields[0]);
  // Ids 0 to 32766 are 32767 in number, the most that an int16 can count.
  if (product < 0 || product > MOST_PRODUCT_ID) return;
  // Only grows, since rows may have different numbers of languages.
  byLanguage_.resize(std::max(byLanguage_.size(), fields.size() - 1));
  for (int language = 0; language + 1 < fields.Length(); ++language) {
    const Ref<LineupData> entry = New<LineupData>();
    entry->Load(product, fields[language + 1]);
    const bool isPackage = !entry->url_.empty() && entry->url_.find("://") == std::string::npos;
    if (isPackage) entry->url_ = StoreLinkOf(entry->url_);
    if (IsPlainName(entry->file_)) byLanguage_[language].push_back(entry);
  }
}

LineupList::Entries LineupList::Choose(int language) const {
  // With three languages a request for 5 starts at 2; with none the loop is skipped and the result
  // is empty.
  for (language = std::min(language, byLanguage_.Length() - 1); language >= 0; --language) {
    Entries entries = byLanguage_[language];
    std::erase_if(entries, [](const Ref<LineupData>& entry) { return entry->GetRatio() <= 0; });
    if (!entries.empty()) return entries;
  }
  return {};
}

void LineupList::CopyToProject(const Bytes& compressed, const Bytes& updateTime) const {
  const std::string folder = Host::Get().DataPath() + "/../../../Resource/903res/lineup/";
  if (!std::filesystem::is_directory(folder)) return;
  // update.txt is written only along with a changed list, so that the two stay a pair.
  if (engine::Files::Read(folder + "list.bin") != compressed) {
    CopyFileToProject(folder + "list.bin", compressed);
    CopyFileToProject(folder + "update.txt", updateTime);
  }
  for (const Ref<LineupData>& entry : byLanguage_ | std::views::join) {
    const std::string file = entry->GetFileName();
    // A banner that is there is not fetched again, also when several languages name the same file.
    if (engine::Files::Exists(folder + file)) continue;
    const std::vector<Bytes> banner = NuvraBase::GetInstance().ConnectLineupImage(file);
    if (banner.empty()) {
      Log::Info("<color=#FF0000>ラインナップの画像【" + file + "】が開発サーバーに上がっていません。</color>");
    } else {
      CopyFileToProject(folder + file, banner.front());
    }
  }
}
