#include "runtime/Geometry.h"
