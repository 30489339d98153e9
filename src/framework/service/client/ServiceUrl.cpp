/*
 * Takes apart and builds the addresses of service requests. Cgi brings the callers' spellings into
 * one form, script and fields apart. Scramble encrypts a query, then applies Base64 and
 * form-encoding; WithPlainQuery undoes this in reverse order, and Decode uses it to get a readable
 * address.
 */
#include "framework/service/client/ServiceUrl.h"

#include <algorithm>

#include "base/Regex.h"
#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/codecs/MD5.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLDecoder.h"
#include "framework/runtime/text/URLEncoder.h"

namespace {

std::string WithPlainQuery(std::string url) {
  constexpr std::string_view field = "_1=";
  const std::size_t begin = url.find(field);
  if (begin == url.npos) return url;
  const std::size_t value = begin + field.size(), end = std::min(url.find('&', begin), url.size());
  std::optional<Bytes> query = Base64::Decode(URLDecoder::Decode(url.substr(value, end - value)));
  if (!query) throw FormatException("not a scrambled query");
  Encrypter::Decode(*query, ServiceUrl::QueryKey());
  // The field's name goes too: "s.php?_1=XX&_2=YY" becomes "s.php?a=1&_2=YY" for the query "a=1".
  return url.replace(begin, end - begin, JString::New(*query));
}

}  // namespace

ServiceUrl::Cgi::Cgi(std::string_view text) {
  if (text.starts_with("http://") || text.starts_with("https://")) {
    folder = text.substr(0, text.rfind('/') + 1);
    text.remove_prefix(folder.size());
  }
  const std::size_t question = text.find('?');
  // A '?' takes precedence over an '&' as the end of the script; with neither, the whole text is
  // the script.
  script = text.substr(0, question != text.npos ? question : text.find('&'));
  // The separator is replaced by "&", so HasField can look for "&name=" and never match the tail
  // of a longer name. A separator with nothing behind it adds no field.
  if (text.size() > script.size() + 1) fields.append("&").append(text.substr(script.size() + 1));
}

std::string ServiceUrl::Cgi::ScriptAndQuery() const {
  // Text like "s.php?&a=1" leaves "&&a=1" in the fields; the doubled sign is merged before the
  // first one is cut off, which gives "s.php?a=1".
  return fields.empty() ? script : script + "?" + StringUtil::Replace(fields, "&&", "&").substr(1);
}

std::string ServiceUrl::Cgi::ScriptName() const {
  for (const char* ending : {".php", ".cgi"}) {
    // An ending that isn't found leaves path equal to script. "x/rank.php" gives "rank"; a script
    // with neither ending comes back whole, folder included.
    const std::string path = script.substr(0, script.find(ending));
    if (path != script) return path.substr(path.rfind('/') + 1);
  }
  return script;
}

bool ServiceUrl::Cgi::HasProductFolder() const {
  static const Regex& productFolder = *new Regex("/gm[0-9]+/cgi/");  // workers may outlive the statics
  return productFolder.Finds(script);
}

const Bytes& ServiceUrl::QueryKey() { return Keys::Get("service-query"); }

std::string ServiceUrl::Scramble(std::string_view query, const Bytes& key) {
  Bytes bytes = StringEx::GetBytes(query);
  Encrypter::Encode(bytes, key);
  const std::string base64 = Base64::Encode(bytes);
  return "&_1=" + URLEncoder::Encode(base64) + "&_2=" + MD5::GetValue(StringEx::GetBytes(base64));
}

std::string ServiceUrl::Decode(const std::string& url) {
  const std::string text = URLDecoder::Decode(WithPlainQuery(url));
  const std::size_t question = text.find('?');
  if (question == text.npos) return text;
  Array<std::string> kept;
  for (const std::string& field : StringUtil::Cut(text.substr(question + 1), "&")) {
    const bool saysNothing = field.starts_with("_2=") || field.starts_with("hl=") || field.starts_with("log=");
    // Repeated fields are kept once, in order of first appearance: "s.php?a=1&hl=ja&a=1" becomes
    // "s.php?a=1".
    if (!saysNothing && std::ranges::count(kept, field) == 0) kept.push_back(field);
  }
  return text.substr(0, question) + (kept.empty() ? "" : "?" + StringUtil::Join("&", kept));
}

std::string ServiceUrl::HostOf(std::string_view url) {
  // A "://" behind the first '/', '?' or '#' belongs to a path or query and is no scheme.
  if (const std::size_t scheme = url.find("://"); scheme < url.find_first_of("/?#")) url.remove_prefix(scheme + 3);
  url = url.substr(0, url.find_first_of("/?#"));
  // Without an '@', npos + 1 wraps to 0 and nothing is removed.
  url.remove_prefix(url.rfind('@') + 1);
  // The colons inside a bracketed IPv6 address are no port separator: "[::1]:80" gives "[::1]",
  // while "u:p@Host:80" gives "host".
  return StringEx::ToLowerCase(url.substr(0, url.starts_with('[') ? url.find(']') + 1 : url.find(':')));
}
