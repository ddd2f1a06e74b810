#include "platform/GlContext.h"

#include <GLES2/gl2.h>

#include <map>

#include "platform/GlState.h"
#include "platform/Shaders.h"

namespace platform {

namespace {

// Never destroyed, as statics that own textures may outlive any other static.
std::map<uint64_t, GlObject*>& objects() {
    static auto& all = *new std::map<uint64_t, GlObject*>;
    return all;
}

uint64_t lastId = 0;
GLuint mark = 0;  // a shader that no other context than that of the objects knows

}  // namespace

GlObject::GlObject() : id_(++lastId) {
    objects().emplace(id_, this);
}

GlObject::~GlObject() {
    objects().erase(id_);
}

void contextLost() {
    gl::invalidate();
    mark = glCreateShader(GL_VERTEX_SHADER);
    reloadShaders();
    // Restoring may call out to code that makes or destroys objects; new ones are in order already.
    const uint64_t last = lastId;
    for (auto next = objects().begin(); next != objects().end() && next->first <= last;) {
        const uint64_t id = next->first;
        next->second->restore();
        next = objects().upper_bound(id);
    }
}

bool isContextNew() {
    return !glIsShader(mark);
}

}  // namespace platform
