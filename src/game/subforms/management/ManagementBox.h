#pragma once

class Graphics;
class ManagementData;

inline constexpr int MANAGEMENT_BOX_W = 33, MANAGEMENT_BOX_H = 32;

/// An upgrade's slot with its icon, or with a lock.
void DrawManagementBox(Graphics& g, const ManagementData& upgrade, int x, int y, bool highlight);
/// In the lower right corner of the slot at x, y.
void DrawManagementLevel(Graphics& g, const ManagementData& upgrade, int x, int y);
