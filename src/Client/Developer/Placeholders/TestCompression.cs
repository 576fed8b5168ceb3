namespace Client;

/// <summary>Marks what is to be compressed. It does nothing by itself.</summary>
public sealed class TestCompression : Component;
