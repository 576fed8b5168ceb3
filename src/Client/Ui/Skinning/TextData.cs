namespace Client;

/// <summary>How the skin writes a text; its size stays that of the template.</summary>
public sealed record TextData(bool? bold = null, bool? italic = null, string? color = null, string? shadowColor = null, string? oultlineColor = null);
