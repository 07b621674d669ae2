i "Room" 0 0.9 0.3
i "Kalimba" 0    0.6 9.00 0.24
i "Kalimba" 0.07 0.7 9.07 0.24
i "Glass"   0.08 0.6 10.07 0.06 0.6
