#pragma once

// The vocabulary of the runtime, for whoever uses most of it.

#include "platform/core/context.h"
#include "platform/core/error.h"
#include "platform/core/events.h"
#include "platform/core/observable.h"
#include "platform/core/properties.h"
#include "platform/core/random.h"
#include "platform/core/time.h"
