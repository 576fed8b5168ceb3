namespace Client;

/// <summary>Marks a way back that keeps the look of its template, whatever the skin says.</summary>
public sealed class BackButtonSkinner : Component;
