i "Room"  0 1.25 0.25
i "Merge" 0 0.1 9.11 7
