namespace Client;

/// <summary>Placeholder in a sample scene. Nothing reads it.</summary>
public sealed class TestCompression : Component;
