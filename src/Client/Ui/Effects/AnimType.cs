namespace Client;

/// <summary>Gestures that the tutorial's hand can show.</summary>
public enum AnimType { Click, SwipeLeft, SwipeRight, SwipeUp, SwipeDown }
