/*
 * Checks a registry that finds fields, properties and methods by name at run time. One type is
 * described by hand over two local variables, registered and then used through its names, so the
 * effects can be read from the locals. The failures at the end are compared by message, which
 * names the kind of member that was missing.
 */
#include <gtest/gtest.h>

#include "framework/app/reflection/ReflectionUtil.h"

namespace {

// An action that ends quietly gives "none", so a failure that doesn't happen shows up as a wrong
// message. Exceptions of other types pass through.
std::string MessageOf(const std::function<void()>& action) {
  try {
    action();
  } catch (const Exception& e) {
    return e.Message();
  }
  return "none";
}

}  // namespace

TEST(ReflectionUtilTest, FindsMembersByNameAndNamesWhatIsMissing) {
  int width = 3, depth = 5;
  ReflectedType mesh("Drawing.Mesh+Part");
  mesh.fields.Add("width", width);
  // The setter's cast needs exactly an int in the value, as std::any converts nothing.
  mesh.properties["depth"] = {[&] { return depth; }, [&](const std::any& value) { depth = std::any_cast<int>(value); }};
  mesh.AddMethod("Optimize", std::function([&] { width = 1; }));
  mesh.AddMethod("Add", std::function([](int a, int b) { return a + b; }));
  // Both overloads take two arguments, so the argument types must decide. An empty argument passes
  // as an empty string, and asking for a string from {1, 2} fails in the cast of the result.
  mesh.AddMethod("Add", std::function([](std::string a, std::string b) { return a + b; }));
  ReflectionUtil::Register(mesh);

  // "+" and "." both lead to a nested class, and a prefix in brackets is accepted, all ending at
  // the same registered object.
  const ReflectedType& type = ReflectionUtil::GetType("Drawing.Mesh.Part");
  EXPECT_EQ(&ReflectionUtil::GetType("[Drawing] Drawing.Mesh+Part"), &type);
  EXPECT_EQ(ReflectionUtil::GetValue<int>(type, "width"), 3);
  EXPECT_EQ(ReflectionUtil::GetValue<int>("Drawing.Mesh.Part", "depth"), 5);
  EXPECT_EQ(ReflectionUtil::Invoke<int>(type, "Add", {1, 2}), 3);
  EXPECT_EQ(ReflectionUtil::Invoke<std::string>(type, "Add", {std::string("a"), {}}), "a");
  EXPECT_THROW(ReflectionUtil::Invoke<std::string>(type, "Add", {1, 2}), InvalidCastException);
  ReflectionUtil::Invoke(type, "Optimize()");
  EXPECT_EQ(width, 1);
  ReflectionUtil::SetValue(type, "width", 8);
  ReflectionUtil::SetValue(type, "depth", 9);
  // Checks both values at once: 8 * 10 + 9.
  EXPECT_EQ(width * 10 + depth, 89);

  // An unknown first part of the name blames the assembly, a known one the class. "depth" is a
  // property, so looking for it as a field fails.
  const struct {
    std::function<void()> action;
    std::string message;
  } failures[] = {
      {[] { ReflectionUtil::GetType("Sound.Mesh"); }, "アセンブリが見つかりません:Sound"},
      {[] { ReflectionUtil::GetType("Drawing.Mesh.Hole"); }, "クラスが見つかりません:Drawing.Mesh.Hole"},
      {[&] { ReflectionUtil::Invoke(type, "Add", {1}); }, "メソッド名が見つかりません:Drawing.Mesh+Part.Add"},
      {[&] { ReflectionUtil::GetField(type, "depth"); }, "フィールド名が見つかりません:Drawing.Mesh+Part.depth"},
      {[&] { ReflectionUtil::SetValue(type, "height", 1); }, "プロパティ名が見つかりません:Drawing.Mesh+Part.height"},
  };
  for (const auto& [action, message] : failures) EXPECT_EQ(MessageOf(action), message);
}
