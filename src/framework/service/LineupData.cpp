#include "framework/service/LineupData.h"

#include <algorithm>

#include "framework/graphics/images/Image.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/LineupManager.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"

void LineupData::Load(int gameId, const std::string& source) {
  const Array<std::string> fields = StringUtil::Split(source, "@");
  gameId_ = gameId;
  explain_ = fields[0];
  url_ = fields[1];
  file_ = fields[2];
  priority_ = JInteger::ParseInt(fields[3]);
  ratio_.clear();
  for (const std::string& pair : StringUtil::Split(fields[4], "&")) {
    const Array<int> numbers = StringUtil::SplitIntegers(pair, ",");
    ratio_.push_back({numbers[0], numbers[1]});
  }
}

int LineupData::GetRatio() const {
  if (explain_.empty() || url_.empty() || ratio_.empty() || gameId_ == Config::PID) return 0;
  if (std::ranges::count(NuvraBase::GetInstance().GetAppList(true, true), gameId_, &GameAppli::Pid) == 0) return 0;
  for (int index = 1; index < ratio_.Length(); ++index) {
    const auto [game, weight] = ratio_[index];
    if (game == Config::PID && weight != -1) return weight;
  }
  return std::max(ratio_[0][1], 0);
}

std::optional<SharedBytes> LineupData::FindBanner(const JarInflater& pack) const {
  if (pack.Exist(GetFileName())) return pack.GetData(GetFileName());
  return LineupManager::GetPreferences(GetFileName());
}

bool LineupData::LoadImage() {
  if (image_) return true;
  service::Attempt(GetFileName(), [this] {
    const std::optional<JarInflater> pack = LineupManager::OpenPack();
    if (const auto banner = pack ? FindBanner(*pack) : std::nullopt) image_ = Image::LoadReceived(*banner);
  });
  return image_ != nullptr;
}

void LineupData::UnloadImage() {
  if (image_) image_->Dispose();
  image_ = nullptr;
}
