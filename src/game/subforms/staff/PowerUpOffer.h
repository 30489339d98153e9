#pragma once

#include "base/Ref.h"

class Staff;
class SubForm;

/// The tag of the question whether to go to the item shop.
inline constexpr int DIALOG_GO_SHOPPING = 99;

/// Opens the choice of items for a member. Without items it says so, or leaves that question in the opener's `dialog_`.
void OfferPowerUp(SubForm& opener, const Ref<Staff>& staff);
