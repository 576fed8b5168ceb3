namespace Rules;

/// <summary>One game of the playground: its names, its stage and how it is presented. Texts are terms that the client translates.</summary>
/// <param name="Task">Id of the round's task in messages.</param>
/// <param name="Stage">Name of the stage's template on the client, and of its map layout.</param>
/// <param name="Key">Short name of the stage.</param>
/// <param name="Backdrop">Background of the screen that shows the participants.</param>
/// <param name="Icon">Icon on the card in the vote for a game.</param>
/// <param name="Name">Name of the game, shown on that card and when a squad has won the game.</param>
/// <param name="Title">Title of the screen that shows the participants.</param>
/// <param name="Wins">Text that says how a squad wins. {0} is the number of members who must pass.</param>
/// <param name="IsCounted">
/// True if several members of a squad must pass for the squad to win. False if one is enough, since the squad plays together or the first player to pass
/// decides the round.
/// </param>
/// <param name="Rule">Text shown before the round begins; null for rounds that explain themselves.</param>
/// <param name="IslandRule">Text shown instead of `Rule` on the island, where nobody is eliminated; null if `Rule` is shown there, too.</param>
public sealed record RoundKind(string Task, string Stage, string Key, string Backdrop, string Icon, string Name, string Title, string Wins, bool IsCounted,
    double Seconds, string? Rule, string? IslandRule);
