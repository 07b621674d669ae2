i "Room"  0 1.05 0.25
i "Merge" 0 0.1 9.02 3
