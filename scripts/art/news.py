"""What stands in the news for a picture that a tile doesn't bring, and for that of an alert."""

from cards import placed
from challenges import FENLOW, OSTREL, one
from folk import *
from kit import *
from props import *
from scenes import save_wide
from settings import *


def make():
    save_wide("art/news/Tidings", road("#9db87a") + placed(264, signpost(), 0.85)
              + one(FENLOW, 146, mood="happy", striding=True, holds=upright(scroll(), 0.55, 0)))
    save_wide("OlvyBytes/OlvyByteAlertFallback", radiance("#c9834a") + at(196, 120, bell(), 1.0, 12)
              + one(OSTREL, 92, raised=True))
