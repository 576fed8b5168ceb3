namespace VelMora;

/// <summary>The shape of a frame.</summary>
public enum HighlightItemType { Square, Circle }
