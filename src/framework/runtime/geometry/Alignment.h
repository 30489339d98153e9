#pragma once

/// An edge.
enum class Alignment { None, Left, Top, Right, Bottom };
