#include "framework/service/Http.h"

#include "framework/runtime/Config.h"
#include "framework/runtime/StringUtil.h"

std::string Http::GetHttpsUrl(std::string url) {
  return Config::HTTPS ? StringUtil::Replace(url, "http://", "https://") : url;
}
