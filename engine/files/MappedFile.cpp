#include "engine/files/MappedFile.h"
#include "engine/core/Error.h"
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

MappedFile::MappedFile(const std::filesystem::path& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status{};
    void* start = MAP_FAILED;
    if (file >= 0 && fstat(file, &status) == 0)
        start = mmap(nullptr, size_t(status.st_size), PROT_READ, MAP_PRIVATE, file, 0);
    if (file >= 0) close(file);
    if (start == MAP_FAILED) throw Error(path.string() + " cannot be read");
    bytes = {static_cast<const char*>(start), size_t(status.st_size)};
}

MappedFile::~MappedFile() { munmap(const_cast<char*>(bytes.data()), bytes.size()); }
