#pragma once

namespace server {

// By their ids: also the two selves of one who is at home in two camps.
bool isSameHero(int one, int other);

}  // namespace server
