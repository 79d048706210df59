/*
 * Converts values to and from text, guided at run time by a Type that describes them. SetFromText
 * and TextOf switch on type.kind, reach most values through the Type's functions and call
 * themselves for elements and fields. The ParseText and PrintText overloads do the work for
 * vectors, rotations and colours. The MakeType specialisations at the end wrap those overloads
 * into a Type, so direct callers and SetFromText share one text form.
 */
#include "engine/core/type.h"

#include <cctype>
#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace engine {

const Field* Type::Find(std::string_view fieldName) const {
  if (!fields) return nullptr;
  for (const Field& field : fields())
    if (field.name == fieldName) return &field;
  return nullptr;
}

namespace {

std::string_view Trimmed(std::string_view text) {
  size_t first = text.find_first_not_of(" \t\r\n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

// The whole text must be one number: "12px" fails, as does "1.5" for an integer or a value out of
// range. from_chars takes neither leading blanks nor a plus sign, so both are removed first.
template <class T>
bool ParseNumber(std::string_view text, T& value) {
  text = Trimmed(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() && !text.empty();
}

// Numbers separated by blanks or commas; the count must match.
bool ParseFloats(std::string_view text, float* values, int count) {
  int found = 0;
  while (true) {
    size_t first = text.find_first_not_of(" ,\t\r\n");
    if (first == std::string_view::npos) return found == count;
    size_t end = std::min(text.find_first_of(" ,\t\r\n", first), text.size());
    // The count is checked before the write, so a surplus number can't land behind the array.
    // Values are stored as they are read, so a false result may leave the first ones changed.
    if (found == count || !ParseNumber(text.substr(first, end - first), values[found])) return false;
    ++found;
    text.remove_prefix(end);
  }
}

std::string PrintFloats(const float* values, int count) {
  std::string text;
  for (int i = 0; i < count; ++i) {
    char number[32];
    // %g keeps six significant digits: 0.1234567 comes out as 0.123457, and reading it back gives
    // a slightly different value.
    std::snprintf(number, sizeof number, i ? " %g" : "%g", values[i]);
    text += number;
  }
  return text;
}

}  // namespace

// Reads through the address of x, which needs the members to be floats lying in order without
// gaps.
bool ParseText(std::string_view text, Vec2& value) { return ParseFloats(text, &value.x, 2); }
bool ParseText(std::string_view text, Vec3& value) { return ParseFloats(text, &value.x, 3); }
bool ParseText(std::string_view text, Vec4& value) { return ParseFloats(text, &value.x, 4); }
bool ParseText(std::string_view text, Quat& value) {
  // The text holds three angles, not the four components. value is set only when all three were
  // read.
  Vec3 angles;
  if (!ParseText(text, angles)) return false;
  value = Quat::Euler(angles);
  return true;
}

bool (*colorByName)(std::string_view, Color&) = nullptr;

bool ParseText(std::string_view text, Color& value) {
  text = Trimmed(text);
  // A letter in front means a name, and colorByName alone decides; numbers are not tried
  // afterwards.
  if (colorByName && !text.empty() && std::isalpha(static_cast<unsigned char>(text[0])))
    return colorByName(text, value);
  if (!text.starts_with('#')) {
    // For "1 0 0" the first try fails at the count; then alpha is set to 1 and the three are read
    // again.
    if (ParseFloats(text, &value.r, 4)) return true;
    value.a = 1;
    return ParseFloats(text, &value.r, 3);
  }
  text.remove_prefix(1);
  uint32_t number;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() != 6 && text.size() != 8) return false;
  // Eight digits carry alpha last: "#FF800080" gives the colour 0xFF8000 with alpha 0x80, which is
  // 128 / 255 or about 0.5. Other lengths, such as "#F80", were refused above.
  value = text.size() == 6 ? Rgb(number) : Rgb(number >> 8, static_cast<float>(number & 0xff) / 255);
  return true;
}

std::string PrintText(Vec2 value) { return PrintFloats(&value.x, 2); }
std::string PrintText(Vec3 value) { return PrintFloats(&value.x, 3); }
std::string PrintText(Vec4 value) { return PrintFloats(&value.x, 4); }
std::string PrintText(Quat value) { return PrintText(value.EulerAngles()); }
std::string PrintText(Color value) {
  char text[16];
  ByteColor bytes = value;
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", bytes.r, bytes.g, bytes.b, bytes.a);
  return text;
}

// Returns false when the text doesn't fit the type. Lists and optionals are resized before their
// elements are read, so they may have changed even then.
bool SetFromText(const Type& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Type::Kind::Bool: {
      text = Trimmed(text);
      if (text != "true" && text != "false" && text != "1" && text != "0") return false;
      type.setInt(value, text == "true" || text == "1");
      return true;
    }
    case Type::Kind::Enum:
      // A name is tried first; otherwise the text goes on to the integer case, which takes a
      // number whether or not it has a name.
      if (type.enumNames)
        for (const EnumName& name : type.enumNames())
          if (name.name == Trimmed(text)) {
            type.setInt(value, name.value);
            return true;
          }
      [[fallthrough]];
    case Type::Kind::Int: {
      int64_t number;
      if (!ParseNumber(text, number)) return false;
      type.setInt(value, number);
      return true;
    }
    case Type::Kind::Float: {
      double number;
      if (!ParseNumber(text, number)) return false;
      type.setFloat(value, number);
      return true;
    }
    case Type::Kind::String:
      *static_cast<std::string*>(value) = text;
      return true;
    case Type::Kind::Value:
      return type.parse(text, value);
    case Type::Kind::Record:
      return type.parse && type.parse(text, value);
    case Type::Kind::Optional:
      type.resize(value, 1);
      return SetFromText(type.element(), type.at(value, 0), text);
    case Type::Kind::List: {
      std::vector<std::string_view> parts;
      // Commas part the entries, so a vector inside a list is written with blanks: "1 2 3, 4 5 6"
      // makes two. "1,2," also makes two, while "1,,2" has an empty entry in the middle. The last
      // entry may have no comma, and min keeps the cut within the text.
      while (!Trimmed(text).empty()) {
        size_t comma = std::min(text.find(','), text.size());
        parts.push_back(Trimmed(text.substr(0, comma)));
        text.remove_prefix(std::min(comma + 1, text.size()));
      }
      type.resize(value, parts.size());
      for (size_t i = 0; i < parts.size(); ++i)
        if (!SetFromText(type.element(), type.at(value, i), parts[i])) return false;
      return true;
    }
    case Type::Kind::Map:
    case Type::Kind::Reference:
      return false;
  }
  return false;
}

std::string TextOf(const Type& type, const void* value) {
  switch (type.kind) {
    case Type::Kind::Bool:
      return type.getInt(value) ? "true" : "false";
    case Type::Kind::Enum:
      if (type.enumNames)
        for (const EnumName& name : type.enumNames())
          if (name.value == type.getInt(value)) return std::string(name.name);
      [[fallthrough]];
    case Type::Kind::Int:
      return std::to_string(type.getInt(value));
    case Type::Kind::Float: {
      char text[32];
      std::snprintf(text, sizeof text, "%g", type.getFloat(value));
      return text;
    }
    case Type::Kind::String:
      return *static_cast<const std::string*>(value);
    case Type::Kind::Reference:
      return type.target(value) ? "set" : "none";
    default:
      break;
  }
  // The Type's own print goes first. Without one, a record shows its fields, like {a=1, b=2}, and
  // what has a count shows only that.
  if (type.print) return type.print(value);
  if (type.kind == Type::Kind::Record) {
    std::string text;
    for (const Field& field : type.fields())
      text += (text.empty() ? "" : ", ") + std::string(field.name) + "=" +
              TextOf(field.type(), static_cast<const char*>(value) + field.offset);
    return "{" + text + "}";
  }
  if (!type.count) return "";
  return std::to_string(type.count(value)) + " entries";
}

namespace detail {

bool ParseKey(std::string_view text, std::string& key) {
  // A text key keeps its blanks; the number forms below trim theirs.
  key = text;
  return true;
}
bool ParseKey(std::string_view text, int& key) { return ParseNumber(text, key); }
bool ParseKey(std::string_view text, int64_t& key) { return ParseNumber(text, key); }
std::string PrintKey(const std::string& key) { return key; }
std::string PrintKey(int64_t key) { return std::to_string(key); }

namespace {
template <class T>
Type Vector(const char* name, const std::vector<Field>& (*fields)()) {
  Type type{};
  type.kind = Type::Kind::Record;
  type.name = name;
  type.assign = &Assign<T>;
  type.fields = fields;
  type.parse = [](std::string_view text, void* value) { return ParseText(text, *static_cast<T*>(value)); };
  type.print = [](const void* value) { return PrintText(*static_cast<const T*>(value)); };
  return type;
}
const std::vector<Field>& Floats(const char* letters) {
  // Static, because a Type keeps a function that returns the list by reference. xyzw must be
  // filled before xy and xyz are copied from it. The offset follows the letter's place: z is third
  // and lies 2 * sizeof(float) from the start.
  static std::vector<Field> xyzw, rgba;
  if (xyzw.empty()) {
    static constexpr std::string_view names = "xyzwrgba";
    for (size_t i = 0; i < 4; ++i) {
      xyzw.push_back({names.substr(i, 1), i * sizeof(float), &TypeOf<float>});
      rgba.push_back({names.substr(i + 4, 1), i * sizeof(float), &TypeOf<float>});
    }
  }
  static std::vector<Field> xy(xyzw.begin(), xyzw.begin() + 2), xyz(xyzw.begin(), xyzw.begin() + 3);
  std::string_view wanted = letters;
  return wanted == "xy" ? xy : wanted == "xyz" ? xyz : wanted == "rgba" ? rgba : xyzw;
}
}  // namespace

template <>
Type MakeType<Vec2>() {
  // Vector takes a plain function pointer without arguments, so a lambda without captures supplies
  // the letters.
  return Vector<Vec2>("vector", []() -> const std::vector<Field>& { return Floats("xy"); });
}
template <>
Type MakeType<Vec3>() {
  return Vector<Vec3>("vector", []() -> const std::vector<Field>& { return Floats("xyz"); });
}
template <>
Type MakeType<Vec4>() {
  return Vector<Vec4>("vector", []() -> const std::vector<Field>& { return Floats("xyzw"); });
}
template <>
Type MakeType<Quat>() {
  // Single fields are the raw quaternion components, unlike the whole text with its three angles.
  return Vector<Quat>("rotation", []() -> const std::vector<Field>& { return Floats("xyzw"); });
}
template <>
Type MakeType<Color>() {
  return Vector<Color>("colour", []() -> const std::vector<Field>& { return Floats("rgba"); });
}

}  // namespace detail

}  // namespace engine
