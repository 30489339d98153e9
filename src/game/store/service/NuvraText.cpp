/*
 * Translates a text first and fills its placeholders afterwards, so that the inserted values are
 * never looked up for translation themselves.
 */
#include "game/store/service/NuvraText.h"

#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"

std::string NuvraText::LT(std::string_view text) { return Language::TranslateText(std::string(text), true); }

std::string NuvraText::LT(std::string_view text, std::string_view arg) { return StringUtil::Replace(LT(text), arg); }

std::string NuvraText::LT(std::string_view text, int arg) { return LT(text, std::to_string(arg)); }
