#pragma once

class PrizeData;
class Robot;

/// Completes the trophies of the table's first prize of that PrizeData type, and queues it as the office would.
PrizeData* EarnPrize(Robot& robot, int type);
/// The system menu's screen of prizes, once the assistant has explained it.
void OpenHistory(Robot& robot);

/// Lists that many of our apps, worth 3, 2, 1, 3, ... coins; the device has the first `installed` of them.
void ListApps(Robot& robot, int count, int installed);
void OpenInstallBonus(Robot& robot);
