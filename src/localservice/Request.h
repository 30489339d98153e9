#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace localservice {

/// A request as a script sees it: the plain fields and the body. ServiceUrl describes the address.
class Request {
 public:
  /// A `body` makes it a POST. With `isMarked` that ends in the marker; those within a batch don't.
  Request(std::string_view url, std::optional<std::string> body, bool isMarked);

  /// The last name of the path: "login.php".
  const std::string& Script() const { return script_; }
  bool IsForAccountService() const { return path_.find("/ncmb/") != path_.npos; }
  bool IsPost() const { return body_.has_value(); }

  /// Reads the fields and takes the marker off. Throws Refusal when a digest is wrong, FormatException for a query
  /// that can't be read.
  void Decode();

  bool IsJapanese() const { return Text("hl") == "ja"; }
  bool Has(const std::string& name) const { return fields_.contains(name); }
  /// Empty when it is missing.
  std::string Text(const std::string& name) const;
  // They throw Refusal when the field is missing, FormatException when it is no such number.
  int Int(const std::string& name) const;
  std::int64_t Long(const std::string& name) const;
  std::string Body() const { return body_.value_or(""); }

 private:
  using Fields = std::map<std::string, std::string>;

  static Fields ParseFields(std::string_view query);
  const std::string& Required(const std::string& name) const;
  void RemoveMarker();
  void Unscramble();

  std::string path_, script_, query_;
  std::optional<std::string> body_;
  bool isMarked_;
  Fields fields_;
};

}  // namespace localservice
