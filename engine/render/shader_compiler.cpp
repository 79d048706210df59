#include "engine/render/shader_compiler.h"

#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <string_view>

namespace engine {
namespace {

// Code is never written to, so the system can read it from the file again at any time.
int PutAway(dl_phdr_info* library, size_t, void*) {
  if (std::string_view(library->dlpi_name).find("libLLVM") == std::string_view::npos) return 0;
  const auto page = static_cast<uintptr_t>(sysconf(_SC_PAGESIZE));
  for (int i = 0; i < library->dlpi_phnum; ++i) {
    const ElfW(Phdr)& part = library->dlpi_phdr[i];
    if (part.p_type != PT_LOAD || (part.p_flags & (PF_X | PF_W)) != PF_X) continue;
    const uintptr_t start = library->dlpi_addr + part.p_vaddr, end = start + part.p_memsz;
    const uintptr_t first = (start + page - 1) / page * page, last = end / page * page;
    madvise(reinterpret_cast<void*>(first), last - first, MADV_DONTNEED);
  }
  return 0;
}

}  // namespace

void PutShaderCompilerAway() { dl_iterate_phdr(PutAway, nullptr); }

}  // namespace engine
