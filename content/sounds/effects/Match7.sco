i "Room"  0 1.20 0.25
i "Merge" 0 0.1 9.09 6
