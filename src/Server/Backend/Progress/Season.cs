namespace Server;

/// <summary>One season, with its beginning and end in Unix seconds. The one of the server's first start has number 1.</summary>
public readonly record struct Season(int Number, long Start, long End);
