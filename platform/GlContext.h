// Restores GL objects after the system has taken the GL context away. GL thread only.
#pragma once

#include <cstdint>

namespace platform {

// Base class of objects that own GL names. contextLost() calls restore() of each.
class GlObject {
public:
    GlObject(const GlObject&) = delete;
    GlObject& operator=(const GlObject&) = delete;

protected:
    GlObject();
    ~GlObject();

private:
    friend void contextLost();

    // Forgets the GL names, which are invalid now and must not be deleted, and may make new ones.
    virtual void restore() = 0;

    const uint64_t id_;
};

// Call this when a new context has become current. It restores the shaders, then calls restore() of
// each GlObject, from the oldest to the newest.
void contextLost();
// Whether contextLost() has to be called: true when another context is current than at its last
// call, or when it was never called. Ask before you make shaders: the old context is recognised by
// the number of a shader, and a new shader could get the same number.
bool isContextNew();

}  // namespace platform
