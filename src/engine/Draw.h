#pragma once

#include "engine/Geometry.h"

// Immediate drawing with the current material (Material::SetPass): at once and in call order. Neighbouring draws of
// equal state are sent to the driver as one.
namespace engine {

enum class Primitive { Lines, Triangles, Quads };

void PushMatrix();
void PopMatrix();
void MultiplyMatrix(const Mat4& matrix);
/// One unit is one pixel of the target, origin bottom left, y up; z from 1 (near) to -100 (far).
void LoadPixelMatrix();
void LoadProjection(const Mat4& projection);
void Viewport(int x, int y, int width, int height);

void Begin(Primitive primitive);
void SetColor(Color color);
void TexCoord(float u, float v);
void Vertex(float x, float y, float z = 0);
void End();

/// Sends what is still collected to the driver.
void Flush();

/// What the last presented frame cost.
struct DrawStatistics {
  int drawCalls = 0, vertices = 0;
};
DrawStatistics LastFrameStatistics();

}  // namespace engine
