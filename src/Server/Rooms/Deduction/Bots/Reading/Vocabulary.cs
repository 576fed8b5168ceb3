namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>How people write at the table, and what their words mean there.</summary>
/// <param name="Together">Seconds within which a player's next line goes on with the last one.</param>
/// <param name="Short">What stands for other words.</param>
/// <param name="Fillers">What can be left out.</param>
/// <param name="Hails">With one of these behind his name somebody is spoken to.</param>
/// <param name="Means">Words and phrases by their sense.</param>
/// <param name="Plain">Ordinary words that are no misspelt names.</param>
/// <param name="Titles">What else somebody with such a title in his name is called.</param>
/// <param name="Rooms">What rooms are called besides their names.</param>
/// <param name="Chores">By which work somebody tells in which room he was.</param>
[Table("talk")]
public sealed record Vocabulary(double Together, Dictionary<string, string> Short, string[] Fillers, string[] Hails, Dictionary<Sense, string[]> Means,
    string[] Plain, Dictionary<string, string[]> Titles, Dictionary<string, string[]> Rooms, Dictionary<string, string[]> Chores);
