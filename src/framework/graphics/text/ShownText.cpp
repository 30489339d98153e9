/*
 * Shows the text itself, a cached translation that the shared pointer keeps alive, or a new one
 * held here.
 */
#include "framework/graphics/text/ShownText.h"

#include "framework/language/Language.h"
#include "framework/runtime/Host.h"

ShownText::ShownText(std::string_view text, bool translates) : shown_(text) {
  if (!translates) return;
  cached_ = Language::FindTranslation(text);
  if (!cached_) translated_ = Host::Get().TranslateText(std::string(text), true);
  shown_ = cached_ ? *cached_ : translated_;
}
