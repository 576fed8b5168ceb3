namespace Server;

/// <summary>A ranking by trophies; one that resets counts those won since, and another may show how it stood before.</summary>
public sealed record BoardRules(string Id, int Resets, string? PreviousOf);
