namespace Tarsel;

/// <summary>Result of a web request. It succeeded if <paramref name="Error"/> is null.</summary>
/// <param name="Status">HTTP status; 0 if no server answered.</param>
public sealed record WebAnswer(int Status, string Text, string? Error);
