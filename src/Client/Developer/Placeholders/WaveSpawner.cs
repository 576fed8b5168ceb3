namespace Client;

/// <summary>Marks where waves would come from. It does nothing by itself.</summary>
public sealed class WaveSpawner : Component;
