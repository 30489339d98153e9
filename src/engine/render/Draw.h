#pragma once

#include <span>

#include "engine/render/Geometry.h"

// Immediate drawing with the current material (Material::SetPass): in call order. Neighbouring draws of equal state,
// those of Gui.h and Font.h among them, are sent to the driver as one.
namespace engine {

enum class Primitive { Lines, Triangles, Quads };

void PushMatrix();
void PopMatrix();
/// One unit is one pixel of the target, origin bottom left, y up; z from 1 (near) to -100 (far).
void LoadPixelMatrix();

/// Vertices get the colour and texture point that were set last. A quad is the triangles 0 1 2 and 0 2 3.
void Begin(Primitive primitive);
void SetColor(Color color);
void TexCoord(float u, float v);
void Vertex(float x, float y, float z = 0);
void End();

/// Triangles with the current material, by indexes into the vertices: x and y in pixels of the camera's target, y up, z
/// from 0 (near) to 1,500,000 (far). Without colours they are white.
void DrawTriangles(std::span<const Vec3> vertices, std::span<const Vec2> texturePoints, std::span<const Color> colors,
                   std::span<const int> triangles, const Mat4& transform);

/// Sets the depth of the whole target to that of `z`.
void ClearDepth(float z);

/// Sends what is still collected to the driver. Whatever needs it calls it: read-back, Present().
void Flush();

/// While this is off, draws and clears are dropped before they reach the driver. For runs whose pictures nobody looks
/// at.
void SetPainting(bool on);
bool IsPainting();

/// What the last presented frame cost.
struct DrawStatistics {
  int drawCalls = 0;
  int vertices = 0;
  double driverSeconds = 0;  // spent in OpenGL
};
DrawStatistics LastFrameStatistics();
/// Since the start.
int PresentedFrames();

}  // namespace engine
