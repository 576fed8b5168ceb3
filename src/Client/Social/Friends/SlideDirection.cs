namespace Client;

/// <summary>Direction in which a panel slides in.</summary>
public enum SlideDirection { RightToLeft, LeftToRight, BottomToTop, TopToBottom }
