// The names under which the log counts pictures and materials.

#include "framework/graphics/images/Image.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/runtime/Log.h"

namespace {

// A null image and one with an empty name get different keys, so the log tells them apart.
std::string KeyOf(const Image* image) {
  if (!image) return "ふむふむ";
  return image->GetName().empty() ? "unknown" : image->GetName();
}

// The key is the render queue, the shader's name and, while the image still lives, the image's
// key. Queue 3000 with offset 5 gives "3005 Name : picture". Blend colour isn't in it.
std::string KeyOf(const Material* material) {
  if (!material) return "null";
  const std::string key = std::to_string(material->RenderQueue()) + " " + material->GetShader()->Name();
  const Ref<Image> image = material->GetImage();
  return image ? key + " : " + KeyOf(image.get()) : key;
}

}  // namespace

void Log::AddLogDrawCall(const Image* image, int count) { AddLogDrawCall(KeyOf(image), count); }

void Log::AddLogDrawCall(const Material* material, int count) { AddLogDrawCall(KeyOf(material), count); }

void Log::AddLogMesh(const Image* image, float x, float y, float z) { AddLogMesh({KeyOf(image), x, y, z}); }
