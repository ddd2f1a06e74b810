#pragma once

enum class Feature;

// Opens one of the five ways to grow stronger. False, with a tip, while the role's level is too
// low.
bool OpenPlayMode(Feature mode);
