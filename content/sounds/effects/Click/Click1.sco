; a fingertip on a wooden box
i "Room" 0 0.16 0
i "Wood" 0 0.12 9.02 0.30 0.08
i "Thud" 0 0.07 210  0.16
