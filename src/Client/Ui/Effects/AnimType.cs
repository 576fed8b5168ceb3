namespace Client;

/// <summary>What the tutorial's hand shows.</summary>
public enum AnimType { Click, SwipeLeft, SwipeRight, SwipeUp, SwipeDown }
