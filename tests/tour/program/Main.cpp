/*
 * Starts the tour as a program of its own.
 */
#include "engine/Main.h"

#include "tour/Tour.h"

int main(int argc, char** argv) {
  engine::RunProgram(argc, argv, [] { return std::make_unique<Tour>(); });
}
