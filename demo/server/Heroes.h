#pragma once

namespace server {

// Compares ids: also the two selves of a hero who is at home in two camps.
bool isSameHero(int one, int other);

}  // namespace server
