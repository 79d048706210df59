#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

#include "engine/core/type.h"

// The published binary remoting format: a value as a stream of records that describe their own types.
namespace engine {

struct RecordFormat {
  enum Record : uint8_t {
    Header = 0,
    ClassAgain = 1,  // of a class that an earlier record has described
    Class = 5,
    String = 6,
    Array = 7,
    Null = 10,
    End = 11,
    Library = 12,
    StringArray = 17
  };
  enum Kind : uint8_t { PrimitiveKind = 0, StringKind = 1, ClassKind = 4 };
  enum Primitive : uint8_t { Boolean = 1, Int32 = 8, Int64 = 9 };

  static constexpr int32_t kRootId = 1, kLibraryId = 2;
};

class RecordWriter : public RecordFormat {
 public:
  template <class Number>
  requires(std::is_arithmetic_v<Number> || std::is_enum_v<Number>) void Put(Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
  }
  void Put(std::string_view text);
  void PutHeader();
  void PutLibrary(std::string_view name);
  void PutString(std::string_view text, int32_t id);

  std::string bytes;
};

// Throws Damaged as soon as anything is different from what is expected.
class RecordReader : public RecordFormat {
 public:
  class Damaged {};

  explicit RecordReader(std::string_view bytes) : left_(bytes) {}

  template <class Number>
  Number Get() {
    Number number;
    std::memcpy(&number, Take(sizeof number).data(), sizeof number);
    return number;
  }
  std::string_view GetText();
  template <class Number>
  void Expect(Number number) {
    if (Get<Number>() != number) throw Damaged();
  }
  void ExpectText(std::string_view text) {
    if (GetText() != text) throw Damaged();
  }
  void ExpectHeader();
  int32_t ExpectLibrary(std::string_view name);  // its id
  std::string GetString();                       // empty for none
  void ExpectEnd();

 private:
  std::string_view Take(size_t count);
  std::string_view left_;
};

// Where the classes of a stream are at home.
struct RecordNames {
  std::string_view library, space;  // the space ends with a dot
};

// A std::vector of strings, or of records whose fields are bool, whole numbers and strings.
std::string ListToRecords(const Type& type, const void* list, const RecordNames& names);
bool ListFromRecords(std::string_view bytes, const Type& type, void* list, const RecordNames& names);

}  // namespace engine
