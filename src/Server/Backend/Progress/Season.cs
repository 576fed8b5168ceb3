namespace Server;

/// <summary>One season, with its beginning and end in Unix seconds. The season in which the server was first started has number 1.</summary>
public readonly record struct Season(int Number, long Start, long End);
