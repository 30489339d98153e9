#pragma once

namespace engine::key {

/// The code of one of SDL's key symbols, 0 when this layer has none.
int FromSdl(int symbol);

}  // namespace engine::key
