namespace Server;

/// <summary>One season with its number from 1.</summary>
public readonly record struct Season(int Number, long Start, long End);
