#pragma once

#include <memory>

#include "engine/Application.h"

/// The game, joined to the game service inside the program.
std::unique_ptr<engine::Application> MakeVantro();
