#pragma once

namespace server {

// Compares hero ids. Two ids that the table cherolinkconfig links count as the same hero.
bool isSameHero(int one, int other);

}  // namespace server
