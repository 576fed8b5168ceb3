namespace Client;

/// <summary>The way on which a panel comes in.</summary>
public enum SlideDirection { RightToLeft, LeftToRight, BottomToTop, TopToBottom }
