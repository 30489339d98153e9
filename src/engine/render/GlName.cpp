/*
 * Creates OpenGL objects and puts off their deletion until their own context is current. Each name
 * remembers the context it was made in; its destructor makes no OpenGL call but puts it into a
 * shared list under a mutex. DeleteReleased later deletes the entries of the current context,
 * while ForgetContext drops those of a context that is gone. SetContext has to follow each switch
 * of context, because creating, reading and deleting names all depend on its number.
 */
#include "engine/render/GlName.h"

#include <epoxy/gl.h>

#include <atomic>
#include <mutex>
#include <vector>

namespace engine {
namespace {

struct Released {
  GlName::Kind kind;
  unsigned name;
  int context;
};

std::atomic<int> currentContext = 0;

// Never destroyed: static objects release their names while the program ends.
std::mutex& releasedMutex = *new std::mutex;
std::vector<Released>& released = *new std::vector<Released>;

unsigned Create(GlName::Kind kind) {
  GLuint name = 0;
  switch (kind) {
    case GlName::Kind::Texture:
      glGenTextures(1, &name);
      break;
    case GlName::Kind::Sampler:
      glGenSamplers(1, &name);
      break;
    case GlName::Kind::Buffer:
      glGenBuffers(1, &name);
      break;
    case GlName::Kind::VertexArray:
      glGenVertexArrays(1, &name);
      break;
    case GlName::Kind::Framebuffer:
      glGenFramebuffers(1, &name);
      break;
    case GlName::Kind::Renderbuffer:
      glGenRenderbuffers(1, &name);
      break;
    case GlName::Kind::Program:
      name = glCreateProgram();
      break;
  }
  return name;
}

void Delete(GlName::Kind kind, GLuint name) {
  switch (kind) {
    case GlName::Kind::Texture:
      return glDeleteTextures(1, &name);
    case GlName::Kind::Sampler:
      return glDeleteSamplers(1, &name);
    case GlName::Kind::Buffer:
      return glDeleteBuffers(1, &name);
    case GlName::Kind::VertexArray:
      return glDeleteVertexArrays(1, &name);
    case GlName::Kind::Framebuffer:
      return glDeleteFramebuffers(1, &name);
    case GlName::Kind::Renderbuffer:
      return glDeleteRenderbuffers(1, &name);
    case GlName::Kind::Program:
      return glDeleteProgram(name);
  }
}

}  // namespace

// Without a current context no OpenGL call is made and the name stays 0.
GlName::GlName(Kind kind) : kind_(kind), context_(currentContext) {
  if (context_ != 0) name_ = Create(kind);
}

// Swapping hands the old object to `other`, whose destructor releases it. The move constructor
// starts from an empty name, so there `other` ends up empty.
GlName& GlName::operator=(GlName&& other) noexcept {
  std::swap(kind_, other.kind_);
  std::swap(name_, other.name_);
  std::swap(context_, other.context_);
  return *this;
}

GlName::~GlName() {
  if (name_ == 0) return;
  const std::lock_guard lock(releasedMutex);
  released.push_back({kind_, name_, context_});
}

unsigned GlName::Get() const { return context_ == currentContext ? name_ : 0; }

void GlName::DeleteReleased() {
  const std::lock_guard lock(releasedMutex);
  std::erase_if(released, [](const Released& object) {
    // Entries of other contexts stay in the list: here the same number could name a different
    // object.
    if (object.context != currentContext) return false;
    Delete(object.kind, object.name);
    return true;
  });
}

void GlName::SetContext(int context) { currentContext = context; }

void GlName::ForgetContext(int context) {
  const std::lock_guard lock(releasedMutex);
  std::erase_if(released, [&](const Released& object) { return object.context == context; });
}

}  // namespace engine
