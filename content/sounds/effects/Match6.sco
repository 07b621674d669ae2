i "Room"  0 1.15 0.25
i "Merge" 0 0.1 9.07 5
