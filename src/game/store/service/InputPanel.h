#pragma once

#include "framework/forms/panel/MainPanel.h"

/// The text panel for nicknames, birthdays and codes.
using InputPanel = nfw::panel::MainPanel;
