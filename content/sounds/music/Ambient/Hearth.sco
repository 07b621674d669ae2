; The fire is lit and a window is open: 56 seconds of the house itself.
i "Room" 0  56 0.7 4.3
i "Fire" 0  56 0.05 7 1
i "Splinters" 0 0.10 1500 0.010 200  ; a log snaps where the end meets the beginning

; two who know each other
i "Bird" 5.2  0.55 3900 0.006 0.20 9
i "Bird" 6.1  0.40 4200 0.005 0.20 11
i "Bird" 8.0  0.70 3300 0.005 0.85 7
i "Bird" 15.6 0.35 4600 0.004 0.30 12
i "Bird" 16.2 0.35 4700 0.004 0.30 12
i "Bird" 16.8 0.60 4300 0.005 0.30 10
i "Bird" 24.5 0.80 3200 0.005 0.80 6
i "Bird" 26.0 0.50 3500 0.005 0.80 7
i "Bird" 33.7 0.55 3900 0.006 0.15 9
i "Bird" 34.7 0.40 4200 0.005 0.15 11
i "Bird" 41.2 0.70 3300 0.005 0.88 7
i "Bird" 42.4 0.35 4600 0.004 0.25 12
i "Bird" 48.9 0.60 4300 0.005 0.30 10
