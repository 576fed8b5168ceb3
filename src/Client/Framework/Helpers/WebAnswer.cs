namespace Tarsel;

/// <summary>How a web request ended; without an error it succeeded.</summary>
/// <param name="Status">0 when no server answered.</param>
public sealed record WebAnswer(int Status, string Text, string? Error);
