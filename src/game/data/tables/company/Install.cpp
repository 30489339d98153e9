/*
 * Describes other apps with their names, store ids, icons and bonus state. Names and ids come in
 * pairs, and the game's language picks the entry. The time of the bonus and the new mark are
 * saved; the icon is loaded and disposed of on demand.
 */
#include "game/data/tables/company/Install.h"

#include "framework/graphics/images/Image.h"
#include "framework/language/Language.h"
#include "framework/resources/JarInflater.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"

namespace {

int AppLanguageIndex() { return Language::Japanese() ? 0 : 1; }

}  // namespace

void Install::Load(StringArrayStream& columns) {
  columns.Read(id_, type_);
  getNum_ = columns.Get<int>();
  columns.Read(gid_);
  // The column is inverted: 0 means true, for this flag and the next.
  free_ = columns.GetByte() == 0;
  display_ = columns.GetByte() == 0;
  columns.Read(appName_, appID_);
  // The separators are stripped here, so a name or id made up of nothing else becomes empty and
  // IsCurrentLanguageApp turns the app down.
  for (std::string& name : appName_) std::erase(name, '|');
  for (std::string& id : appID_) std::erase(id, '|');
}

void Install::NewGame() {
  getTime_ = 0;
  new_ = true;
}

void Install::Serialize(SaveWriter& out) const {
  out.WriteLong(getTime_);
  out.WriteMark(new_);
}

void Install::Deserialize(SaveReader& in) {
  getTime_ = in.ReadLong();
  new_ = in.ReadMark();
}

bool Install::IsCurrentLanguageApp() const { return !appName_[AppLanguageIndex()].empty() && !GetAppID().empty(); }

const std::string& Install::GetAppID() const { return appID_[AppLanguageIndex()]; }

// Rows count from 0 and dates from 1, so row 14 matches when GetRealDate gives 15. Rows with free_
// set never match.
bool Install::IsAddBonus() const { return !free_ && id_ + 1 == rows::Company().GetRealDate(); }

void Install::LoadIcon(const JarInflater& jar) {
  // Releases the previous picture before icon_ is overwritten, so calling this repeatedly is fine.
  DisposeIcon();
  const std::string name = "gm" + std::to_string(gid_);
  // An English picture is optional: for gid_ 7 in English, gm7_en.png is taken if the jar has it,
  // else gm7.png.
  const bool inEnglish = Language::English() && jar.Exist(name + "_en.png");
  icon_ = rows::LoadPicture(jar, name + (inEnglish ? "_en.png" : ".png"));
}

void Install::DisposeIcon() {
  // Clearing icon_ afterwards makes a second call do nothing.
  if (icon_) icon_->Dispose();
  icon_ = nullptr;
}
