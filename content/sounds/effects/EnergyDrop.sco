; a spark finds its way home
i "Room" 0    1.0 0.2
i "Drop" 0    0.14 280 940 0.26
i "Kalimba" 0.08 0.9 9.04 0.20
i "Glass" 0.10 0.5 10.04 0.08 0.5
