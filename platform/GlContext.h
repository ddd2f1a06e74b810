// What lives in the GL context and has to be made again when the system has taken it away.
// GL thread only.
#pragma once

#include <cstdint>

namespace platform {

// Everything that owns GL names derives from this, and so comes back by itself.
class GlObject {
public:
    GlObject(const GlObject&) = delete;
    GlObject& operator=(const GlObject&) = delete;

protected:
    GlObject();
    ~GlObject();

private:
    friend void contextLost();

    // The old names mean nothing any more: forget them and make new ones.
    virtual void restore() = 0;

    const uint64_t id_;
};

// To be called once a new context is current: brings back the shaders, then every GlObject,
// the oldest first.
void contextLost();
// Whether that is due: another context is current than at the last call, or the first one. To be
// asked before anything is made in it, since a new context gives the same names again.
bool isContextNew();

}  // namespace platform
