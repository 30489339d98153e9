/*
 * Reads and writes render states as text with one key and value a line. ForEachField() is the one
 * list of keys, and both directions go through it, so a field added there can be read and written
 * at once. The type of a field decides its form: integers are decimal numbers, other values go by
 * their names in NAMES. Compile() starts from a default RenderState, so keys that the text leaves
 * out keep their defaults.
 */
#include <charconv>

#include "base/Exceptions.h"
#include "engine/render/Material.h"

// The text form of shaders.
namespace engine {
namespace {

template <class T>
constexpr std::string_view NAMES[1] = {};
template <>
constexpr std::string_view NAMES<bool>[] = {"off", "on"};
// Write() uses the value as an index and Read() casts the index back, so the order has to follow
// the numbers of the enum: "SrcAlpha" stands for 2.
template <>
constexpr std::string_view NAMES<Factor>[] = {"Zero", "One", "SrcAlpha", "OneMinusSrcAlpha"};
template <>
constexpr std::string_view NAMES<AlphaTest>[] = {"Off", "Visible", "Solid", "Translucent"};
template <>
constexpr std::string_view NAMES<Stencil>[] = {"Off", "Write", "Inside"};

/// Calls visit(key, value) for everything that the text can say.
template <class State, class Visit>
void ForEachField(State& state, Visit visit) {
  visit("queue", state.queue);
  visit("depthWrite", state.depthWrite);
  visit("depthAlways", state.depthAlways);
  visit("colorWrite", state.colorWrite);
  visit("blend", state.blend);
  visit("reverseSubtract", state.reverseSubtract);
  visit("sourceColor", state.sourceColor);
  visit("targetColor", state.targetColor);
  visit("sourceAlpha", state.sourceAlpha);
  visit("targetAlpha", state.targetAlpha);
  visit("alphaTest", state.alphaTest);
  visit("stencil", state.stencil);
  visit("stencilValue", state.stencilValue);
  visit("texture", state.texture);
  visit("tint", state.tint);
  visit("vertexColor", state.vertexColor);
}

template <class T>
std::string Write(const T& value) {
  return std::string(NAMES<T>[static_cast<int>(value)]);
}
std::string Write(int value) { return std::to_string(value); }

// Names must match exactly: a bool is "off", but an AlphaTest is "Off". On failure the value stays
// as it was.
template <class T>
bool Read(std::string_view text, T& value) {
  int number = 0;
  for (const std::string_view name : NAMES<T>) {
    if (name == text) {
      value = static_cast<T>(number);
      return true;
    }
    ++number;
  }
  return false;
}
// The whole text has to be the number: "12" is read, while "12x", "+12", an empty text and numbers
// beyond int fail.
bool Read(std::string_view text, int& value) {
  const char* const end = text.data() + text.size();
  const auto [stop, failure] = std::from_chars(text.data(), end, value);
  return failure == std::errc() && stop == end;
}

bool ReadField(std::string_view key, std::string_view text, RenderState& state) {
  bool understood = false;
  // The fields differ in type, so the generic lambda picks the fitting Read() for each. A key that
  // no field has leaves the result false.
  ForEachField(state, [&](std::string_view field, auto& value) {
    if (field == key) understood = Read(text, value);
  });
  return understood;
}

}  // namespace

std::shared_ptr<const Shader> Shader::Compile(std::string_view text) {
  std::string name;
  RenderState state;
  while (!text.empty()) {
    const std::string_view line = text.substr(0, text.find('\n'));
    // The last line may end without a line break, so the step is cut to what is left.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    if (line.empty()) continue;

    const std::string_view key = line.substr(0, line.find(' '));
    // Only the first space separates, so a name may contain more of them. A line without one gives
    // an empty value: for "name", 5 is cut to 4.
    const std::string_view value = line.substr(std::min(key.size() + 1, line.size()));
    if (key == "name") {
      name = value;
    } else if (!ReadField(key, value, state)) {
      throw ArgumentException("shader " + name + ": \"" + std::string(line) + "\" can't be understood");
    }
  }
  return std::make_shared<const Shader>(std::move(name), state);
}

std::string Shader::ToText(const std::string& name, const RenderState& state) {
  // The name goes first, so that Compile() can tell it in errors about later lines.
  std::string text = "name " + name + "\n";
  ForEachField(state, [&](const char* key, const auto& value) { ((text += key) += " ") += Write(value) + "\n"; });
  return text;
}

}  // namespace engine
