namespace Client;

/// <summary>How the skin draws a picture. What it leaves out stays as the template has it.</summary>
public sealed record ImageData(string? sourceImage = null, string? color = null, string? shadowColor = null, string? oultlineColor = null);
