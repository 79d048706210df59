"""The five songs and the jingle of a new bike, as scores; band.py explains how they are written."""
from band import Player, Song, melody
from master import save_loop, save_song
from synth import count, pad, wrapped

LOUDNESS, CEILING = -16, -5

TOM_FILL = {"snare": "X.xx....", "high_tom": "....Xx..", "tom": "......X.", "floor": ".......X", "kick": "X...X..."}
SNARE_FILL = {"snare": "X.xxXxXX", "kick": "X...X..."}
LAST_HIT = dict(kick="X...............", crash=True)
HELD = "---------------"


def drums(kit, level=-2.5):
    return Player(kit, level, range=(45, 15000), room=0.12)


def bass(instrument, level=-5):
    return Player(instrument, level, range=(48, 2600), drive=1.6, room=0, backing=False)


def lead(instrument, level=0, **how):
    return Player(instrument, level, **{**dict(range=(200, 7500), room=0.3, echo=0.2, vibrato=45, backing=False), **how})


def guitar(instrument, side, level=-8):
    return Player(instrument, level, side, range=(120, 4800), drive=2.5, room=0.08)


def paddock_sun():
    """A major, easy rock with an organ; a singing guitar leads."""
    song = Song(112, drums=drums("room drums"), bass=bass("finger bass"), left=guitar("overdrive", -0.75),
                right=Player("steel guitar", -9, 0.7, (160, 10000)), organ=Player("rock organ", -11, 0.3, (220, 6000), room=0.3),
                lead=lead("overdrive", soften=6), second=lead("overdrive", -7, side=-0.35, echo=0, soften=8))
    call = "-:2 E4 A4 B4 /C#5:4 B4:2 A4 | "
    verse = (call + "E4:6 - E4:2 F#4 | G4:3 B4 D5:2 B4:4 A4:2 G4 | F#4:3 A4:9 -:4 | " +
             call + "/E5:6 C#5:2 -:4 A4:2 B4 | D5:3 B4 G4:2 A4 B4:4 A4:2 | A4:12 -:4 |")
    climb = "B4:3 B4 C#5:2 D5:4 F#5 | E5:3 D5 A4:6 -:4 | B4:3 B4 C#5:2 D5:4 F#5 | /E5:12 -:2 E5 |"
    hook = "/F#5:3 F#5 E5:2 F#5 A5:6 | E5:3 E5 C#5:2 E5:6 -:2 | "
    chorus = hook + "B4:2 C#5 E5 /G#5:4 F#5:2 E5:4 | F#5:3 E5 C#5:6 -:2 E5 | " + hook + "B4:2 C#5 E5 B4:4 A4:2 G#4:4 | A4:12 -:4 |"
    below = "D5:3 D5 C#5:2 D5 F#5:6 | C#5:3 C#5 A4:2 C#5:6 -:2 | "
    harmony = below + "G#4:2 A4 B4 E5:4 D5:2 B4:4 | C#5:3 C#5 A4:6 -:4 | " + below + "G#4:2 A4 B4 G#4:4 F#4:2 E4:4 | E4:12 -:4 |"
    solo = ("/C#5:6 B4:1 A4 F#4:2 A4 B4 C#5 | /F#5:6 E5:1 C#5 D5:4 A4 | C#5:1 E5 F#5 E5 /A5:6 F#5:2 E5 C#5 | "
            "/B5:8 A5:1 F#5 E5 C#5 B4:2 E5 |")
    easy = dict(kick="X.....x.X....... X.....x.X.x.....", snare="....X.......X... ....X..o....X..o", hat="X.x.x.x.X.x.x.x.")
    wide = dict(kick="X..x..x.X.x.....", snare="....X.......X...", ride="X.x.X.x.X.x.X.x.", tambourine="....x.......x...", crash=True)
    strum, walk = ("C--cC-c-.cC-C-cc", "E3"), ("1--1..1.1-.5-.8.", "E1")
    song.section("A A G D", 0.92, left=("P--P--P-..p.P-p.", "E2"), right=strum, bass=walk, drums=dict(easy, fill=TOM_FILL))
    for again in (False, True):
        song.section("A A G D A A G D", 0.88, lead=melody(verse), right=strum, bass=walk, drums=dict(easy, fill=SNARE_FILL),
                     **dict(left=("p.p.p.p.p.p.p.p.", "E2"), organ=("......C-....C---", "A3")) if again else {})
        song.section("Bm D Bm E", 0.95, lead=melody(climb), left=("P-p.p.P-p.p.P-p.", "E2"), organ=("C" + HELD, "A3"),
                     bass=("1-1-1-1-1-1-5-8-", "E1"), drums=dict(kick="X...X...X...X...", snare="....X.......X...",
                                                                 floor="..x...x...x...x.", fill=TOM_FILL))
        full = dict(lead=melody(chorus), left=("P--P--P-P---P-P-", "E2"), right=strum, organ=("C" + HELD, "C#4"),
                    bass=("1--1--1-1-5-8-5-", "E1"), drums=dict(wide, fill=TOM_FILL))
        song.section("D A E F#m D A E A", **full, second=melody(harmony) if again else [])
    song.section("F#m D A E", **dict(full, lead=melody(solo)))
    song.section("D A E F#m D A E A", 1.04, **full, second=melody(harmony))
    song.section("A", left=("P" + HELD, "E2"), right=("C" + HELD, "E3"), bass=("1" + HELD, "E1"), lead=melody("/A5:14"), drums=LAST_HIT)
    return song


def dust_line():
    """D minor, a gallop through a western: a twanging guitar tells the verse, a trumpet answers."""
    song = Song(144, drums=drums("power drums"), bass=bass("picked bass"), left=guitar("distortion", -0.8), right=guitar("overdrive", 0.8),
                strum=Player("steel guitar", -9, 0.5, (180, 10000)), choir=Player("choir", -10, -0.3, (220, 7000), room=0.5),
                twang=lead("clean guitar", range=(110, 6500), drive=2, room=0.45, vibrato=60, soften=9), lead=lead("trumpet", room=0.4, soften=2),
                whistle=lead("whistle", -1, room=0.5))
    verse = ("D4:6 A3:2 D4 E4 F4:4 | E4:2 D4 A4:8 -:2 A4 | G4:6 E4:2 C4 E4 G4:4 | F4:2 E4 C4:8 -:4 | "
             "D4:6 Bb3:2 D4 F4 Bb4:4 | A4:2 G4 F4:6 G4:2 F4 D4 | /E4:6 F4:1 E4 C#4:4 E4 | A3:12 -:4 |")
    hook = "D5:3 D5:1 G5:8 F5:2 E5 | F5:3 E5:1 D5:4 A4:6 -:2 | "
    chorus = hook + "Bb4:3 C5:1 D5:4 F5 D5 | C5:3 Bb4:1 A4:8 -:4 | " + hook + "D5:3 E5:1 F5:4 E5 D5 | E5:6 C#5:2 A5:6 -:2 |"
    lonely = ("F5:8 D5:4 F5 | A5:12 -:4 | G5:8 E5:4 C5 | /D5:12 -:4 | F5:8 G5:4 A5 | Bb5:8 A5:4 G5 | A5:6 G5:1 F5 E5:8 | "
              "C#5:4 E5 A5:6 -:2 |")
    gallop = dict(kick="X.....x.X.......", snare="o.ooX.ooo.ooX.oo", hat="x...x...x...x...")
    charge = dict(kick="X.xxX...X.xxX...", snare="....X.......X...", open="x...x...x...x...", crash=True, fill=TOM_FILL)
    hooves, trot, chug = ("C-ccC-ccC-ccC-cc", "D3"), ("1-.11-5-1-.11-5-", "E1"), ("P-ppp.ppP-ppp.pp", "D2")
    verse_chords, chorus_chords = "Dm Dm C C Bb Bb A A", "Gm Dm Bb F Gm Dm Bb A"
    full = dict(lead=melody(chorus), left=("P-----P-P-----P-", "D2"), right=chug, bass=("1-111-111-111-58", "E1"), drums=charge)
    song.section("Dm Dm Bb A", 0.95, left=chug, strum=hooves, bass=trot, drums=dict(gallop, fill=SNARE_FILL))
    song.section(verse_chords, 0.88, twang=melody(verse), strum=hooves, bass=trot, drums=dict(gallop, fill=SNARE_FILL))
    song.section(chorus_chords, **full)
    song.section(verse_chords, 0.92, twang=melody(verse), strum=hooves, left=chug, bass=trot, drums=dict(gallop, crash=True, fill=SNARE_FILL))
    song.section(chorus_chords, **full, choir=("C" + HELD, "A3"))
    song.section("Bb F C Dm Bb Gm A A", 0.85, whistle=melody(lonely), strum=("1-5-8-0-8-5-8-5-", "D3"), choir=("C" + HELD, "A3"),
                 bass=("1-----1-5-------", "E1"), drums=dict(floor="X.xxX.xxX.xxX.xx", stick="........X.......", fill=SNARE_FILL))
    song.section(chorus_chords, **full, choir=("C" + HELD, "A3"))
    song.section(chorus_chords, 1.05, **full, choir=("C" + HELD, "D4"), twang=melody(chorus, -12))
    song.section("Dm", left=("P" + HELD, "D2"), right=("P" + HELD, "D2"), bass=("1" + HELD, "E1"), lead=melody("D5:14"), drums=LAST_HIT)
    return song


def bayou_boogie():
    """A shuffle in G over twelve bars, for harmonica and piano."""
    song = Song(126, swing=0.62, drums=drums("dry drums"), bass=bass("finger bass", -4.5), left=guitar("overdrive", -0.7, -9),
                piano=Player("piano", -8, 0.6, (200, 9000)), organ=Player("organ", -11, -0.3, (250, 6000), room=0.3),
                lead=lead("harmonica", echo=0, range=(250, 4500), soften=11), solo=lead("piano", echo=0, vibrato=0, side=0.2))
    lick, answer = "-:2 D5 F5 D5 /G5:4 F5:2 D5 | ", "Bb4:2 B4 G4:6 -:6 | "
    verse = (lick + answer + lick + "C5:2 D5 F5:8 -:4 | -:2 E5 G5 E5 /Bb5:4 G5:2 E5 | G5:2 E5 C5:6 -:6 | " + lick + answer +
             "/A5:4 A5:2 F#5 D5:4 -:2 D5 | G5:4 G5:2 E5 C5 Bb4:4 C5:2 | Bb4:2 B4 G4:4 -:2 G4 B4 C5 | C#5:2 D5:10 -:4 |")
    hook = "/G5:6 G5:2 E5 G5:4 A5:2 | G5:4 E5:2 C5:6 -:4 | "
    chorus = hook + "D5:6 D5:2 B4 D5:4 E5:2 | D5:4 B4:2 G4:6 -:4 | " + hook + "/A5:4 F#5:2 D5:4 E5:2 F5 F#5 | G5:10 -:6 |"
    roll = "Bb4+F5:2 B4+G5 D5 B4+G5 Bb4+F5 B4+G5 D5 G4 | "
    solo = (roll + "F5:2 E5 D5 Bb4 B4 G4:6 | " + roll + "G5:2 Bb5 B5 D6 F6:4 D6 | Eb5+Bb5:2 E5+C6 G5 E5+C6 Eb5+Bb5 E5+C6 G5 C5 | "
            "Bb5:2 A5 G5 Eb5 E5 C5:6 | " + roll + "D5:2 F5 G5 Bb5 B5:4 G5 | F#5+D6:2 F#5+D6 F#5+D6 C6 A5 F#5 D5:4 | "
            "E5+C6:2 E5+C6 E5+C6 Bb5 G5 E5 C5:4 | B4+G5:4 F5:2 E5 Eb5 D5 C5 B4 | A4+D5+F#5:8 -:8 |")
    twelve, eight = "G7 G7 G7 G7 C7 C7 G7 G7 D7 C7 G7 D7", "C C G G C C D7 G"
    turn = {"snare": "X.x.X.x.", "floor": "......X.", "kick": "X...X..."}
    shuffle = dict(kick="X.....x.X.......", snare="..o.X.o...o.X.o.", hat="X.x.X.x.X.x.X.x.", fill=turn)
    stomp = dict(kick="X...X...X...X.x.", snare="....X.......X...", clap="....x.......x...", ride="X...X.x.X...X.x.", crash=True, fill=turn)
    walk, boogie = ("1---3---5---6--- 8---6---5---3---", "E1"), ("1-1-3-3-5-5-6-5-", "E2")
    offbeat = ("..C-..C-..C-..C-", "G3")
    full = dict(lead=melody(chorus), left=("P---p.P---p.P-p.", "E2"), piano=offbeat, organ=("C" + HELD, "D4"), bass=walk, drums=stomp)
    song.section("G7 G7", 0.95, left=boogie, bass=walk, drums=shuffle)
    song.section(twelve, 0.9, lead=melody(verse), left=boogie, piano=("....C-....C-....", "G3"), bass=walk, drums=shuffle)
    song.section(eight, **full)
    song.section(twelve, 0.95, solo=melody(solo), left=boogie, organ=("C---..C-........", "G3"), bass=walk, drums=dict(shuffle, crash=True))
    song.section(twelve, 0.94, lead=melody(verse), left=boogie, piano=offbeat, bass=walk, drums=dict(shuffle, tambourine="....x.......x..."))
    song.section(eight, 1.04, **full)
    song.section("G7", left=("P" + HELD, "E2"), piano=("C" + HELD, "G3"), bass=("1" + HELD, "E1"), lead=melody("/G5:14"), drums=LAST_HIT)
    return song


def night_shift():
    """F sharp minor under floodlights: a broken beat, an arpeggio and a saw."""
    song = Song(130, drums=drums("power drums"), bass=bass("synth bass", -4), left=guitar("distortion", -0.7, -10),
                arpeggio=Player("square", -12, 0.5, (300, 5000), echo=0.35), pad=Player("polysynth", -10, -0.3, (200, 6000), room=0.5),
                keys=lead("electric piano", echo=0.3, vibrato=0, drive=1.5), lead=lead("saw", echo=0.28, vibrato=35, range=(220, 6000), soften=4))
    call = "F#4:2 -:1 F#4 A4:2 C#5:3 B4 A4:2 B4 | "
    verse = (call + "C#5:3 F#4:5 -:8 | D4:2 -:1 D4 F#4:2 A4:3 G#4 F#4:2 A4 | G#4:3 E4:5 -:4 C#4:2 E4 | " +
             call + "E5:3 C#5:5 -:4 B4:2 C#5 | D5:3 C#5 A4:2 F#4:3 A4 B4:2 | G#4:12 -:4 |")
    rise = "B4:6 C#5 D5:4 | C#5:6 B4 E5:4 | D5:6 E5 F#5:4 | G#5:12 -:4 |"
    hook = "/A5:3 F#5 C#5:2 F#5:3 G#5 A5:2 | A5:3 F#5 D5:6 -:2 D5 | "
    chorus = (hook + "E5:3 C#5 A4:2 C#5:3 E5 F#5:2 | G#5:6 E5 B4:4 | " + hook + "E5:3 A5 C#6:2 B5:3 A5 E5:2 | /G#5:8 F#5:2 E5:4 -:2 |")
    broken = dict(kick="X.....x...X..... X.x.......X..x..", snare="....X..o.o..X... ....X..o.o..X..o", hat="X.xoX.xoX.xoX.x.", fill=SNARE_FILL)
    floor = dict(kick="X...X...X...X...", snare="....X.......X...", clap="....X.......X...", open="..x...x...x...x.",
                 shaker="xoxoxoxoxoxoxoxo", crash=True, fill=TOM_FILL)
    sparkle, pulse, air = ("1585085815850858", "C#4"), ("1-.1..1-.8.1-.5.", "C#1"), ("C" + HELD, "A3")
    verse_chords, chorus_chords = "F#m F#m D E F#m F#m D E", "F#m D A E F#m D A E"
    full = dict(lead=melody(chorus), left=("P--P--P-p.p.P-p.", "D2"), arpeggio=sparkle, pad=air, bass=("1-8.1-8.1-8.1-88", "C#1"), drums=floor)
    song.section("F#m F#m D E", 0.92, arpeggio=sparkle, pad=air, bass=pulse, drums=broken)
    for again in (False, True):
        song.section(verse_chords, 0.9, keys=melody(verse), pad=air, bass=pulse, drums=broken, **dict(arpeggio=sparkle) if again else {})
        song.section("Bm C#m D E", 0.94, lead=melody(rise), arpeggio=sparkle, pad=air, bass=("1.1.1.1.1.1.1.1.", "C#1"),
                     drums=dict(kick="X...X...X...X...", hat="xoxoxoxoxoxoxoxo", fill={"snare": "o.o.o.o.xxxxXXXX", "kick": "X...X...X...X..."}))
        song.section(chorus_chords, **full)
    song.section("F#m D A E", 0.88, keys=melody(hook + "E5:3 C#5 A4:2 C#5:3 E5 F#5:2 | G#5:12 -:4 |"), arpeggio=sparkle, pad=air,
                 bass=("1" + HELD, "C#1"), drums=dict(stick="....X.......X...", shaker="xoxoxoxoxoxoxoxo", fill=SNARE_FILL))
    song.section(chorus_chords, 1.05, **full, keys=melody(chorus, -12))
    song.section("F#m", pad=air, left=("P" + HELD, "D2"), bass=("1" + HELD, "C#1"), lead=melody("/F#5:12"), drums=LAST_HIT)
    return song


def holeshot():
    """C major and in a hurry: ska in the verse with a saxophone, punk in the chorus with all the brass."""
    song = Song(176, drums=drums("room drums"), bass=bass("picked bass", -4.5), left=guitar("distortion", -0.8), right=guitar("overdrive", 0.8),
                skank=Player("clean guitar", -8, 0.6, (280, 8000)), organ=Player("organ", -11, -0.6, (250, 6000)),
                sax=lead("alto sax", echo=0), lead=lead("brass", -0.5, echo=0, vibrato=0), trombone=lead("trombone", -6, side=-0.3, echo=0, range=(110, 6000)))
    call = "E4:2 G4 - C5:4 B4:2 C5 G4 | "
    verse = (call + "A4:4 E4 -:2 E4 G4 A4 | F4:2 A4 - D5:4 C5:2 A4 F4 | G4:6 D4 -:4 | " +
             call + "E5:4 C5 -:2 A4 B4 C5 | D5:2 D5 - C5:4 A4:2 C5 D5 | B4:6 G4 -:4 |")
    hook = "A4:2 C5 F5:4 F5:2 E5:4 C5:2 | D5:6 B4:2 G4:4 - | "
    chorus = hook + "G4:2 C5 E5:4 E5:2 D5:4 B4:2 | C5:6 B4:2 A4:4 - | " + hook + "E5:2 E5 - G5:4 E5:2 D5:4 | C5:10 -:6 |"
    shout = "A4:2 A4 -:8 C5:2 B4 | A4:2 A4 -:12 | F4:2 F4 -:8 A4:2 C5 | F5:4 E5 D5 C5 | "
    bridge = shout + "D5:6 F5 A5:4 | G5:4 F5 E5 D5 | B4:6 D5 G5:4 | G5:2 G5 G5 G5 G5:4 - |"
    ska = dict(kick="X.......X.......", snare="....X.......X... ....X.......X.o.", hat="o.X.o.X.o.X.o.X.", fill=SNARE_FILL)
    punk = dict(kick="X.....x.X.x.....", snare="....X.......X...", open="x...x...x...x...", crash=True, fill=TOM_FILL)
    upbeat, walk, eighths = ("..C...C...C...C.", "C4"), ("1---3---5---3--- 1---5---8---5---", "E1"), ("P-P-P-P-P-P-P-P-", "E2")
    verse_chords, chorus_chords = "C Am Dm G C Am F G", "F G C Am F G C C"
    band = dict(left=eighths, right=("P-----P-P-------", "E2"), bass=("1-1-1-1-1-1-1-5-", "E1"), drums=punk)
    full = dict(band, lead=melody(chorus), trombone=melody(chorus, -12))
    song.section("F G C G", **band, lead=melody(hook + "E5:2 E5 - G5:4 E5:2 D5:4 | D5:8 -:8 |"))
    song.section(verse_chords, 0.88, sax=melody(verse), skank=upbeat, bass=walk, drums=ska)
    song.section(verse_chords, 0.92, sax=melody(verse), skank=upbeat, organ=upbeat, bass=walk, drums=dict(ska, crash=True))
    song.section(chorus_chords, **full)
    song.section(verse_chords, 0.92, sax=melody(verse), trombone=("1-------..5-3---", "F2"), skank=upbeat, organ=upbeat, bass=walk, drums=ska)
    song.section(chorus_chords, **full)
    song.section("Am Am F F Dm Dm G G", 0.95, lead=melody(bridge), trombone=melody(bridge, -12), left=("P-P-p.p.p.p.p.p.", "E2"), skank=upbeat,
                 bass=("1-1-....1---5---", "E1"), drums=dict(kick="X.x.............", snare="........X.......", ride="x...x...x...x...", fill=SNARE_FILL))
    song.section(chorus_chords, **full)
    song.section(chorus_chords, 1.05, **full, sax=melody(chorus), organ=("C" + HELD, "C4"))
    song.section("C", left=("P" + HELD, "E2"), right=("P" + HELD, "E2"), bass=("1" + HELD, "E1"), lead=melody("E4+G4+C5:14"), drums=LAST_HIT)
    return song


def jingle_band():
    return Song(120, drums=drums("power drums"), bass=bass("picked bass"), left=guitar("distortion", -0.7, -7), right=guitar("overdrive", 0.7, -7),
                strings=Player("strings", -8, 0.2, (200, 9000), room=0.4), lead=lead("brass", echo=0, vibrato=0))


def make_jingle():
    """The intro ends in a breath, which hides the moment that the game needs to change to the loop."""
    intro = jingle_band()
    stabs = ("P-..P-..P-P-P-.. P-----P-P-......", "E2")
    intro.section("C D", left=stabs, right=stabs, bass=("1-..1-..1-1-1-.. 1-----1-1-......", "E1"), strings=("C" + HELD + "C---------......", "G3"),
                  lead=melody("G4:2 - C5 - E5 D5 E5 - | F#5:6 G5:2 A5 -:6 |"),
                  drums=dict(kick="X...X...X.X.X... X.....X.X.......", snare="..oo..oo.o.oX.xx X.xxXxX.X.......", crash=True))
    save_song("jingles/new_bike_intro", pad(intro.render(), count(intro.length() - 0.02)), LOUDNESS, CEILING, 3)
    loop = jingle_band()
    riff = ("P--P--P-p.p.P-p.", "E2")
    loop.section("E A C D", left=riff, right=riff, bass=("1--1--1-1-1-1-5-", "E1"), strings=("C" + HELD, "B3"),
                 lead=melody("G#5:6 E5:2 B4:4 E5 | C#5:6 E5:2 A5:6 -:2 | G5:6 E5:2 C5:4 E5 | D5:4 E5 F#5:6 -:2 |"),
                 drums=dict(kick="X..x..x.X.......", snare="....X.......X...", ride="X.x.X.x.X.x.X.x.", crash=True, fill=TOM_FILL))
    save_loop("jingles/new_bike_loop", wrapped(loop.render(), loop.length()), LOUDNESS, CEILING, turn=False)


def make():
    for score in (paddock_sun, dust_line, bayou_boogie, night_shift, holeshot):
        save_song(f"music/{score.__name__}", score().render(), LOUDNESS, CEILING)
    make_jingle()


if __name__ == "__main__":
    make()
