#pragma once

namespace server {

// Compares hero ids. A hero who belongs to two camps has two ids, which count as the same.
bool isSameHero(int one, int other);

}  // namespace server
