namespace Client;

/// <summary>Marks a back button that keeps the look of its template, whatever the skin.</summary>
public sealed class BackButtonSkinner : Component;
