#pragma once

#include "base/Array.h"

class IdeaData;

/// The contents or methods that a title can be given. When the company holds none, it is lent the first start idea,
/// of which it has no stock: the choice can't be left without a card.
Array<IdeaData*> ListChoosableIdeas(int ideaType);
