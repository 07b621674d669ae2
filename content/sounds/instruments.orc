; The instruments of Hearthfold. Everything is struck, plucked or blown softly: wood, glass, tines, felt, air.
; Pitches are written as octave and semitone: 8.00 is middle C, 8.07 the G above it, 9.00 the next C.
; Loudness runs from 0 to 1. How to write a score with them: docs/sounds.md.

sr = 44100
ksmps = 16
nchnls = 2
0dbfs = 1
seed 7

; What is heard directly, and what the room answers.
gaLeft init 0
gaRight init 0
gaRoomLeft init 0
gaRoomRight init 0

; So many semitones above a pitch.
opcode Up, i, ii
    iPitch, iSemitones xin
    xout pchoct(octpch(iPitch) + iSemitones / 12)
endop

; One overtone: its frequency, its loudness and the seconds until it has died away.
opcode Overtone, a, iii
    iFrequency, iLoudness, iRing xin
    aLoudness expon iLoudness, iRing, iLoudness * 0.001
    aTone oscili iFrequency < 15000 ? aLoudness : a(0), iFrequency
    xout aTone
endop

; No hand strikes twice alike: a factor near 1.
opcode Hand, i, i
    iSpread xin
    iFactor random 1 - iSpread, 1 + iSpread
    xout iFactor
endop

opcode PlayBoth, 0, aai
    aLeft, aRight, iWet xin
    gaLeft += aLeft
    gaRight += aRight
    gaRoomLeft += aLeft * iWet
    gaRoomRight += aRight * iWet
endop

; A sound in its place (0 left, 1 right), and how much of it the room gives back.
opcode Play, 0, aii
    aSound, iPlace, iWet xin
    aEnd linseg 1, p3 * 0.85, 1, p3 * 0.15, 0
    aLeft, aRight pan2 aSound * aEnd, iPlace
    PlayBoth aLeft, aRight, iWet
endop

; The tap of a soft mallet or a thumb.
opcode Tap, a, iii
    iLoudness, iColor, iSeconds xin
    aLoudness expseg iLoudness, iSeconds, iLoudness * 0.001, 10, iLoudness * 0.0001
    aNoise noise aLoudness, 0
    aTap butterlp aNoise, iColor
    xout aTap
endop

; A wooden bar: short and warm. p4 pitch, p5 loudness, p6 how long it rings (0: half a second)
instr Wood
    iFrequency = cpspch(p4) * Hand(0.001)
    iLoud = p5 * Hand(0.06)
    iRing = p6 > 0 ? p6 : 0.5
    aBar = Overtone(iFrequency, iLoud * 0.75, iRing) + Overtone(iFrequency * 2.02, iLoud * 0.09, iRing * 0.3) + \
           Overtone(iFrequency * 3.93, iLoud * 0.2, iRing * 0.35) + Overtone(iFrequency * 6.1, iLoud * 0.06, iRing * 0.15) + \
           Overtone(iFrequency * 9.2, iLoud * 0.06, iRing * 0.1)
    aBox = Overtone(215, iLoud * 0.16, 0.07) + Tap(iLoud * 1.1, 2600, 0.025)
    Play aBar + aBox, 0.5, 0.12
endin

; A glass bowl touched with a fingernail. p4 pitch, p5 loudness, p6 ring (0: 1.2 s)
instr Glass
    iFrequency = cpspch(p4) * Hand(0.001)
    iLoud = p5 * Hand(0.06)
    iRing = p6 > 0 ? p6 : 1.2
    aBowl = Overtone(iFrequency, iLoud * 0.5, iRing) + Overtone(iFrequency * 1.003, iLoud * 0.22, iRing) + \
            Overtone(iFrequency * 2.74, iLoud * 0.16, iRing * 0.5) + Overtone(iFrequency * 2.752, iLoud * 0.08, iRing * 0.4) + \
            Overtone(iFrequency * 5.2, iLoud * 0.08, iRing * 0.2) + Tap(iLoud * 0.35, 7000, 0.012)
    Play aBowl, 0.56, 0.3
endin

; A thumb piano: the voice of the house. p4 pitch, p5 loudness, p6 place (0: the middle)
instr Kalimba
    iFrequency = cpspch(p4) * Hand(0.0012)
    iLoud = p5 * Hand(0.1)
    iRing = 5.2 - 0.38 * octpch(p4)
    aTine = Overtone(iFrequency, iLoud * 0.7, iRing) + Overtone(iFrequency * 2.01, iLoud * 0.16, iRing * 0.4) + \
            Overtone(iFrequency * 3.02, iLoud * 0.04, iRing * 0.2) + Overtone(iFrequency * 5.42, iLoud * 0.12, 0.18) + \
            Overtone(iFrequency * 8.6, iLoud * 0.03, 0.06)
    aBox = Overtone(190, iLoud * 0.16, 0.09) + Tap(iLoud * 0.6, 1400, 0.03)
    Play aTine + aBox, p6 > 0 ? p6 : 0.45, 0.28
endin

; A music box, heard from the next room. p4 pitch, p5 loudness
instr MusicBox
    iFrequency = cpspch(p4)
    aComb = Overtone(iFrequency, p5 * 0.5, 1.5) + Overtone(iFrequency * 2.003, p5 * 0.14, 0.8) + \
            Overtone(iFrequency * 4.1, p5 * 0.07, 0.3) + Overtone(iFrequency * 6.7, p5 * 0.03, 0.1) + Tap(p5 * 0.1, 3500, 0.006)
    Play aComb, 0.64, 0.5
endin

; Many soft voices behind everything. p4 pitch, p5 loudness; it takes a third of its time to come and as long to go.
instr Pad
    iFrequency = cpspch(p4)
    aSwell linseg 0, p3 * 0.33, p5, p3 * 0.34, p5 * 0.8, p3 * 0.33, 0
    kDrift lfo 0.0015, 0.23
    a1 vco2 0.3, iFrequency * (1 + kDrift), 12
    a2 vco2 0.3, iFrequency * (1.004 - kDrift), 12
    a3 vco2 0.12, iFrequency * 0.4985, 12
    aLeft butterlp (a1 + a3) * aSwell, 1500
    aRight butterlp (a2 + a3) * aSwell, 1500
    PlayBoth aLeft, aRight, 0.4
endin

; A soft low string. p4 pitch, p5 loudness
instr Bass
    iFrequency = cpspch(p4)
    aTouch linseg 0, 0.015, 1, 1, 1
    aString = Overtone(iFrequency, p5 * 0.8, p3 * 1.2) + Overtone(iFrequency * 2, p5 * 0.22, p3 * 0.6) + \
              Overtone(iFrequency * 3, p5 * 0.07, p3 * 0.3)
    Play aString * aTouch, 0.5, 0.08
endin

; A brush on a small drum, or a shaker. p4 colour in Hz, p5 loudness, p6 place (0: the middle)
instr Brush
    aTouch expseg 0.02, 0.015, 1, p3, 0.001
    aNoise noise p5, 0
    aBrush butterbp aNoise * aTouch, p4, p4 * 0.7
    Play aBrush, p6 > 0 ? p6 : 0.5, 0.15
endin

; Moving air. p4 and p5 the colours in Hz where it begins and ends, p6 loudness
instr Air
    aSwell linseg 0, p3 * 0.35, 1, p3 * 0.65, 0
    kColor expseg p4, p3, p5
    aNoise noise p6 * 2, 0
    aAir butterbp aNoise, kColor, kColor * 0.55
    aAir butterbp aAir, kColor, kColor * 0.9
    Play aAir * aSwell * aSwell, 0.5, 0.2
endin

; A drop, a plop, a bubble. p4 and p5 the frequencies where it begins and ends, p6 loudness
instr Drop
    aLoudness expseg 0.01, 0.004, 1, p3, 0.001
    kFrequency expseg p4, p3 * 0.7, p5, p3, p5
    aDrop oscili aLoudness * p6, kFrequency
    aOver oscili aLoudness * aLoudness * p6 * 0.15, kFrequency * 2
    Play aDrop + aOver, 0.5, 0.15
endin

; A small hard click. p4 colour in Hz, p5 loudness
instr Tick
    aTick butterhp Tap(p5 * 2, p4 * 2, 0.008), p4 * 0.4
    Play aTick, 0.5, 0.15
endin

; Something heavy on soft ground. p4 frequency, p5 loudness
instr Thud
    aLoudness expseg 0.05, 0.004, 1, p3, 0.001
    kFrequency expseg p4 * 1.8, 0.04, p4, 10, p4 * 0.9
    aBody oscili aLoudness * p5, kFrequency
    Play aBody + Tap(p5 * 0.5, 700, 0.03), 0.5, 0.1
endin

; Splinters of glass, paper or wood, at random places in time. p4 colour in Hz, p5 loudness, p6 how many a second
instr Splinters
    aFade linseg 1, p3, 0
    aGrains dust2 p5 * 3, p6
    aShort reson aGrains, p4, p4 * 0.12, 2
    aLong reson aGrains, p4 * 1.47, p4 * 0.08, 2
    Play (aShort + aLong) * aFade, 0.5, 0.2
endin

; Logs that burn down slowly. p4 loudness, p5 sparks a second
instr Fire
    aSwell linseg 0, 2, 1, p3 - 4, 1, 2, 0
    kBreath randi 0.35, 0.7
    aNoise noise p4, 0
    aGlow butterlp aNoise, 260
    aGlow butterlp aGlow * (1 + kBreath) * 2.4, 700
    aSparks dust p4 * 2.6, p5
    kColor randh 1100, 9
    aSpit reson aSparks, 2300 + kColor, 900, 2
    aCrack dust p4 * 5, p5 * 0.14
    aSnap reson aCrack, 1150 + kColor * 0.4, 160, 2
    Play (aGlow + aSpit + aSnap) * aSwell, 0.46, 0.1
endin

; A small bird, some gardens away. p4 frequency, p5 loudness, p6 place, p7 chirps a second
instr Bird
    aPhrase linseg 0, 0.02, 1, p3 - 0.12, 0.8, 0.1, 0
    kChirp phasor p7
    kOpen = sin(kChirp * $M_PI)
    kSong randh 260, p7
    aSong oscili aPhrase * p5 * a(kOpen * kOpen * kOpen), p4 + kSong + 700 * cos(kChirp * $M_PI)
    Play aSong, p6, 1.6
endin

; Two pieces become one: wood that turns into glass, with a glint for each step up. p4 pitch, p5 glints
instr Merge
    iGlints[] fillarray 7, 12, 16, 19, 24, 28, 31
    schedule "Drop", 0, 0.09, cpspch(p4) * 0.6, cpspch(p4) * 1.2, 0.22
    schedule "Wood", 0, 0.5, p4, 0.42, 0.4
    schedule "Wood", 0.055, 0.5, Up(p4, 12), 0.2, 0.3
    schedule "Glass", 0.055, 0.8, Up(p4, 12), 0.2, 0.7
    iNext = 0
    while iNext < p5 do
        schedule "Glass", 0.11 + iNext * 0.045, 0.6, Up(p4, 12 + iGlints[iNext]), 0.06, 0.5
        iNext += 1
    od
endin

; The room around it all. Every score names it first: its length is the length of the whole sound.
; p4 its size (0: a small one, 1: a hall), p5 the loudness of the whole (0: that of a short sound)
instr Room
    aLeft, aRight reverbsc gaRoomLeft, gaRoomRight, 0.55 + 0.33 * p4, 6500
    aLoudness linseg 1, p3 - 0.02, 1, 0.02, 0
    aLoudness *= p5 > 0 ? p5 : 1.3
    outs (gaLeft + aLeft * 0.5) * aLoudness, (gaRight + aRight * 0.5) * aLoudness
    clear gaLeft, gaRight, gaRoomLeft, gaRoomRight
endin
