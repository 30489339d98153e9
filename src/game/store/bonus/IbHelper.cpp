/*
 * Turns the three texts of the device's answer, which are code, message and packed record, into a
 * result and perhaps a bonus.
 */
#include "game/store/bonus/IbHelper.h"

#include "base/Exceptions.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"

IbHelper::Outcome IbHelper::LaunchBonusFlow(const SecureString& data, int requestCode) {
  const NuvraPlugin::Texts answer = NuvraPlugin::LaunchBonusFlow(data.Get(), requestCode);
  const IbResult result{JInteger::ParseInt(answer[0].value_or("")), answer[1].value_or("")};
  if (!answer[2]) return {result, nullptr};
  try {
    return {result, New<BonusItem>(std::string_view(*answer[2]))};
  } catch (const Exception& failure) {
    const std::string message = "Failed to read install bonus data.";
    Log::Info(message, failure);
    // An unreadable record replaces the code that came with it by -1, so the caller sees no
    // success.
    return {{IBHELPER_BAD_RESPONSE, message}, nullptr};
  }
}
