namespace VelMora;

/// <summary>Shape of the frame around a highlighted control.</summary>
public enum HighlightItemType { Square, Circle }
