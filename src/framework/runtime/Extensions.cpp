/*
 * Splits a number into whole part and fraction to format it.
 */
#include "framework/runtime/Extensions.h"

#include <cmath>

#include "base/Numbers.h"
#include "framework/runtime/text/StringUtil.h"

double Extensions::GetDecimals(double value) { return value - std::trunc(value); }

std::string Extensions::ToString(double value, int figures, int decimals) {
  const std::string whole = StringUtil::FormatString(ToLong(value), figures);
  if (decimals < 1) return whole;
  // 2.0625 with two decimals gives 6.25, cut to 6 and padded to "06".
  const int fraction = ToInt(GetDecimals(value) * std::pow(10.0, decimals));
  return whole + "." + StringUtil::FormatString(fraction, decimals, '0');
}
