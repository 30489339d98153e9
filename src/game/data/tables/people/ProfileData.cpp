#include "game/data/tables/people/ProfileData.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/StringArrayStream.h"

namespace {

/// An unused count, then the texts in one field, in which "\n" is a line break.
Array<std::string> ReadProfileTexts(StringArrayStream& columns) {
  columns.SkipInt();
  Array<std::string> texts = columns.GetLines();
  for (std::string& text : texts) text = StringUtil::Replace(text, "\\n", "\n");
  return texts;
}

}  // namespace

void ProfileData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, params_);
  choices_ = ReadProfileTexts(columns);
  texts = ReadProfileTexts(columns);
}

void ProfileData::NewGame() { find_ = false; }
void ProfileData::Serialize(SaveWriter& out) const { out.WriteBool(find_); }
void ProfileData::Deserialize(SaveReader& in) { find_ = in.ReadBool(); }
