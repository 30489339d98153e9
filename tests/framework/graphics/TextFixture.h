/*
 * Gives text tests a fixed display and language and collects what the text watcher reports. The
 * constructor sets the language and the listener; the destructor removes the listener, the
 * pictographs and the ruby, which are static and would reach later tests, and restores the
 * language.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/graphics/text/TextLayout.h"
#include "framework/graphics/text/TextWatcher.h"
#include "framework/io/FakeHost.h"
#include "framework/language/Language.h"

/// A display at 200 percent, in Japanese until a test chooses English, that notes every text which is drawn.
class TextFixture : public testing::Test {
 protected:
  struct Display : FakeHost {
    bool Japanese() override { return Language::Japanese(); }
    std::string LanguageCode() override { return Language::GetLanguageCode(); }
    float ScaleRatio() override { return scale; }
    std::string TranslateText(const std::string& text, bool) override {
      ++translations;
      return text == "会社" && !Japanese() ? "Company" : text;
    }

    float scale = 200;
    int translations = 0;
  };
  // Owns a copy of the characters, so that they can be read after the report has returned.
  struct Seen : TextWatcher::Text {
    std::string text;
  };

  TextFixture() {
    Choose(Language::JAPANESE);
    TextWatcher::listener_ = [this](const TextWatcher::Text& text) { seen_.push_back({text, std::string(text.text)}); };
  }
  ~TextFixture() override {
    TextWatcher::listener_ = nullptr;
    TextLayout::ClearPictographs();
    TextLayout::ClearRuby();
    Choose(languageBefore_);
  }

  static void Choose(int language) {
    Config::LANGUAGE = language;
    Language::Init();
  }

  // Read before the constructor's body calls Choose, so it holds the language from outside.
  const int languageBefore_ = Config::LANGUAGE;
  Display display_;
  std::vector<Seen> seen_;
};
