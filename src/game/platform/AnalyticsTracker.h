/*
 * Forwards page views to the framework's tracker, with the parts of the path joined by slashes
 * into one string.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/platform/AnalyticsTracker.h"
#include "framework/runtime/text/StringUtil.h"

namespace analytics {

/// Page views under the game's own tracking id.
class AnalyticsTracker {
 public:
  static constexpr const char* PROPERTY_ID = "vantro";

  static void TrackPageView(bool packageName, const std::vector<std::string>& path) {
    TrackPageViewId(packageName, PROPERTY_ID, path);
  }
  // The leading :: picks the framework's class; without it the name would mean this one, which has
  // no GetInstance.
  static void TrackPageViewId(bool packageName, const std::string& id, const std::vector<std::string>& path) {
    ::AnalyticsTracker::GetInstance().TrackPageView(packageName, id, {StringUtil::Join("/", path)});
  }
  static void DispatchPageView() {}
};

}  // namespace analytics
