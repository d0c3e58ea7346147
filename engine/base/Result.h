/// Either a value, or a message that says why there is none.
#pragma once

#include <string>
#include <utility>
#include <variant>

namespace engine {

struct Error {
    std::string message;
};

template<class T> class [[nodiscard]] Result {
public:
    Result(T value) : content(std::in_place_index<0>, std::move(value)) {}
    Result(Error error) : content(std::in_place_index<1>, std::move(error)) {}

    explicit operator bool() const { return content.index() == 0; }
    T& operator*() { return std::get<0>(content); }
    const T& operator*() const { return std::get<0>(content); }
    T* operator->() { return &std::get<0>(content); }
    const T* operator->() const { return &std::get<0>(content); }
    const std::string& Message() const { return std::get<1>(content).message; }

private:
    std::variant<T, Error> content;
};

/// For operations that only succeed or fail: `return Done{};`
struct Done {};
using Outcome = Result<Done>;

} // namespace engine
