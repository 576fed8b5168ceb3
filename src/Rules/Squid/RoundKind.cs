namespace Rules;

/// <summary>One game of the playground: what it is called, where it is played and how it is shown.</summary>
/// <param name="Task">What programs and missions call the task of this round.</param>
/// <param name="Stage">The name of its picture, and of the layout that its referee uses.</param>
/// <param name="Key">The short name of the stage.</param>
/// <param name="Backdrop">Behind the class photo.</param>
/// <param name="Icon">On the card that one votes for.</param>
/// <param name="Name">The term on that card.</param>
/// <param name="Title">The term over the class photo.</param>
/// <param name="Wins">The term that tells how a squad wins it; {0} is how many have to get through.</param>
/// <param name="IsCounted">Whether those of a squad who get through are counted. Where all pull together, or the first decides, one is enough.</param>
/// <param name="Rule">The term of what counts, before it begins; some rounds say it themselves.</param>
/// <param name="IslandRule">The same for the island, where nobody is put out, if it differs.</param>
public sealed record RoundKind(string Task, string Stage, string Key, string Backdrop, string Icon, string Name, string Title, string Wins, bool IsCounted,
    double Seconds, string? Rule, string? IslandRule);
