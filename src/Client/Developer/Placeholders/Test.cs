namespace Client;

/// <summary>Stands in test scenes. It does nothing by itself.</summary>
public sealed class Test : Component;
