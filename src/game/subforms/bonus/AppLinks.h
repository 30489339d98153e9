#pragma once

#include <string>
#include <string_view>

class Install;

/// False when no site is set.
bool HasAppPage();
/// This game's page on our site, with one more field in its query. Empty when there is none.
std::string GetAppPageUrl(std::string_view field);
/// Opens the store's page of another of our apps. `place` tells the store where the link was shown.
void OpenStorePage(const Install& app, std::string_view place = "bonus");
