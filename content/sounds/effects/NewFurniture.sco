; two blows of a hammer, and it shines
i "Room" 0    1.5 0.4
i "Thud" 0    0.12 150 0.34
i "Wood" 0    0.2  8.04 0.30 0.15
i "Thud" 0.16 0.12 160 0.34
i "Wood" 0.16 0.2  8.07 0.30 0.18
i "Glass" 0.32 0.9 9.07 0.16 0.9
i "Glass" 0.38 0.9 9.11 0.13 0.9
i "Glass" 0.44 1.0 10.02 0.13 1.0
