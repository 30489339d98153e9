/*
 * Writes one text file for each shader name, from bit combinations in six families: clearing,
 * stencil clips, and drawing on the screen or elsewhere, with or without ratio operators. Combine
 * multiplies the choices within a family, AllNameIds joins the families, and OutputShaders turns
 * each number into a name and a text.
 */
#include <initializer_list>
#include <vector>

#include "base/Text.h"
#include "framework/graphics/meshes/ShaderBuilder.h"
#include "framework/io/storage/Storage.h"

namespace {

using BitList = std::vector<int>;

/// Every way to take one of each.
BitList Combine(std::initializer_list<BitList> choices) {
  // The single 0 is the neutral start. Choices {0, 1} and {0, 2} give 0, 2, 1, 3, while an empty
  // choice would leave nothing at all.
  BitList combined{0};
  for (const BitList& choice : choices) {
    BitList next;
    for (const int bits : combined) {
      for (const int chosen : choice) next.push_back(bits | chosen);
    }
    combined = std::move(next);
  }
  return combined;
}

BitList AllNameIds() {
  using S = ShaderBuilder;
  const BitList gui{0, S::NAMEBIT_GUI}, texture{0, S::NAMEBIT_TEXTURE}, clip{0, S::NAMEBIT_USECLIP},
      color{0, S::NAMEBIT_BLEND, S::NAMEBIT_UNTICOLOR}, replace{0, S::NAMEBIT_OPAQUE},
      alpha{0, S::NAMEBIT_TRANSPARENT, S::NAMEBIT_ALPHATEST}, part{0, S::NAMEBIT_OPATRANS1, S::NAMEBIT_OPATRANS2};
  const BitList operators =
      Combine({{S::NAMEBIT_ADD, S::NAMEBIT_SUB}, {S::NAMEBIT_INDEX0, S::NAMEBIT_INDEX1, S::NAMEBIT_INDEX2}});
  BitList ids;
  // Families may overlap: 0 comes from the clearing one and from those with replace. It then leads
  // to the same path again.
  for (const BitList& family : {
           Combine({{0, S::NAMEBIT_CLEAR_COLOR}, {0, S::NAMEBIT_CLEAR_DEPTH}, {0, S::NAMEBIT_CLEAR_STENCIL}}),
           Combine({gui, texture, {S::NAMEBIT_SETCLIP, S::NAMEBIT_SETCLIP | S::NAMEBIT_MASKMODE}}),
           Combine({gui, texture, clip, color, replace}),
           Combine({gui, texture, clip, color, operators}),
           Combine({texture, clip, color, replace, alpha, part}),
           Combine({texture, clip, color, operators, {S::NAMEBIT_TRANSPARENT}, part}),
       }) {
    ids.insert(ids.end(), family.begin(), family.end());
  }
  return ids;
}

}  // namespace

void ShaderBuilder::OutputShaders() {
  for (const int nameId : AllNameIds()) {
    const std::string name = GetName(nameId), text = GetCode(nameId);
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "shader/" + name + ".shader", BytesOf(text));
  }
}
