#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A field of any type, by name.
class Field {
 public:
  virtual ~Field() = default;

  virtual const std::string& Name() const = 0;
  /// "Int32", "String[]"; "Object" for all that isn't plain.
  virtual std::string TypeName() const = 0;
  /// A number, a boolean, a text or an array of one of these.
  virtual bool IsPlain() const = 0;
  /// A reference without an object.
  virtual bool IsNull() const = 0;

  /// A copy, of arrays at every level. Of a reference the object is shared.
  virtual std::any Get() const = 0;
  virtual void Set(const std::any& value) = 0;
  virtual bool Equals(const std::any& value) const = 0;
  virtual std::string ToString(const std::any& value) const = 0;
  /// Throws FormatException for a text that is no such value.
  virtual void Parse(std::string_view text) = 0;
};

/// The fields of a class or of an object, listed once by hand, so that they can be saved, put back and set by name.
class FieldRegistry {
 public:
  /// Without `object` the fields are the static ones of the class.
  explicit FieldRegistry(std::string className, std::shared_ptr<const void> object = nullptr)
      : className_(std::move(className)), object_(std::move(object)) {}

  template <class T>
  FieldRegistry& Add(std::string name, T& field);

  const std::string& ClassName() const { return className_; }
  /// The class name without its namespace.
  std::string SimpleName() const { return className_.substr(className_.rfind('.') + 1); }
  const std::shared_ptr<const void>& Object() const { return object_; }
  const std::vector<std::shared_ptr<Field>>& Fields() const { return fields_; }
  /// Null when there is none.
  Field* Find(std::string_view name) const;

 private:
  std::string className_;
  std::shared_ptr<const void> object_;
  std::vector<std::shared_ptr<Field>> fields_;
};

#include "framework/app/reflection/FieldRegistry.inl"
