/*
 * Counts draw calls between StartLogDrawCall and EndLogDrawCall by picture name, with an unnamed
 * picture under "unknown".
 */
#include <gtest/gtest.h>

#include "framework/graphics/images/Image.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/runtime/Log.h"

TEST(LogImages, CountsPicturesByTheirNames) {
  const Ref<Image> image = Image::CreateImage(1, 1);
  Log::StartLogDrawCall();
  for (const char* name : {"", "chip", "chip"}) {
    image->SetName(name);
    Log::AddLogDrawCall(image.get(), 1);
  }
  // The casts pick the overload; a missing image and a missing material are counted under
  // different names.
  Log::AddLogDrawCall(static_cast<Image*>(nullptr), 1);
  Log::AddLogDrawCall(static_cast<Material*>(nullptr), 1);
  const std::map<std::string, int> expected{{"unknown", 1}, {"chip", 2}, {"ふむふむ", 1}, {"null", 1}};
  EXPECT_EQ(Log::EndLogDrawCall(), expected);
}
