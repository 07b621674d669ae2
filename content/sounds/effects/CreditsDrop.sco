; crystals touch
i "Room"  0    0.9 0.3
i "Glass" 0    0.6 10.04 0.22 0.5
i "Glass" 0.05 0.7 10.11 0.18 0.7
i "Glass" 0.11 0.7 11.04 0.07 0.5
