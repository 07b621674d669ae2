; look what you have won
i "Room" 0 1.3 0.4
i "Drop" 0 0.10 300 700 0.22
i "Glass" 0.05 0.8 9.07 0.14 0.8
i "Glass" 0.11 0.8 10.00 0.12 0.8
i "Glass" 0.17 0.9 10.04 0.12 0.9
