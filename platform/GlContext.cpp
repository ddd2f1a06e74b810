#include "platform/GlContext.h"

#include <GLES2/gl2.h>

#include <map>

#include "platform/GlState.h"
#include "platform/Shaders.h"

namespace platform {

namespace {

// The map is never destroyed: when the program ends, the destructors of static objects may still
// remove textures from it.
std::map<uint64_t, GlObject*>& objects() {
    static auto& all = *new std::map<uint64_t, GlObject*>;
    return all;
}

uint64_t lastId = 0;
// A shader that is made only to recognise the context: isContextNew() asks whether it exists.
GLuint mark = 0;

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
    // restore() may run code that makes or destroys objects. Objects made meanwhile belong to the
    // new context already, so the loop ends before them.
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
