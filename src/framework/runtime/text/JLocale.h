#pragma once

#include <string>

class JLocale {
 public:
  explicit JLocale(std::string language, std::string country = {})
      : language_(std::move(language)), country_(std::move(country)) {}

  /// The device's, or the one that the editor emulates. Asked for once.
  static const JLocale& GetDefault();

  const std::string& GetLanguage() const { return language_; }
  const std::string& GetCountry() const { return country_; }
  /// "ja-JP", or "ja" without a country.
  std::string ToString() const;
  bool operator==(const JLocale&) const = default;

  static const JLocale CANADA, CANADA_FRENCH, CHINA, CHINESE, ENGLISH, FRANCE, FRENCH, GERMAN, GERMANY, ITALIAN, ITALY,
      JAPAN, JAPANESE, KOREA, KOREAN, PRC, ROOT, SIMPLIFIED_CHINESE, TAIWAN, TRADITIONAL_CHINESE, UK, US;

 private:
  std::string language_, country_;
};
