#include "localservice/Request.h"

#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/codecs/MD5.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLDecoder.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/client/ServiceUrl.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

Refusal DamagedRequest() {
  return {ErrorCode::ERROR_CHECK_SUM, "通信内容が壊れています", "The request was damaged on its way."};
}

}  // namespace

Request::Request(std::string_view url, std::optional<std::string> body, bool isMarked)
    : path_(url.substr(0, url.find('?'))),
      script_(path_.substr(path_.rfind('/') + 1)),
      query_(url.substr(std::min(url.size(), path_.size() + 1))),
      body_(std::move(body)),
      isMarked_(isMarked) {}

void Request::Decode() {
  fields_ = ParseFields(query_);
  if (body_ && isMarked_) RemoveMarker();
  if (Has("_1")) Unscramble();
}

Request::Fields Request::ParseFields(std::string_view query) {
  Fields fields;
  for (const std::string& field : StringUtil::Split(query, "&", false, true, false)) {
    const std::size_t equals = field.find('=');
    if (equals != field.npos) fields.emplace(field.substr(0, equals), URLDecoder::Decode(field.substr(equals + 1)));
  }
  return fields;
}

void Request::RemoveMarker() {
  const std::string marker = AsText(Keys::Get("body-mark"));
  if (!body_->ends_with(marker)) throw DamagedRequest();
  body_->resize(body_->size() - marker.size());
}

void Request::Unscramble() {
  if (Text("_2") != MD5::GetValue(AsBytes(Text("_1")))) throw DamagedRequest();
  if (Text("_3") != (body_ ? MD5::GetValue(AsBytes(*body_)) : "")) throw DamagedRequest();
  std::optional<Bytes> query = Base64::Decode(std::string_view(Text("_1")));
  if (!query) throw DamagedRequest();
  Encrypter::Decode(*query, ServiceUrl::QueryKey());

  // A field in the clear counts only where the scrambled query lacks it, as the user id of a queued request may.
  Fields inner = ParseFields(AsText(*query));
  inner.merge(fields_);
  fields_ = std::move(inner);
}

std::string Request::Text(const std::string& name) const { return Has(name) ? fields_.at(name) : ""; }
int Request::Int(const std::string& name) const { return JInteger::ParseInt(Required(name)); }
std::int64_t Request::Long(const std::string& name) const { return JLong::ParseLong(Required(name)); }

const std::string& Request::Required(const std::string& name) const {
  if (!Has(name)) throw Refusal(ErrorCode::ERROR_PARAM_MISSING, "通信内容が足りません", "The request is incomplete.");
  return fields_.at(name);
}

}  // namespace localservice
