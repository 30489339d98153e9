/*
 * Stores uploaded saves in files and hands them out again in ranges. An upload arrives as numbered
 * pieces, which are collected in memory under the code of the upload in progress and written out
 * after each one. Downloads and deletions work on the files alone and get their paths from PathOf.
 * Backups go to a folder of their own, one file for each user id, and a new one replaces the last.
 */
#include "localservice/scripts/SupportDesk.h"

#include <algorithm>
#include <cctype>

#include "engine/system/Files.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/client/Attempt.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

constexpr std::string_view SAVE_ENDING = ".bin";
/// As much as the support screen lets the player type.
constexpr std::size_t SUPPORT_CODE_LENGTH = 12;

Refusal NoSuchSave() {
  constexpr int code = -200;
  return {code, "ファイルが見つかりません。", "File not found."};
}

void WriteSaveFile(const std::string& path, const std::string& content) {
  if (service::Attempt(path, [&] { engine::Files::Replace(path, AsBytes(content)); })) return;
  throw Refusal(ErrorCode::ERROR_WRITE_FILE, "保存できませんでした", "The data could not be stored.");
}

/// From "(2024.01.31_23.59.07)", which a name may follow.
std::string CodeOfUpload(const Request& request) {
  std::string code = request.Text(request.Has("date") ? "date" : "name");
  // Cuts off a name that follows, since its digits would otherwise get into the code. The example
  // leaves 20240131235907, whose last 12 digits are 240131235907. Without a ")" the whole text is
  // used.
  code = code.substr(0, code.find(')'));
  std::erase_if(code, [](unsigned char c) { return !std::isdigit(c); });
  if (code.size() < SUPPORT_CODE_LENGTH) throw Refusal::BadValue();
  return code.substr(code.size() - SUPPORT_CODE_LENGTH);
}

}  // namespace

std::string SupportDesk::Transfer(const Request& request) {
  // "load" decides before the method does; a request that has no "load" and is not a POST is a
  // deletion.
  if (request.Has("load")) return HandOut(request);
  if (request.IsPost()) {
    const std::string code = CodeOfUpload(request);
    TakePiece(request, code);
    return Accepted(code);
  }
  engine::Files::Remove(PathOf(request.Text("delete")));
  return Accepted("");
}

void SupportDesk::TakePiece(const Request& request, const std::string& code) {
  const std::string path = folder_ + "/support/" + code;
  if (request.Text("file") == "info") return WriteSaveFile(path + ".txt", request.Body());

  // Another code counts as nothing received, so a new upload has to begin with piece 0. With three
  // pieces held, index 3 adds the next, 2 sends the third again, and 4 is refused because it would
  // leave a gap.
  const int index = request.Int("index"), received = code == uploadCode_ ? pieces_.Length() : 0;
  if (request.Text("file") != "save" || index < 0 || index > received) throw Refusal::BadValue();
  uploadCode_ = code;
  // Drops the piece that is being repeated and any after it; for a new upload this clears the old
  // pieces.
  pieces_.resize(static_cast<std::size_t>(index));
  pieces_.push_back(request.Body());
  // No piece is marked as the last, so the file is rewritten with all that has arrived so far.
  WriteSaveFile(path + std::string(SAVE_ENDING), StringUtil::Join("", pieces_));
}

std::string SupportDesk::HandOut(const Request& request) const {
  const std::optional<Bytes> save = engine::Files::Read(PathOf(request.Text("load")));
  if (!save) throw NoSuchSave();
  if (request.Has("size")) return std::to_string(save->size());

  const int position = request.Int("pos"), length = request.Int("len");
  // Subtracting from the size avoids the overflow that position + length could cause.
  if (position < 0 || length < 0 || length > save->Length() - position) throw Refusal::BadValue();
  return {save->begin() + position, save->begin() + position + length};
}

std::string SupportDesk::PathOf(const std::string& name) const {
  if (name.size() <= SAVE_ENDING.size() || !name.ends_with(SAVE_ENDING)) throw NoSuchSave();
  const std::string code = name.substr(0, name.size() - SAVE_ENDING.size());
  // The limit of 0x80 keeps the locale from letting other bytes pass as letters.
  if (!std::ranges::all_of(code, [](unsigned char c) { return c < 0x80 && std::isalnum(c); })) throw NoSuchSave();
  return folder_ + "/support/" + name;
}

std::string SupportDesk::KeepBackup(const Request& request) const {
  if (request.Text("mode") != "set") throw Refusal::BadValue();
  WriteSaveFile(folder_ + "/backup/" + std::to_string(request.Int("userid")) + std::string(SAVE_ENDING),
                request.Body());
  return Accepted("");
}

}  // namespace localservice
