#pragma once

#include <string>
#include <string_view>

class Install;

/// This game's page on the maker's site, with one more field in its query. Empty when no site is set.
std::string GetAppPageUrl(std::string_view field);
/// Opens the store's page of another of the maker's apps.
void OpenStorePage(const Install& app);
