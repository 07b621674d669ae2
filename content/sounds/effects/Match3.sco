i "Room"  0 1.00 0.25
i "Merge" 0 0.1 8.11 2
