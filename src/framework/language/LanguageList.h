#pragma once

#include <string>

#include "framework/language/Language.h"
#include "framework/language/LanguageConfig.h"

/// The languages that the program brings along: the two that are built in, and the packs of "language.dat".
struct LanguageList {
  static constexpr const char* ARCHIVE = "language.dat";

  /// A damaged archive is logged; the list then has what could be read.
  static LanguageList Read();

  /// The language for a device; null when none fits.
  const Language::SystemPack* Match(const JLocale& locale) const;
  bool IsDisabled(const std::string& file) const;
  /// Whether the player may choose at all.
  bool IsSwitchable() const;

  LanguageConfig config;
  Array<Language::SystemPack> offered, disabled;  // highest priority first
};
