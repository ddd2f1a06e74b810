#pragma once
#include <cstddef>
#include <cstdint>

namespace GUI {

// The bytes of a loaded file. Whoever fills it allocates with new[] and calls release() at the end.
class RawDataContainer {
public:
    void setData(uint8_t* data) { d_data = data; }
    void setSize(size_t size) { d_size = size; }
    uint8_t* getDataPtr() const { return d_data; }
    size_t getSize() const { return d_size; }

    void release() {
        delete[] d_data;
        d_data = nullptr;
        d_size = 0;
    }

private:
    uint8_t* d_data = nullptr;
    size_t d_size = 0;
};

}  // namespace GUI
