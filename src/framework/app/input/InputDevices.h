/*
 * Kinds of input device; a value-initialised variable is Unknown.
 */
#pragma once

enum class InputDevices { Unknown, Touch, Keyboard, Mouse, Joystick };
