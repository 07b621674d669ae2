; one step further on the track
i "Room" 0 0.9 0.3 1.09
i "Kalimba" 0 0.5 9.02 0.22
i "Kalimba" 0.08 0.7 9.09 0.22
i "Glass" 0.10 0.6 10.09 0.06 0.6
