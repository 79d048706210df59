/*
 * Takes rows straight out of the bytes of an SQLite file, without SQLite. The constructor walks
 * the schema table from page 1 to learn where each table begins, and goes through the whole file
 * when that walk has gaps. Read then follows one table down from its first page, while ReadAll
 * takes each page by itself. Both go through Walk, which has ReadRow put a row together from
 * Payload and ReadValue, and which turns their exceptions into a result of false.
 */
#include "server/storage/wreck.h"

#include <stdexcept>

// The layout of SQLite's files, as far as this game's tables need it. Whatever lies outside a page or the
// file throws, and costs the row that asked for it.
namespace server {

namespace {

constexpr size_t kPage = 4096;
constexpr size_t kFileHead = 100, kVersion = 60;
constexpr int kMostLevels = 20;  // more stand in no file that SQLite would write
// Tables made WITHOUT ROWID keep their rows in index pages, on branches as well as leaves, so
// those pages are read like tables.
enum PageKind { IndexBranch = 2, TableBranch = 5, IndexLeaf = 10, TableLeaf = 13 };

// The highest byte comes first: 1, 0 gives 256. `at()` throws at the end of the bytes, which is
// the check that the callers rely on.
uint64_t Number(std::string_view bytes, size_t at, size_t size) {
  uint64_t number = 0;
  for (size_t i = 0; i < size; ++i) number = number << 8 | static_cast<uint8_t>(bytes.at(at + i));
  return number;
}

// Seven bits a byte, and all eight of the ninth.
uint64_t Packed(std::string_view bytes, size_t& at) {
  uint64_t number = 0;
  for (int i = 0; i < 8; ++i) {
    const auto byte = static_cast<uint8_t>(bytes.at(at++));
    // The bytes 129, 0 give 1 * 128 + 0 = 128: the top bit of 129 only says that another byte
    // follows.
    number = number << 7 | (byte & 127);
    if (byte < 128) return number;
  }
  return number << 8 | static_cast<uint8_t>(bytes.at(at++));
}

std::string_view Cut(std::string_view bytes, size_t at, size_t size) {
  // Compared by subtraction, since `at + size` could overflow with the numbers of a damaged page.
  if (at > bytes.size() || size > bytes.size() - at) throw std::out_of_range("it ends too early");
  return bytes.substr(at, size);
}

Wreck::Value ReadValue(std::string_view payload, uint64_t type, size_t& at) {
  constexpr size_t kSizes[] = {0, 1, 2, 3, 4, 6, 8};
  if (type == 0) return {};
  // These two types are the numbers 0 and 1 themselves and take no bytes of the payload.
  if (type == 8 || type == 9) return static_cast<int64_t>(type - 8);
  // Even types are blobs and odd ones text, and the division gives the length of both: 16 and 17
  // are two bytes long.
  if (type >= 12) {
    const std::string_view text = Cut(payload, at, (type - 12) / 2);
    at += text.size();
    return std::string(text);
  }
  // Type 7, a floating point number, ends here too, as do 10 and 11.
  if (type >= std::size(kSizes)) throw std::out_of_range("no table has such a value");
  const size_t size = kSizes[type], unused = 64 - 8 * size;
  // Shifted to the top and back down as a signed number, so that the sign spreads: the single byte
  // 255 becomes -1. Type 0 has returned above, so `unused` is at most 56.
  const uint64_t number = Number(payload, at, size) << unused;
  at += size;
  return static_cast<int64_t>(number) >> unused;
}

}  // namespace

Wreck::Wreck(std::string bytes) : bytes_(std::move(bytes)) {
  auto note = [this](const Row& row) {
    // A row of the schema table has type, name, table, first page and SQL. `emplace` keeps the
    // first page noted for a name, so what page 1 leads to wins over old copies that ReadAll comes
    // across.
    if (row.size() != 5 || row[0] != Value("table")) return;
    const auto* name = std::get_if<std::string>(&row[1]);
    const auto* root = std::get_if<int64_t>(&row[3]);
    if (name && root) roots_.emplace(*name, *root);
  };
  std::set<uint64_t> seen;
  if (!Walk(1, kMostLevels, note, seen)) ReadAll(note);
}

int64_t Wreck::Version() const {
  return bytes_.size() < kPage ? 0 : static_cast<int64_t>(Number(bytes_, kVersion, 4));
}

bool Wreck::Read(const std::string& table, const Taker& take) const {
  auto root = roots_.find(table);
  std::set<uint64_t> seen;
  return root != roots_.end() && Walk(root->second, kMostLevels, take, seen);
}

void Wreck::ReadAll(const Taker& take) const {
  std::set<uint64_t> seen;
  // With 0 levels a branch doesn't lead down to its children, which have their own turn in this
  // loop. An incomplete page at the file's end is left out.
  for (uint64_t page = 1; page <= bytes_.size() / kPage; ++page) Walk(page, 0, take, seen);
}

// Page 0, which ends a chain, wraps around to an offset far behind the file, so Cut throws.
std::string_view Wreck::Page(uint64_t number) const { return Cut(bytes_, (number - 1) * kPage, kPage); }

bool Wreck::Walk(uint64_t number, int levels, const Taker& take, std::set<uint64_t>& seen) const try {
  // Damaged links can lead in a circle or to one page twice; a page is taken once in a walk.
  if (!seen.insert(number).second) return false;
  const std::string_view page = Page(number);
  const size_t head = number == 1 ? kFileHead : 0;
  const uint64_t kind = Number(page, head, 1);
  const bool isBranch = kind == IndexBranch || kind == TableBranch;
  if (!isBranch && kind != IndexLeaf && kind != TableLeaf) return false;

  const bool down = isBranch && levels > 0;
  // A branch that isn't followed down can't vouch for the rows below it.
  bool whole = down || !isBranch;
  // The head of a branch is four bytes longer, for the number of its last child. On page 1 only
  // the head is shifted by the file's own: the cells' offsets count from the start of the page.
  const size_t cells = head + (isBranch ? 12 : 8);
  for (size_t cell = 0; cell < Number(page, head + 3, 2); ++cell) {
    size_t at = Number(page, cells + 2 * cell, 2);
    // `&=` still calls Walk when `whole` is false already, so a damaged child doesn't cost its
    // siblings.
    if (down) whole &= Walk(Number(page, at, 4), levels - 1, take, seen);
    if (kind == TableBranch) continue;
    // Caught for each row, so that the next cells are still read. An `out_of_range` thrown by
    // `take` itself ends here too and counts as a damaged row.
    try {
      take(ReadRow(page, at + (isBranch ? 4 : 0), kind == TableLeaf));
    } catch (const std::out_of_range&) {
      whole = false;
    }
  }
  if (down) whole &= Walk(Number(page, head + 8, 4), levels - 1, take, seen);
  return whole;
} catch (const std::out_of_range&) {
  // Rows handed to `take` before the damage showed are not taken back.
  return false;
}

// The row's own number goes into the first column when that is null, so a table's INTEGER PRIMARY
// KEY has to be its first column, as it is in the schema's steps.
Wreck::Row Wreck::ReadRow(std::string_view page, size_t at, bool inTable) const {
  const uint64_t size = Packed(page, at);
  const int64_t number = inTable ? static_cast<int64_t>(Packed(page, at)) : 0;
  const std::string payload = Payload(page, at, size, inTable);
  // The payload begins with the length of its head, itself included, then the types, then the
  // values. With 3, 1, 17 the types stand at 1 and 2, and from 3 on come a number of one byte and
  // a text of two.
  size_t type = 0, value = Packed(payload, type);
  Row row;
  for (const size_t types = value; type < types;)
    row.push_back(ReadValue(payload, Packed(payload, type), value));
  if (row.empty()) throw std::out_of_range("no table is without columns");
  // A number that names the row itself isn't stored twice.
  if (inTable && row[0] == Value()) row[0] = number;
  return row;
}

// A long row goes on in pages of its own, each beginning with the number of the next.
std::string Wreck::Payload(std::string_view page, size_t at, size_t size, bool inTable) const {
  constexpr size_t kLeast = (kPage - 12) * 32 / 255 - 23, kLink = 4;
  const size_t most = inTable ? kPage - 35 : (kPage - 12) * 64 / 255 - 23;
  // Checked first, so that a damaged length can't ask for more memory than the file is long.
  if (size > bytes_.size()) throw std::out_of_range("it is longer than the file");
  size_t here = size;
  // What stays on the page is chosen so that the rest fills its last page. In a table, `most` is
  // 4061 and `kLeast` 489: of 5000 bytes 489 + 4511 % 4092 = 908 stay, and 4092 fill one page. Of
  // 4500 the sum would be 4500, more than fits, so 489 stay.
  if (size > most) here = kLeast + (size - kLeast) % (kPage - kLink);
  if (here > most) here = kLeast;
  std::string payload(Cut(page, at, here));
  // Each page adds bytes until `size` is reached, so even a chain in a circle ends; one that stops
  // too early throws in Page.
  for (uint64_t next = here < size ? Number(page, at + here, kLink) : 0; payload.size() < size;) {
    const std::string_view more = Page(next);
    payload += more.substr(kLink, size - payload.size());
    next = Number(more, 0, kLink);
  }
  return payload;
}

}  // namespace server
