/*
 * Works with the companion app: opens its screens by intent, reads and changes its database, and
 * exchanges its account's data with the server. Columns are packed into bytes before they go to
 * the Device, and answers are unpacked by the matching readers, so writers and readers must change
 * together. GetAccount ties the parts together: it takes the account from the database, and the
 * cloud methods send no request without it.
 */
#include "framework/app/screen/Canvas.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/platform/LobiManager.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/NuvraClub.h"

// A record of the companion app's database is a row of fields: the name as a block, a byte for the type, the value.
// A select answers a block for each record. A block is an int32 length, -1 for null, and its bytes.

using engine::Device;

namespace {

// These values are the type bytes in the packed records. Reordering them would change the format.
enum FieldType { FIELD_INT, FIELD_TEXT, FIELD_BYTES, FIELD_NULL };

constexpr const char* CLUB_USER_TABLE = "club_user";
constexpr int LOBI_DATA_VERSION = 100;

// Not WriteString and ReadString, which may translate.
void WriteSqlText(OutputStream& stream, const std::string& text) {
  StreamUtil::Write(stream, Bytes(text.begin(), text.end()), true);
}

// A null block gives none and a block of length 0 gives "", so the two stay apart.
std::optional<std::string> ReadSqlText(InputStream& stream) {
  const std::optional<Bytes> bytes = StreamUtil::Read(stream, true);
  return bytes ? std::optional(std::string(bytes->begin(), bytes->end())) : std::nullopt;
}

// The branches test which type is held, not its value, so 0 and "" are written as values. The last
// branch takes the empty variant and writes the type byte alone.
void WriteSqlValue(OutputStream& stream, const NuvraPlugin::SqlValue& value) {
  if (const int* const number = std::get_if<int>(&value)) {
    StreamUtil::WriteByte(stream, FIELD_INT);
    StreamUtil::WriteInt(stream, *number);
  } else if (const std::string* const text = std::get_if<std::string>(&value)) {
    StreamUtil::WriteByte(stream, FIELD_TEXT);
    WriteSqlText(stream, *text);
  } else if (const Bytes* const bytes = std::get_if<Bytes>(&value)) {
    StreamUtil::WriteByte(stream, FIELD_BYTES);
    StreamUtil::Write(stream, *bytes, true);
  } else {
    StreamUtil::WriteByte(stream, FIELD_NULL);
  }
}

/// None for an unknown type, which has no value to skip.
std::optional<NuvraPlugin::SqlValue> ReadSqlValue(InputStream& stream) {
  // A text or byte field may hold a null block; it reads the same as FIELD_NULL.
  const auto orNull = [](const auto& value) { return value ? NuvraPlugin::SqlValue(*value) : NuvraPlugin::SqlValue(); };
  switch (StreamUtil::ReadByte(stream)) {
    case FIELD_INT:
      return StreamUtil::ReadInt(stream);
    case FIELD_TEXT:
      return orNull(ReadSqlText(stream));
    case FIELD_BYTES:
      return orNull(StreamUtil::Read(stream, true));
    case FIELD_NULL:
      return NuvraPlugin::SqlValue();
    default:
      return std::nullopt;
  }
}

NuvraPlugin::SqlRow ReadSqlRow(Bytes record) {
  NuvraPlugin::SqlRow row;
  ByteArrayInputStream stream(std::move(record));
  while (stream.Available() > 0) {
    const std::string name = ReadSqlText(stream).value_or("");
    // A field of unknown type is left out, and reading goes on right behind its type byte. When a
    // name occurs twice, the later value wins.
    if (const auto value = ReadSqlValue(stream)) row[name] = *value;
  }
  return row;
}

std::string LobiAction(int type) {
  if (type == LobiManager::TYPE_CHAT) return "net.nuvrawerk.android.LOBI_CHAT";
  if (type == LobiManager::TYPE_RANKING) return "net.nuvrawerk.android.LOBI_RANKING";
  return engine::Intent::ACTION_MAIN;
}

/// The account comes from another program: it is encoded, so that it stays one field.
Bytes ConnectClubCloud(const std::string& mode, const std::string& account, const std::optional<Bytes>& send) {
  const std::string script = "/android/gm904/cgi/user.php?mode=" + mode + NuvraBase::MakeQuery("userid", account);
  return NuvraBase::SConnect(Config::HOST_CLUB_CLOUD, script, send);
}

}  // namespace

// Its screens

bool NuvraPlugin::IsInstalledNuvraClub() { return IsInstalledApplication(NuvraClub::PACKAGE_NAME); }

bool NuvraPlugin::CloseNuvraClub() {
  // In the editor the answer is true, and the device isn't asked to close anything.
  return plugin::Ask([](Device& device) { return Config::FENRO_EDITOR || device.CloseNuvraClub(); });
}

void NuvraPlugin::LaunchLobi(const std::string& data, int type, int number) {
  // The intent is built before the call and moved along with the lambda. The site opens only when
  // the activity didn't start.
  plugin::Tell([intent = CreateLobiIntent(data, type, number)](Device& device) {
    if (!device.StartActivity(intent)) Canvas::GetInstance().OpenBrowser(NuvraClub::SITE_URL());
  });
}

engine::Intent NuvraPlugin::CreateLobiIntent(const std::string& data, int type, int /*number*/) {
  return {.action = LobiAction(type),
          .package = NuvraClub::PACKAGE_NAME,
          .className = NuvraClub::LOBI_CLASS_NAME,
          .flags = engine::Intent::FLAG_ACTIVITY_NEW_TASK | engine::Intent::FLAG_ACTIVITY_CLEAR_TASK,
          .extras = {{"net.nuvrawerk.android.LobiDataVersion", LOBI_DATA_VERSION},
                     {"net.nuvrawerk.android.LobiData", data}}};
}

// Its account

std::optional<std::string> NuvraPlugin::GetAccount() {
  // The installation is checked first, so that without the app its database isn't queried.
  if (!IsInstalledNuvraClub() || !ExistsSQL(CLUB_USER_TABLE, std::nullopt)) return std::nullopt;
  auto rows = SelectSQL(CLUB_USER_TABLE, std::nullopt, std::nullopt);
  if (!rows || rows->empty()) return std::nullopt;
  // Only the first row counts. A missing column is inserted as an empty value by the brackets, so
  // it gives none, as does an account that isn't text.
  const std::string* const account = std::get_if<std::string>(&rows->front()["account"]);
  return account ? std::optional(*account) : std::nullopt;
}

std::optional<Bytes> NuvraPlugin::GetCloudData() {
  const std::optional<std::string> account = GetAccount();
  if (!account) return std::nullopt;
  Bytes data = ConnectClubCloud("get_data", *account, std::nullopt);
  // An empty reply counts as no data, so callers can't tell it from a missing account.
  return data.empty() ? std::nullopt : std::optional(std::move(data));
}

void NuvraPlugin::SetCloudData(const Bytes& data) {
  if (const std::optional<std::string> account = GetAccount()) ConnectClubCloud("set_data", *account, data);
}

// Its database

void NuvraPlugin::InsertSQL(const std::string& table, const SqlColumns& records) {
  // The columns are packed before the call, so the lambda carries finished bytes.
  plugin::Tell([table, record = PackRecords(records)](Device& device) { device.InsertSQL(table, record); });
}

void NuvraPlugin::UpdateSQL(const std::string& table, const SqlColumns& records, const SqlText& where,
                            const std::vector<std::string>& whereArgs) {
  plugin::Tell(
      [=, record = PackRecords(records)](Device& device) { device.UpdateSQL(table, record, where, whereArgs); });
}

void NuvraPlugin::DeleteSQL(const std::string& table, const SqlText& where, const std::vector<std::string>& whereArgs) {
  plugin::Tell([=](Device& device) { device.DeleteSQL(table, where, whereArgs); });
}

bool NuvraPlugin::ExistsSQL(const std::string& table, const SqlText& where) {
  // "id=5" asks for the column "id"; a condition without "=" is taken whole as the column. The
  // result says only that an answer came, not that it holds records.
  const SqlText column = where ? SqlText(where->substr(0, where->find('='))) : std::nullopt;
  return plugin::Ask([=](Device& device) { return device.SelectSQL(table, column, where).has_value(); });
}

std::optional<std::vector<NuvraPlugin::SqlRow>> NuvraPlugin::SelectSQL(const std::string& table, const SqlText& get,
                                                                       const SqlText& where) {
  std::optional<Bytes> answer = plugin::Ask([=](Device& device) { return device.SelectSQL(table, get, where); });
  if (!answer) return std::nullopt;
  std::vector<SqlRow> rows;
  // An empty answer gives an empty list, unlike none above. A null block still adds an empty row,
  // so there is one row for each block.
  ByteArrayInputStream stream(std::move(*answer));
  while (stream.Available() > 0) rows.push_back(ReadSqlRow(StreamUtil::Read(stream, true).value_or(Bytes())));
  return rows;
}

// Packs one record without a count or an end mark, as ReadSqlRow reads until the bytes run out.
// The column "id" with 5 becomes the block of "id", the type byte 0, and the number 5.
Bytes NuvraPlugin::PackRecords(const SqlColumns& records) {
  ByteArrayOutputStream stream;
  for (const auto& [name, value] : records) {
    WriteSqlText(stream, name);
    WriteSqlValue(stream, value);
  }
  return stream.Data();
}
