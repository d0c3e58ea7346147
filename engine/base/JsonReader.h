/// Reads JSON as a stream of events, without building a tree: for big charts and for records.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

/// Receives the events. Texts are only valid during the call.
class JsonEvents {
public:
    virtual ~JsonEvents() = default;

    virtual void Null() {}
    virtual void Bool(bool) {}
    /// `text` is the number as it was written: 1.0 and 1 differ.
    virtual void Number(double /*value*/, std::string_view /*text*/) {}
    virtual void Text(std::string_view) {}
    virtual void BeginObject() {}
    virtual void Key(std::string_view) {}
    virtual void EndObject() {}
    virtual void BeginList() {}
    virtual void EndList() {}

    /// Stops the reading. ReadJson then returns this reason as its error, with the line and column in front.
    void Stop(std::string reason) { problem = std::move(reason); }
    const std::string& Problem() const { return problem; }

private:
    std::string problem;
};

/// Limits for input from outside, so that it can't use up memory or time.
struct JsonLimits {
    size_t bytes = 64 << 20;
    size_t values = 4'000'000;
    size_t depth = 100;
};

/// Reads strict JSON, with or without a byte order mark. Mistakes in the text give errors that begin with "line 3,
/// column 14: ".
Outcome ReadJson(std::string_view text, JsonEvents& events, const JsonLimits& limits = {});

} // namespace engine
