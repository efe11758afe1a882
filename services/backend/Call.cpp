#include "services/backend/Call.h"

template <class T> static T Required(std::optional<T> value, std::string_view key) {
    if (!value) throw Refusal("InvalidRequest", key);
    return std::move(*value);
}

std::string Call::Text(std::string_view key) const { return Required(data[key].Text(), key); }
int64_t Call::Whole(std::string_view key) const { return Required(data[key].Int64(), key); }
double Call::Real(std::string_view key) const { return Required(data[key].Number(), key); }

SeededRandom Call::Draw(const std::string& purpose) const {
    Json& draws = player["draws"];
    Add(draws, purpose, 1);
    return SeededRandom(int64_t(StableHash(playerId + purpose)) << 32 | ::Whole(draws, purpose));
}

std::string Call::NewId() const {
    SeededRandom random = Draw("ids");
    std::string id;
    while (id.size() < 24) id += "0123456789abcdef"[random.Next(16)];
    return id;
}
