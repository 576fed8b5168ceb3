namespace Server;

/// <summary>A part of the season with missions of its own.</summary>
/// <param name="OpensAfter">Seconds from the start of the season until the stage opens.</param>
/// <param name="Tg">Tag of the stage's missions. `{n}` stands for the number of the season.</param>
public sealed record PassStage(int No, int OpensAfter, string Tg);
