#pragma once

/// Gives the company coins and logs them as `type`. When its purse can't hold them, none are given and a notice opens.
bool GrantCoins(int add, int type);
