namespace Client;

/// <summary>Placeholder in test scenes. It does nothing by itself.</summary>
public sealed class Test : Component;
