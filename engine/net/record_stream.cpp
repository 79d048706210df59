/*
 * Writes a list of strings or records as a stream of tagged records, and reads it back.
 * ListToRecords and ReadList must keep the same order: header, library if there are records, array
 * with its length, elements, end. The first record carries the description of its fields, and
 * later ones point back to it by id. The reader fills the list as it goes and throws Damaged at
 * the first difference, which ListFromRecords turns into false.
 */
#include "engine/net/record_stream.h"

#include <vector>

namespace engine {

// The length comes in groups of seven bits, the lowest first.
void RecordWriter::Put(std::string_view text) {
  size_t length = text.size();
  // 300 becomes 0xAC 0x02: the low seven bits with the mark that more follows, then 300 >> 7 = 2.
  // The cast drops the higher bits, which the next groups bring.
  for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
  bytes += static_cast<char>(length);
  bytes += text;
}

void RecordWriter::PutHeader() {
  Put(Header);
  for (int32_t value : {kRootId, -1, 1, 0}) Put(value);
}

// The type of an argument fixes its width: Library is a Record and takes one byte, kLibraryId is
// an int32_t and takes four.
void RecordWriter::PutLibrary(std::string_view name) {
  Put(Library);
  Put(kLibraryId);
  Put(name);
}

void RecordWriter::PutString(std::string_view text, int32_t id) {
  Put(String);
  Put(id);
  Put(text);
}

// Every read ends up here, so none goes past the end. The result points into the bytes that the
// reader was given and lasts no longer than they do.
std::string_view RecordReader::Take(size_t count) {
  if (count > left_.size()) throw Damaged();
  std::string_view taken = left_.substr(0, count);
  left_.remove_prefix(count);
  return taken;
}

std::string_view RecordReader::GetText() {
  size_t length = 0;
  for (int shift = 0;; shift += 7) {
    const uint8_t group = Get<uint8_t>();
    length |= size_t{group & 0x7fu} << shift;
    if (group < 0x80) break;
    // The fifth group, at shift 28, has to be the last. For 0xAC 0x02 the loop adds 44 and 2 << 7
    // = 256, which gives 300 again.
    if (shift >= 28) throw Damaged();
  }
  return Take(length);
}

void RecordReader::ExpectHeader() {
  Expect(Header);
  for (int32_t value : {kRootId, -1, 1, 0}) Expect(value);
}

int32_t RecordReader::ExpectLibrary(std::string_view name) {
  Expect(Library);
  const int32_t id = Get<int32_t>();
  ExpectText(name);
  return id;
}

std::string RecordReader::GetString() {
  const uint8_t record = Get<uint8_t>();
  if (record == Null) return "";
  if (record != String) throw Damaged();
  Get<int32_t>();  // its id
  return std::string(GetText());
}

void RecordReader::ExpectEnd() {
  Expect(End);
  if (!left_.empty()) throw Damaged();
}

namespace {

using Format = RecordFormat;

// Numbers other than int take 64 bits in the stream, whatever their size here. The comparison by
// address needs TypeOf to return the same object each time.
Format::Primitive PrimitiveOf(const Type& type) {
  if (type.kind == Type::Kind::Bool) return Format::Boolean;
  return &type == &TypeOf<int>() ? Format::Int32 : Format::Int64;
}

// Goes column by column, not field by field: an int `a` and a string `b` give the count 2, both
// names, the kinds 0 and 1, then the primitive 8 for `a` alone.
void Describe(RecordWriter& out, const Type& record, std::string_view space) {
  const std::vector<Field>& fields = record.fields();
  out.Put(std::string(space) + std::string(record.name));
  out.Put(static_cast<int32_t>(fields.size()));
  for (const Field& field : fields) out.Put(field.name);
  auto isText = [](const Field& field) { return field.type().kind == Type::Kind::String; };
  for (const Field& field : fields) out.Put(isText(field) ? Format::StringKind : Format::PrimitiveKind);
  for (const Field& field : fields)
    if (!isText(field)) out.Put(PrimitiveOf(field.type()));
  out.Put(Format::kLibraryId);
}

// Numbers have no tag, so their order and width must match what Describe has announced. Strings
// are records of their own and use up ids, which is why the counter comes by reference.
void PutFields(RecordWriter& out, const Type& record, const void* value, int32_t& nextId) {
  for (const Field& field : record.fields()) {
    const Type& type = field.type();
    const void* place = static_cast<const char*>(value) + field.offset;
    if (type.kind == Type::Kind::String) {
      out.PutString(*static_cast<const std::string*>(place), nextId++);
      continue;
    }
    const int64_t number = type.getInt(place);
    switch (PrimitiveOf(type)) {
      case Format::Boolean:
        out.Put(static_cast<uint8_t>(number));
        break;
      case Format::Int32:
        out.Put(static_cast<int32_t>(number));
        break;
      case Format::Int64:
        out.Put(number);
        break;
    }
  }
}

// The members of a class as a stream describes them, and the fields that they are here.
struct Member {
  // Null for a name that the record doesn't have; ReadDescription throws then, so ReadList can use
  // it unchecked.
  const Field* field = nullptr;
  Format::Kind kind = Format::PrimitiveKind;
  Format::Primitive primitive = Format::Int64;
};

// Fields are found by name, so the stream may have them in another order or leave some out; those
// are not written to. The width of a number is taken from the stream, not from the field.
std::vector<Member> ReadDescription(RecordReader& in, const Type& record, std::string_view space) {
  in.ExpectText(std::string(space) + std::string(record.name));
  const int32_t count = in.Get<int32_t>();
  std::vector<Member> members;
  for (int32_t i = 0; i < count; ++i) members.push_back({record.Find(in.GetText())});
  for (Member& member : members) member.kind = in.Get<Format::Kind>();
  for (Member& member : members) {
    if (member.kind == Format::PrimitiveKind) member.primitive = in.Get<Format::Primitive>();
    const bool text = member.kind == Format::StringKind;
    if (!member.field || text != (member.field->type().kind == Type::Kind::String))
      throw RecordReader::Damaged();
  }
  in.Get<int32_t>();  // the library's id
  return members;
}

int64_t GetNumber(RecordReader& in, Format::Primitive primitive) {
  switch (primitive) {
    case Format::Boolean:
      return in.Get<uint8_t>();
    case Format::Int32:
      return in.Get<int32_t>();
    case Format::Int64:
      return in.Get<int64_t>();
  }
  // The primitive is a raw byte of the stream and can have a value outside the enum, which ends
  // here.
  throw RecordReader::Damaged();
}

void ReadList(RecordReader& in, const Type& type, void* list, const RecordNames& names) {
  const Type& element = type.element();
  const bool texts = element.kind == Type::Kind::String;
  in.ExpectHeader();
  if (!texts) in.ExpectLibrary(names.library);
  in.Expect(texts ? Format::StringArray : Format::Array);
  in.Expect(Format::kRootId);
  if (!texts) {
    in.Expect<uint8_t>(0);  // a plain array
    in.Expect<int32_t>(1);  // of one dimension
  }
  const int32_t count = in.Get<int32_t>();
  if (!texts) {
    in.Expect(Format::ClassKind);
    in.ExpectText(std::string(names.space) + std::string(element.name));
    in.Get<int32_t>();  // the library's id
  }
  std::vector<Member> members;
  for (int32_t i = 0; i < count; ++i) {
    // Grows with what has really been read, since the count is only a claim: too high a one runs
    // out of bytes and throws before it takes its full memory. Growing can move the elements, so
    // the place is asked for anew each time.
    type.resize(list, static_cast<size_t>(i) + 1);
    void* place = type.at(list, static_cast<size_t>(i));
    if (texts) {
      *static_cast<std::string*>(place) = in.GetString();
      continue;
    }
    in.Expect(i == 0 ? Format::Class : Format::ClassAgain);
    in.Get<int32_t>();  // its id
    // The description comes once and serves all later elements. Their ids are read past without
    // being compared, as the list holds only one class.
    if (i == 0) {
      members = ReadDescription(in, element, names.space);
    } else {
      in.Get<int32_t>();  // the first one's
    }
    for (const Member& member : members) {
      void* value = static_cast<char*>(place) + member.field->offset;
      if (member.kind == Format::StringKind) {
        *static_cast<std::string*>(value) = in.GetString();
      } else {
        member.field->type().setInt(value, GetNumber(in, member.primitive));
      }
    }
  }
  in.ExpectEnd();
}

}  // namespace

std::string ListToRecords(const Type& type, const void* list, const RecordNames& names) {
  const Type& element = type.element();
  const bool texts = element.kind == Type::Kind::String;
  const size_t count = type.count(list);
  RecordWriter out;
  out.PutHeader();
  if (!texts) out.PutLibrary(names.library);
  out.Put(texts ? Format::StringArray : Format::Array);
  out.Put(Format::kRootId);
  if (!texts) {
    out.Put(uint8_t{0});  // a plain array
    out.Put(int32_t{1});  // of one dimension
  }
  out.Put(static_cast<int32_t>(count));
  if (!texts) {
    out.Put(Format::ClassKind);
    out.Put(std::string(names.space) + std::string(element.name));
    out.Put(Format::kLibraryId);
  }
  // 1 and 2 belong to the array and the library. Two records with one string each get 3 for the
  // first and 4 for its string, then 5 for the second, which points back to 3, and 6 for its
  // string.
  constexpr int32_t kFirstId = Format::kLibraryId + 1;
  int32_t nextId = kFirstId;
  for (size_t i = 0; i < count; ++i) {
    const void* place = type.at(const_cast<void*>(list), i);
    if (texts) {
      out.PutString(*static_cast<const std::string*>(place), nextId++);
      continue;
    }
    out.Put(i == 0 ? Format::Class : Format::ClassAgain);
    out.Put(nextId++);
    if (i == 0) {
      Describe(out, element, names.space);
    } else {
      out.Put(kFirstId);
    }
    PutFields(out, element, place, nextId);
  }
  out.Put(Format::End);
  // Returning a member of a local variable would copy it without the move.
  return std::move(out.bytes);
}

bool ListFromRecords(std::string_view bytes, const Type& type, void* list, const RecordNames& names) {
  try {
    RecordReader in(bytes);
    ReadList(in, type, list, names);
    return true;
  } catch (const RecordReader::Damaged&) {
    // Elements read before the damage stay in the list, so its contents count only after true.
    return false;
  }
}

}  // namespace engine
