#!/usr/bin/env python3
"""Writes the star catalogue: the bright stars that people know, and a thousand faint ones, scattered with a band of
them where the Milky Way runs."""
import math
import pathlib
import random

TARGET = pathlib.Path(__file__).parents[1] / "Data/Definitions/StarsDatabase.csv"

# name, right ascension (hours minutes), declination (degrees minutes), magnitude, spectral class, constellation
BRIGHT = """
Sirius,06 45,-16 43,-1.46,A1V,Canis Major
Canopus,06 24,-52 42,-0.74,A9II,Carina
Rigil Kentaurus,14 40,-60 50,-0.27,G2V,Centaurus
Arcturus,14 16,+19 11,-0.05,K0III,Bootes
Vega,18 37,+38 47,0.03,A0V,Lyra
Capella,05 17,+46 00,0.08,G3III,Auriga
Rigel,05 15,-08 12,0.13,B8I,Orion
Procyon,07 39,+05 13,0.34,F5IV,Canis Minor
Achernar,01 38,-57 14,0.46,B6V,Eridanus
Betelgeuse,05 55,+07 24,0.50,M2I,Orion
Hadar,14 04,-60 22,0.61,B1III,Centaurus
Altair,19 51,+08 52,0.76,A7V,Aquila
Acrux,12 27,-63 06,0.77,B0IV,Crux
Aldebaran,04 36,+16 31,0.86,K5III,Taurus
Antares,16 29,-26 26,0.96,M1I,Scorpius
Spica,13 25,-11 10,0.97,B1V,Virgo
Pollux,07 45,+28 02,1.14,K0III,Gemini
Fomalhaut,22 58,-29 37,1.16,A3V,Piscis Austrinus
Deneb,20 41,+45 17,1.25,A2I,Cygnus
Mimosa,12 48,-59 41,1.25,B0III,Crux
Regulus,10 08,+11 58,1.39,B8IV,Leo
Adhara,06 59,-28 58,1.50,B2II,Canis Major
Castor,07 35,+31 53,1.58,A1V,Gemini
Shaula,17 34,-37 06,1.62,B2IV,Scorpius
Gacrux,12 31,-57 07,1.64,M3III,Crux
Bellatrix,05 25,+06 21,1.64,B2III,Orion
Elnath,05 26,+28 36,1.65,B7III,Taurus
Miaplacidus,09 13,-69 43,1.69,A1III,Carina
Alnilam,05 36,-01 12,1.69,B0I,Orion
Alnair,22 08,-46 58,1.74,B6V,Grus
Alnitak,05 41,-01 57,1.77,O9I,Orion
Alioth,12 54,+55 58,1.77,A1III,Ursa Major
Dubhe,11 04,+61 45,1.79,K0III,Ursa Major
Mirfak,03 24,+49 52,1.80,F5I,Perseus
Wezen,07 08,-26 24,1.84,F8I,Canis Major
Kaus Australis,18 24,-34 23,1.85,B9III,Sagittarius
Avior,08 23,-59 31,1.86,K3III,Carina
Alkaid,13 48,+49 19,1.86,B3V,Ursa Major
Sargas,17 37,-43 00,1.87,F0II,Scorpius
Menkalinan,06 00,+44 57,1.90,A1IV,Auriga
Atria,16 49,-69 02,1.91,K2II,Triangulum Australe
Alhena,06 38,+16 24,1.92,A1IV,Gemini
Peacock,20 26,-56 44,1.94,B2IV,Pavo
Alphard,09 28,-08 40,1.98,K3II,Hydra
Mirzam,06 23,-17 57,1.98,B1II,Canis Major
Polaris,02 32,+89 16,1.98,F7I,Ursa Minor
Hamal,02 07,+23 28,2.00,K1III,Aries
Algieba,10 20,+19 50,2.01,K1III,Leo
Diphda,00 44,-17 59,2.02,K0III,Cetus
Mizar,13 24,+54 56,2.04,A2V,Ursa Major
Nunki,18 55,-26 18,2.05,B2V,Sagittarius
Menkent,14 07,-36 22,2.06,K0III,Centaurus
Mirach,01 10,+35 37,2.05,M0III,Andromeda
Alpheratz,00 08,+29 05,2.06,B8IV,Andromeda
Rasalhague,17 35,+12 34,2.07,A5III,Ophiuchus
Kochab,14 51,+74 09,2.08,K4III,Ursa Minor
Saiph,05 48,-09 40,2.09,B0I,Orion
Denebola,11 49,+14 34,2.11,A3V,Leo
Algol,03 08,+40 57,2.12,B8V,Perseus
Mintaka,05 32,-00 18,2.23,O9II,Orion
Sadr,20 22,+40 15,2.23,F8I,Cygnus
Schedar,00 41,+56 32,2.24,K0III,Cassiopeia
Eltanin,17 57,+51 29,2.24,K5III,Draco
Alphecca,15 35,+26 43,2.24,A0V,Corona Borealis
Caph,00 09,+59 09,2.28,F2III,Cassiopeia
Merak,11 02,+56 23,2.37,A1V,Ursa Major
Enif,21 44,+09 53,2.38,K2I,Pegasus
Scheat,23 04,+28 05,2.42,M2II,Pegasus
Phecda,11 54,+53 42,2.44,A0V,Ursa Major
Navi,00 57,+60 43,2.47,B0IV,Cassiopeia
Markab,23 05,+15 12,2.49,B9III,Pegasus
Aljanah,20 46,+33 58,2.48,K0III,Cygnus
Ruchbah,01 26,+60 14,2.68,A5III,Cassiopeia
Algenib,00 13,+15 11,2.83,B2IV,Pegasus
Alcyone,03 47,+24 06,2.87,B7III,Taurus
Albireo,19 31,+27 58,3.05,K3II,Cygnus
Megrez,12 15,+57 02,3.31,A3V,Ursa Major
Segin,01 54,+63 40,3.35,B3V,Cassiopeia
"""


def angle(value, unit):
    whole = int(abs(value))
    return f"{whole:02d} {int((abs(value) - whole) * 60):02d}", "-" if value < 0 else unit


def faint(count):
    rng = random.Random(7)
    pole = (-0.87, -0.20, 0.46)  # of the Milky Way's plane
    while count:
        z, turn = rng.uniform(-1, 1), rng.uniform(0, 2 * math.pi)
        side = math.sqrt(1 - z * z)
        place = (side * math.cos(turn), side * math.sin(turn), z)
        off = abs(sum(a * b for a, b in zip(place, pole)))
        if rng.random() > 0.3 + 0.7 * math.exp(-(off / 0.22) ** 2):
            continue
        ascension, _ = angle(turn / (2 * math.pi) * 24, "")
        declination, sign = angle(math.degrees(math.asin(z)), "+")
        yield f"F{count},{ascension},{sign}{declination},{3.2 + 2.6 * rng.random() ** 0.4:.2f},{rng.choice('BAAFFGKKM')},"
        count -= 1


rows = ["id,right ascension,declination,magnitude,spectral class,constellation", "DEFAULTS,0 0,+0 0,5,F,None"]
rows += BRIGHT.strip().splitlines() + list(faint(1000))
TARGET.parent.mkdir(parents=True, exist_ok=True)
TARGET.write_text("\n".join(rows) + "\n")
