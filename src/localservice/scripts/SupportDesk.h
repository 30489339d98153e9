#pragma once

#include <string>

#include "base/Array.h"
#include "localservice/Request.h"

namespace localservice {

/// Keeps whole saves as files: support/CODE.bin with its description CODE.txt, and backup/USER.bin. The code of an
/// upload is its date and time, "240131235907"; any file that is put there can be fetched by its name.
class SupportDesk {
 public:
  explicit SupportDesk(std::string folder) : folder_(std::move(folder)) {}

  // Both give the whole answer.
  /// Takes a piece of an upload and answers with its code, tells a file's size, hands out a range of it, or deletes it.
  std::string Transfer(const Request& request);
  std::string KeepBackup(const Request& request) const;

 private:
  void TakePiece(const Request& request, const std::string& code);
  std::string HandOut(const Request& request) const;
  /// Of "CODE.bin". Throws Refusal unless the code is letters and digits: it comes from the player.
  std::string PathOf(const std::string& name) const;

  const std::string folder_;
  // The upload that is under way. A piece whose answer was lost comes again.
  std::string uploadCode_;
  Array<std::string> pieces_;
};

}  // namespace localservice
