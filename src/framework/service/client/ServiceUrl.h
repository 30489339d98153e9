#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"

/// The address of a request to the game service:
///   script?_1=QUERY&_2=DIGEST[&_3=BODY DIGEST]&hl=ja&log=222&pkg=PACKAGE[&sus=1]
/// QUERY is the plain query XORed with the key, in Base64 and form-encoded; DIGEST is the MD5 of that Base64 text.
class ServiceUrl {
 public:
  /// What callers write: "script.php&a=1", "script.php?a=1", or either behind the folder of a full address.
  struct Cgi {
    explicit Cgi(std::string_view text);
    bool HasField(const std::string& name) const { return fields.find("&" + name + "=") != fields.npos; }
    /// "script.php?a=1&b=2"
    std::string ScriptAndQuery() const;
    /// Without folder and ending.
    std::string ScriptName() const;
    /// Whether it names the folder of a product's scripts itself.
    bool HasProductFolder() const;

    std::string folder;  // of a full address, else empty
    std::string script;
    std::string fields;  // each with its "&" in front
  };

  static const Bytes& QueryKey();
  /// "&_1=...&_2=..."
  static std::string Scramble(std::string_view query, const Bytes& key);
  /// The address with its plain query, and without the fields that say nothing about the request.
  static std::string Decode(const std::string& url);
  /// In lower case, without user and port.
  static std::string HostOf(std::string_view url);
};
