// The features use each other, but nobody below the events knows them.
#include "events/model/questsHolidays/holidays.h"
#include "home/view/home/home_view.h"
