#pragma once

#include "GUI/include/Exceptions.h"

namespace GUI {

// One level of what a file may nest, for as long as it lives: a layout that imports another, a look
// whose child has a look. A file that names itself thus fails before the stack is full.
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
