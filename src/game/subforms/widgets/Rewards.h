#pragma once

/// True when the company's purse can hold `add` more coins; else a notice opens.
bool CheckRoomForCoins(int add);
/// Gives the company coins and logs them as `type`. When its purse can't hold them, none are given and a notice opens.
bool GrantCoins(int add, int type);
