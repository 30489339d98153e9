#include "program/Vantro.h"

#include "game/screens/Main.h"

std::unique_ptr<engine::Application> MakeVantro() { return std::make_unique<Main>(); }
