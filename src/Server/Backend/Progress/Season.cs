namespace Server;

/// <summary>One season; that of the first start has number 1.</summary>
public readonly record struct Season(int Number, long Start, long End);
