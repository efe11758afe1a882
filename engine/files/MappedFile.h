#pragma once
#include <filesystem>
#include <string_view>

// A file's content, for which no memory is taken.
class MappedFile {
public:
    // Raises an error when it cannot be read.
    explicit MappedFile(const std::filesystem::path& path);
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;

    std::string_view Bytes() const { return bytes; }

private:
    std::string_view bytes;
};
