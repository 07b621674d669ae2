i "Room"  0 1.10 0.25
i "Merge" 0 0.1 9.04 4
