namespace Client;

/// <summary>What colour a bar or a ring has with me, my friends and my enemies.</summary>
public sealed class ProgressBarSkin : TeamColorSkin;
