/*
 * Formats the draw calls and meshes that the log has gathered and prints each as one entry. The
 * two flags are independent, so a frame may give both lists, one or none.
 */
#include "framework/app/debug/DrawLog.h"

#include <algorithm>

#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

void PrintDrawCalls() {
  int total = 0;
  std::string lines;
  for (const auto& [name, count] : Log::EndLogDrawCall()) {
    // Counts of 3 and 12 give 15 in the heading, which is why the lines are collected first.
    total += count;
    lines += "\n[" + StringUtil::FormatString(count, 2) + "] " + name;
  }
  Log::Print("========== DrawCallLog ==========\ncalls [" + std::to_string(total) + "]" + lines);
}

void PrintMeshes() {
  std::vector<Log::MeshLog> meshes = Log::EndLogMesh();
  // Highest z first; equal ones keep their logged order.
  std::ranges::stable_sort(meshes, std::greater(), &Log::MeshLog::Z);
  std::string lines;
  for (const auto& [image, x, y, z] : meshes) {
    lines += "\n" + image + " " + std::to_string(x) + " " + std::to_string(y) + " " + std::to_string(z);
  }
  Log::Print("========== Mesh ==========" + lines);
}

}  // namespace

void DrawLog::Print() {
  if (Log::IsLoggingDrawCall) PrintDrawCalls();
  if (Log::IsLoggingMesh) PrintMeshes();
}
