/*
 * Hands the command line and MakeVantro to the engine, which runs the program.
 */
#include "engine/Main.h"

#include "program/Vantro.h"

int main(int argc, char** argv) { engine::RunProgram(argc, argv, MakeVantro); }
