#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number) { seb[number]->Draw(g, x, y); }

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame) {
  seb[number]->Draw(g, x, y, frame, Seb::ALL_LAYERS);
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer) {
  seb[number]->Draw(g, x, y, frame, layer);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int anchor) {
  seb[number]->DrawAnchor(g, x, y, anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int anchor) {
  seb[number]->DrawAnchor(g, x, y, frame, anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int layer, int anchor) {
  seb[number]->DrawAnchor(g, x, y, frame, layer, anchor);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number) {
  seb[number]->RenderAnchor(g, {x, y}, depth, 0);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame) {
  seb[number]->Render(g, {x, y}, depth, frame);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame, int layer) {
  seb[number]->RenderLayer(g, {x, y}, depth, frame, layer);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int anchor) {
  seb[number]->RenderAnchor(g, {x, y}, depth, anchor);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int anchor) {
  RenderSebAnchor(g, x, y, depth, number, frame, Seb::ALL_LAYERS, anchor);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int layer,
                                      int anchor) {
  seb[number]->RenderAnchor(g, {x, y}, depth, frame, layer, anchor);
}

std::array<float, 2> ResourceManager::GetSebAnchorPosition(float x, float y, int number, int frame, int anchor) const {
  return seb[number]->GetAnchorPosition(x, y, frame, anchor);
}
