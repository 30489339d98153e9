/*
 * Turns saves into the bytes that travel to support and back again. On the way out Collect fills
 * the blocks, ToBytes puts the header and the lengths around them, and Cut divides the result into
 * requests. On the way back Parse splits the data, checks the blocks by their kind and gives a
 * package only when all of that succeeds. The kind decides what a block's index means: the one
 * record of a slot, a scratch pad or a record number.
 */
#include "game/store/support/SupportPackage.h"

#include <algorithm>

#include "framework/io/storage/ScratchPad.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/service/client/Attempt.h"
#include "game/data/SaveFile.h"
#include "game/data/SaveSlots.h"

namespace {

constexpr std::string_view PACKAGE_MARK = "save";
// Four bytes of mark, one of version and one of platform, as ToBytes writes them; the two must
// change together.
constexpr int PACKAGE_KIND_OFFSET = 6;

Bytes ReadScratchPad(int pad) {
  return ScratchPad::ReadByteArray(pad, 0, ScratchPad::GetSPSize(pad)).value_or(Bytes());
}

/// Throws when a block ends early.
SupportPackage SplitPackage(const Bytes& data) {
  // The length is tested first, so that the comparison stays within the data and there is a kind
  // to read.
  const bool isPackage =
      data.Length() > PACKAGE_KIND_OFFSET && std::equal(PACKAGE_MARK.begin(), PACKAGE_MARK.end(), data.begin());
  // A bare game save is treated as the package of slot 0, and so gets the same check and
  // installation.
  if (!isPackage) return {.kind = 0, .blocks = {data}};

  ByteArrayInputStream stream{std::span(data).subspan(PACKAGE_KIND_OFFSET)};
  // The byte is signed, or -1 and -2 would come back as slots.
  SupportPackage package{.kind = StreamUtil::ReadByte(stream)};
  // What follows the blocks that its kind has is ignored.
  const int most = package.kind >= 0 ? 1 : package.kind == SupportPackage::KIND_SCRATCH_PADS ? 2 : 256;
  // An empty block still uses up the bytes of its length, so each turn moves the stream on.
  while (stream.Available() > 0 && package.blocks.Length() < most) {
    package.blocks.push_back(StreamUtil::Read(stream, true).value_or(Bytes()));
  }
  return package;
}

/// Throws when the system save doesn't parse.
bool HoldsOnlySaves(const SupportPackage& package) {
  const Array<Bytes>& blocks = package.blocks;
  if (blocks.empty()) return false;
  if (package.kind >= 0) return SupportPackage::ReadGameSave(blocks[0]).has_value();
  // Apply writes both pads, so both have to be there.
  if (package.kind == SupportPackage::KIND_SCRATCH_PADS) return blocks.Length() == 2;
  if (package.kind != SupportPackage::KIND_ALL_RECORDS) return false;
  if (SupportPackage::UsesScratchPads()) return true;

  // GameSave and Apply index these blocks without asking for the count, so a shorter package is
  // refused here.
  if (blocks.Length() <= SaveSlots::RSSYS_SAVE1) return false;
  const Bytes &system = blocks[SaveSlots::RSSYS_SYSSAVE], &game = blocks[SaveSlots::RSSYS_SAVE1];
  // Called only for its exception, which makes Parse return none.
  if (!system.empty()) SaveFile::System().Parse(system);
  return game.empty() || SupportPackage::ReadGameSave(game);
}

}  // namespace

bool SupportPackage::UsesScratchPads() { return Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO; }

int SupportPackage::RecordOfSlot(int slot) {
  // Slot 3 is the record 3 after RSSYS_SAVE1, slot 12 the one 2 after RSSYS_AUTO1.
  return slot < 10 ? SaveSlots::RSSYS_SAVE1 + slot : SaveSlots::RSSYS_AUTO1 + slot % 10;
}

SupportPackage SupportPackage::Collect(int kind, int recordCount, const RecordReader& read) {
  if (kind == KIND_SCRATCH_PADS) return {.kind = kind, .blocks = {ReadScratchPad(0), ReadScratchPad(1)}};
  if (kind == KIND_ALL_RECORDS && UsesScratchPads()) return {.kind = kind, .blocks = {ReadScratchPad(0)}};

  SupportPackage package{.kind = kind};
  const auto add = [&](int record) {
    // The block is added before the read, so a failure leaves an empty one and the index stays
    // equal to the record number.
    Bytes& block = package.blocks.emplace_back();
    try {
      block = read(record);
    } catch (const Exception& failure) {
      Log::Info("support: record " + std::to_string(record), failure);
      package.failures += "\nfailed-read[" + std::to_string(record) + ": " + failure.ToString() + "]";
    }
  };
  if (kind == KIND_ALL_RECORDS) {
    for (int record = 0; record < recordCount; ++record) add(record);
    return package;
  }
  add(RecordOfSlot(kind));
  // This goes only one call deep, since KIND_ALL_RECORDS has returned above.
  return package.failures.empty() ? package : Collect(KIND_ALL_RECORDS, recordCount, read);
}

Bytes SupportPackage::ToBytes() const {
  ByteArrayOutputStream stream;
  StreamUtil::Write(stream, StringEx::GetBytes(std::string(PACKAGE_MARK) + '0'));
  StreamUtil::WriteByte(stream, Config::APPLI_TYPE);
  StreamUtil::WriteByte(stream, kind);
  // Blocks of 10 and 0 bytes give 7 + 14 + 4 = 25 bytes in all.
  for (const Bytes& block : blocks) StreamUtil::Write(stream, block, true);
  return std::move(stream).ToByteArray();
}

std::deque<SupportPackage::Piece> SupportPackage::Cut(const std::string& info, const Bytes& package) {
  std::deque<Piece> pieces{{StringEx::GetBytes(info), "info", 0}};
  for (int begin = 0; begin < package.Length(); begin += PIECE_SIZE) {
    // For 12,000,000 bytes the pieces begin at 0, 5,120,000 and 10,240,000 and have the indexes 0
    // to 2. The description has its own file name, so its index 0 doesn't clash.
    const int end = begin + std::min(PIECE_SIZE, package.Length() - begin);
    pieces.push_back({Bytes(package.begin() + begin, package.begin() + end), "save", begin / PIECE_SIZE});
  }
  return pieces;
}

std::optional<SupportPackage> SupportPackage::Parse(const Bytes& data) {
  std::optional<SupportPackage> sound;
  service::Attempt("support: received data", [&] {
    SupportPackage package = SplitPackage(data);
    // Assigned as the last step: when splitting or checking throws, no half-read package gets out.
    if (HoldsOnlySaves(package)) sound = std::move(package);
  });
  return sound;
}

const Bytes& SupportPackage::GameSave() const { return blocks[kind >= 0 ? 0 : SaveSlots::RSSYS_SAVE1]; }

std::optional<Property> SupportPackage::ReadGameSave(const Bytes& data) {
  std::optional<Property> save;
  if (data.empty() || !service::Attempt("support: game save", [&] { save = SaveFile::Game().Parse(data); }))
    return save;
  // Any container parses, the system save too; only a game save has both of these blocks.
  static_assert(SaveSlots::SAVEB_PROPOSAL >= SaveSlots::SYSSAVEB_END);
  // A block that is absent and one that is empty both count as missing.
  const auto has = [&](int bin) { return save->bins[bin] && !save->bins[bin]->empty(); };
  return has(SaveSlots::SAVEB_PLAYER) && has(SaveSlots::SAVEB_PROPOSAL) ? save : std::nullopt;
}
