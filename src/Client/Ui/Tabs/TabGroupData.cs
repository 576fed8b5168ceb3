namespace Client;

/// <summary>The look that a skin gives to the tabs of a strip.</summary>
public sealed class TabGroupData : ButtonWithFontProperty;
