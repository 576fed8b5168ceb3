namespace Server;

/// <summary>A part of the season with missions of its own.</summary>
public sealed record PassStage(int No, int OpensAfter, string Tg);
