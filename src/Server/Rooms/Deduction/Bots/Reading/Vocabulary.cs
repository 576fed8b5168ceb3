namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>How players write at meetings, and what their words mean there.</summary>
/// <param name="Together">Seconds within which a player's next message continues the last one.</param>
/// <param name="Short">Abbreviations and common misspellings, with the words for which they stand.</param>
/// <param name="Fillers">Words that can be left out.</param>
/// <param name="Hails">Words such as "dude". After a name, they show that this player is addressed.</param>
/// <param name="Means">Words and phrases, by their meaning.</param>
/// <param name="Plain">Lines of ordinary words, which aren't taken for misspelt names.</param>
/// <param name="Titles">Other forms of titles in names, such as "doc" for "dr".</param>
/// <param name="Rooms">Other names of rooms, by the keys of the rooms.</param>
/// <param name="Chores">
/// Words for tasks, by the key of the room where the task is done. A player who writes one of them says that they were in that room.
/// </param>
[Table("talk")]
public sealed record Vocabulary(double Together, Dictionary<string, string> Short, string[] Fillers, string[] Hails, Dictionary<Sense, string[]> Means,
    string[] Plain, Dictionary<string, string[]> Titles, Dictionary<string, string[]> Rooms, Dictionary<string, string[]> Chores);
