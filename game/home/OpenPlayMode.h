#pragma once

enum class Feature;

// Opens one of the five ways to grow stronger. False, with a tip, below its level.
bool OpenPlayMode(Feature mode);
