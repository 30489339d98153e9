/*
 * Checks how drawn triangles are sorted, stored and deleted. Tests ask the manager for a
 * material's builder, add quads to it, and close the frame with EndMesh before they read the
 * sorted meshes. The manager carries its depth, layer and current record from quad to quad, so the
 * order of the calls decides the results.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/graphics/offscreen/Offscreen.h"

namespace {

Ref<Material> MakeMaterial(int queue) {
  return New<Material>(std::make_shared<const engine::Shader>("test", engine::RenderState{.queue = queue}), nullptr);
}

// Four corners, the first on the left edge, are shared by two triangles. A quad thus takes four
// vertices and six indices, which the counts in the tests rely on.
void AddQuad(MeshBuilder& builder, float x = 0) {
  const engine::Vec3 corners[] = {{x, 1, 0}, {x + 1, 1, 0}, {x + 1, 0, 0}, {x, 0, 0}};
  constexpr engine::Vec2 TEXTURE_POINTS[4] = {};
  constexpr engine::Color COLORS[4] = {};
  constexpr int INDICES[] = {0, 1, 2, 0, 2, 3};
  builder.AddTriangles(corners, TEXTURE_POINTS, COLORS, INDICES);
}

/// Managers of an image's context: they need neither a window nor a target.
class Meshes : public testing::Test {
 protected:
  // Must stay above manager_, which is built from it.
  Graphics g_{Image::CreateImage(32, 32)};
  MeshManager manager_{g_, nullptr};

  std::vector<float> LeftEdges(MeshBuilder& builder) {
    std::vector<float> edges;
    const std::span<const engine::Vec3> vertices = builder.Layers()[0].groups[0]->Vertices();
    // Steps from quad to quad, but only through the first group of the first layer, so it suits
    // small meshes.
    for (std::size_t i = 0; i < vertices.size(); i += 4) edges.push_back(vertices[i].x);
    return edges;
  }
};

}  // namespace

TEST_F(Meshes, AreDrawnByLayerThenQueueThenTheNewestFirst) {
  const Ref<Material> late = MakeMaterial(3000), older = MakeMaterial(2000), newer = MakeMaterial(2000);
  // Layer 1 is filled first, and the later queue before the others, so the order of the calls
  // cannot pass for the sorted one.
  for (const int layer : {1, 0}) {
    manager_.SetDepthLayer(layer);
    for (const Ref<Material>& material : {late, older, newer}) AddQuad(manager_.GetMeshBuilder(material));
  }
  manager_.GetMeshBuilder(MakeMaterial(1000));  // nothing in it
  manager_.EndMesh();

  std::vector<std::pair<const Material*, int>> order;
  for (const MeshManager::LayerMesh& mesh : manager_.LayerMeshes()) {
    order.emplace_back(&mesh.builder->GetMaterial(), mesh.layer->number);
  }
  const Material *first = newer.get(), *second = older.get(), *third = late.get();
  EXPECT_THAT(order, testing::ElementsAre(std::pair(first, 0), std::pair(second, 0), std::pair(third, 0),
                                          std::pair(first, 1), std::pair(second, 1), std::pair(third, 1)));
}

TEST_F(Meshes, UseTheSameGroupsInEveryFrame) {
  MeshBuilder& builder = manager_.GetMeshBuilder(MakeMaterial(2000));
  for (int frame = 0; frame < 10; ++frame) {
    manager_.BeginMesh();
    // 17,500 quads make 70,000 vertices in two groups; ten frames with groups of their own would
    // come to twenty.
    for (int quad = 0; quad < 70'000 / 4; ++quad) AddQuad(builder);
    manager_.EndMesh();
  }
  EXPECT_EQ(builder.GetTriangleCount(), 70'000 / 4 * 2);
  EXPECT_EQ(builder.Layers()[0].groups.size(), 2u);
}

TEST_F(Meshes, LieNearerWithEveryPrimitiveButNeverBeforeTheViewer) {
  MeshBuilder& builder = manager_.GetMeshBuilder(MakeMaterial(2000));
  AddQuad(builder);
  const float first = manager_.GetDepth();
  AddQuad(builder);
  EXPECT_LT(manager_.GetDepth(), first);
  // Smaller is nearer. The depth stops at exactly 0 although primitives go on being added.
  for (int quad = 0; quad < 20'000; ++quad) AddQuad(builder);
  EXPECT_EQ(manager_.GetDepth(), 0);
}

TEST_F(Meshes, TakeADepthFromTheMiddleOrTheBack) {
  manager_.SetDepth(0);
  EXPECT_EQ(manager_.GetDepth(), 750'000);
  manager_.SetDepth(100);
  EXPECT_EQ(manager_.GetDepth(), 749'900);
  manager_.SetDepth(0, true);
  EXPECT_EQ(manager_.GetDepth(), 1'500'000);
  // Takes the nearest depth used so far, 749,900, and not the last one, 1,500,000.
  manager_.SetDepthFront();
  EXPECT_EQ(manager_.GetDepth(), 749'900);
}

TEST_F(Meshes, ForgetAMaterialAfterAHundredEmptyFrames) {
  const Ref<Material> material = MakeMaterial(2000);
  const auto count = [&](int frames) {
    for (int frame = 0; frame < frames; ++frame) {
      manager_.BeginMesh();
      manager_.EndMesh();
    }
    return material.use_count();
  };
  AddQuad(manager_.GetMeshBuilder(material));
  manager_.EndMesh();
  // Empty frames do not count while no main window is on top, so the manager still holds its
  // reference besides the test's own.
  EXPECT_EQ(count(200), 2);  // nothing is on top

  struct : Host {
    bool IsMainWindowOnTop() override { return true; }
  } host;
  Host::Set(&host);
  // Declared after host, so the pointer is withdrawn before host dies.
  const Finally reset([] { Host::Set(nullptr); });
  EXPECT_EQ(count(99), 2);
  EXPECT_EQ(count(1), 1);
}

TEST_F(Meshes, LoseWhatIsDeletedAndNothingElse) {
  MeshBuilder& builder = manager_.GetMeshBuilder(MakeMaterial(2000));
  std::vector<std::shared_ptr<MeshRecord>> records;
  for (const float x : {0.f, 1.f, 2.f, 3.f}) {
    // A new record for each quad lets one be deleted without the rest.
    records.push_back(manager_.meshRecord_ = std::make_shared<MeshRecord>());
    AddQuad(builder, x);
  }
  manager_.EndMesh();

  // Record 2 now also covers the quad at 0, so its deletion leaves 1 and 3.
  records[2]->Combine(*records[0]);
  EXPECT_FALSE(manager_.IsAltered());
  EXPECT_TRUE(records[2]->Delete());
  EXPECT_TRUE(manager_.IsAltered());
  manager_.EndAlterRender();
  EXPECT_FALSE(manager_.IsAltered());
  EXPECT_THAT(LeftEdges(builder), testing::ElementsAre(1, 3));

  EXPECT_FALSE(records[2]->Delete());
  EXPECT_FALSE(records[0]->Delete());  // the same triangles
  // This quad has moved to second place since it was recorded, yet its record must still find it.
  EXPECT_TRUE(records[3]->Delete());
  manager_.EndAlterRender();
  EXPECT_THAT(LeftEdges(builder), testing::ElementsAre(1));

  manager_.BeginMesh();
  AddQuad(builder, 5);
  EXPECT_FALSE(records[1]->Delete());  // of the frame before
  EXPECT_THAT(LeftEdges(builder), testing::ElementsAre(5));
}
