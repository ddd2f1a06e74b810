#pragma once

#include "GUI/include/Exceptions.h"

namespace GUI {

// Counts one level of nesting for as long as it exists. Layouts can import other layouts, and the
// children of looks can have looks. When files nest too deep, the constructor throws, so a file
// that includes itself cannot overflow the stack.
class NestingDepth {
public:
    explicit NestingDepth(const char* complaint) {
        if (d_depth == Deepest) throw InvalidRequestException(complaint);
        ++d_depth;
    }
    ~NestingDepth() { --d_depth; }
    NestingDepth(const NestingDepth&) = delete;
    NestingDepth& operator=(const NestingDepth&) = delete;

private:
    static constexpr int Deepest = 32;
    static inline int d_depth = 0;
};

}  // namespace GUI
