#include "platform/core/call_stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <elf.h>
#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <span>
#include <string_view>
#include <vector>

namespace {

struct Birth {
    /// Its place tells an error from all others that still live.
    const void* error;
    std::array<void*, 40> calls;
    int count;
};
std::array<Birth, 16> latest;
size_t births = 0;
std::mutex latestMutex;

[[gnu::noinline]] void remember(const void* error) {
    Birth now{error, {}, 0};
    now.count = backtrace(now.calls.data(), static_cast<int>(now.calls.size()));
    const std::lock_guard lock(latestMutex);
    latest[births++ % latest.size()] = now;
}

/// The calls that have led to an error, the innermost first.
std::vector<void*> find(const void* error) {
    const std::lock_guard lock(latestMutex);
    for (size_t i = 1; i <= std::min(births, latest.size()); ++i) {
        const Birth& each = latest[(births - i) % latest.size()];
        if (each.error != error) continue;
        // The first two are `remember` and `allocateError`.
        return {each.calls.begin() + std::min(each.count, 2), each.calls.begin() + each.count};
    }
    return {};
}

/// The running program's own file. Its table of symbols names all functions, while the loader's has
/// only those that libraries could call.
class ProgramFile {
public:
    ProgramFile() {
        const int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
        struct stat info {};
        if (file >= 0 && fstat(file, &info) == 0) {
            size_ = static_cast<size_t>(info.st_size);
            void* memory = mmap(nullptr, size_, PROT_READ, MAP_PRIVATE, file, 0);
            if (memory != MAP_FAILED) start_ = static_cast<const char*>(memory);
        }
        if (file >= 0) close(file);
    }
    ~ProgramFile() {
        if (start_) munmap(const_cast<char*>(start_), size_);
    }
    ProgramFile(const ProgramFile&) = delete;
    ProgramFile& operator=(const ProgramFile&) = delete;

    /// The names of the functions at these places, null where there is none.
    std::vector<const char*> namesOf(std::span<const uintptr_t> places) const {
        std::vector<const char*> names(places.size());
        if (!start_) return names;
        const auto* head = at<ElfW(Ehdr)>(0);
        const std::span sections(at<ElfW(Shdr)>(head->e_shoff), head->e_shnum);
        const auto table =
            std::ranges::find(sections, ElfW(Word){SHT_SYMTAB}, &ElfW(Shdr)::sh_type);
        if (table == sections.end()) return names;
        const char* texts = at<char>(sections[table->sh_link].sh_offset);
        for (const ElfW(Sym) & each :
             std::span(at<ElfW(Sym)>(table->sh_offset), table->sh_size / sizeof(ElfW(Sym)))) {
            if (ELF64_ST_TYPE(each.st_info) != STT_FUNC) continue;
            for (size_t i = 0; i < places.size(); ++i) {
                if (places[i] - each.st_value < each.st_size) names[i] = texts + each.st_name;
            }
        }
        return names;
    }

private:
    template <class T>
    const T* at(size_t offset) const {
        return reinterpret_cast<const T*>(start_ + offset);
    }

    const char* start_ = nullptr;
    size_t size_ = 0;
};

const void* placeOf(const std::exception_ptr& error) {
    if (!error) return nullptr;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return dynamic_cast<const void*>(&known);
    } catch (...) {
        return nullptr;
    }
}

/// Where the file is loaded that holds this function.
uintptr_t fileOf(const void* function) {
    Dl_info info{};
    dladdr(function, &info);
    return reinterpret_cast<uintptr_t>(info.dli_fbase);
}

bool isStandard(std::string_view name) {
    return name.starts_with("_ZNSt") || name.starts_with("_ZNKSt") || name.starts_with("_ZSt");
}

}  // namespace

/// Whoever throws an error, or makes one to hand it on, has its memory from the C++ runtime's
/// function of that name. This one stands before it.
extern "C" void* allocateError(size_t size) noexcept __asm__("__cxa_allocate_exception");

void* allocateError(size_t size) noexcept {
    static const auto next =
        reinterpret_cast<decltype(&allocateError)>(dlsym(RTLD_NEXT, "__cxa_allocate_exception"));
    void* const error = next(size);
    remember(error);
    return error;
}

std::string callsTo(const std::exception_ptr& error) {
    const uintptr_t program = fileOf(reinterpret_cast<const void*>(&isStandard));
    std::vector<uintptr_t> places;
    for (const void* each : find(placeOf(error))) {
        // A call is to be returned from behind it, which may be the next function already.
        if (fileOf(each) == program)
            places.push_back(reinterpret_cast<uintptr_t>(each) - 1 - program);
    }
    const ProgramFile file;
    const std::vector<const char*> names = file.namesOf(places);
    std::string text;
    for (size_t i = 0; i < places.size(); ++i) {
        if (names[i] && isStandard(names[i])) continue;
        if (!text.empty()) text += '\n';
        const std::unique_ptr<char, void (*)(void*)> readable(
            names[i] ? abi::__cxa_demangle(names[i], nullptr, nullptr, nullptr) : nullptr,
            std::free);
        char place[20];
        std::snprintf(place, sizeof place, "+%zx", places[i]);
        text += readable ? readable.get() : names[i] ? names[i] : place;
    }
    return text;
}
